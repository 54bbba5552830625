// A call of a component's operation by name, as authored in a template: { "on": "@Menu", "call": "OpenShop", "with":
// ["3"] }
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

struct Call {
  Ref<SceneObject> on;
  std::string call;  // an operation of any component on that object
  List<Argument> with;

  // Errors are logged. Does nothing if the object has been destroyed.
  void run() const;

  static ValueType valueType();
};

void runAll(const List<Call>& calls);

}  // namespace platform
