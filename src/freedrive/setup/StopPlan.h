// The rules for the stop list of a free drive: the way back, and where coaches are taken on or left behind.
#pragma once

#include "network/cities/StationListClass.h"
#include "stage/TripType.h"

// What a custom trip does at its next stop.
ENUM(OptionAvailable, stop, skip, couple, decouple, lastStation)

namespace stopPlan {

using Stops = List<Shared<StationListClass>>;
inline constexpr int noCoach = -1;

// The other types are built stop by stop.
inline bool hasDestination(TripType type) { return type == TripType::OneWay || type == TripType::RoundTrip; }

Stops stopsAt(const List<Ref<CityClass>>& cities);

// A, B, C becomes A, B, C, B, A. The added stops are marked, so that they can be removed again.
void addWayBack(Stops& stops);
void removeWayBack(Stops& stops);

// Appends a plain stop with the train that leaves the last one.
void addStop(Stops& stops, const Ref<CityClass>& city);
// Whether a custom trip may do that at the next city. `directionsMatch`: the train reaches it running backward.
bool allows(OptionAvailable option, const StationListClass& last, const CityClass& next, bool directionsMatch);
// Makes the last stop a destination: the train neither runs through it, turns round nor is shunted there.
void endAtLastStop(Stops& stops);
// Marks the stop behind which somebody pulls the alarm chain: one by chance, or none.
void planChainPull(Stops& stops, bool isWanted);

// Sets the coach work of one stop and carries it on: the later stops have that coach after a coupling or decoupling,
// and the coach of the stop before after a cancellation.
void setCoachWork(Stops& stops, int index, TrainState work, int coachId);
// Another train for the whole trip. What is left behind or taken on at a stop stays planned.
void setTrain(Stops& stops, int engineId, int coachId);
// Whether the planned coach work of a stop can be changed, given that coupling is on.
bool canChangeCoachWork(const Stops& stops, int index);
// Not the ends, nor where the train turns round, changes route or has coach work.
bool canSkip(const Stops& stops, int index);

}  // namespace stopPlan
