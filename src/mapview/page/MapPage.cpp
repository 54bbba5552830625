#include "mapview/page/MapPage.h"

#include "career/GameDataForCareerWeekDays.h"
#include "career/seasons/Seasons.h"
#include "core/GameConstants.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/PlayerData.h"
#include "mapview/page/MapFlag.h"
#include "network/cities/CityClass.h"
#include "network/cities/CityName.h"
#include "network/cities/Routeinfo.h"
#include "network/cities/StationListClass.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "ui/ScreenTools.h"

using namespace screens;
using namespace seasons;

DESCRIPTION(MapPage, Component, places, flag, back, season, score, card, title, leg, description, startText, startLevel,
            closeCard, ShowLevel, HideLevel, Leave)

namespace {

const List<Ref<SeasonChapterLevel>>& levels() { return all()[progress().chapterSelection]->seasonChapterLevels; }

bool isOffered(int level) { return levels()[level]->availableState == AvailableState::available; }

State_Chapter_Level stateOf(int level) {
  return progress().GetLevelStatus(progress().chapterSelection, levels()[level]->levelDetailsData.assetId);
}

const GameDataForCareerWeekDays& tripOf(int level) { return *levels()[level]->playingData._gameDataForCareerWeekDays; }

std::string stationOf(const StationListClass& stop) {
  const Ref<CityClass> city = MainController::routeInfo->GetCityClassFromStationName(stop.stationName);
  return city ? cityName(*city) : "";
}

// The menu selects a season before it opens the map.
void selectMapSeason() {
  const auto isMap = [](int season) { return details(season)._seasontype == Seasontype::MapView; };
  if (isMap(progress().chapterSelection)) return;
  for (int season = 0; season < all().count(); ++season)
    if (isMap(season)) progress().chapterSelection = season;
}

}  // namespace

void MapPage::onStart() {
  selectMapSeason();
  onTap(back, this, [this] { Leave(); });
  onTap(startLevel, this, [this] { Start(); });
  onTap(closeCard, this, [this] { HideLevel(); });
  season->text = translated(details(progress().chapterSelection).seasonName);
  for (int level = 0; level < levels().count(); ++level) {
    flags_.add(flag->object().copy(flag->object().parent())->find<MapFlag>());
    flags_.back()->place = places->child(nameOf(tripOf(level)._chapterEventType));
    onTap(flags_.back()->button, this, [this, level] { ShowLevel(level); });
  }
  flag->object().setActive(false);
  start(open());
}

Sequence MapPage::open() {
  claimWonLevels();
  raiseFlags();
  co_await nextFrame;
  DynamicLoad::instance->CloseLoadingScreenManual(false);
  MainController::soundManager->listener->setEnabled(true);
}

// Levels -------------------------------------------------------------------------------------------------------------

void MapPage::claimWonLevels() {
  for (int id; (id = progress().GetLevelClaimId(progress().chapterSelection)) >= 0;) progress().ClaimedStatusChanged(id);
}

int MapPage::nextLevel() const {
  const int next = progress().ReturnCurrentLevelIndex();
  return isOffered(next) && stateOf(next) == State_Chapter_Level::playable ? next : -1;
}

void MapPage::raiseFlags() {
  int won = 0;
  for (int level = 0; level < flags_.count(); ++level) {
    won += stateOf(level) == State_Chapter_Level::finished;
    flags_[level]->show(level, stateOf(level), level == nextLevel());
    flags_[level]->object().setActive(isOffered(level));
  }
  score->text = text(won) + " / " + text(flags_.count());
}

void MapPage::ShowLevel(int index) {
  shown_ = index;
  const LevelDetailsData& level = levels()[index]->levelDetailsData;
  const GameDataForCareerWeekDays& trip = tripOf(index);
  const bool isOpen = stateOf(index) != State_Chapter_Level::locked;
  title->text = translated(level.title);
  leg->text = stationOf(*trip.stationList.front()) + " – " + stationOf(*trip.stationList.back());
  description->text = level.description.empty() ? "" : translated(level.description.back());
  startText->text = translated(stateOf(index) == State_Chapter_Level::finished ? "PLAY AGAIN" : "START");
  startLevel->interactable = isOpen;
  screens::show(card, true);
}

void MapPage::HideLevel() {
  shown_ = -1;
  screens::show(card, false);
}

void MapPage::Start() {
  if (shown_ < 0) return;
  progress().levelSelection = shown_;
  progress().ResetChapterSubLevel();
  MainController::playerdata->_showAdsType = ShowAds::Nothing;
  stage::trip().StartTripForCareer(levels()[shown_], true);
}

// Leaving -------------------------------------------------------------------------------------------------------------

void MapPage::onFrame() {
  if (DynamicLoad::instance->container->isActive() || !takeBackPress()) return;
  if (shown_ >= 0) return HideLevel();
  playSound(soundType::goBack);
  Leave();
}

// In the season's game mode the menu would send the player straight back.
void MapPage::Leave() {
  Game::gamemode = GameMode::custom_mode;
  DynamicLoad::instance->OpenScene(GameConstants::SceneIndex::MENU, true);
}
