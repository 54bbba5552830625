// A planned route as a template: the text of assets/routes/<name>.json.
#pragma once

#include "Plan.h"
#include "Scenery.h"

std::string writeRoute(const Plan& plan, const Scenery& scenery, const RouteDescription& route,
                       const std::string& name);
