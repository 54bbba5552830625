#include <gtest/gtest.h>

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Geometry.h"
#include "core/utilities/Utils.h"
#include "platform/interface/ScrollView.h"

namespace {

void expectNear(Vector3 actual, Vector3 expected) {
  EXPECT_LT(distance(actual, expected), 0.001f) << actual.x << ' ' << actual.y << ' ' << actual.z;
}

class Player : public Component {
  DESCRIBED(Player)
};
DESCRIPTION(Player, Component)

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

  CommonFunctions::SetParent_ResetTransform_SetPreviousParent(crane, hook);
  EXPECT_EQ(crane->parent(), root);
  EXPECT_EQ(crane->siblingIndex(), 0);
  expectNear(crane->position(), {10, 20, 30});
  expectNear(crane->forward(), hook->forward());
  expectNear(crane->worldScale(), {1, 1, 1});

  Ref<SceneObject> group = CommonFunctions::GroupByNewParent("yard", {root, hook});
  expectNear(group->position(), {6.5f, 10, 15});
  expectNear(hook->position(), {10, 20, 30});
  group->destroyNow();
}

TEST(Utilities, APanelThatFadesOutTakesTouchesUntilItIsGone) {
  Ref<SceneObject> panel = SceneObject::make("panel");
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<CanvasGroup> group = panel->add<CanvasGroup>();
  player->start(CommonFunctions::CanvasGroupFadeOut(group, 2, false, false));
  for (int frame = 0; frame < 28; ++frame) runFrame();
  EXPECT_NEAR(group->alpha, 0.05f, 0.04f);
  EXPECT_TRUE(panel->isActive() && group->interactable);
  for (int frame = 0; frame < 4; ++frame) runFrame();
  EXPECT_EQ(group->alpha, 0);
  EXPECT_FALSE(panel->isActive() || group->interactable || group->blocksTouches);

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

TEST(Utilities, ShufflesKeepEveryItemAndRepeatWithTheGamesSeed) {
  const List<int> sorted{1, 2, 3, 4, 5, 6, 7, 8, 9};
  List<List<int>> shuffled;
  for (int run = 0; run < 2; ++run) {
    rng().seed(3);
    List<int> list = sorted;
    shuffled.add(CommonFunctions::Randomize(list));
    shuffled.add(CommonFunctions::Randomized(sorted));
  }
  for (int i : {0, 1}) {
    EXPECT_NE(shuffled[i], sorted);
    EXPECT_TRUE(std::ranges::is_permutation(shuffled[i], sorted));
    EXPECT_EQ(shuffled[i], shuffled[i + 2]);
  }
}

TEST(Utilities, MovesEndWhereTheyShould) {
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<SceneObject> mover = SceneObject::make("mover", player->object()),
                   goal = SceneObject::make("goal", player->object());
  const Vector3 from{1, 2, 3}, to{5, 2, 0};
  goal->setPosition(to);
  using namespace KSUtils;
  auto expectEnd = [&](Sequence move, Vector3 end) {
    mover->setPosition(from);
    SequenceHandle running = player->start(std::move(move));
    runSeconds(3);
    EXPECT_FALSE(running.running());
    EXPECT_LT(distance(mover->position(), end), 0.05f);
  };
  expectEnd(CommonFunctions::SpringMovement(mover, goal, true, 0.5f), to);
  expectEnd(CommonFunctions::SpringMovement(mover, goal, false, 0.2f), to);
  expectEnd(CommonFunctions::MovementFunction(mover, goal, nullptr, 1, Ease::outQuad), to);
  expectEnd(CommonFunctions::ShakeRoutine(mover, 1, 2, 1), from);
  expectEnd(Utils::Lerp(mover, {}, goal, 1, TransformLerpEnum::Position, Space::World), to);
  expectEnd(Utils::Lerp(mover, {}, goal, 1, TransformLerpEnum::Scale, Space::World), from);
  player->object().destroyNow();
}

TEST(Utilities, MusicMakesRoomForAVoiceAndComesBack) {
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<SoundSource> voice = player->object().add<SoundSource>(), music = player->object().add<SoundSource>();
  voice->clip = Asset<SoundClip>::load("sounds/station/chime.ogg");
  music->volume = 0.75f;
  player->start(KSUtils::Utils::SetAudioSourcePriority(voice, music, 0.7f, 0.3f));
  voice->play();
  runSeconds(0.3f);
  EXPECT_NEAR(music->volume, 0.25f, 0.001f);
  voice->stop();
  runSeconds(0.3f);
  EXPECT_NEAR(music->volume, 0.75f, 0.001f);
  player->object().destroyNow();
}

TEST(Utilities, ARopeHangsThroughElevenPoints) {
  List<Vector3> points{{9, 9, 9}};
  BezierCurve::GetBezierCurve({0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}, points);
  ASSERT_EQ(points.count(), 11);
  expectNear(points[0], {0, 0, 0});
  expectNear(points[5], {0.5f, 0.75f, 0});
  expectNear(points[10], {1, 0, 0});
}

TEST(Utilities, TwoFingersPinchAndTurn) {
  pressTouch(0, {300, 300});
  pressTouch(1, {400, 300});
  runSeconds(0.1f);
  struct Case {
    Vector2 secondFinger;
    float pinch, turn;
  };
  for (const Case& each : {Case{{400, 300}, 0, 0}, Case{{450, 300}, 50, 0}, Case{{300, 150}, 0, 41.70f}}) {
    moveTouch(1, each.secondFinger);
    runFrame();
    TouchLogic::Calculate();
    EXPECT_NEAR(TouchLogic::pinchDistanceDelta, each.pinch, 0.01f);
    EXPECT_NEAR(TouchLogic::turnAngleDelta, each.turn, 0.05f);
  }
  EXPECT_NEAR(TouchLogic::turnAngle, 270, 0.01f);
  for (int finger : {0, 1}) releaseTouch(finger);
  runSeconds(0.1f);
}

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
  MainController::optionData->language = 0;
  texts.object().destroyNow();
}

}  // namespace
