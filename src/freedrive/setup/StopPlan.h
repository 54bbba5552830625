// The rules for the stop list of a free drive: the way back, and where coaches are taken on or left behind.
#pragma once

#include "freedrive/TripType.h"
#include "network/cities/StationListClass.h"

namespace stopPlan {

using Stops = List<Shared<StationListClass>>;
inline constexpr int noCoach = -1;

// The other types are built stop by stop.
inline bool hasDestination(TripType type) { return type == TripType::OneWay || type == TripType::RoundTrip; }

Stops stopsAt(const List<Ref<CityClass>>& cities);

// A, B, C becomes A, B, C, B, A. The added stops are marked, so that they can be removed again.
void addWayBack(Stops& stops);
void removeWayBack(Stops& stops);

// Sets the coach work of one stop and carries it on: the later stops have that coach after a coupling or decoupling,
// and the coach of the stop before after a cancellation.
void setCoachWork(Stops& stops, int index, TrainState work, int coachId);
// Whether the planned coach work of a stop can be changed, given that coupling is on.
bool canChangeCoachWork(const Stops& stops, int index);
// Not the ends, nor where the train turns round, changes route or has coach work.
bool canSkip(const Stops& stops, int index);

}  // namespace stopPlan
