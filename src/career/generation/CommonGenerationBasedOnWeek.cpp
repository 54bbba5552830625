/*
 * Turns the catalogue of express services into the levels that a player can drive, lays out a week
 * of halt and trip days, and answers questions about that week. GenerationInit runs the sequence:
 * it fills the shared catalogue if it is empty, picks out the drivable levels, makes the days and
 * then calls the chapter's own step. CareerGenerationWeeklyDays writes a chosen level into a trip
 * day and saves. The week and the catalogue are shared state outside the generator, while the
 * drivable levels belong to the generator itself.
 */
#include "career/generation/CommonGenerationBasedOnWeek.h"

#include "career/generation/ChapterGenerationCommon.h"
#include "content/CareerInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/RDataTVQ.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"

using namespace career;

// Just the authored fields are described; the working state of a run, such as currentStationId and
// the drivable levels, is left out.
DESCRIPTION(CommonGenerationBasedOnWeek, Component, maximumStopsPerWeek, initalStopsPerWeek, minimum_no_of_Coaches,
            maximum_no_of_Coaches, fromPlatformId, toPlatformId, stationParticularStopId, stationInBetweenStops,
            trainCoachBasedPerWeek, trainEngineBasedPerWeek)

namespace {

List<Level>& expressLevels() { return MainController::expressInfo->allLevelDatasGeneration; }
// Removed days are null in the week, so the null test has to come first.
bool isTripDay(const Day& day) { return day && day->levelType == LevelType::NormalDay; }

// One credit for each leg, less the running costs.
int payFor(int stopCount) {
  // Five stops make four legs, so 800 comes off. Skipped stops count as well, since the caller
  // passes the length of the whole list.
  constexpr float costPerLeg = 200;
  const float legs = static_cast<float>(stopCount - 1);
  return truncated(MainController::rDataTVQ->ReturnGivenInGMRequirement(legs) - costPerLeg * legs);
}

// Skips one stop in three, but none at which the train changes its route or turns round.
void drawSkippedStops(const Stops& stops) {
  // The route states must be fresh here, because the loop below reads stopState to find the stops
  // that have to stay. The list must not be empty, as both its ends are taken.
  MainController::routeInfo->UpdateCityStateRotate(stops);
  Stops needed{stops.front(), stops.back()};
  // In A B A the neighbours of B are the same station, so the train turns round at B and B is
  // kept.
  for (int i = 1; i + 1 < stops.count(); ++i)
    if (stops[i]->stopState != StopState::none || stops[i - 1]->station_id == stops[i + 1]->station_id)
      needed.add(stops[i]);
  // This overwrites the states read above, so it can't be merged into the loop before it. Needed
  // stops always end as none.
  for (const Shared<StationListClass>& stop : stops)
    stop->stopState = !needed.contains(stop) && draw(0, 3) == 2 ? StopState::skip : StopState::none;
}

}  // namespace

// Generating ----------------------------------------------------------------------------------------------------------

void CommonGenerationBasedOnWeek::GenerationInit(const std::function<void()>& StopAssigning) {
  minimumLevelPerWeek = maximumLevelPerWeek = 1;
  // Without this, the days of the old week would stay, since AutoGenerationForEveryLevel adds days
  // only up to seven.
  week().clear();
  const List<Ref<ExpressData>>& services = MainController::expressInfo->expressDatas;
  // The catalogue is filled once and then reused by later generations, so its levels must not be
  // altered for a single chapter.
  if (expressLevels().empty()) {
    MainController::careerInfo->chapterGenerationCommon->timerIndex = draw(2, 4);
    // The first train number of a service runs forward, any further ones run in the opposite
    // direction.
    for (int i = 0; i < services.count(); ++i)
      for (int j = 0; j < services[i]->expressNumber.count(); ++j) CareerGeneration(i, j, j == 0);
  }
  collectDrivableLevels();
  AutoGenerationForEveryLevel(minimumLevelPerWeek, maximumLevelPerWeek);
  // Comes last because the chapter's step needs both the trip days and the drivable levels.
  if (StopAssigning) StopAssigning();
}

// Rebuilds the list from levels whose engine and drawn coach are both owned, with a second pass
// when that leaves no hauled train.
void CommonGenerationBasedOnWeek::collectDrivableLevels() {
  List<Level>& drivable = availablegameDataForCareerLevels;
  drivable.clear();
  for (const Level& level : expressLevels())
    if (IsengineAvaliable(level->engineId) && isOwned(trainOf(level->coachId))) drivable.add(level);
  // Also true for an empty list, so the second pass runs when nothing was found as well as when
  // only train sets were.
  if (!std::ranges::all_of(drivable, isTrainSet)) return;

  // Each service drew its coach for the whole run, and no hauled one drew the player's: they run with those instead.
  for (const Level& level : expressLevels()) {
    const List<TrainCoach> coaches = owned(GetExpressType(level->expressTypeEnum)->trainCoaches);
    if (coaches.empty() || isTrainSet(level) || !IsengineAvaliable(level->engineId)) continue;
    // A copy, so that the new coach doesn't change the level in the shared catalogue.
    drivable.add(Level::make(*level));
    drivable.back()->coachId = rng().pick(coaches);
  }
  if (drivable.empty()) throw Error("No express service runs with an engine and a coach that the player owns");
}

// Trips go on Tuesday, Thursday and Saturday, in that order, so that each has a halt day on either side.
bool CommonGenerationBasedOnWeek::AutoGenerationForEveryLevel(int minimumLevels, int maximumLevels) {
  const int wanted = draw(minimumLevels, maximumLevels);
  // Each day starts as an assigned halt day; its index is the weekday, with 0 for Sunday.
  while (week().count() < totaldays) {
    Day day = Day::make();
    day->days = week().count();
    day->stopsCount = initalStopsPerWeek;
    day->isAssignDay = true;
    day->levelType = LevelType::HaltDay;
    week().add(day);
  }
  // Trip days are recounted on each round, so those already in the week count towards the wanted
  // number. With one wanted, the loop ends after index 2.
  for (int i = 2; i < totaldays && std::ranges::count_if(week(), isTripDay) < wanted; i += 2) {
    if (week()[i]->levelType != LevelType::HaltDay) continue;
    week()[i]->stopsCount = initalStopsPerWeek;
    week()[i]->levelType = LevelType::NormalDay;
    // Stays false until CareerGenerationWeeklyDays has filled the day, which is how IsErrorOccured
    // recognises an unfinished week.
    week()[i]->isAssignDay = false;
  }
  return true;
}

void CommonGenerationBasedOnWeek::CareerGeneration(int expressIndex, int expressSubIndex, bool isForward) {
  const ChapterGenerationCommon& common = *MainController::careerInfo->chapterGenerationCommon;
  const ExpressData& service = *MainController::expressInfo->expressDatas[expressIndex];
  const ExpressType& type = *service.expressTypeData;
  Level level = Level::make();
  // Taken before the level is added, so the ID equals the level's position in the catalogue.
  level->expressID = expressLevels().count();
  level->expressIndex = expressIndex;
  level->expressTypeEnum = type.expressTypeEnum;
  level->levelExpressName = service.expressName;
  level->expressNumber = service.expressNumber[expressSubIndex];
  level->coachId = rng().pick(type.trainCoaches);
  level->engineId = service.trainEngines;
  level->time = common.TimerData(level->expressID);
  level->weather = common.WeatherData();
  level->no_of_Coaches = common.NumberOfCoach(type.minimumCompartment, false);
  const int first = stationIdOf(service.stationList.front()), last = stationIdOf(service.stationList.back());
  level->stationList = isForward ? common.GetStationList(first, last) : common.GetStationList(last, first);
  MainController::routeInfo->UpdateCityStateRotate(level->stationList);
  expressLevels().add(level);
}

// The day must already exist in the week, and the level needs at least one stop.
void CommonGenerationBasedOnWeek::CareerGenerationWeeklyDays(const GameDataForCareerLevel& level,
                                                             int currentSelectionDay,
                                                             const List<TrainEngine>& trainEngines) {
  GameDataForCareerWeekDays& day = *week()[currentSelectionDay];
  day.days = currentSelectionDay;
  day._chapterName = level._chapterType;
  day.time = level.time;
  day.weather = level.weather;
  day.isSucess = level.isSucess;
  day.timerData = level.timerData;
  day.expressID = level.expressID;
  day.expressIndex = level.expressIndex;
  day.expressNumber = level.expressNumber;
  day.expressTypeEnum = level.expressTypeEnum;
  day.levelExpressName = level.levelExpressName;
  day.coachId = level.coachId;
  day.no_of_Coaches = level.no_of_Coaches;
  day.availableEngineId = level.engineId;
  day.doubleEngine = level.doubleEngine;
  day.stationList = level.stationList;
  day.fromPlatFormId = level.fromPlatFormId;
  day.toPlatFormId = level.toPlatFormId;
  day.loadingScreen = level.loadingScreen;
  day.isNewLever = level.isNewLever;
  day.aiCount = level.aiCount;
  day.inGameMoney = payFor(day.stationList.count());
  day.isAssignDay = true;
  // With no engines given, engineId keeps its value until SelectionDaysEngine sets it.
  if (!trainEngines.empty()) day.engineId = rng().pick(trainEngines);
  drawSkippedStops(day.stationList);
  saveWeek();
}

// Returns indexes into the week; extraStopsAdded keeps a day from being offered twice.
List<int> CommonGenerationBasedOnWeek::ExtraStopCountFeeding() {
  List<int> days;
  for (int i = 0; i < week().count(); ++i)
    if (isTripDay(week()[i]) && !week()[i]->extraStopsAdded) days.add(i);
  return days;
}

// A trip day counts 1 plus its extra stops: with an initial count of 2, a day of 4 stops adds 3.
// Halt days add nothing.
int CommonGenerationBasedOnWeek::TotalStopCount() const {
  int total = 0;
  for (const Day& day : week())
    if (isTripDay(day)) total += day->stopsCount - initalStopsPerWeek + 1;
  return total;
}

// Levels and stop lists -----------------------------------------------------------------------------------------------

int CommonGenerationBasedOnWeek::TotalStopCount(const Stops& stationListClasses) {
  // The ends are left out, so A, B skipped, C, D gives 1, and a list of two stops gives 0.
  int calls = 0;
  for (int i = 1; i + 1 < stationListClasses.count(); ++i) calls += stationListClasses[i]->stopState != StopState::skip;
  return calls;
}

float CommonGenerationBasedOnWeek::TotalKilometer(const Stops& stationLists) {
  return MainController::routeInfo->TotalKilometer(stationLists);
}

bool CommonGenerationBasedOnWeek::AvailableStation(int cityId, const Stops& stationListClasses) {
  for (int i = 0; i + 1 < stationListClasses.count(); ++i)
    if (stationListClasses[i]->station_id == cityId) return true;
  return false;
}

bool CommonGenerationBasedOnWeek::IsavailableToStopCurrentCities(const GameDataForCareerLevel& level, int CurrentCities,
                                                                 int day) {
  // The comparison is strict: a day of 2 stops needs a level of at least 3.
  return AvailableStation(CurrentCities, level.stationList) && week()[day]->stopsCount < level.stationList.count();
}

bool CommonGenerationBasedOnWeek::IsavailableToThroughStop(const GameDataForCareerLevel& level,
                                                           const List<StationName>& CurrentCities, int day) {
  return std::ranges::any_of(
      CurrentCities, [&](StationName city) { return IsavailableToStopCurrentCities(level, stationIdOf(city), day); });
}

bool CommonGenerationBasedOnWeek::IsengineAvaliable(const List<TrainEngine>& _trainEngine) {
  return !owned(_trainEngine).empty();
}

// A single combined engine among the level's engines is enough to make it a train set.
bool CommonGenerationBasedOnWeek::isTrainSet(const Level& level) {
  return std::ranges::any_of(level->engineId, [](TrainEngine engine) {
    return trainOf(engine)->object().find<EngineClass>()->combineType == Combine::Combined;
  });
}

// The first match wins; null if no type has that value.
Ref<ExpressType> CommonGenerationBasedOnWeek::GetExpressType(ExpressTypeEnum expressTypeEnum) {
  for (const Ref<ExpressType>& type : MainController::expressInfo->expressType)
    if (type->expressTypeEnum == expressTypeEnum) return type;
  return nullptr;
}

// An item with no saved record counts as 100, so one item at 40 and one unrecorded give 140,
// against 200 from TotalServicingAvailable.
float CommonGenerationBasedOnWeek::ServicingAvailable(const Train& train) {
  float sum = 0;
  for (const ServicingRequirement& item : train->servicingData) {
    const ServicingRequirementData* saved =
        MainController::builderData->ReturnServicingData(item.serviceDetails, train->id);
    sum += saved ? saved->servicingValue : 100;
  }
  return sum;
}

float CommonGenerationBasedOnWeek::TotalServicingAvailable(const Train& train) {
  return static_cast<float>(train->servicingData.count()) * 100;
}

// The saved week ------------------------------------------------------------------------------------------------------

int CommonGenerationBasedOnWeek::WeekDays() { return MainController::playerdata->currentDays.weekOfYear(); }

// Multiplying before the whole-number division keeps the fraction: 1 of 3 trips gives 33. A week
// without trips gives 0.
int CommonGenerationBasedOnWeek::PercentDriven() {
  const auto trips = std::ranges::count_if(week(), isTripDay);
  const auto driven =
      std::ranges::count_if(week(), [](const Day& day) { return isTripDay(day) && day->isPlayedAlready; });
  return trips > 0 ? static_cast<int>(100 * driven / trips) : 0;
}

// Index 0 can stand for none because AutoGenerationForEveryLevel puts no trip before index 2.
int CommonGenerationBasedOnWeek::LevelCareerGeneration() {
  for (int i = 0; i < week().count(); ++i)
    if (isTripDay(week()[i]) && !week()[i]->isPlayedAlready) return i;
  return 0;
}

// Halt days are tested too, so they must also be marked as played before this turns true; removed
// days are passed over.
bool CommonGenerationBasedOnWeek::IsCompletedAllCareer() {
  return std::ranges::all_of(week(), [](const Day& day) { return !day || day->isPlayedAlready; });
}

void CommonGenerationBasedOnWeek::SelectionDaysEngine(int currentSelectionDay, TrainEngine trainEngine) {
  week()[currentSelectionDay]->engineId = trainEngine;
  saveWeek();
}

// The slot is set to null rather than erased, so that the other days keep their weekday index.
void CommonGenerationBasedOnWeek::RemovedSelectionDayData(int calendarCardIndex) {
  if (!week()[calendarCardIndex]) return;
  week()[calendarCardIndex] = nullptr;
  saveWeek();
}

// Halt days are created as assigned, so a trip day left unfilled is what triggers this. The
// cleared week is not saved here.
void CommonGenerationBasedOnWeek::IsErrorOccured() {
  if (std::ranges::any_of(week(), [](const Day& day) { return day && !day->isAssignDay; })) week().clear();
}

// Looks up each stop's city again from its station_id, which has to be set beforehand.
void CommonGenerationBasedOnWeek::AssignCityClassForWeekDays() {
  for (const Day& day : week())
    if (day)
      for (const Shared<StationListClass>& stop : day->stationList)
        stop->city = MainController::routeInfo->GetCityClassFromID(stop->station_id);
}
