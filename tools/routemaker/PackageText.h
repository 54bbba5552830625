// The route's content package as a template: the railway with its land, and the scenery of each city.
#pragma once

#include "Scenery.h"

std::string writePackage(const Scenery& scenery, const RouteDescription& route, const std::string& name);
