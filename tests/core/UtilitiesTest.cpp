/*
 * Tries out the general helpers one by one on small scenes built in place: rounding, moving
 * objects to other parents, fades and movements, scroll views, canvas geometry, shuffles, sounds,
 * touches and text forms. Helpers that take time are sequences: a Player starts them, and the test
 * runs frames of a sixtieth of a second and looks at the state halfway and after the end. Most of
 * the tests destroy the objects they made, and those that change the time scale, the language or
 * the touches put them back, because all tests share one process.
 */
#include <gtest/gtest.h>

#include "Complaints.h"
#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/CommonFunctions.h"
#include "core/utilities/Geometry.h"
#include "core/utilities/Utils.h"
#include "platform/interface/ScrollView.h"

namespace {

// Compares by the distance between the two points, so small errors on the three axes count
// together. The actual values are printed on failure.
void expectNear(Vector3 actual, Vector3 expected) {
  EXPECT_LT(distance(actual, expected), 0.001f) << actual.x << ' ' << actual.y << ' ' << actual.z;
}

// Has no behaviour of its own. It is there because a sequence needs a component to run on.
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
  // Halves go to the even neighbour: 2.5 becomes 2, 3.5 becomes 4 and 1.25 with one digit becomes
  // 1.2. Negative digits round in front of the point, so 1234 with -2 becomes 1200.
  for (const Case& each : {Case{2.5f, 0, 2}, Case{3.5f, 0, 4}, Case{-2.5f, 0, -2}, Case{1.25f, 1, 1.2f},
                           Case{1.26f, 1, 1.3f}, Case{1234, -2, 1200}})
    EXPECT_FLOAT_EQ(CommonFunctions::Round(each.value, each.digits), each.rounded) << each.value;
  // 15 lies one and a half times along the way from 0 to 10, so it maps to 100 + 1.5 * 100 = 250.
  // The clamped form stops at 200.
  EXPECT_EQ(CommonFunctions::Remap(15, 0, 10, 100, 200), 250);
  EXPECT_EQ(CommonFunctions::RemapClamped(15, 0, 10, 100, 200), 200);
}

TEST(Utilities, AnObjectTakesAnothersPlaceAndKeepsItsOwnParent) {
  Ref<SceneObject> root = SceneObject::make("root");
  // The parent is moved and turned, so that a helper that confused local with world values would
  // put the crane somewhere else.
  root->setPosition({3, 0, 0});
  root->setAngles({0, 90, 0});
  Ref<SceneObject> crane = SceneObject::make("crane", root);
  // A second child shows that the crane returns to its old index and isn't put at the end.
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
  // Position and direction come from the hook, but its scale of 2 must not.
  expectNear(crane->worldScale(), {1, 1, 1});

  Ref<SceneObject> group = CommonFunctions::GroupByNewParent("yard", {root, hook});
  // The new parent stands in the middle of its members: halfway between (3, 0, 0) and (10, 20,
  // 30). The members stay where they are in the world.
  expectNear(group->position(), {6.5f, 10, 15});
  expectNear(hook->position(), {10, 20, 30});
  group->destroyNow();
}

TEST(Utilities, ACranePutsItsLoadDownWhereTheHookIs) {
  const Ref<SceneObject> hook = SceneObject::make("hook"), load = SceneObject::make("load", hook);
  SceneObject::make("lid", SceneObject::make("box", load));
  hook->setPosition({10, 20, 30});
  hook->setAngles({0, 90, 0});
  // Off the hook's own point on purpose: the load has to end up exactly at the hook, without this
  // offset.
  load->setLocalPosition({4, 4, 4});
  load->setScale(3);
  CommonFunctions::SetParent_ResetTransform_UnsetParent(load, hook);
  EXPECT_FALSE(load->parent());
  expectNear(load->position(), {10, 20, 30});
  // A turn by 90 degrees about the upright axis points forward along x.
  expectNear(load->forward(), {1, 0, 0});
  expectNear(load->scale(), {3, 3, 3});

  expectComplaint("No gameobject found in that name!");
  // An unknown name is logged and changes nothing, so the load stays without a parent.
  CommonFunctions::SetParentByName("another hook", load);
  EXPECT_FALSE(load->parent());
  CommonFunctions::SetParentByName("hook", load);
  EXPECT_EQ(load->parent(), hook);
  expectNear(load->position(), {10, 20, 30});
  // The layer goes down through all the children, here two levels deep, but not up to the hook.
  CommonFunctions::SetLayerToSceneObject(load, 7);
  EXPECT_EQ(load->child("box/lid")->layer(), 7);
  EXPECT_EQ(hook->layer(), 0);

  const Ref<SoundSource> squeak = load->add<SoundSource>();
  squeak->pitch = 0.7f;
  const Ref<Component> copy = CommonFunctions::CopyComponent<Component>(squeak, hook);
  EXPECT_EQ(copy, hook->find<SoundSource>());
  EXPECT_EQ(hook->find<SoundSource>()->pitch, 0.7f);
  CommonFunctions::ResetTransform(hook);
  // The load hangs at the hook's own point, so it goes to the origin along with it.
  expectNear(load->position(), {0, 0, 0});
  expectNear(CommonFunctions::ClampVector({5, -5, 0.5f}, {0, 0, 0}, {1, 1, 1}), {1, 0, 0.5f});
  hook->destroyNow();
}

TEST(Utilities, APanelThatFadesOutTakesTouchesUntilItIsGone) {
  Ref<SceneObject> panel = SceneObject::make("panel");
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<CanvasGroup> group = panel->add<CanvasGroup>();
  // The 2 is a speed, not a time: the alpha falls by 2 a second and is gone after half a second,
  // or 30 frames. After 28 frames 1 - 2 * 28 / 60 leaves about 0.07.
  player->start(CommonFunctions::CanvasGroupFadeOut(group, 2, false, false));
  for (int frame = 0; frame < 28; ++frame) runFrame();
  EXPECT_NEAR(group->alpha, 0.05f, 0.04f);
  // Almost invisible, the panel still takes touches. It is switched off only with the last step.
  EXPECT_TRUE(panel->isActive() && group->interactable);
  for (int frame = 0; frame < 4; ++frame) runFrame();
  EXPECT_EQ(group->alpha, 0);
  EXPECT_FALSE(panel->isActive() || group->interactable || group->blocksTouches);

  // Here the number is a time: half a second, so after 15 frames the scale is at a half. The panel
  // was switched off by the fade and has to be active again at once.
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
  // Drawn at half its size, the content is 500 by 300 in a frame of 200 by 100. The helper has to
  // take this scale into account to hit the middle.
  view->content->object().setScale(0.5f);
  view->horizontal = true;
  Ref<Rectangle> item = SceneObject::make("item", view->content->object())->add<Rectangle>();
  item->setSize({40, 40});
  for (Vector2 place : {Vector2{0, 0}, Vector2{-250, 150}, Vector2{100, -90}}) {
    item->setAnchoredPosition(place);
    KSUtils::Utils::FocusOnItem(view, item);
    expectNear(item->centre(), seen->centre());
  }
  // The frame shows 400 of the content's 1000 units, so its middle can get no further than 300
  // from the content's middle. An item at 480 can't be centred, and the view stops at its end.
  item->setAnchoredPosition({480, 0});  // at the end, it comes as near as it can
  KSUtils::Utils::FocusOnItem(view, item);
  EXPECT_EQ(view->position().x, 1);
  frame->destroyNow();
}

TEST(Utilities, AListGlidesToAPointAlsoInAPause) {
  const Ref<SceneObject> frame = SceneObject::make("frame");
  frame->add<Rectangle>()->setSize({200, 100});
  const Ref<ScrollView> view = frame->add<ScrollView>();
  view->content = SceneObject::make("content", frame)->add<Rectangle>();
  view->content->setSize({1000, 100});
  view->horizontal = true;
  for (auto [point, position] : {std::pair{0.0f, 0.0f}, {500, 0.5f}, {1000, 1}}) {
    KSUtils::Utils::FocusAtPoint(view, {point, 0});
    EXPECT_FLOAT_EQ(view->position().x, position);
  }
  const Ref<Player> player = frame->add<Player>();
  // The glide has to go by real time, since game time stands still from here on.
  setTimeScale(0);
  // The loop above left the view at 1. At speed 2 the way to 0.5 takes half a second, and at half
  // time an easing that slows down has covered 0.75 of it: 1 - 0.75 * 0.5 = 0.625.
  const SequenceHandle glide = player->start(KSUtils::Utils::FocusAtPointCoroutine(view, {500, 0}, 2));
  for (int frame = 0; frame < 15; ++frame) runFrame();
  EXPECT_NEAR(view->position().x, 0.625f, 0.03f);  // three quarters of the way, as it slows down
  for (int frame = 0; frame < 16; ++frame) runFrame();
  EXPECT_FALSE(glide.running());
  EXPECT_FLOAT_EQ(view->position().x, 0.5f);
  // The time scale holds for the whole process; left at 0 it would stop the tests that follow.
  setTimeScale(1);
  frame->destroyNow();
}

TEST(Utilities, AWidgetIsMeasuredFromItsParentsEdges) {
  const Ref<SceneObject> page = SceneObject::make("page");
  const Ref<Rectangle> area = page->add<Rectangle>();
  const Ref<Canvas> canvas = page->add<Canvas>();
  const Vector2 size = area->size();
  const Ref<Rectangle> card = SceneObject::make("card", page)->add<Rectangle>();
  // Stretched over the whole parent, so the card's size follows from the distances to the four
  // edges.
  card->setAnchors({{0, 0}, {1, 1}});
  using KSUtils::Utils;
  Utils::SetLeft(card, 10), Utils::SetRight(card, 20), Utils::SetTop(card, 30), Utils::SetBottom(card, 40);
  EXPECT_EQ(card->lowerLeftOffset(), (Vector2{10, 40}));
  // Right and top count inwards, so 20 and 30 are stored as negative offsets from the upper right
  // corner. Width and height shrink by 10 + 20 and 30 + 40.
  EXPECT_EQ(card->upperRightOffset(), (Vector2{-20, -30}));
  EXPECT_NEAR(card->width(), size.x - 30, 0.01f);
  EXPECT_NEAR(card->height(), size.y - 70, 0.01f);

  card->setAnchors({});
  card->setSize({100, 40});
  card->object().setScale(2);
  const Vector3 middle = card->object().position();
  // The world scale includes that of the canvas as well as the card's own 2, so the expected
  // numbers hold for any canvas.
  const Vector3 scale = card->object().worldScale();
  const Rect seen = Utils::RectTransformToScreenSpace(card);
  EXPECT_NEAR(seen.x, middle.x - 50 * scale.x, 0.01f);
  EXPECT_NEAR(seen.height, 40 * scale.y, 0.01f);

  // What stands in the middle of the view appears in the middle of the canvas; what is left of it, further left.
  const Ref<Camera> eye = SceneObject::make("eye")->add<Camera>();
  const Vector2 ahead = Utils::WorldToCanvasPosition(canvas, eye, {0, 0, 10});
  // The middle of the view is at 0.5, and canvas positions count from the pivot. With the pivot in
  // the middle the result is 0.
  EXPECT_NEAR(ahead.x, (0.5f - area->pivot().x) * size.x, 0.1f);
  EXPECT_LT(Utils::WorldToCanvasPosition(canvas, eye, {-1, 0, 10}).x, ahead.x - 1);
  eye->object().destroyNow();
  page->destroyNow();
}

TEST(Utilities, ShufflesKeepEveryItemAndRepeatWithTheGamesSeed) {
  const List<int> sorted{1, 2, 3, 4, 5, 6, 7, 8, 9};
  List<List<int>> shuffled;
  for (int run = 0; run < 2; ++run) {
    // Both runs start from the same seed and make the same two calls in the same order, which is
    // what makes their results comparable.
    rng().seed(3);
    // A copy for each run, because the original is constant and serves as the measure below.
    List<int> list = sorted;
    shuffled.add(CommonFunctions::Randomize(list));
    shuffled.add(CommonFunctions::Randomized(sorted));
  }
  // The list holds four results, two per run, so 0 belongs with 2 and 1 with 3.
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
  // Puts the mover back to its start, gives the movement three seconds and expects it to have
  // ended by itself, not just to have come close.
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
  // A shake has to return to where it began, and the scaling in the last line must leave the
  // position alone, so both expect `from`.
  expectEnd(CommonFunctions::ShakeRoutine(mover, 1, 2, 1), from);
  expectEnd(Utils::Lerp(mover, {}, goal, 1, TransformLerpEnum::Position, Space::World), to);
  expectEnd(Utils::Lerp(mover, {}, goal, 1, TransformLerpEnum::Scale, Space::World), from);
  player->object().destroyNow();
}

TEST(Utilities, EffectsTakeTheirTimeAndEnd) {
  const Ref<Player> player = SceneObject::make("player")->add<Player>();
  const Ref<SceneObject> sign = SceneObject::make("sign", player->object());
  const Ref<Image> picture = sign->add<Image>();
  const Ref<SoundSource> whistle = player->object().add<SoundSource>();

  whistle->volume = 0.8f;
  // From 0.8 down to 0.2 in one second, so 0.5 at half time.
  player->start(CommonFunctions::AudioSourceFade(whistle, 0.2f, 1));
  runSeconds(0.5f);
  EXPECT_NEAR(whistle->volume, 0.5f, 0.02f);
  runSeconds(0.6f);
  EXPECT_EQ(whistle->volume, 0.2f);
  // With no time given, the volume is set within start(), before any frame has run.
  player->start(CommonFunctions::AudioSourceFade(whistle, 0, 0));
  EXPECT_EQ(whistle->volume, 0) << "at once";

  // Again a speed: at 2 a second half of the picture's alpha is left after 0.25 seconds. When it
  // is gone, the object is switched off too.
  player->start(CommonFunctions::RawImageFadeOut(picture, 2, false));
  runSeconds(0.25f);
  EXPECT_NEAR(picture->color.a, 0.5f, 0.05f);
  runSeconds(0.3f);
  EXPECT_TRUE(picture->color.a == 0 && !sign->isActive());

  player->start(CommonFunctions::EaseOutBounceRoutine(1, sign));
  runSeconds(0.5f + 1 / 60.0f);
  // The usual bounce curve has the value 7.5625 * (0.5 - 1.5 / 2.75)² + 0.75, about 0.766, at half
  // time.
  EXPECT_NEAR(sign->scale().x, 0.766f, 0.03f);
  runSeconds(0.6f);
  EXPECT_NEAR(sign->scale().x, 1, 0.02f);

  const SequenceHandle pulse = player->start(CommonFunctions::BounceEffectRoutine(4, sign));
  // Start values outside the possible range, so the first frame replaces both. The pulse is then
  // followed to its end to find its smallest and largest scale.
  float least = 9, most = 0;
  while (pulse.running()) {
    runFrame();
    least = std::min(least, sign->scale().x), most = std::max(most, sign->scale().x);
  }
  EXPECT_NEAR(least, 0.8f, 0.01f);
  EXPECT_NEAR(most, 1.6f, 0.01f);

  const Ref<Camera> eye = sign->add<Camera>();
  const SequenceHandle shake = player->start(CommonFunctions::CameraShakeRoutine(eye, 0.5f, 3, 1));
  runSeconds(0.2f);
  EXPECT_GT(length(sign->localPosition()), 0);
  runSeconds(0.6f);
  EXPECT_FALSE(shake.running());
  // The shake moves the camera's own object and has to put it back exactly, or each shake would
  // leave it a little further off.
  expectNear(sign->localPosition(), {});

  const Asset<Material> belt = std::make_shared<Material>();
  player->start(CommonFunctions::TileTextureCoroutine(belt, 2, false, true, 1, -1));
  // Speed 2 for half a second in the direction -1 gives an offset of -1. The horizontal axis is
  // switched off and stays at 0.
  runSeconds(0.5f);
  EXPECT_EQ(belt->offset().x, 0);
  EXPECT_NEAR(belt->offset().y, -1, 0.05f);
  player->object().destroyNow();
}

TEST(Utilities, MusicMakesRoomForAVoiceAndComesBack) {
  Ref<Player> player = SceneObject::make("player")->add<Player>();
  Ref<SoundSource> voice = player->object().add<SoundSource>(), music = player->object().add<SoundSource>();
  voice->clip = Asset<SoundClip>::load("sounds/station/chime.ogg");
  music->volume = 0.75f;
  // Started before the voice plays: the sequence waits for it, lowers the music while it sounds
  // and raises it again when it stops.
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
  // The point that is in the list already has to go, otherwise there would be twelve.
  List<Vector3> points{{9, 9, 9}};
  BezierCurve::GetBezierCurve({0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {1, 0, 0}, points);
  ASSERT_EQ(points.count(), 11);
  expectNear(points[0], {0, 0, 0});
  // At the middle of the curve the four points weigh 1, 3, 3 and 1 eighths: x is (3 + 1) / 8 = 0.5
  // and y is (3 + 3) / 8 = 0.75.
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
  // The deltas compare with the frame before, so the order of the cases matters. The fingers are
  // 100, 150 and again 150 apart: the second case pinches by 50 without turning, the third turns
  // without pinching.
  for (const Case& each : {Case{{400, 300}, 0, 0}, Case{{450, 300}, 50, 0}, Case{{300, 150}, 0, 41.70f}}) {
    moveTouch(1, each.secondFinger);
    runFrame();
    TouchLogic::Calculate();
    EXPECT_NEAR(TouchLogic::pinchDistanceDelta, each.pinch, 0.01f);
    EXPECT_NEAR(TouchLogic::turnAngleDelta, each.turn, 0.05f);
  }
  EXPECT_NEAR(TouchLogic::turnAngle, 270, 0.01f);
  // Touches outlast the test, so both fingers are lifted and the release gets time to be seen.
  for (int finger : {0, 1}) releaseTouch(finger);
  runSeconds(0.1f);
}

TEST(Texts, AreShownInTheWantedFormOfEachLanguage) {
  // This manager has no rows, so each text falls back to its key and only the shaping of the words
  // is tested.
  LocalizationManager& texts = *SceneObject::make("texts")->add<LocalizationManager>();
  struct Case {
    int language;
    std::string text;
    CaseType form;
    bool isPlural, hasColon;
    std::string shown;
  };
  // In English each word gets its capital, with a space in front of the first, and the plural gets
  // an s. In language 1 the fallback has one capital at the start and no plural s, but the colon
  // is still added.
  for (const Case& each : {Case{0, "goods_train", CaseType::firstcaseUpper, false, false, " Goods Train"},
                           Case{0, "goods_train", CaseType::none, true, true, "goods trains:"},
                           Case{0, "goods_train", CaseType::upper, false, false, "GOODS TRAIN"},
                           Case{1, "goods_train", CaseType::none, true, true, "Goods train:"},
                           Case{1, "goods_train", CaseType::firstcaseUpper, false, false, "Goods train"}}) {
    MainController::optionData->language = each.language;
    EXPECT_EQ(texts.Value(each.text, each.form, each.isPlural, each.hasColon), each.shown) << each.language;
    EXPECT_EQ(texts.ManualReturnTranslation(each.text, each.form, each.isPlural, each.hasColon), each.shown);
  }
  // Back to English for the tests that follow.
  MainController::optionData->language = 0;
  texts.object().destroyNow();
}

}  // namespace
