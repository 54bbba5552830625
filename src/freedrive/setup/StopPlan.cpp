/*
 * Creates and edits the stop list of a trip, in which each stop carries its own engine, coach and
 * states. A change at one stop therefore has to be carried on to the later ones, which
 * setCoachWork and setTrain do. The functions change the shared stop objects in place, and those
 * that look at the last stop need a list that is not empty.
 */
#include "freedrive/setup/StopPlan.h"

#include "network/cities/CityClass.h"

namespace stopPlan {

namespace {

Shared<StationListClass> stopAt(const Ref<CityClass>& city) {
  auto stop = Shared<StationListClass>::make();
  stop->city = city;
  stop->station_id = city->stationid;
  stop->stationName = city->cityId;
  return stop;
}

bool isBetweenEnds(const Stops& stops, int index) { return index > 0 && index < stops.count() - 1; }

}  // namespace

Stops stopsAt(const List<Ref<CityClass>>& cities) {
  Stops stops;
  for (const Ref<CityClass>& city : cities) stops.add(stopAt(city));
  return stops;
}

// The train comes home with the coaches that it has at the far end.
void addWayBack(Stops& stops) {
  const Shared<StationListClass> end = stops.back();
  const bool leftCoaches = end->trainState == TrainState::Assign || end->trainState == TrainState::deCouple;
  // Starts before the far end, so that this stop is not doubled. Appending does not disturb the
  // loop, because i only runs down through the stops of the way out.
  for (int i = stops.count() - 2; i >= 0; --i) {
    Shared<StationListClass> out = stops[i], back = stopAt(out->city);
    back->isRoundTrip = true;
    back->coachId = end->coachId;
    back->engineId = out->engineId;
    back->stopState = out->stopState;
    back->trainState = leftCoaches ? TrainState::Assign : TrainState::none;
    back->isEngineOnly = out->isEngineOnly;
    stops.add(back);
  }
}

// A list without a way back is left as it is, which also keeps an empty one away from
// endAtLastStop.
void removeWayBack(Stops& stops) {
  if (std::erase_if(stops, [](const Shared<StationListClass>& stop) { return stop->isRoundTrip; }) > 0)
    endAtLastStop(stops);
}

void addStop(Stops& stops, const Ref<CityClass>& city) {
  Shared<StationListClass> last = stops.back(), stop = stopAt(city);
  stop->engineId = last->engineId;
  stop->isEngineOnly = last->isEngineOnly;
  // A stop where coaches are left may still list them, so its state decides what the train leaves
  // with.
  stop->coachId = last->trainState == TrainState::deCouple ? noCoach : last->coachId;
  stops.add(stop);
}

bool allows(OptionAvailable option, const StationListClass& last, const CityClass& next, bool directionsMatch) {
  // Coaches listed at a stop that decouples no longer count: after it, coupling is possible if the
  // directions match, and decoupling is not.
  const bool hasCoaches = last.coachId != noCoach && last.trainState != TrainState::deCouple;
  if (option == OptionAvailable::decouple) return hasCoaches;
  if (option == OptionAvailable::couple) return directionsMatch && !hasCoaches;
  if (option == OptionAvailable::skip) return !directionsMatch && next.route_id.count() < 2;
  return true;
}

void endAtLastStop(Stops& stops) {
  StationListClass& last = *stops.back();
  last.stopState = StopState::none;
  // The coach passed on matters only for a list of one stop. Otherwise the cancellation replaces
  // it with the coach of the stop before.
  if (last.trainState == TrainState::couple || last.trainState == TrainState::deCouple)
    setCoachWork(stops, stops.count() - 1, TrainState::none, last.coachId);
}

void planChainPull(Stops& stops, bool isWanted) {
  Stops departures;
  for (const Shared<StationListClass>& stop : stops) {
    // Old marks are cleared in the same pass, so there is never more than one, and none if the
    // alarm is not wanted.
    stop->eventEnumForStation = EventCustom::None;
    const bool hasPassengers = stop->coachId != noCoach || stops[0]->coachId == noCoach;  // a train set lists no coach
    // The last stop has no departure and a skipped one no halt: of A, B, C with B skipped, only A
    // remains.
    if (stop != stops.back() && stop->stopState != StopState::skip && hasPassengers) departures.add(stop);
  }
  if (isWanted && !departures.empty()) rng().pick(departures)->eventEnumForStation = EventCustom::ChainPull;
}

void setCoachWork(Stops& stops, int index, TrainState work, int coachId) {
  stops[index]->trainState = work;
  stops[index]->coachId = coachId;
  bool cancels = work == TrainState::none;
  // A cancellation starts at the stop itself, to take over the coach before it, but not at stop 0,
  // which has none before it. Coupling coach 7 at B of A, B, C, D gives B, C and D coach 7;
  // cancelling that gives them A's again. Coach work planned further on is overwritten in both
  // cases.
  for (int i = cancels ? std::max(index, 1) : index + 1; i < stops.count(); ++i) {
    stops[i]->trainState = work == TrainState::deCouple ? TrainState::Assign : TrainState::none;
    stops[i]->coachId = cancels ? stops[i - 1]->coachId : coachId;
  }
}

void setTrain(Stops& stops, int engineId, int coachId) {
  const bool isEngineOnly = coachId == noCoach;
  for (const Shared<StationListClass>& stop : stops) {
    stop->engineId = engineId;
    if (isEngineOnly) stop->trainState = TrainState::none;  // nothing is left to shunt
    // coachId follows the train along the list: starting with 4, a stop that couples 7 gives 4, 7,
    // 7, and a later decoupling gives noCoach from there on. The states must be cleared first for
    // an engine alone, or a planned coupling would bring coaches back.
    if (stop->trainState == TrainState::couple) coachId = stop->coachId;
    if (stop->trainState == TrainState::deCouple) coachId = noCoach;
    stop->coachId = coachId;
  }
}

bool canChangeCoachWork(const Stops& stops, int index) {
  const StationListClass& stop = *stops[index];
  if (!isBetweenEnds(stops, index) || stop.stopState == StopState::skip) return false;
  if (stop.trainState != TrainState::Assign) return true;
  // After a decoupling, a stop without coaches can be changed only if the train turns round there,
  // and a stop with coaches only if it does not.
  return (stop.coachId == noCoach) == (stop.stopState == StopState::rotate);
}

bool canSkip(const Stops& stops, int index) {
  const StationListClass& stop = *stops[index];
  // A stop already skipped passes as well, so that the choice can be taken back.
  return isBetweenEnds(stops, index) && stop.trainState == TrainState::none &&
         (stop.stopState == StopState::none || stop.stopState == StopState::skip);
}

}  // namespace stopPlan
