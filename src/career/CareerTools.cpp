/*
 * Answers the career's questions about its week, trains and cities by looking them up in the
 * records and catalogues that MainController holds, and keeps no state of its own. The week
 * functions share one list of days, so a change made through week() shows in what today() returns.
 * The train functions first turn an engine or coach type into its catalogue entry, which the
 * ownership, picture and condition functions then take.
 */
#include "career/CareerTools.h"

#include "career/CareerGenerationData.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "content/AllAssetManager.h"
#include "content/CareerInfo.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

namespace career {

namespace {

// A missing entry is replaced by the Train_18 engine, so a coach type without one also yields an
// engine's requirements.
Train trainIn(Ref<AssetBundleClass> package) {
  if (!package) package = MainController::allAssetManager->GetEngineClassFromCareer(TrainEngine::Train_18);
  return package->object().find<TrainBuilderRequirements>();
}

}  // namespace

List<Day>& week() { return MainController::careerGenerationData->weekDaysLevelDatasGeneration; }
void saveWeek() { MainController::careerGenerationData->SerializedCareerGenerationData(); }
Day today() { return week().empty() ? nullptr : week()[CommonGenerationBasedOnWeek::LevelCareerGeneration()]; }

Ref<CareerWeekClassData> chapterOfTheWeek() {
  return MainController::careerInfo->GetCareerWeekClassData(MainController::careerGenerationData->careerGenerationType);
}

// The type has to be set before the generator runs, since chapterOfTheWeek() looks the chapter up
// by it.
void generateWeek(const CareerWeekClassData& chapter) {
  MainController::careerGenerationData->careerGenerationType = chapter.chapterName;
  saveTogether([&] { chapter.chapterTypeClass->Onopen(); });
}

Train trainOf(TrainEngine engine) { return trainIn(MainController::allAssetManager->GetEngineClassFromCareer(engine)); }
Train trainOf(TrainCoach coach) { return trainIn(MainController::allAssetManager->GetCoachClassFromCareer(coach)); }
bool isOwned(const Train& train) { return MainController::builderData->IsCheckBoughtRequirement(train->id); }

Asset<Texture> pictureOf(const Train& train) {
  return train->_rewardType == RewardType::engine ? MainController::engineInfo->GetThumbnail(train->id)
                                                  : MainController::coachInfo->GetThumbnail(train->id);
}

// A train with nothing to service counts as fully fit, which also avoids a division by zero; 45 of
// 60 gives 0.75.
float conditionOf(const Train& train) {
  float full = CommonGenerationBasedOnWeek::TotalServicingAvailable(train);
  return full == 0 ? 1 : CommonGenerationBasedOnWeek::ServicingAvailable(train) / full;
}

std::string nameInCapitals(TrainEngine engine) { return upperCase(screens::translated(trainOf(engine)->itemName)); }

int stationIdOf(StationName city) { return MainController::routeInfo->GetCityClassFromStationName(city)->stationid; }

std::string cityInCapitals(int stationId) {
  return upperCase(cityName(*MainController::routeInfo->GetCityClassFromID(stationId)));
}

}  // namespace career
