#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "ui/transitions/TweenBase.h"
#include "ui/widgets/ButtonAnim.h"
#include "ui/widgets/CloseScreen.h"
#include "ui/widgets/Glint.h"
#include "ui/widgets/PopUpTimer.h"
#include "ui/widgets/TweenScale.h"
#include "ui/widgets/UIImagesAnimation.h"

namespace {

class MenuWidgets : public testing::Test {
 protected:
  EmptyStage stage;
  Ref<SceneObject> screen = SceneObject::make("screen");

  void SetUp() override { screen->add<Rectangle>(); }
  void TearDown() override { setTimeScale(1); }

  template <class T>
  Ref<T> widget() {
    Ref<SceneObject> object = SceneObject::make("widget", screen);
    object->add<Rectangle>();
    return object->add<T>();
  }
};

TEST_F(MenuWidgets, ElementsLeaveInTheReverseOrderOfTheirEntry) {
  Ref<TweenBase> driver = screen->add<TweenBase>();
  List<Ref<UIElement>> group{widget<UIElement>(), nullptr, widget<UIElement>()};
  UIElement &first = *group[0], &last = *group[2];
  last.delay = 0.5f;
  last.origin = originDirection::up;
  driver->groupTransition(group, transitionType::moveIn);
  EXPECT_EQ(first.rectTransform->anchoredPosition(), (Vector2{-10, 0}));
  EXPECT_EQ(last.rectTransform->anchoredPosition(), (Vector2{0, 10}));
  runSeconds(0.4f);
  EXPECT_EQ(first.canvasGroup->alpha - last.canvasGroup->alpha, 1);
  runSeconds(0.5f);

  driver->groupTransition(group, transitionType::moveOut);
  runSeconds(0.3f);
  EXPECT_EQ(first.canvasGroup->alpha - last.canvasGroup->alpha, 1);

  driver->groupTransition(group, transitionType::moveIn);  // while the first still waits to leave
  runSeconds(1);
  for (const UIElement* element : {&first, &last}) {
    EXPECT_EQ(element->canvasGroup->alpha, 1);
    EXPECT_EQ(element->rectTransform->anchoredPosition(), Vector2{});
  }
}

TEST_F(MenuWidgets, AGlintRestsAtItsEndAndBeginsAgain) {
  for (float from : {-300.0f, 300.0f}) {
    Ref<Glint> glint = widget<Glint>();
    glint->startingpos = from;
    glint->endingpos = -from;
    glint->isMinus = from > 0;
    glint->StartGlint();
    runSeconds(2.2f);  // 600 units at 450 a second, then most of the pause
    EXPECT_NEAR(glint->object().localPosition().x, -from, 8);
    runSeconds(0.2f);
    EXPECT_NEAR(glint->object().localPosition().x, from, 50);
  }
}

TEST_F(MenuWidgets, APopUpClosesInAPause) {
  Ref<TweenScale> popUp = widget<TweenScale>();
  setTimeScale(0);
  popUp->OnClose({});
  for (int i = 0; i < 8; ++i) runFrame();
  EXPECT_FALSE(popUp->object().isActive());
  popUp->OnOpen({2, 2, 2});
  EXPECT_TRUE(popUp->object().isActive());
  EXPECT_EQ(popUp->object().scale().x, 2);
}

TEST_F(MenuWidgets, APanelOpensAndThenRevealsItsButtons) {
  Ref<CloseScreen> panel = widget<CloseScreen>();
  panel->_image = panel->object().find<Rectangle>();
  Ref<ButtonAnim> button = widget<Image>()->object().add<ButtonAnim>();
  button->text = widget<Label>();
  panel->buttonAnim = {button};
  panel->lerpO = panel->start(panel->LerpOpen());
  runSeconds(0.5f);
  EXPECT_FALSE(panel->lerpO);
  EXPECT_EQ(panel->_image->lowerLeftOffset(), Vector2{});
  EXPECT_FALSE(button->text->object().isActive());
  runSeconds(1.2f);
  EXPECT_TRUE(button->text->object().isActive());
  EXPECT_EQ(static_cast<float>(button->img->fill), 0);

  panel->start(panel->LerpClose(ScreenNames::None, &button->object()));
  runSeconds(0.5f);
  EXPECT_FALSE(button->object().parent());
}

TEST_F(MenuWidgets, DoorsSlideOnce) {
  Ref<SlideOpen> doors = widget<SlideOpen>();
  doors->leftImg = widget<Image>();
  doors->rightImg = widget<Image>();
  doors->lerpImg = widget<Image>();
  doors->factor = 5;
  for (float rightDoor : {-100.0f, 0.0f}) {
    doors->start(doors->LerpAnim());
    runSeconds(1.5f);
    EXPECT_EQ(doors->leftImg->object().position().y, 100);
    EXPECT_EQ(doors->rightImg->object().position().y, rightDoor);
  }
}

TEST_F(MenuWidgets, TheEnergyBubbleCountsDownForFiveSeconds) {
  MainController::createGlobals();
  stopClockAt(DateTime::of(2026, 3, 1, 12));
  MainController::playerdata->driverEnergyTimer = DateTime::of(2026, 3, 1, 10, 4, 9);
  Ref<PopUpTimer> bubble = widget<PopUpTimer>();
  bubble->timer = widget<Label>();
  bubble->useGemBtn = widget<Button>();
  bubble->obj = &bubble->timer->object();
  bubble->start(bubble->PopUp());
  runSeconds(5);
  letClockRun();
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
  EXPECT_GE(screen->childCount(), 2 + 6);
  runSeconds(4);
  EXPECT_EQ(screen->childCount(), 2);
  EXPECT_EQ(picture->color.a, 1);
}

}  // namespace
