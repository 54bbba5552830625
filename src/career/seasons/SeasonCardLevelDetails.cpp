#include "career/seasons/SeasonCardLevelDetails.h"

#include "career/GameDataForCareerWeekDays.h"
#include "career/seasons/Seasons.h"
#include "content/delivery/AssetInstaller.h"
#include "core/records/PlayerData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "ui/ScreenTools.h"

using namespace screens;
using namespace seasons;

DESCRIPTION(SeasonCardLevelDetails, Component, titleName, levelDescription, levelIcon, startTripWithAds,
            startTripWithOutAds, detailedShow, seasonPlayAbleValue)

void SeasonCardLevelDetails::OnSelectedLevelDetails(Ref<SeasonChapterLevel> level) {
  MainController::assetInstaller->assetList.clear();
  const LevelDetailsData& details = level->levelDetailsData;
  showPicture(levelIcon, details.icon);
  titleName->text = translated(details.title);
  if (!details.description.empty()) levelDescription->text = translated(details.description.back());
  _tempSeasonChapterLevel = level;

  for (const Ref<EditableButton>& button : {startTripWithAds, startTripWithOutAds}) {
    button->mainButton->clicked.removeAll();
    button->reason->setActive(false);
    ResetCanvasGroup(button->canvasGroup, false);
    show(button->canvasGroup, false);
  }
  const bool isPlayable = IsPlayable(level);
  show(detailedShow, isPlayable);
  if (!isPlayable) return;
  show(startTripWithAds->canvasGroup, true);
  onTap(startTripWithAds->mainButton, this, [this, level] { StartTrip(level, ShowAds::Nothing); });
}

bool SeasonCardLevelDetails::IsPlayable(const Ref<SeasonChapterLevel>& level) {
  if (level->availableState != AvailableState::available) return false;
  const EventEnum event = level->playingData._gameDataForCareerWeekDays->_chapterEventType;
  for (int season = 0; season < std::min(all().count(), progress().careerSeasonChapters.count()); ++season) {
    if (!details(season).isAvailable) continue;
    for (const Shared<CareerSeasonLevel>& saved : progress().careerSeasonChapters[season].seasonLevel)
      if (saved->eventEnum == event) return saved->state_Chapter_Level != State_Chapter_Level::locked;
  }
  return false;
}

void SeasonCardLevelDetails::ResetCanvasGroup(Ref<CanvasGroup> group, bool isAvailable) {
  group->interactable = group->blocksTouches = isAvailable;
}

void SeasonCardLevelDetails::StartTrip(Ref<SeasonChapterLevel> level, ShowAds adsStatus) {
  MainController::playerdata->_showAdsType = adsStatus;
  progress().ResetChapterSubLevel();
  stage::trip().StartTripForCareer(level, true);
}

void SeasonCardLevelDetails::SeasonVideoAdRewardedEvent() { StartTrip(_tempSeasonChapterLevel, ShowAds::RewardAds); }
