/*
 * Moves a single hand image from widget to widget by making it a child of the one it points at.
 * Placing happens a frame after the request, and placing_ holds that pending step so that a newer
 * request or a stop can cancel it. HelpBasedOnFirstLevel puts a check of the level's progress in
 * front of the same two calls.
 */
#include "events/help/onboarding/HelpControllerForMenu.h"

#include "career/seasons/Seasons.h"

using namespace seasons;

DESCRIPTION(HelpControllerForMenu, Component, helpIcon, helpTranform, arrowIndication)

namespace {

struct Preset {
  Vector2 size, position;
};

constexpr Preset presets[] = {{{256, 512}, {21.6f, -86.33f}},
                              {{256, 512}, {0, -39}},
                              {{512, 512}, {0, -39}},
                              {{256, 256}, {0, 0}},
                              {{1024, 1024}, {0, -39}}};
constexpr Preset smallHand{{218, 298}, {0, -33}};

// Numbers outside the table, such as -1 or 5, give the small hand.
const Preset& presetOf(int number) { return number >= 0 && number < 5 ? presets[number] : smallHand; }

}  // namespace

void HelpControllerForMenu::StopClickAnimation() {
  // A placement still pending would otherwise show the hand again a frame after it was hidden.
  placing_.stop();
  if (!helpIcon) return;
  helpIcon->object().setActive(false);
  helpIcon->object().setParent(object());
}

void HelpControllerForMenu::StartClickAnimation(Ref<SceneObject> clickableObject, int isWidthController) {
  // Of two requests within one frame, the later one wins.
  placing_.stop();
  placing_ = start(StartAnimation(clickableObject, isWidthController));
}

Sequence HelpControllerForMenu::StartAnimation(Ref<SceneObject> clickableObject, int isWidthController) {
  co_await nextFrame;
  helpIcon->object().setParent(clickableObject);
  // Angles, size, position and scale are all set again after the change of parent, so nothing
  // carries over from the previous widget.
  helpIcon->object().setAngles({0, 0, 0});
  const Preset& preset = presetOf(isWidthController);
  helpTranform->setSize(preset.size);
  helpTranform->setAnchoredPosition(preset.position);
  helpTranform->object().setScale(1);
  helpIcon->object().setActive(true);
  placing_ = nullptr;
}

void HelpControllerForMenu::HelpBasedOnFirstLevel(bool isCalling, Ref<SceneObject> helpObjectController, int isWidth,
                                                  int index, State_Chapter_Level state_Chapter_Level) {
  if (!isCalling) return StopClickAnimation();
  // The index counts within the season in chapterSelection, which must be the one on screen. A
  // locked state or a mismatch returns without touching the hand: it stays where it was, and only
  // isCalling == false hides it.
  if (index >= 0) {
    const int season = progress().chapterSelection;
    const int level = all()[season]->seasonChapterLevels[index]->levelDetailsData.assetId;
    if (state_Chapter_Level == State_Chapter_Level::locked ||
        progress().GetLevelStatus(season, level) != state_Chapter_Level)
      return;
  }
  StartClickAnimation(helpObjectController, isWidth);
}

void HelpControllerForMenu::BuildingStartHelpController(Ref<SceneObject> clickableObject, float speed, float offset,
                                                        float range) {
  arrowIndication->InitPointingOnTarget(clickableObject, {0, 1, 0}, speed, offset, range);
}

void HelpControllerForMenu::BuildingStopHelpController() { arrowIndication->StopPointingOnTarget(); }
