#include "events/help/HelpControllerForMessageType.h"

#include "core/utilities/Panels.h"
#include "events/help/HelpController.h"
#include "platform/motion/Tween.h"
#include "platform/text/Unicode.h"
#include "stage/Stage.h"
#include "trip/driver/PlayerTrainManager.h"
#include "ui/ScreenTools.h"

using panels::show;

DESCRIPTION(CharacterHelpMechanism, Component, helpTitle, helpdescription, characterSides, canvasGroup)
DESCRIPTION(HelpControllerForMessageType, Component, wordDelay, skipButton, parent, canvasGroup,
            characterHelpMechanisms, dark, fade)
DESCRIPTION(HelpData, Component, header, helpDescription, position, duration, icon, level, timeScale)

namespace {

constexpr float readingTime = 2;  // seconds after the last word

}  // namespace

HelpControllerForMessageType& CharacterHelpMechanism::guide() const {
  return *object().findAbove<HelpControllerForMessageType>();
}

void CharacterHelpMechanism::Init() {
  helpTitle->text = helpdescription->text = "";
  guide().isSkippedClicked = false;
  show(canvasGroup, false);
}

void CharacterHelpMechanism::ShowHelp(const std::string& title, const std::string& message, Ref<SceneObject> lifted) {
  showMessageRoutine.stop();
  putBack();
  Init();
  isHelpDone = isShowedMessage = true;
  if ((helpObject = lifted)) {
    previousParent = lifted->parent();
    previousIndex_ = lifted->siblingIndex();
    lifted->setParent(guide().parent);
    scaleMechanism = start(pulse());
  }
  show(canvasGroup, true);
  show(guide().canvasGroup, true);
  helpTitle->text = upperCase(screens::translated(title));
  showMessageRoutine = start(showMessage(screens::translated(message)));
  placeSkipButton();
  guide().skipButton->clicked.removeAll();
  guide().skipButton->clicked.add(this, &CharacterHelpMechanism::SkipFunc);
  stage::driver().instantiated = false;
}

// Both sides share the button. It belongs below the card that it closes.
void CharacterHelpMechanism::placeSkipButton() {
  SceneObject& button = guide().skipButton->object();
  Vector3 place = button.position();
  place.x = object().position().x;
  button.setPosition(place);
}

Sequence CharacterHelpMechanism::showMessage(std::string message) {
  co_await typeWords(helpdescription, message, guide().wordDelay, &guide().isSkippedClicked);
  co_await seconds(readingTime);
  CloseHelp();
}

Sequence CharacterHelpMechanism::pulse() {
  for (bool grows = true; helpObject; grows = !grows) {
    scaleTo(helpObject, grows ? 1.5f : 1, 0.5f);
    co_await seconds(0.5f);
  }
}

void CharacterHelpMechanism::SkipFunc() {
  const bool isWholeTextShown = guide().isSkippedClicked;
  guide().isSkippedClicked = true;  // before the card closes, since the next one may open at once
  if (isWholeTextShown && showMessageRoutine.running()) CloseHelp();
}

void CharacterHelpMechanism::StopRoutine() {
  scaleMechanism.stop();
  if (helpObject) scaleTo(helpObject, 1, 0.5f);
}

void CharacterHelpMechanism::CloseHelp() {
  showMessageRoutine.stop();
  putBack();
  isHelpDone = isShowedMessage = false;
  stage::driver().instantiated = true;
  show(canvasGroup, false);
  show(guide().canvasGroup, false);
}

void CharacterHelpMechanism::putBack() {
  scaleMechanism.stop();
  Ref<SceneObject> lifted = std::exchange(helpObject, nullptr);
  if (!lifted) return;
  lifted->setParent(previousParent);
  lifted->setSiblingIndex(previousIndex_);
  scaleTo(lifted, 1, 0.1f, {.inRealTime = true});
}

void HelpControllerForMessageType::Init() {
  for (const Ref<CharacterHelpMechanism>& card : characterHelpMechanisms) card->Init();
}

void HelpControllerForMessageType::ShowHelp(CharacterSides characterSides, const std::string& title,
                                            const std::string& description, Ref<SceneObject> helpObject) {
  const auto card = std::ranges::find_if(characterHelpMechanisms,
                                         [&](const auto& each) { return each->characterSides == characterSides; });
  if (card != characterHelpMechanisms.end()) (*card)->ShowHelp(title, description, helpObject);
  parent->find<Image>()->color = helpObject ? dark : fade;
}

bool HelpControllerForMessageType::IsHelpHappend() const {
  return std::ranges::any_of(characterHelpMechanisms, [](const auto& card) { return card->isHelpDone; });
}

bool HelpControllerForMessageType::IsShowedMessage() const {
  return std::ranges::any_of(characterHelpMechanisms, [](const auto& card) { return card->isShowedMessage; });
}
