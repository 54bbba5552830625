// Parts of the map on an empty stage, without the game around them.
#pragma once

#include <gtest/gtest.h>

#include "EmptyStage.h"
#include "platform/platform.h"

class MapStage : public testing::Test {
 protected:
  ~MapStage() override { root->destroyNow(); }

  // Builds a template from its text, and lets it start.
  Ref<SceneObject> place(const std::string& json) {
    const Ref<SceneObject> object = buildTemplate(AssetFile::parse("stage.json", json), "stage")->copy(root);
    runFrame();
    return object;
  }
  template <class T>
  Ref<T> put(Vector3 position) {
    const Ref<SceneObject> object = SceneObject::make("thing", root);
    object->setPosition(position);
    return object->add<T>();
  }

  EmptyStage stage;
  Ref<SceneObject> root = SceneObject::make("map");
};
