// For a test that looks at all there is: what earlier tests left standing ends, and what survives scenes hides
// meanwhile.
#pragma once

#include "platform/scene/Scene.h"

class EmptyStage {
 public:
  EmptyStage() {
    for (const auto& scene : platform::Scene::all())
      for (const auto& root : scene->roots()) root->destroyNow();
    for (const auto& root : platform::allRoots()) {
      if (!root->isActive()) continue;
      root->setActive(false);
      hidden_.add(root);
    }
  }
  EmptyStage(const EmptyStage&) = delete;
  EmptyStage& operator=(const EmptyStage&) = delete;
  ~EmptyStage() {
    for (const auto& root : hidden_)
      if (root) root->setActive(true);
  }

 private:
  platform::List<platform::Ref<platform::SceneObject>> hidden_;
};
