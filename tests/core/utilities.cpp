/*
 * Checks small helpers on their own, without starting the game: number mapping, moving objects
 * between parents, fading and scaling panels, scrolling to an item, and the grammar of shown
 * texts. Each test builds the few objects it needs and destroys them at the end, and the timed
 * ones advance by counted frames.
 */
#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Utils.h"

namespace {

void expectNear(Vector3 actual, Vector3 expected) {
  EXPECT_LT(distance(actual, expected), 0.001f) << actual.x << ' ' << actual.y << ' ' << actual.z;
}

// An empty component that only runs routines. It sits on an object of its own, apart from the
// panel that a routine switches off.
class Player : public Component {
  COMPONENT(Player, Component)
};

// Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4. Negative digits round to the
// left of the point, so 1234 with -2 gives 1200. In Remap, 15 lies at 1.5 times the range 0 to 10
// and lands at 100 + 1.5 * 100 = 250, while the clamped form stops at 200.
TEST(Utilities, RoundAndMapNumbers) {
  struct Case {
    float value;
    int digits;
    float rounded;
  };
  for (const Case& each : {Case{2.5f, 0, 2}, Case{3.5f, 0, 4}, Case{-2.5f, 0, -2}, Case{1.25f, 1, 1.2f},
                           Case{1.26f, 1, 1.3f}, Case{1234, -2, 1200}})
    EXPECT_FLOAT_EQ(CommonFunctions::Round(each.value, each.digits), each.rounded) << each.value;
  EXPECT_EQ(CommonFunctions::Remap(15, 0, 10, 100, 200), 250);
  EXPECT_EQ(CommonFunctions::RemapClamped(15, 0, 10, 100, 200), 200);
}

TEST(Utilities, AnObjectTakesAnothersPlaceAndKeepsItsOwnParent) {
  Ref<SceneObject> root = SceneObject::make("root");
  root->setPosition({3, 0, 0});
  root->setAngles({0, 90, 0});
  Ref<SceneObject> crane = SceneObject::make("crane", root);
  SceneObject::make("cabin", root);
  Ref<SceneObject> hook = SceneObject::make("hook");
  hook->setPosition({10, 20, 30});
  hook->setAngles({0, 45, 0});
  hook->setScale(2);

  // The crane takes position and direction from the hook, but not its scale of 2, and returns to
  // its old parent at its old place, before the cabin.
  CommonFunctions::SetParent_ResetTransform_SetPreviousParent(crane, hook);
  EXPECT_EQ(crane->parent(), root);
  EXPECT_EQ(crane->placeAmongSiblings(), 0);
  expectNear(crane->position(), {10, 20, 30});
  expectNear(crane->forward(), hook->forward());
  expectNear(crane->worldScale(), {1, 1, 1});

  // The new parent stands midway between its members, here between (3, 0, 0) and (10, 20, 30), and
  // the members keep their places in the world.
  Ref<SceneObject> group = CommonFunctions::GroupByNewParent("yard", {root, hook});
  expectNear(group->position(), {6.5f, 10, 15});
  expectNear(hook->position(), {10, 20, 30});
  group->destroyNow();
}

TEST(Utilities, APanelThatFadesOutTakesTouchesUntilItIsGone) {
  Ref<SceneObject> panel = SceneObject::make("panel");
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<CanvasGroup> group = panel->add<CanvasGroup>();
  // Alpha falls by 2 a second, so the fade takes about 30 frames. After 28 the panel is nearly
  // invisible but still has to take touches; after 32 it must be off altogether.
  player->start(CommonFunctions::CanvasGroupFadeOut(group, 2, false, false));
  for (int frame = 0; frame < 28; ++frame) runFrame();
  EXPECT_NEAR(group->alpha, 0.05f, 0.04f);
  EXPECT_TRUE(panel->isActive() && group->interactable);
  for (int frame = 0; frame < 4; ++frame) runFrame();
  EXPECT_EQ(group->alpha, 0);
  EXPECT_FALSE(panel->isActive() || group->interactable || group->blocksTouches);

  // The routine has to switch the panel on at once, before the first frame, and bring it to full
  // size in half a second.
  player->start(CommonFunctions::ScaleRoutine(0.5f, panel, true));
  EXPECT_TRUE(panel->isActive());
  for (int frame = 0; frame < 15; ++frame) runFrame();
  EXPECT_NEAR(panel->scale().x, 0.5f, 0.05f);
  for (int frame = 0; frame < 16; ++frame) runFrame();
  EXPECT_EQ(panel->scale().x, 1);
  panel->destroyNow();
  player->object().destroyNow();
}

TEST(Utilities, AScrollViewBringsAnItemIntoItsMiddle) {
  Ref<SceneObject> frame = SceneObject::make("frame");
  Ref<Rectangle> seen = frame->add<Rectangle>();
  seen->setSize({200, 100});
  Ref<ScrollView> view = frame->add<ScrollView>();
  view->content = SceneObject::make("content", frame)->add<Rectangle>();
  view->content->setSize({1000, 600});
  // At half scale the content measures 500 by 300 in a view of 200 by 100, so it can move 150 to
  // either side. An item at -250 lies 125 from the middle and can still be centred; one at 480
  // lies 240 away and can't.
  view->content->object().setScale(0.5f);
  view->horizontal = true;
  Ref<Rectangle> item = SceneObject::make("item", view->content->object())->add<Rectangle>();
  item->setSize({40, 40});
  for (Vector2 place : {Vector2{0, 0}, Vector2{-250, 150}, Vector2{100, -90}}) {
    item->setAnchoredPosition(place);
    KSUtils::Utils::FocusOnItem(view, item);
    expectNear(item->centre(), seen->centre());
  }
  item->setAnchoredPosition({480, 0});  // at the end, it comes as near as it can
  KSUtils::Utils::FocusOnItem(view, item);
  EXPECT_EQ(view->position().x, 1);
  frame->destroyNow();
}

// The forms depend on the language: language 0 adds an s for the plural and can capitalise each
// word, with a space in front, while language 1 ignores the plural flag and capitalises only the
// first word, even when no form is asked for.
TEST(Texts, AreShownInTheWantedFormOfEachLanguage) {
  LocalizationManager& texts = *SceneObject::make("texts")->add<LocalizationManager>();
  struct Case {
    int language;
    std::string text;
    CaseType form;
    bool isPlural, hasColon;
    std::string shown;
  };
  for (const Case& each : {Case{0, "goods_train", CaseType::firstcaseUpper, false, false, " Goods Train"},
                           Case{0, "goods_train", CaseType::none, true, true, "goods trains:"},
                           Case{0, "goods_train", CaseType::upper, false, false, "GOODS TRAIN"},
                           Case{1, "goods_train", CaseType::none, true, true, "Goods train:"},
                           Case{1, "goods_train", CaseType::firstcaseUpper, false, false, "Goods train"}}) {
    MainController::optionData->language = each.language;
    EXPECT_EQ(texts.Value(each.text, each.form, each.isPlural, each.hasColon), each.shown) << each.language;
  }
  // The options are shared by all tests, so the language goes back to 0.
  MainController::optionData->language = 0;
  texts.object().destroyNow();
}

}  // namespace
