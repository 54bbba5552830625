// An operation that a layout names, for buttons and the like: { "on": "@Menu", "call": "OpenShop", "with": ["3"] }
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

struct Call {
  Ref<SceneObject> on;
  std::string call;  // of any of its components
  List<Argument> with;

  // What goes wrong is logged. Does nothing once the object is gone.
  void run() const;

  static ValueType valueType();
};

void runAll(const List<Call>& calls);

}  // namespace platform
