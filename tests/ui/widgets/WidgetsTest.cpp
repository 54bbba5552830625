/*
 * Tries small interface components on an empty stage, without the running game. The tests hang
 * widgets below a common parent, fill in the references that a template would otherwise supply,
 * start a routine or call a method, and let frames pass. Many checks lie just before and just
 * after the moment a change is due, so whoever alters a duration in a component has to alter the
 * waits here too. Time scale, clock and touches are shared by the whole process, and a test that
 * changes them has to put them back.
 */
#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "platform/drawing/LineRenderer.h"
#include "platform/interface/Input.h"
#include "platform/services/NewInstall.h"
#include "ui/screens/unused/MenuPictures.h"
#include "ui/transitions/TweenBase.h"
#include "ui/transitions/unused/UIAnchoring.h"
#include "ui/widgets/ButtonAnim.h"
#include "ui/widgets/CloseScreen.h"
#include "ui/widgets/ProgressBar.h"
#include "ui/widgets/TweenScale.h"
#include "ui/widgets/unused/Connection.h"
#include "ui/widgets/unused/Glint.h"
#include "ui/widgets/unused/Notices.h"
#include "ui/widgets/unused/PopUpTimer.h"
#include "ui/widgets/unused/RotateZoom.h"
#include "ui/widgets/unused/ShowResource.h"
#include "ui/widgets/unused/SpriteAnimation.h"
#include "ui/widgets/unused/UIImagesAnimation.h"

namespace {

class MenuWidgets : public testing::Test {
 protected:
  EmptyStage stage;
  Ref<SceneObject> screen = SceneObject::make("screen");

  void SetUp() override { screen->add<Rectangle>(); }
  // The time scale is global, and a test that stops time would otherwise freeze those after it.
  void TearDown() override { setTimeScale(1); }

  // Makes a new child of the screen that carries a T. The Rectangle is added first, so it is
  // already there when T is set up, and tests can fetch it from the object afterwards.
  template <class T>
  Ref<T> widget() {
    Ref<SceneObject> object = SceneObject::make("widget", screen);
    object->add<Rectangle>();
    return object->add<T>();
  }
};

TEST_F(MenuWidgets, ElementsLeaveInTheReverseOrderOfTheirEntry) {
  Ref<TweenBase> driver = screen->add<TweenBase>();
  // The empty entry in the middle must be skipped, both on the way in and on the way out.
  List<Ref<UIElement>> group{widget<UIElement>(), nullptr, widget<UIElement>()};
  UIElement &first = *group[0], &last = *group[2];
  last.delay = 0.5f;
  last.origin = originDirection::up;
  driver->groupTransition(group, transitionType::moveIn);
  // The starting places are taken at once, before a frame has run: ten units to the left by
  // default and ten above for an origin of up.
  EXPECT_EQ(first.rectTransform->anchoredPosition(), (Vector2{-10, 0}));
  EXPECT_EQ(last.rectTransform->anchoredPosition(), (Vector2{0, 10}));
  runSeconds(0.4f);
  // Alphas lie between 0 and 1, so a difference of 1 means that the first is fully shown and the
  // last not at all. The last still waits, with 0.1 of its 0.5 seconds to go.
  EXPECT_EQ(first.canvasGroup->alpha - last.canvasGroup->alpha, 1);
  runSeconds(0.5f);

  driver->groupTransition(group, transitionType::moveOut);
  runSeconds(0.3f);
  // The same difference now has another cause: the last has already left, while the first waits
  // for its turn.
  EXPECT_EQ(first.canvasGroup->alpha - last.canvasGroup->alpha, 1);

  // The exit that is still pending has to be dropped, or the first element would fade out after it
  // had come in.
  driver->groupTransition(group, transitionType::moveIn);  // while the first still waits to leave
  runSeconds(1);
  for (const UIElement* element : {&first, &last}) {
    EXPECT_EQ(element->canvasGroup->alpha, 1);
    EXPECT_EQ(element->rectTransform->anchoredPosition(), Vector2{});
  }

  driver->itemTransition(&last.object(), transitionType::moveIn);
  EXPECT_EQ(last.canvasGroup->alpha, 0);
  runSeconds(0.4f);
  EXPECT_EQ(last.canvasGroup->alpha, 1) << "alone it does not wait";
}

TEST_F(MenuWidgets, WidgetsAreMeasuredInPixelsAndANoticeCloses) {
  const Ref<UIAnchoring> measure = widget<UIAnchoring>();
  EXPECT_EQ(measure->ScreenCanvasRatio(), 1) << "without a canvas";
  // The reference width is half the screen's, so a canvas unit is two pixels and the card of 30 by
  // 40 measures 60 by 80.
  screen->add<Canvas>()->referenceSize = {static_cast<float>(screenWidth()) / 2, 500};
  const Ref<Rectangle> card = widget<Image>()->object().find<Rectangle>();
  card->setSize({30, 40});
  EXPECT_EQ(measure->GetRectTransformFitSize(card), (Vector2{60, 80}));

  const Ref<NoticeWindow> notice = widget<NoticeWindow>();
  notice->conformBtn = widget<Button>();
  notice->_description = widget<Label>();
  notice->_noticeWindow = widget<CanvasGroup>();
  runSeconds(0.5f);
  notice->OnOpenMechanism("The line is closed.");
  runSeconds(0.5f);
  EXPECT_EQ(notice->_noticeWindow->alpha, 1);
  EXPECT_EQ(notice->_description->text, "The line is closed.");
  notice->conformBtn->click();
  runSeconds(0.5f);
  EXPECT_EQ(notice->_noticeWindow->alpha, 0);
}

TEST_F(MenuWidgets, AGlintRestsAtItsEndAndBeginsAgain) {
  for (float from : {-302.0f, 302.0f}) {  // not a whole number of steps
    Ref<Glint> glint = widget<Glint>();
    glint->startingpos = from;
    glint->endingpos = -from;
    // The direction is not worked out from the two ends, so the flag has to agree with them: set
    // when the glint runs from 302 down to -302.
    glint->isMinus = from > 0;
    glint->StartGlint();
    runSeconds(2.2f);  // 604 units at 450 a second, then most of the pause
    // At 60 frames a second a step is 7.5 units, so the glint may rest up to one step away from
    // its end.
    EXPECT_NEAR(glint->object().localPosition().x, -from, 8);
    runSeconds(0.2f);
    // At 450 units a second, 50 units are about 0.11 seconds, so the new pass has only just begun.
    EXPECT_NEAR(glint->object().localPosition().x, from, 50);
  }
}

TEST_F(MenuWidgets, APopUpClosesInAPause) {
  Ref<TweenScale> popUp = widget<TweenScale>();
  setTimeScale(0);
  popUp->OnClose({});
  // Scaled time stands still, so frames are counted instead of seconds. Closing has to advance
  // without it and finish within eight frames.
  for (int i = 0; i < 8; ++i) runFrame();
  EXPECT_FALSE(popUp->object().isActive());
  popUp->OnOpen({2, 2, 2});
  EXPECT_TRUE(popUp->object().isActive());
  // Opening may not depend on time either: the full size is there in the call itself.
  EXPECT_EQ(popUp->object().scale().x, 2);
}

TEST_F(MenuWidgets, APanelOpensAndThenRevealsItsButtons) {
  Ref<CloseScreen> panel = widget<CloseScreen>();
  panel->_image = panel->object().find<Rectangle>();
  Ref<ButtonAnim> button = widget<Image>()->object().add<ButtonAnim>();
  button->text = widget<Label>();
  panel->buttonAnim = {button};
  // The handle is stored by the caller and cleared by the routine, which is how others can tell
  // that the panel has finished opening.
  panel->lerpO = panel->start(panel->LerpOpen());
  runSeconds(0.5f);
  EXPECT_FALSE(panel->lerpO);
  EXPECT_EQ(panel->_image->lowerLeftOffset(), Vector2{});
  // The buttons wait until the panel is open: the text is still hidden after half a second and
  // appears within the next 1.2.
  EXPECT_FALSE(button->text->object().isActive());
  runSeconds(1.2f);
  EXPECT_TRUE(button->text->object().isActive());
  EXPECT_EQ(static_cast<float>(button->img->fill), 0);

  panel->start(panel->LerpClose(ScreenNames::None, &button->object()));
  runSeconds(0.5f);
  // The object handed to LerpClose has been taken out of the tree when the panel is closed.
  EXPECT_FALSE(button->object().parent());
}

TEST_F(MenuWidgets, DoorsSlideOnce) {
  Ref<SlideOpen> doors = widget<SlideOpen>();
  doors->leftImg = widget<Image>();
  doors->rightImg = widget<Image>();
  doors->lerpImg = widget<Image>();
  doors->factor = 5;
  // The routine runs twice on the same doors. The left one stays at 100, while the right one ends
  // at -100 the first time and at 0 the second.
  for (float rightDoor : {-100.0f, 0.0f}) {
    doors->start(doors->LerpAnim());
    runSeconds(1.5f);
    EXPECT_EQ(doors->leftImg->object().position().y, 100);
    EXPECT_EQ(doors->rightImg->object().position().y, rightDoor);
  }
}

TEST_F(MenuWidgets, TheEnergyBubbleCountsDownForFiveSeconds) {
  // No game is running here, so the records that the bubble reads have to be created first.
  MainController::createGlobals();
  // With the clock stopped the text can be compared to the second, although five seconds of game
  // time pass.
  stopClockAt(DateTime::of(2026, 3, 1, 12));
  MainController::playerdata->driverEnergyTimer = DateTime::of(2026, 3, 1, 10, 4, 9);
  Ref<PopUpTimer> bubble = widget<PopUpTimer>();
  bubble->timer = widget<Label>();
  bubble->useGemBtn = widget<Button>();
  bubble->obj = &bubble->timer->object();
  bubble->start(bubble->PopUp());
  runSeconds(5);
  letClockRun();
  // The time left until 13:04:09, three hours after the stored 10:04:09, as seen from twelve
  // o'clock.
  EXPECT_EQ(bubble->timer->text, "01:04:09");
  EXPECT_EQ(bubble->obj->scale().x, 1);
  runSeconds(1);
  EXPECT_FALSE(bubble->obj->isActive());
}

TEST_F(MenuWidgets, StripesLeaveNothingBehind) {
  Ref<Image> picture = widget<Image>();
  Ref<UIImagesAnimation> stripes = picture->object().add<UIImagesAnimation>();
  stripes->thisImage = picture;
  stripes->sampleImage = widget<Image>();
  stripes->start(stripes->AnimRoutine());
  stripes->start(stripes->AlphaRoutine());
  // The two widgets made above plus at least six stripes, which must be there as soon as the
  // routines start.
  EXPECT_GE(screen->childCount(), 2 + 6);
  runSeconds(4);
  // The stripes have removed themselves and left just the two widgets, and the picture is opaque
  // again.
  EXPECT_EQ(screen->childCount(), 2);
  EXPECT_EQ(picture->color.a, 1);
}

TEST_F(MenuWidgets, AProgressBarReachesEveryTargetAndClearsItsHandle) {
  Ref<widgets::ProgressBar> bar = widget<widgets::ProgressBar>();
  bar->fillImage = widget<Image>();
  bar->progNumner = widget<Label>();
  // Runs one fill and looks at it twice: at 70 percent of its time the handle must still be set,
  // and 0.08 seconds after the end it must be empty. For a fill of 2 seconds that is at 1.4 and
  // 2.08.
  const auto fills = [&](Sequence fill, float seconds, float target) {
    bar->playingAnim = bar->start(std::move(fill));
    runSeconds(seconds * 0.7f);
    EXPECT_TRUE(bar->playingAnim) << target;
    runSeconds(seconds * 0.3f + 0.08f);
    EXPECT_FALSE(bar->playingAnim) << target;
    EXPECT_FLOAT_EQ(bar->fillImage->fill, target);
  };
  fills(bar->ProgressBarFilling(3, 10), 0.1f, 0.3f);
  EXPECT_EQ(bar->progNumner->text, "3/10");
  fills(bar->ProgressBarFillingAmount(6, 10), 2, 0.6f);
  // The argument is the final fill and not an addition: the bar stands at 0.6 and ends at 0.15,
  // not at 0.75.
  fills(bar->ProgressBarFillingIncrement(0.15f), 0.3f, 0.15f);
  // Twelve of ten would be 1.2, but the fill stops at 1.
  fills(bar->ProgressBarFilling(12, 10), 0.33f, 1);

  Ref<ShowResource> counter = widget<ShowResource>();
  counter->resouceText = widget<Label>();
  counter->start(counter->DigitLerp(100, 40));
  // The second argument is the amount taken away, not the target. The first step of 2 shows at
  // once, and the count ends at 100 - 40 = 60.
  EXPECT_EQ(counter->resouceText->text, "98");
  runSeconds(1);
  EXPECT_EQ(counter->resouceText->text, "60");
}

TEST_F(MenuWidgets, TheViewerIgnoresAShortDragAndLimitsAPinch) {
  Ref<SceneObject> model = SceneObject::make("model");
  widget<RotateZoom>()->m_objecttorotate = model;
  pressTouch(0, {500, 300});
  for (int frame = 1; frame <= 16; ++frame) {
    runFrame();
    moveTouch(0, {500 - 5.0f * frame, 300});
    // The finger moves 5 pixels a frame, after the frame has run, so frame 11 is the first to see
    // it 50 pixels away and the first to turn the model. From then on a frame adds 200 / 60
    // degrees, which makes 20 by frame 16.
    EXPECT_NEAR(model->angles().y, std::max(frame - 10, 0) * 200 / 60.0f, 0.01f) << frame;
  }
  // The first finger stands at 420 by now, so the two begin 100 pixels apart. At 570 the gap is
  // 150, which gives a scale of 1.5; at 900 it is 480, and the scale is held at 2.
  pressTouch(1, {520, 300});
  runFrame();
  for (auto [x, scale] : {std::pair{570.0f, 1.5f}, {900, 2}}) {
    moveTouch(1, {x, 300});
    runFrame();
    EXPECT_FLOAT_EQ(model->scale().y, scale);
  }
  // Lifts both fingers and lets frames pass, so that the next test doesn't begin with a touch on
  // the screen.
  for (int finger : {0, 1}) releaseTouch(finger);
  runSeconds(0.1f);
}

TEST_F(MenuWidgets, PicturesTakeTurns) {
  List<Asset<Texture>> pictures;
  for (const char* name : {"sun", "rain", "fog", "snow", "moon"})
    pictures.add(Asset<Texture>::load(std::string("interface/icons/") + name + ".png"));
  Ref<SpriteAnimation> flipBook = widget<SpriteAnimation>();
  flipBook->sprites = pictures;
  flipBook->targetImage = widget<Image>();
  flipBook->timeDelay = 1;
  Ref<TileShow> wall = widget<TileShow>();
  wall->images = {widget<Image>()};
  wall->stationImages = pictures;
  Ref<BackgroundZoom> zoom = widget<BackgroundZoom>();
  zoom->sprites = pictures;
  zoom->backgroundImage = widget<Image>();
  runSeconds(6.55f);
  // Six changes have happened after 6.55 seconds, and with five pictures the sixth leads round to
  // index 1.
  EXPECT_EQ(flipBook->targetImage->texture, pictures[1]);
  // The wall is caught in the middle of a fade, so its alpha is compared with a wide margin.
  EXPECT_NEAR(wall->images[0]->color.a, 0.25f, 0.06f);
  runSeconds(54);
  EXPECT_EQ(zoom->backgroundImage->texture, pictures[0]);  // not the fifth
  // The picture has been changed a moment ago, and the zoom has begun again with it.
  EXPECT_LT(zoom->backgroundImage->object().scale().x, 1.1f);
}

TEST_F(MenuWidgets, TheSideBarHidesOnlyWhenItsPreferenceIsSet) {
  NewInstall install;
  // This bar runs its first frame before the preference is set. It decides then and removes its
  // own component, so setting the preference later can't wake it.
  Ref<SceneObject> resting = &widget<AutoHideTVQ>()->object();
  runFrame();
  preferences::set("gameplay3", 1);
  Ref<SceneObject> bar = &widget<AutoHideTVQ>()->object();
  runSeconds(6.5f);
  EXPECT_EQ(bar->localPosition().x, 0);
  runSeconds(0.5f);
  EXPECT_EQ(bar->localPosition().x, -180);
  EXPECT_FALSE(resting->find<AutoHideTVQ>());
  // The edge that brings the bar back is an eighth of the screen wide, without its last point: a
  // touch exactly there leaves the bar at -180, one pixel further left returns it to 0.
  for (auto [x, then] : {std::pair{screenWidth() / 8, -180}, {screenWidth() / 8 - 1, 0}}) {
    pressTouch(0, {static_cast<float>(x), 100});
    runSeconds(0.3f);
    releaseTouch(0);
    runSeconds(0.1f);
    EXPECT_EQ(bar->localPosition().x, then);
  }
}

TEST_F(MenuWidgets, TheUpdatePanelShowsOncePerInstall) {
  NewInstall install;
  // Two panels in the same install: the first is visible after 4.5 seconds, the second stays at 0
  // because the first has been noted.
  for (float alpha : {1, 0}) {
    Ref<SpecialUpdatepopUp> panel = widget<SpecialUpdatepopUp>();
    panel->canvasGroup = widget<CanvasGroup>();
    panel->close = widget<Button>();
    runSeconds(4.5f);
    EXPECT_EQ(panel->canvasGroup->alpha, alpha);
    runSeconds(1);
    // Nobody has pressed the close button, so the first panel must have gone by itself.
    EXPECT_EQ(panel->canvasGroup->alpha, 0);
  }
}

TEST_F(MenuWidgets, AConnectionFollowsItsEndsAndGoesWithThem) {
  const auto node = [&] { return widget<Image>()->object().find<Rectangle>(); };
  Ref<Rectangle> a = node(), b = node(), c = node();
  Ref<Connection> kept = ConnectionManager::CreateConnection(a, b), lost = ConnectionManager::CreateConnection(b, c);
  // The ends are given the other way round than at creation, as a search must not depend on their
  // order.
  EXPECT_EQ(ConnectionManager::FindConnection(b, a), kept);
  EXPECT_EQ(ConnectionManager::FindConnections(b).count(), 2);
  // Draws the curve once before b moves, so the checks below show that a later move is followed
  // too.
  runFrame();
  b->setAnchoredX(300);
  runFrame();
  const LineRenderer& line = *kept->object().find<LineRenderer>();
  ASSERT_EQ(line.points.count(), 20);
  EXPECT_EQ(line.points.back(), (Vector3{300, 50, 0}));
  // The object itself sits between its ends: with a at 0 and b at 300 that is 150.
  EXPECT_EQ(kept->object().position(), (Vector3{150, 50.75f, 0}));

  constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
  ConnectionManager::ChangeConnectionColor(b, red);
  ConnectionManager::ChangeConnectionColor(c, b, blue);
  // Colours belong to ends. The connection kept runs from a to b, so b's colour is its end colour;
  // lost starts at b, where the later blue has to replace the red.
  EXPECT_EQ(line.endColor, red);
  EXPECT_EQ(lost->object().find<LineRenderer>()->startColor, blue);
  a->object().rename("west"), b->object().rename("mid"), c->object().rename("east");
  kept->OnValidate(), lost->OnValidate();
  // The two names stand in alphabetical order, whichever of them is the start.
  EXPECT_EQ(kept->object().name(), "mid <> west");
  EXPECT_EQ(lost->object().name(), "east <> mid");
  ConnectionManager::SortConnections();
  // Sorting goes by these names, so "east <> mid" comes before "mid <> west", in the list and
  // among the siblings.
  EXPECT_EQ(ConnectionManager::FindConnections(b), (List<Ref<Connection>>{lost, kept}));
  EXPECT_EQ(kept->object().siblingIndex(), 1);

  b->object().setActive(false);
  kept->UpdateCurve();
  // With b inactive, the start of the line must be fully transparent and its end fully opaque.
  EXPECT_EQ(line.endColor.a - line.startColor.a, 1);

  c->object().destroyNow();
  // The two connections fare differently: lost has had an end destroyed and is destroyed itself,
  // while kept has an end that is merely inactive and is switched off.
  ConnectionManager::CleanConnections();
  EXPECT_FALSE(lost);
  EXPECT_FALSE(kept->object().isActive());
}

}  // namespace
