// A route as shown to players. Shares its object with the package that holds its tracks and scenery.
#pragma once

#include "platform/platform.h"

class RouteClass : public Component {
 public:
  std::string name, description;

  DESCRIBED(RouteClass)
};
