// A route as players know it. Stands beside the package that brings its tracks and scenery.
#pragma once

#include "platform/platform.h"

class RouteClass : public Component {
 public:
  std::string name, description;

  DESCRIBED(RouteClass)
};
