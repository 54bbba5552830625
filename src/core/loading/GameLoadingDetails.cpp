/*
 * Fills the loading card from the current game mode and decides which of its parts show.
 * FeedDataUpdate picks the season, career or custom filler, which writes the labels and then calls
 * show to switch the parts on. A label that a filler doesn't write keeps its text from an earlier
 * load, so a filler without data for the middle part hides it.
 */
#include "core/loading/GameLoadingDetails.h"

#include "content/CareerInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::day;
using stage::inCareer;
using stage::inSeason;

DESCRIPTION(LoadingDataItem, Component, icon, rewardTitle, playerDetails, playerLabel, gamePlayObject,
            loadingIconGameobject, playerContent)
DESCRIPTION(GameLoadingDetails, Component, chapterName, subTitle, chapterTitle, description, mainTitle, tripImage,
            middleObj, gamepreLoading, gamepostLoading)

void GameLoadingDetails::Initialize() {
  for (const Ref<SceneObject>& part : {middleObj, gamepreLoading, gamepostLoading}) part->setActive(false);
}

// Pass true only when the titles, description and picture may be seen. The other two parts exclude
// each other here.
void GameLoadingDetails::show(bool withMiddle) {
  middleObj->setActive(withMiddle);
  gamepreLoading->setActive(true);
  gamepostLoading->setActive(false);
}

void GameLoadingDetails::FeedDataUpdate() {
  if (inSeason())
    SeasonChapterDetails();
  else if (inCareer())
    ChallengeModeDetails();
  else
    CustomModeDetails();
}

void GameLoadingDetails::SeasonChapterDetails() {
  const SeasonCareerData& progress = *MainController::seasonCareerData;
  Ref<SeasonChapter> chapter = MainController::seasonInfo->seasonChapters[progress.chapterSelection];
  // A selection equal to the count lies past the last level: with 10 levels, 0 to 9 pass and 10
  // leaves the texts alone.
  if (progress.levelSelection < chapter->seasonChapterLevels.count()) {
    const LevelDetailsData& level = chapter->seasonChapterLevels[progress.levelSelection]->levelDetailsData;
    mainTitle->text = chapterTitle->text = subTitle->text = LocalizationManager::TextWritten(level.title);
    chapterName->text = LocalizationManager::TextWritten("SEASON") + " " + text(chapter->seasonDetails.seasonNumber);
    // Only the first description is used, and an empty list clears the label.
    description->text = level.description.empty() ? "" : LocalizationManager::TextWritten(level.description[0]);
    tripImage->texture = level.icon;
  }
  show(true);
}

void GameLoadingDetails::ChallengeModeDetails() {
  // When returning from a trip, its day has already been cleared.
  Shared<GameDataForCareerWeekDays> day = stage::day();
  // No day, or no card for its chapter name, gives null, and the middle part then stays hidden.
  Ref<CareerWeekClassData> card = day ? MainController::careerInfo->GetCareerWeekClassData(day->_chapterName) : nullptr;
  if (!card) return show(false);
  mainTitle->text = chapterTitle->text = LocalizationManager::TextWritten(card->titlename);
  chapterName->text = LocalizationManager::TextWritten("CHALLENGE");
  description->text = LocalizationManager::TextWritten(card->description);
  tripImage->texture = MainController::careerInfo->GetCareerThumbnail(static_cast<int>(card->chapterName));
  subTitle->text = LocalizationManager::TextWritten(card->actionWord);
  show(true);
}

void GameLoadingDetails::CustomModeDetails() {
  chapterName->text = LocalizationManager::TextWritten("CUSTOM MODE");
  subTitle->text = "";
  show(false);
}
