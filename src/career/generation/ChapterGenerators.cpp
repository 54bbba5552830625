/*
 * Builds a chapter's week of trips, one level for each day that is not yet assigned. Onopen hands
 * GenerationInit the steps: raise the stop counts, generate the days, save the week. For a day,
 * CareerGenerationData finds the start station, picks a level that suits it or makes a substitute,
 * settles the stops, lets finish adjust the train and passes on the engines to draw from. The
 * kinds of chapters override single steps of this chain. The days are linked by
 * lastAssignedTripId, so they have to be generated in order, and currentStationId must be set
 * before levels or stops are chosen.
 */
#include "career/generation/ChapterGenerators.h"

#include "career/CareerWeekClassData.h"
#include "career/generation/ChapterGenerationCommon.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"

using namespace career;

DESCRIPTION(NormalTripChapterGeneration, CommonGenerationBasedOnWeek)
DESCRIPTION(GemsChallengeChapterGeneration, NormalTripChapterGeneration)
DESCRIPTION(FullLengthChapterGeneration, NormalTripChapterGeneration)
DESCRIPTION(ExpressBasedLevelChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(GoodBasedChapterGeneration, ExpressBasedLevelChapterGeneration)
DESCRIPTION(EngineBasedChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(LongTrainChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(NonStopTrainChapterGeneration, NormalTripChapterGeneration)
DESCRIPTION(RoundTripChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(SelectedCityTripChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(TravelThroughChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(MaintenanceChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(ChainEventBasedChapterGeneration, FullLengthChapterGeneration)
DESCRIPTION(ComputiveChapterGeneration, ExpressBasedLevelChapterGeneration)
DESCRIPTION(TopSpeedCHallengeController, NormalTripChapterGeneration)
DESCRIPTION(BrakeEventChapterGeneration, TopSpeedCHallengeController)

namespace {

using Common = ChapterGenerationCommon;

int stopsWanted(int day) { return week()[day]->stopsCount; }
int playersStation() { return MainController::playerdata->playerCurrentStation; }
bool hasLongPlatforms(const Ref<CityClass>& city) { return !city->longStationPlatformId.empty(); }
// The graph query throws if the two cities are not connected, so a result has a route behind it.
Stops wayBetween(StationName from, StationName to) {
  return Common::GetInBetweenStation(stationIdOf(from), stationIdOf(to));
}

// The express levels serve every chapter of the run, so a generator writes only into a copy.
Level copyOf(const Level& level) {
  Level copy = Level::make(*level);
  for (Shared<StationListClass>& stop : copy->stationList) stop = Shared<StationListClass>::make(*stop);
  return copy;
}

// With a coach that its type doesn't run, the train is no longer that express.
void changeCoach(GameDataForCareerLevel& level, TrainCoach coach) {
  level.coachId = coach;
  if (CommonGenerationBasedOnWeek::GetExpressType(level.expressTypeEnum)->trainCoaches.contains(coach)) return;
  level.levelExpressName = level.expressNumber = "";
  level.expressTypeEnum = ExpressTypeEnum::None;
  for (const Ref<ExpressType>& type : MainController::expressInfo->expressType)
    if (type->trainCoaches.contains(coach)) level.expressTypeEnum = type->expressTypeEnum;
}

}  // namespace

// The steps of a generation -------------------------------------------------------------------------------------------

void NormalTripChapterGeneration::Onopen() {
  GenerationInit([this] {
    AssigningStopCount();
    CareerLevelGeneration();
    saveWeek();
  });
}

void NormalTripChapterGeneration::AssigningStopCount() {
  // In the year's first week the stop counts stay as they are. Later a chosen day gains 1 or 2
  // stops, as the upper bound is excluded.
  if (WeekDays() > 1) addExtraStops(1, 3);
}

// Raises days picked by chance until the candidates or the weekly allowance run out. The allowance
// is tested before a raise, not after it: with a total one below maximumStopsPerWeek, a draw of 2
// ends one above. Removing the drawn day is also what ends the loop when the allowance is never
// reached.
void NormalTripChapterGeneration::addExtraStops(int least, int bound) {
  List<int> days = ExtraStopCountFeeding();
  while (!days.empty() && TotalStopCount() < maximumStopsPerWeek) {
    const int day = rng().pick(days);
    week()[day]->stopsCount += draw(least, bound);
    week()[day]->extraStopsAdded = true;
    days.remove(day);
  }
}

// A day that is already assigned keeps its trip, and skipping it leaves lastAssignedTripId
// unchanged, so the next generated day ignores where that trip ends.
void NormalTripChapterGeneration::CareerLevelGeneration() {
  for (int day = 0; day < totaldays; ++day)
    if (!week()[day]->isAssignDay) CareerGenerationData(day);
}

// The order matters: the choice of level and stops reads currentStationId, the next day's start
// needs the final stop list, and the engines are looked up only after finish, which may have
// changed the train. The level is a private copy, so writing to it is allowed.
void NormalTripChapterGeneration::CareerGenerationData(int currentDayIndex) {
  currentStationId = GetCurrentCityId(currentDayIndex);
  const Level level = GetgameDataForCareerLevels(currentStationId, currentDayIndex);
  level->stationList = stopsOf(*level, currentDayIndex);
  lastAssignedTripId = level->stationList.back()->station_id;
  level->days = static_cast<DaysEnum>(currentDayIndex);
  level->_chapterType = object().find<CareerWeekClassData>()->chapterName;
  finish(*level);
  CareerGenerationWeeklyDays(*level, currentDayIndex, enginesToDrawFrom(*level));
}

// A trip starts where the last generated one ended. Zero or less means that there is none yet, and
// the player's own station is used.
int NormalTripChapterGeneration::GetCurrentCityId(int) {
  return lastAssignedTripId > 0 ? lastAssignedTripId : playersStation();
}

// If no level suits the station and day, a substitute is made, so a day is not left without a trip
// for want of candidates.
Level NormalTripChapterGeneration::GetgameDataForCareerLevels(int currentCities, int currentDayIndex) {
  List<Level> gameDataForCareerLevels;
  for (const Level& level : availablegameDataForCareerLevels)
    if (isCandidate(*level, currentCities, currentDayIndex)) gameDataForCareerLevels.add(level);
  return gameDataForCareerLevels.empty() ? substitute(currentDayIndex) : copyOf(rng().pick(gameDataForCareerLevels));
}

bool NormalTripChapterGeneration::isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const {
  return IsavailableToStopCurrentCities(level, currentCities, day);
}

// Only the train of the drawn level is kept. stopsOf still runs on the result, so the stops set
// here may be kept or drawn anew.
Level NormalTripChapterGeneration::substitute(int day) const {
  Level level = copyOf(rng().pick(availablegameDataForCareerLevels));
  level->stationList = byStopCount(day);
  return level;
}

// The level's own stops are used only if they give exactly the wanted number, and not in the
// year's first week. With 5 wanted and only 3 left from the current station, the trip is drawn
// from the graph instead.
Stops NormalTripChapterGeneration::stopsOf(const GameDataForCareerLevel& level, int day) const {
  Stops stops = GetTravellingStation(level.stationList, day);
  return stops.count() == stopsWanted(day) && WeekDays() > 1 ? stops : byStopCount(day);
}

// Cuts a trip out of a level's way: it skips ahead to the current station, then takes stops until
// IsAddedRouteList returns false. For stations 4, 7, 9, 12, 15, a start at 7 and 3 wanted stops,
// the result is 7, 9, 12. It is empty if the way does not touch the current station, and shorter
// if the way ends early. The stops are shared with the level, not copied.
Stops NormalTripChapterGeneration::GetTravellingStation(const Stops& stationListClasses, int currentDayIndex) const {
  Stops stops;
  for (const Shared<StationListClass>& stop : stationListClasses) {
    if (stops.empty() && stop->station_id != currentStationId) continue;
    stops.add(stop);
    if (!IsAddedRouteList(stops, currentDayIndex)) break;
  }
  return stops;
}

// True means that the walk goes on; it is asked after a stop has been added, so a trip that has
// begun holds at least one.
bool NormalTripChapterGeneration::IsAddedRouteList(const Stops& stops, int day) const {
  return stops.count() < stopsWanted(day);
}

Stops NormalTripChapterGeneration::byStopCount(int day, const List<StationName>& cities) const {
  return Common::GetThrough_StopCountStationList(stopsWanted(day), currentStationId, cities);
}

// Train sets are left out because the callers put other coaches or engines on the level. If
// nothing else is available, a train set is taken after all. The filter works on a copy of the
// list, so the available levels stay complete.
Level NormalTripChapterGeneration::anyHauledLevel() const {
  List<Level> hauled = availablegameDataForCareerLevels;
  std::erase_if(hauled, isTrainSet);
  return copyOf(rng().pick(hauled.empty() ? availablegameDataForCareerLevels : hauled));
}

void GemsChallengeChapterGeneration::AssigningStopCount() {
  // Each day gains 0 to 2 stops, in the first week too and without regard to maximumStopsPerWeek.
  for (const Day& day : week()) day->stopsCount += draw(0, 3);
}

// Accepts more stops than wanted, unlike the normal trip, so that a walk which IsAddedRouteList
// lets run on is kept whole: 6 stops are fine where 4 were wanted. The first week is no exception
// here.
Stops FullLengthChapterGeneration::stopsOf(const GameDataForCareerLevel& level, int day) const {
  Stops stops = GetTravellingStation(level.stationList, day);
  return stops.count() >= stopsWanted(day) ? stops : byStopCount(day);
}

// Chapters about a train ----------------------------------------------------------------------------------------------

bool ExpressBasedLevelChapterGeneration::IsAvailableCoach(const GameDataForCareerLevel& level) const {
  return trainCoachBasedPerWeek.contains(level.coachId) && isOwned(trainOf(level.coachId));
}

bool ExpressBasedLevelChapterGeneration::isCandidate(const GameDataForCareerLevel& level, int currentCities,
                                                     int day) const {
  return IsavailableToStopCurrentCities(level, currentCities, day) && IsAvailableCoach(level);
}

// The coach comes from those available to the player, since no level with a fitting coach was
// found. changeCoach then brings the express data into line with it.
Level ExpressBasedLevelChapterGeneration::substitute(int day) const {
  Level level = anyHauledLevel();
  const List<TrainCoach> coaches = ReturnAvailableCoachs();
  changeCoach(*level, rng().pick(coaches));
  level->stationList = byStopCount(day);
  return level;
}

// Overrides the level's train length with the special range of 12 to 15; the 0 is ignored.
void GoodBasedChapterGeneration::finish(GameDataForCareerLevel& level) const {
  level.no_of_Coaches = Common::NumberOfCoach(0, true);
}

bool EngineBasedChapterGeneration::IsAvailableEngine(const GameDataForCareerLevel& level) const {
  return !IsAvailableEngineForCareerGeneration(level).empty();
}

// Keeps the available engines that the level also allows, in the order of the available ones. An
// empty result rules the level out as a candidate.
List<TrainEngine> EngineBasedChapterGeneration::IsAvailableEngineForCareerGeneration(
    const GameDataForCareerLevel& level) const {
  List<TrainEngine> engines = ReturnAvailableEngine();
  std::erase_if(engines, [&](TrainEngine engine) { return !level.engineId.contains(engine); });
  return engines;
}

bool EngineBasedChapterGeneration::isCandidate(const GameDataForCareerLevel& level, int currentCities, int day) const {
  return IsavailableToStopCurrentCities(level, currentCities, day) && IsAvailableEngine(level);
}

Level EngineBasedChapterGeneration::substitute(int day) const {
  Level level = anyHauledLevel();
  // The level must allow the available engines, because enginesToDrawFrom later intersects the two
  // lists; with the level's former engines nothing might be left to draw.
  level->engineId = ReturnAvailableEngine();
  level->stationList = byStopCount(day);
  return level;
}

List<TrainEngine> EngineBasedChapterGeneration::enginesToDrawFrom(const GameDataForCareerLevel& level) const {
  return IsAvailableEngineForCareerGeneration(level);
}

// currentStationId is written here already because GetPlatformAvailableCities looks for neighbours
// of it. If the station has no long platform, the trip starts elsewhere, so it need not begin
// where the last one ended.
int LongTrainChapterGeneration::GetCurrentCityId(int currentDays) {
  currentStationId = NormalTripChapterGeneration::GetCurrentCityId(currentDays);
  const bool fits = hasLongPlatforms(MainController::routeInfo->GetCityClassFromID(currentStationId));
  return fits ? currentStationId : GetPlatformAvailableCities();
}

// Prefers cities next to the current station, before or after it, and falls back on any city with
// a long platform if no neighbour has one.
int LongTrainChapterGeneration::GetPlatformAvailableCities() const {
  const Ref<CityClass> start = MainController::routeInfo->GetCityClassFromID(currentStationId);
  List<int> neighbours, all;
  for (const Ref<CityClass>& city : MainController::routeInfo->cities) {
    if (!hasLongPlatforms(city)) continue;
    all.add(city->stationid);
    if (city->checkIfCityExistsinPrev(start) || city->checkIfCityExistsinNext(start)) neighbours.add(city->stationid);
  }
  return rng().pick(neighbours.empty() ? all : neighbours);
}

bool LongTrainChapterGeneration::IsAddedRouteList(const Stops& stops, int day) const {
  return stops.count() < stopsWanted(day) || hasLongPlatforms(stops.back()->city);
}

void LongTrainChapterGeneration::finish(GameDataForCareerLevel& level) const {
  level.no_of_Coaches = Common::NumberOfCoach(0, true);
}

// Chapters about a way ------------------------------------------------------------------------------------------------

void NonStopTrainChapterGeneration::CareerLevelGeneration() {
  NormalTripChapterGeneration::CareerLevelGeneration();
  for (const Day& day : week()) {
    for (int i = 1; i + 1 < day->stationList.count(); ++i) day->stationList[i]->stopState = StopState::skip;
    MainController::routeInfo->StopStateChanged(day->stationList);  // it does call where it turns or changes route
  }
}

// Starts at the last stop but one, so the turning point appears once: A, B, C becomes A, B, C, B,
// A. The way back holds the same stop objects, so a change to B shows in both directions. Lists of
// no or one stop come back unchanged.
Stops RoundTripChapterGeneration::RoundTripClass(Stops tempListStation) {
  for (int i = tempListStation.count() - 2; i >= 0; --i) tempListStation.add(tempListStation[i]);
  return tempListStation;
}

// The first trip begins in one of the named cities: where the player is, if that is one of them,
// otherwise in one picked by chance. Without named cities the player's station serves.
int SelectedCityTripChapterGeneration::StartingStation() const {
  if (stationInBetweenStops.empty() || Common::IsCurrentStation(playersStation(), stationInBetweenStops))
    return playersStation();
  return stationIdOf(rng().pick(stationInBetweenStops));
}

bool SelectedCityTripChapterGeneration::IsAvailableStation(const Stops& currentStationList) const {
  return std::ranges::any_of(currentStationList, [this](const Shared<StationListClass>& stop) {
    return stop->city->cityId == stationParticularStopId;
  });
}

int SelectedCityTripChapterGeneration::GetCurrentCityId(int) {
  return lastAssignedTripId > 0 ? lastAssignedTripId : StartingStation();
}

bool SelectedCityTripChapterGeneration::isCandidate(const GameDataForCareerLevel& level, int currentCities,
                                                    int day) const {
  return IsavailableToStopCurrentCities(level, currentCities, day) &&
         IsavailableToStopCurrentCities(level, stationIdOf(stationParticularStopId), day);
}

Level SelectedCityTripChapterGeneration::substitute(int day) const {
  Level level = copyOf(rng().pick(availablegameDataForCareerLevels));
  level->stationList = byStopCount(day, stationInBetweenStops);
  return level;
}

// The walk goes on past the wanted number until it has met the particular city, or the level's way
// ends.
bool SelectedCityTripChapterGeneration::IsAddedRouteList(const Stops& stops, int day) const {
  return stops.count() < stopsWanted(day) || !IsAvailableStation(stops);
}

// A walk that had to overrun to reach the city is refused: with 5 wanted stops, a city in third
// place gives a trip of 5, one in seventh place a walk of 7, which is replaced. A shorter walk
// that includes the city is accepted.
Stops SelectedCityTripChapterGeneration::stopsOf(const GameDataForCareerLevel& level, int day) const {
  Stops stops = GetTravellingStation(level.stationList, day);
  const bool fits = IsAvailableStation(stops) && stops.count() <= stopsWanted(day);
  return fits ? stops : byStopCount(day, stationInBetweenStops);
}

bool TravelThroughChapterGeneration::isCandidate(const GameDataForCareerLevel& level, int currentCities,
                                                 int day) const {
  return IsavailableToStopCurrentCities(level, currentCities, day) &&
         IsavailableToThroughStop(level, stationInBetweenStops, day);
}

// The level supplies only the train; its stops matter for being a candidate but not for the trip.
Stops TravelThroughChapterGeneration::stopsOf(const GameDataForCareerLevel&, int day) const {
  return byStopCount(day, stationInBetweenStops);
}

// Missions and contests -----------------------------------------------------------------------------------------------

Stops MaintenanceChapterGeneration::GetNextStationId() const {
  // Needs at least one named city and leads the whole way to the first, whatever the day's stop
  // count.
  return Common::GetStationList(currentStationId, stationIdOf(stationInBetweenStops.front()));
}

// Each day sets out from the player's station again, so the trips do not form a chain through
// lastAssignedTripId.
int ChainEventBasedChapterGeneration::GetCurrentCityId(int) { return playersStation(); }

Stops ChainEventBasedChapterGeneration::stopsOf(const GameDataForCareerLevel&, int) const {
  return Common::ToandFromBasedOnStopCount(currentStationId, 1);
}

// The trip is the same on each day, from the first named city to the last, whatever the current
// station or stop count. The list must not be empty.
Stops ComputiveChapterGeneration::stopsOf(const GameDataForCareerLevel&, int) const {
  return wayBetween(stationInBetweenStops.front(), stationInBetweenStops.back());
}

void ComputiveChapterGeneration::finish(GameDataForCareerLevel& level) const {
  level.fromPlatFormId = fromPlatformId;
  level.toPlatFormId = toPlatformId;
  // The upper bound is excluded: limits of 10 and 14 give 10 to 13 coaches.
  level.no_of_Coaches = draw(minimum_no_of_Coaches, maximum_no_of_Coaches);
  level.loadingScreen = LoadingScreen::Manual;
}

void TopSpeedCHallengeController::AssigningStopCount() {
  // The bounds 1 and 2 leave only a gain of 1, so a raise cannot carry the week past its
  // allowance.
  if (WeekDays() > 1) addExtraStops(1, 2);
}

// A fixed way replaces the level's stops. The current station still decides which levels are
// candidates, though the trip does not start there.
Stops TopSpeedCHallengeController::stopsOf(const GameDataForCareerLevel&, int) const {
  return wayBetween(StationName::Chennai, StationName::Arakkonam);
}

// The coach is changed first, which can clear the express name and number. The start hour is drawn
// from 10 to 15, so these runs take place by day.
void TopSpeedCHallengeController::finish(GameDataForCareerLevel& level) const {
  changeCoach(level, TrainCoach::ICF_Blue);
  level.aiCount = 0;
  level.isNewLever = true;
  level.fromPlatFormId = fromPlatformId;
  level.toPlatFormId = toPlatformId;
  level.loadingScreen = LoadingScreen::Manual;
  level.time = static_cast<float>(draw(10, 16));
}

// Only the way differs from the top speed chapter; stop counts, coach, platforms and hours are
// inherited.
Stops BrakeEventChapterGeneration::stopsOf(const GameDataForCareerLevel&, int) const {
  return wayBetween(StationName::Arakkonam, StationName::Vaaniyambadi);
}
