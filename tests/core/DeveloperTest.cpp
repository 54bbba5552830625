/*
 * Builds developer samples from bare scene objects, a dial driven by the arrow keys and a group of
 * event samples, and runs frames to see what they show and log. Developer keys and note keeping
 * are global, so the tests switch them off again.
 */
#include <gtest/gtest.h>

#include "developer/Panels.h"
#include "developer/Samples.h"
#include "platform/interface/Input.h"

namespace {

void play(float duration) {
  for (int frame = 0; frame < static_cast<int>(duration * 60); ++frame) runFrame();
}

TEST(DeveloperTools, ADialFollowsTheArrowKeysWithinItsScale) {
  allowDeveloperKeys(true);
  Ref<SceneObject> gauge = SceneObject::make("gauge");
  Ref<SceneObject> needle = SceneObject::make("needle", gauge);
  Ref<SceneObject> label = SceneObject::make("speedLabelTemplate", gauge);
  SceneObject::make("speedText", label)->add<Label>();
  Ref<Speedometer> dial = gauge->add<Speedometer>();
  // The needle, the template and eleven labels make 13 children; the last label, 200, stands at 11
  // and the needle behind it.
  EXPECT_EQ(gauge->childCount(), 2 + 11);
  EXPECT_EQ(gauge->child(11)->child("speedText")->find<Label>()->text, "200");
  EXPECT_EQ(needle->siblingIndex(), 12);

  pressKey(Key::up);
  play(1);
  EXPECT_NEAR(dial->speed, 80, 3);
  // At a speed of 80 this is 230 - 100 = 130 degrees.
  EXPECT_NEAR(needle->angles().z, 230 - dial->speed / 200 * 250, 0.01f);
  play(3);
  EXPECT_EQ(dial->speed, 200);
  pressKey(Key::down);  // both keys: 20 less each second
  play(1);
  EXPECT_NEAR(dial->speed, 180, 3);
  releaseKey(Key::up);
  play(3);
  EXPECT_EQ(dial->speed, 0);
  releaseKey(Key::down);
  allowDeveloperKeys(false);
  gauge->destroyNow();
}

TEST(DeveloperTools, AnEventIsHeardOnce) {
  clearLog();
  Ref<SceneObject> object = SceneObject::make("sample");
  object->add<SubscribingClass>();
  object->add<SubscribedClass>();
  object->add<SubscribedClass>();
  keepNotes(true);
  play(3.2f);
  keepNotes(false);
  ASSERT_EQ(logLines().size(), 1u);
  EXPECT_EQ(logLines()[0].text, "event fired\t10");
  object->destroyNow();
}

}  // namespace
