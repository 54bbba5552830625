/*
 * Checks that fades and slides reach their ends within the time given, and that a later fade
 * replaces a running one, even on a panel that was hidden meanwhile.
 */
#include "platform/interface/Tweens.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(WidgetTweens, AFadeEndsTheOneBeforeAndIsAskedWhereItGoes) {
  Ref<SceneObject> panel = SceneObject::make("panel");
  Ref<CanvasGroup> group = panel->add<CanvasGroup>();
  fade(group, 0, 0.1f);
  EXPECT_EQ(fadeEndAlpha(group), 0);
  runFrame();
  EXPECT_GT(group->alpha, 0);
  fade(group, 1, 0.05f);
  panel->setActive(false);  // hidden panels go on fading
  runSeconds(0.2f);
  EXPECT_EQ(group->alpha, 1);
  panel->destroyNow();
}

TEST(WidgetTweens, WidgetsSlideToTheirPlace) {
  Ref<SceneObject> card = SceneObject::make("card");
  Ref<Rectangle> rectangle = card->add<Rectangle>();
  slideTo(rectangle, {30, -40}, 0.1f);
  // With a duration of 0 the size is there at once, before a frame has run.
  sizeTo(rectangle, {200, 50}, 0);
  EXPECT_EQ(rectangle->size(), (Vector2{200, 50}));
  runSeconds(0.2f);
  EXPECT_EQ(rectangle->anchoredPosition(), (Vector2{30, -40}));
  card->destroyNow();
}
