// Parts of the shunting yard on an empty stage, without the game around them.
#pragma once

#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "platform/platform.h"

class YardStage : public testing::Test {
 protected:
  ~YardStage() override { root->destroyNow(); }

  // Builds a template from its text, and lets it start.
  Ref<SceneObject> place(const std::string& json) {
    const Ref<SceneObject> object = buildTemplate(AssetFile::parse("stage.json", json), "stage")->copy(root);
    runFrame();
    return object;
  }

  static Vector2 onScreen(float x, float y) {  // from fractions of the screen
    return {x * static_cast<float>(screenWidth()), y * static_cast<float>(screenHeight())};
  }
  static void press(Vector2 place, int finger = 0) {
    pressTouch(finger, place);
    runFrame();
  }
  static void moveTo(Vector2 place, int finger = 0) {
    moveTouch(finger, place);
    runFrame();
  }
  static void release(int finger = 0) {
    releaseTouch(finger);
    runFrame();
  }

  EmptyStage stage;
  Ref<SceneObject> root = SceneObject::make("yard");
};
