// What fills a station's throats, between its platforms and the open line: sidings with stabled wagons, huts, lamps
// and the stores of the permanent way.
#pragma once

#include "Site.h"

// Loops run straight on into sidings, which no train enters. They widen the railway, so they come before all else.
void laySidings(Site& site, const Plan& plan, Random& random);

// Puts narrow things in line with each platform, beyond its ramps: what a driver looks at while waiting to leave.
void fillPlatformEnds(Site& site, const Plan& plan, const List<std::string>& models, Random& random);

// Puts things between and beside the tracks, wherever there is room left.
void fillThroats(Site& site, const Plan& plan, const List<std::string>& models, Random& random);
