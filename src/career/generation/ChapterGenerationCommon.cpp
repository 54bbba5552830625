/*
 * Turns queries on the shared city graph into stop lists, draws start hours, weathers and train
 * lengths, and keeps loyalty scores for engines, coaches and cities. A stop-list function runs one
 * query, which leaves its result in the graph's CityList_Route, and foundStops then reads the
 * first route from there, so no other query may come between the two. The loyalty side works on
 * lists that Initialized fills from the catalogues. Their sizes set how much a score gains, so
 * onOpen has to run before a score is added.
 */
#include "career/generation/ChapterGenerationCommon.h"

#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/ConditionInfo.h"
#include "content/EngineInfo.h"
#include "core/records/TrainAllLoyaltyData.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"

using namespace career;

DESCRIPTION(ChapterScreen, Component, chapterLevelCount)
DESCRIPTION(ChapterGenerationCommon, ChapterScreen)
DESCRIPTION(CustomModeChapterGeneration, ChapterScreen)
DESCRIPTION(CoupleDeCoupleChapterGeneration, ChapterScreen)
DESCRIPTION(ExpertDriverChapterGeneration, ChapterScreen)
DESCRIPTION(GoodsChapterGeneration, ChapterScreen)
DESCRIPTION(LongRouteChapterGeneration, ChapterScreen)

namespace {

Routeinfo& graph() { return *MainController::routeInfo; }
bool isAvailable(const CityClass& city) { return city._availableState == AvailableState::available; }

// The first route of the graph's last query.
Stops foundStops(int fromId) {
  // A query without a route ends in an Error instead of an empty list; the generators count on
  // this when they take the last stop of a trip.
  if (graph().CityList_Route.empty()) throw Error("The career finds no route from station " + text(fromId));
  Stops stops;
  for (const Ref<CityClass>& city : graph().CityList_Route[0].cities) {
    // A stop is a new object that shares only its city with the graph, so a generator can change
    // its stop state without touching the graph.
    stops.add(Shared<StationListClass>::make());
    stops.back()->station_id = city->stationid;
    stops.back()->city = city;
  }
  return stops;
}

// With a gain of 20 for id 3, the scores 3:5, 4:2, 5:0 become 3:25, 4:1, 5:0. An id without an
// entry raises nothing, but the other scores still fall.
void addLoyalty(List<TrainLoyaltyData>& entries, int id, int gain) {
  for (TrainLoyaltyData& entry : entries)
    if (entry.id == id)
      entry.lovaltyValue += gain;
    else if (entry.lovaltyValue > 0)
      --entry.lovaltyValue;
  MainController::trainAllLoyaltyData->SerializedTrainData();
}

}  // namespace

// Stop lists ----------------------------------------------------------------------------------------------------------

Stops ChapterGenerationCommon::GetStationList(int fromId, int toId) {
  graph().FromStationOnlyPassing(fromId, toId);
  return foundStops(fromId);
}

Stops ChapterGenerationCommon::GetInBetweenStation(int fromId, int to) {
  graph().GetInBetweenCityClass(fromId, to);
  return foundStops(fromId);
}

Stops ChapterGenerationCommon::ToandFromBasedOnStopCount(int fromId, int stopCount) {
  graph().ToandFromBasedOnStopCount(fromId, stopCount);
  return foundStops(fromId);
}

Stops ChapterGenerationCommon::GetStationListToBasedOnStopCount(int fromId, int toId, int StopCount) {
  graph().ToBasedOnStopCount(fromId, toId, StopCount);
  return foundStops(fromId);
}

Stops ChapterGenerationCommon::GetThrough_StopCountStationList(int stopCount, int currentCities,
                                                               const List<StationName>& stationNames) {
  // Named cities settle the trip before any search. If the current city is not among them, the
  // stop count plays no part and the trip can be longer or shorter than asked.
  if (IsCurrentStation(currentCities, stationNames)) return ToandFromBasedOnStopCount(currentCities, stopCount);
  if (!stationNames.empty()) return GetStationList(currentCities, GetStationId(currentCities, stationNames));

  // Without named cities, the way to each other available city is measured and an exact length
  // wins over a longer one. The factor is drawn afresh for each longer way and is 1 or 2, since
  // the upper bound is excluded: for 5 wanted stops, a way of 8 gets in only on a 2, and one of 11
  // not at all. Shorter ways are dropped.
  List<Stops> exact, near;
  for (const Ref<CityClass>& city : graph().cities) {
    if (city->stationid == currentCities || !isAvailable(*city)) continue;
    Stops way = GetStationList(currentCities, city->stationid);
    if (way.count() == stopCount)
      exact.add(way);
    else if (way.count() > stopCount && way.count() <= draw(1, 3) * stopCount)
      near.add(way);
  }
  if (!exact.empty()) return rng().pick(exact);
  return near.empty() ? ToandFromBasedOnStopCount(currentCities, stopCount) : rng().pick(near);
}

bool ChapterGenerationCommon::IsCurrentStation(int currentCities, const List<StationName>& stationNames) {
  Ref<CityClass> city = graph().GetCityClassFromID(currentCities);
  return city && stationNames.contains(city->cityId);
}

// At least one name must belong to a station other than the current one, or there is nothing to
// pick from. GetThrough_StopCountStationList sees to that by testing IsCurrentStation first.
int ChapterGenerationCommon::GetStationId(int currentCities, const List<StationName>& stationNames) {
  List<int> others;
  for (StationName name : stationNames)
    if (stationIdOf(name) != currentCities) others.add(stationIdOf(name));
  return rng().pick(others);
}

// Draws ---------------------------------------------------------------------------------------------------------------

float ChapterGenerationCommon::TimerData(int index) const {
  // With timerIndex 2, levels 0, 2 and 4 start at any hour from 0 to 23, and levels 1, 3 and 5
  // from 8 to 16. timerIndex must not be 0, as it is a divisor.
  return static_cast<float>(index % timerIndex == 0 ? draw(0, 24) : draw(8, 17));
}

// A draw of snow becomes fog instead of being repeated, which makes fog more likely than a single
// draw would.
int ChapterGenerationCommon::WeatherData() {
  const int weather = draw(0, 5);
  return weather == static_cast<int>(DrivingPermitType::Snow) ? static_cast<int>(DrivingPermitType::Fog) : weather;
}

// A special train gets 12 to 15 coaches and ignores coachCount. Otherwise the added quotient is
// below 1 for counts under 80, so 18 stays 18.
int ChapterGenerationCommon::NumberOfCoach(float coachCount, bool isSpecial) {
  if (isSpecial) return draw(12, 16);
  return truncated(coachCount) + truncated(coachCount) / draw(80, 120);
}

// Not used by the game ------------------------------------------------------------------------------------------------

int ChapterGenerationCommon::SelectionStartingStation(const List<int>& stationList, int stationId) {
  return stationId >= 0 && stationList.contains(stationId) ? stationId : stationList.front();
}

bool ChapterGenerationCommon::IsAvailableCities(const Stops& cities, const List<StationName>& stationInBetweenStops) {
  auto isBuiltIn = [](int route) {
    return AssetDownload(graph().routeClass[route]->object().find<AssetBundleClass>());
  };
  // The first stop in a named city decides the answer; later stops are not looked at, even if that
  // city's routes are not built in.
  for (const Shared<StationListClass>& stop : cities)
    if (stationInBetweenStops.contains(stop->city->cityId))
      return CommonGenerationBasedOnWeek::WeekDays() > 1 || std::ranges::all_of(stop->city->route_id, isBuiltIn);
  return false;
}

CareerGenerationType ChapterGenerationCommon::ChapterType(const List<CareerGenerationType>& careerTypes) {
  return rng().pick(careerTypes);
}

List<int> ChapterGenerationCommon::DaysShedules() {
  // Shuffling the whole week and cutting it short gives different days without a test for repeats.
  // They come in no particular order.
  List<int> days{0, 1, 2, 3, 4, 5, 6};
  rng().shuffle(days);
  days.resize(static_cast<std::size_t>(draw(1, 4)));
  return days;
}

DrivingPermitType ChapterGenerationCommon::weatherType(int id) {
  // Ids count from one here and conditionId from zero: id 3 finds the weather with conditionId 2.
  // An id that matches none gives a thunderstorm.
  for (const Ref<ConditionClass>& condition : MainController::conditionInfo->conditionClass)
    if (condition->conditionsType == ConditionType::Weather && condition->conditionId + 1 == id)
      return condition->conditions;
  return DrivingPermitType::Thunderstorm;
}

bool ChapterGenerationCommon::AssetDownload(Ref<AssetBundleClass> asset) {
  return asset->downloadState == DownloadState::built_in;
}

void ChapterGenerationCommon::onOpen() {
  MainController::trainAllLoyaltyData->Initialize();
  Initialized();
}

// The three fill methods only append, so the lists are emptied first; otherwise a second opening
// would double the entries and with them the loyalty gains. The lists of one kind run in parallel:
// the same index means the same engine, coach or city.
void ChapterGenerationCommon::Initialized() {
  engineList = coachList = {};
  engineIdList = coachIdList = routeIdList = {};
  engineClassList.clear();
  coachClassList.clear();
  routeList.clear();
  GetEngineList();
  GetCoachList();
  GetCityList();
}

void ChapterGenerationCommon::GetEngineList() {
  for (const Ref<EngineClass>& engine : MainController::engineInfo->engineClass) {
    engineList.add(engine->_engineAssetBundleClass);
    engineIdList.add(engineList.back()->id);
    engineClassList.add(engine);
  }
}

void ChapterGenerationCommon::GetCoachList() {
  for (const Ref<CoachClass>& coach : MainController::coachInfo->coachClass) {
    coachList.add(coach->_coachAssetBundleClass);
    coachIdList.add(coachList.back()->id);
    coachClassList.add(coach);
  }
}

// Unavailable cities are left out, so a city's loyalty gain is the number of available cities, not
// of all.
void ChapterGenerationCommon::GetCityList() {
  for (const Ref<CityClass>& city : graph().cities) {
    if (!isAvailable(*city)) continue;
    routeIdList.add(city->stationid);
    routeList.add(city);
  }
}

void ChapterGenerationCommon::LoyalityEnginesAddValue(int id) const {
  addLoyalty(MainController::trainAllLoyaltyData->trainEngineLoyaltyDatas, id, engineIdList.count());
}

void ChapterGenerationCommon::LoyalityCoachAddValue(int id) const {
  addLoyalty(MainController::trainAllLoyaltyData->trainCoachLoyaltyDatas, id, coachIdList.count());
}

void ChapterGenerationCommon::LoyalityCitiesAddValue(int id) const {
  addLoyalty(MainController::trainAllLoyaltyData->citiesLoyaltyDatas, id, routeIdList.count());
}

// The list is taken by value, so sorting leaves the stored record in its order. Equal scores keep
// their order: 1:5, 2:0, 3:5 gives 2, 1, 3. An id without a loyalty entry is missing from the
// result.
List<int> ChapterGenerationCommon::LoyalityArrangement(const List<int>& TrainId, List<TrainLoyaltyData> tempLoyaltyData,
                                                       bool) {
  std::ranges::stable_sort(tempLoyaltyData, {}, &TrainLoyaltyData::lovaltyValue);
  List<int> ids;
  for (const TrainLoyaltyData& entry : tempLoyaltyData)
    if (TrainId.contains(entry.id)) ids.add(entry.id);
  return ids;
}
