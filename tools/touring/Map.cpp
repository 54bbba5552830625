// The map of the third season.
#include "Tour.h"
#include "career/Seasons.h"
#include "content/SeasonInfo.h"
#include "core/GameConstants.h"
#include "core/records/SeasonCareerData.h"

namespace {

void openMap(Tour& tour, int won) {
  tour.startAtMenu();
  offerAllLevels();
  SeasonCareerData& progress = *MainController::seasonCareerData;
  progress.chapterSelection = 2;
  for (int level = 0; level < won; ++level) {
    progress.careerSeasonChapters[2].seasonLevel[level]->state_Chapter_Level = State_Chapter_Level::finished;
    if (level + 1 < won) progress.ClaimedStatusChanged(progress.careerSeasonChapters[2].seasonLevel[level]->assetId);
  }
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MAP_MENU, true);
  runUntil([] { return Scene::current()->number() == GameConstants::SceneIndex::MAP_MENU; });
  runUntil([] { return !DynamicLoad::instance->container->isActive(); });
  runSeconds(1);
}

const Stretch map("map", [](Tour& tour) {
  openMap(tour, 3);
  tour.picture("whole");
  turnWheel(6);
  runSeconds(1);
  tour.picture("nearer");
});

}  // namespace
