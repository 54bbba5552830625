/*
 * Keeps the career's calendar as trips begin and end, and looks up chapter cards and icons.
 * LastStaionIndex credits the money of a successful trip, then has DaysCalculation mark the day as
 * played, and last records the outcome. DaysCalculation in turn closes the days without a trip and
 * moves on to the next week if this one is complete. The week and the player data are shared state
 * and are saved separately.
 */
#include "content/CareerInfo.h"

#include "career/generation/ChapterGenerationCommon.h"
#include "career/generation/CommonGenerationBasedOnWeek.h"
#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::day;
using stage::inCareer;

DESCRIPTION(CareerInfo, Component, chapterGenerationCommon, weekClassDatas, recommededChapterCategory,
            competitiveChapterCategory, challengeChapterCategory)

namespace {

using career::Day, career::saveWeek, career::week;

// The day that the player data points to; it changes as soon as playerCurrentDays does, unlike
// tripsDay().
Day today() { return week()[static_cast<int>(MainController::playerdata->playerCurrentDays)]; }
Day tripsDay() { return day(); }

}  // namespace

Ref<CareerWeekClassData> CareerInfo::GetCareerWeekClassData(CareerGenerationType careerGenerationType) const {
  for (const Ref<CareerWeekClassData>& card : weekClassDatas)
    if (card->chapterName == careerGenerationType) return card;
  return nullptr;
}

Asset<Texture> CareerInfo::GetCareerThumbnail(int id) {
  return iconSet(careerInfoController, "InfoIcon/CareerInfoIcon").GetThumbnailIcon(id);
}

Asset<Texture> CareerInfo::GetThumbnail(int id) {
  return iconSet(expressIconInfoController, "InfoIcon/ExpressIconInfo").GetThumbnailIcon(id);
}

void CareerInfo::LastStaionIndex(bool Issucess) {
  if (!inCareer()) return;
  saveTogether([&] {
    if (Issucess) {
      int money = tripsDay()->inGameMoney;
      GameplayAnalyticsService::ResourceEvent(ResourceFlow::Source, "Cash", money, "Reward", "EndReward");
      MainController::playerDetails->CreditCoinSystem(money, true, false, true);
    }
    DaysCalculation();
    week()[tripsDay()->days]->isSucess = Issucess;  // not today(): the week's last trip has moved it to Sunday
    // DaysCalculation may have saved the week already, but before isSucess was set, or may have
    // returned early without saving.
    saveWeek();
  });
}

void CareerInfo::DaysCalculation() {
  if (!inCareer() || today()->isPlayedAlready) return;
  // From here on today() means the trip's day, so this must come before the day is marked as
  // played.
  MainController::playerdata->playerCurrentDays = static_cast<DaysEnum>(tripsDay()->days);
  today()->isPlayedAlready = true;
  saveTogether([&] {
    ChapterSelection(false);
    SwitchNextWeek();
    MainController::playerdata->SerializedPlayerData();
  });
}

// The argument has no effect. Empty slots in the week are skipped.
void CareerInfo::ChapterSelection(bool) {
  for (const Day& day : week())
    if (day && day->levelType != LevelType::NormalDay) day->isPlayedAlready = true;
  saveWeek();
}

void CareerInfo::CurrentDaysUpdate(int stationId) {
  if (inCareer()) MainController::playerdata->playerCurrentStation = stationId;
}

// Does not save the player; DaysCalculation does that right after the call.
void CareerInfo::SwitchNextWeek() {
  if (!CommonGenerationBasedOnWeek::IsCompletedAllCareer()) return;
  PlayerData& player = *MainController::playerdata;
  player.currentDays = player.currentDays + TimeSpan::ofDays(7);
  player.playerCurrentDays = DaysEnum::Sunday;
}
