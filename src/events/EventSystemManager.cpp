#include "events/EventSystemManager.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/SeasonInfo.h"
#include "content/delivery/AssetBundleDownload.h"
#include "core/loading/DynamicLoad.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "events/Staging.h"
#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "freedrive/endscreens/ReportMenu.h"
#include "freedrive/endscreens/SmileyMenuController.h"
#include "network/cities/CityClass.h"
#include "network/followers/TrainController.h"
#include "platform/sound/SoundSource.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/stops/StationStopController.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/TripTimingData.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/ending/EndController.h"
#include "trip/loading/LoadRouteAssets.h"

using namespace stage;

RECORD_DESCRIPTION(List_Of_Event, prefabName, subLevelCount, listOfEventItem, eventEnum, minutesAllowed)
RECORD_DESCRIPTION(ChallengeEntry, chapterName, prefabName)
DESCRIPTION(ListOfEventItem, Component, sub_list_of_Event, eventEnum)
DESCRIPTION(EventSystemManager, Component, list_of_Event, challenges)

using stage::day;
using stage::stops;

namespace {

// On the training day this signal guards the level crossing, 35 m in front of it.
constexpr std::string_view trainingSignal = "Signal down 1 after Arakkonam Junction";
constexpr float trainingPosition = 3361.3f;

SeasonCareerData& seasons() { return *MainController::seasonCareerData; }
bool isMode(GameMode mode) { return Game::gamemode == mode; }
bool isDriving() { return MainController::gamePlayScreen == GamePlayScreen::GamePlayScreen; }
EventEnum todaysEvent() { return day() ? day()->_chapterEventType : EventEnum::none; }
bool hasStory(int stop) { return stop >= 0 && stop < stops().count() && stops()[stop]->game_event; }
Ref<AssetBundleClass> seasonPackage() { return MainController::seasonInfo->GetAssetBundleClass(todaysEvent()); }

void goOnWithout(const std::string& cause) { logWarning("The trip goes on without its mission: " + cause); }

// Null if the content holds no story with an event.
Ref<ListOfEventItem> storyIn(const Ref<SceneObject>& content) {
  Ref<ListOfEventItem> story = content ? content->find<ListOfEventItem>() : nullptr;
  return story && !story->sub_list_of_Event.empty() && story->sub_list_of_Event[0] ? story : nullptr;
}

Ref<ListOfEventItem> builtInStory(const std::string& prefabName) {
  Ref<ListOfEventItem> story = storyIn(findTemplate("Final Event Prefab/" + prefabName));
  if (!story) goOnWithout(prefabName + " holds no event");
  return story;
}

Sequence fadeAway(Ref<SoundSource> sound) {
  constexpr float time = 1.5f;
  const float volume = sound->volume;
  for (float left = time; left > 0 && sound; co_await nextFrame) {
    left -= frameTime();
    sound->volume = volume * std::max(left, 0.0f) / time;
  }
  if (sound) sound->setEnabled(false);
}

void drawChainPullPlace(ListOfEventItem& story) {
  story.sub_list_of_Event[0]->start_percentage = static_cast<float>(rng().integer(20, 40));
}

}  // namespace

// Before the trip -----------------------------------------------------------------------------------------------------

void EventSystemManager::SetEventData() {
  DynamicLoad::instance->sceneReload.remove(this, &EventSystemManager::onSceneLeft);
  DynamicLoad::instance->sceneReload.add(this, &EventSystemManager::onSceneLeft);
  // A change of route opens a new scene in the middle of a trip, whose stops keep their stories.
  const bool isNewTrip = StationStopController::stationStoppedCount == 0;
  if (isNewTrip) playedStops_.clear();

  if (isMode(GameMode::custom_mode)) placeFreeDriveEvents();
  if (isMode(GameMode::career_mode) && day() && isNewTrip) placeCareerEvent();
  if (isMode(GameMode::seasonChapter) && todaysEvent() != EventEnum::none && GetListOfEvent(todaysEvent())) {
    seasons().levelSelection = GetSeasonLevelIndex();
    return ChapterSeasonStart();
  }
  isSelectedEventStarted = true;
}

Ref<ListOfEventItem> EventSystemManager::loadStory(EventEnum eventType) {
  const auto entry = std::ranges::find(list_of_Event, eventType, &List_Of_Event::eventEnum);
  if (entry == list_of_Event.end()) return nullptr;
  return entry->listOfEventItem = builtInStory(entry->prefabName);
}

void EventSystemManager::placeFreeDriveEvents() {
  for (const Shared<StationListClass>& stop : stops()) {
    stop->game_event = stop->eventEnumForStation == EventCustom::ChainPull ? loadStory(EventEnum::chainPull) : nullptr;
    if (stop->game_event) drawChainPullPlace(*stop->game_event);
  }
}

void EventSystemManager::placeCareerEvent() {
  for (const Shared<StationListClass>& stop : stops()) stop->game_event = nullptr;
  if (day()->_chapterName == CareerGenerationType::chainPull) placeAtRandomStop(EventEnum::chainPull);
  if (day()->_chapterName == CareerGenerationType::Maintenance) placeAtRandomStop(EventEnum::maintenance);
  if (const ChallengeEntry* challenge = todaysChallenge())
    trip().targetStop().game_event = builtInStory(challenge->prefabName);
}

void EventSystemManager::placeAtRandomStop(EventEnum eventType) {
  Ref<ListOfEventItem> story = loadStory(eventType);
  if (!story) return;
  List<int> eligible;
  for (int i = 1; i < stops().count(); ++i)
    if (stops()[i]->stopState != StopState::skip) eligible.add(i);
  if (eligible.empty()) return goOnWithout("it calls at no station");

  day()->_chapterEventType = eventType;
  const int stop = rng().pick(eligible);
  stops()[stop]->game_event = story;
  TripTimingData::Delay(stop, GetListOfEvent(eventType)->minutesAllowed / 60);
  if (eventType == EventEnum::chainPull) drawChainPullPlace(*story);
}

void EventSystemManager::ChapterSeasonStart() {
  Ref<AssetBundleClass> package = seasonPackage();
  AssetBundleDownload& loader = *AssetBundleDownload::instance;
  if (package && loader.checkIfLocal(package)) {
    loader.downloadResultEvent.add(this, &EventSystemManager::LoadedFromLocal);
    loader.DownloadResultCompletedEvent.add(this, &EventSystemManager::AllCompleted);
    return loader.loadFromLocal(package, BundleType::Manual);
  }
  const bool isBuiltIn = package && package->downloadState == DownloadState::built_in;
  placeSeasonStory(isBuiltIn ? package->builtInContent() : nullptr);
}

void EventSystemManager::LoadedFromLocal(const DownloadResultDataNew& result) {
  if (result.id == seasonPackage()->id) placeSeasonStory(result.success ? result.asset : nullptr);
}

void EventSystemManager::AllCompleted() {
  AssetBundleDownload::instance->downloadResultEvent.remove(this, &EventSystemManager::LoadedFromLocal);
  AssetBundleDownload::instance->DownloadResultCompletedEvent.remove(this, &EventSystemManager::AllCompleted);
}

void EventSystemManager::placeSeasonStory(Ref<SceneObject> content) {
  isSelectedEventStarted = true;
  if (!storyIn(content)) return goOnWithout("the package of " + nameOf(todaysEvent()) + " is missing");
  if (StationIndex() < 0) return goOnWithout("it does not call at " + nameOf(day()->eventStationIndex));
  stops()[StationIndex()]->game_event = storyIn(content);
}

void EventSystemManager::TracksetSetUp() {
  if (!isMode(GameMode::seasonChapter) || todaysEvent() != EventEnum::trainingDay) return;
  for (const Ref<TrackItem>& item : scenery()->essentials->findAllBelow<TrackItem>()) {
    if (item->object().name() != trainingSignal) continue;
    Follower& follower = *item->object().find<Follower>();
    follower.movesIn = MovesIn::frames;
    follower.position = item->track_position = trainingPosition;
    follower.refresh();
  }
}

// During the trip -----------------------------------------------------------------------------------------------------

void EventSystemManager::Initialized() {
  if (isMode(GameMode::career_mode) && hasStory(trip().targetStationIndex)) EventFired();
  if (isMode(GameMode::custom_mode) && hasStory(trip().currentStationIndex)) EventFired();
}

void EventSystemManager::EventFired() {
  const bool isFreeDrive = isMode(GameMode::custom_mode);
  if (!isDriving() || (!isFreeDrive && todaysEvent() == EventEnum::none && !todaysChallenge())) return;
  const int target = trip().targetStationIndex;
  const int stop = !isFreeDrive && hasStory(target) ? target : trip().currentStationIndex;
  if (!hasStory(stop) || playedStops_.contains(stop)) return;
  playedStops_.add(stop);
  StartSearching(stops()[stop]->game_event, Game::playerTrainManager, stops()[stop]->city);
}

void EventSystemManager::StartSearching(Ref<ListOfEventItem> story, Ref<PlayerTrainManager> train,
                                        Ref<CityClass> city) {
  player = train;
  _listOfEventItem = story;
  currentCityClass = city;
  seasons().ResetChapterLevel(story->eventEnum);
  replaceEvent(0);
  if (!searchEventStart) searchEventStart = start(SearchEventStart());
}

Sequence EventSystemManager::SearchEventStart() {
  if (!isDriving()) co_return;
  // An event without a share may be the one that starts the engine, so only the others wait for the path.
  if (_currentEvent->start_percentage > 0) {
    co_await until(stage::hasPath);
    const float leg = stage::toStation();
    while (!isAtEventsLeg() || leg - stage::toStation() < leg * _currentEvent->start_percentage / 100)
      co_await seconds(1);
  }
  while (!isAtEventsLeg()) co_await seconds(1);
  searchEventStart = nullptr;
  // After a failure the train rolls on behind the report, perhaps past the event's share.
  if (_currentEvent->start_percentage > 0 && stage::tripHasEnded()) co_return;
  startEvent();
}

bool EventSystemManager::isAtEventsLeg() const {
  const int station = currentCityClass->stationid;
  return trip().targetStop().station_id == station || trip().currentStop().station_id == station;
}

void EventSystemManager::replaceEvent(int index) {
  script_.stop();
  // Its rig gives the view back before the next part takes it.
  if (_currentEvent && _currentEvent->cutsceneObject) _currentEvent->cutsceneObject->destroyNow();
  if (_currentEvent) _currentEvent->object().destroyNow();
  if (leftOverRig) std::exchange(leftOverRig, nullptr)->destroyNow();
  _currentEvent = _listOfEventItem->sub_list_of_Event[index]->object().copy()->find<EventBaseClass>();
}

void EventSystemManager::startEvent() {
  const bool isSeason = isMode(GameMode::seasonChapter);
  Event<bool>& ended = isSeason ? stage::ending().gameEndEvent : stage::ending().climaxEvent;
  const auto handler = isSeason ? &EventSystemManager::onLevelEnded : &EventSystemManager::onTripEnded;
  ended.remove(this, handler);
  ended.add(this, handler);
  script_ = start(play());
}

// A story may have taken the levers: one that breaks off must not leave the player there.
Sequence EventSystemManager::play() {
  const Ref<EventBaseClass> event = _currentEvent;
  try {
    co_return co_await event->StartEvent();
  } catch (const std::exception& error) {
    logError(nameOf(event->typeOfEvent) + " broke off: " + error.what());
  }
  if (isMode(GameMode::seasonChapter)) stage::hub().smileyMenuController->reportMenu->ShowMenu(false);
}

// After an event ------------------------------------------------------------------------------------------------------

void EventSystemManager::onTripEnded(bool) {
  script_.stop();
  if (_currentEvent) _currentEvent->onTripEnded();
}

// The end screen still needs the event itself, and goes on with the story after a success.
void EventSystemManager::onLevelEnded(bool isSuccess) {
  if (isSuccess || !_currentEvent) return;
  script_.stop();
  _currentEvent->stopSequences();
  if (stage::hub().communicationManager) stage::radio().breakOff();
}

void EventSystemManager::onSceneLeft() {
  script_.stop();
  stopStartSearch();
}

void EventSystemManager::clearScreen() {
  stage::hideCountDown();
  stage::closeWalkieTalkie();
  stage::hints().StopClickAnimation();
  stage::hints().StopLeverAnimation();
  stage::hints().helpConversationDisplay->StopCoureRoutine();
  if (!_currentEvent) return;
  const SceneObject& event = _currentEvent->object();
  for (const Ref<Canvas>& canvas : event.findAllBelow<Canvas>()) canvas->setEnabled(false);
  for (const Ref<SoundSource>& sound : event.findAllBelow<SoundSource>())
    sound->isPlaying() ? void(start(fadeAway(sound))) : sound->setEnabled(false);  // an animal may growl later
}

void EventSystemManager::EventFinished() {
  const SeasonChapter& chapter = *MainController::seasonInfo->seasonChapters[seasons().chapterSelection];
  const SeasonChapterLevel& level = *chapter.seasonChapterLevels[seasons().levelSelection];
  seasons().FeedChapterHideLevelIndex(level.playingData._gameDataForCareerWeekDays->_chapterEventType);
}

void EventSystemManager::CallNextEvent(EventEnum) {
  seasons().ResetChapterLevel(_listOfEventItem->eventEnum);
  replaceEvent(seasons().ReturnChapterHideLevelIndex(_listOfEventItem->eventEnum));
  startEvent();
}

void EventSystemManager::DestoryEvent() {
  script_.stop();
  if (_currentEvent) _currentEvent->object().destroy();
}

void EventSystemManager::RemovedAllEvent() {
  for (List_Of_Event& entry : list_of_Event) entry.listOfEventItem = nullptr;
}

// Look-ups ------------------------------------------------------------------------------------------------------------

const List_Of_Event* EventSystemManager::GetListEventBaseClass(EventEnum eventType) const {
  const auto entry = std::ranges::find(list_of_Event, eventType, &List_Of_Event::eventEnum);
  return entry == list_of_Event.end() ? nullptr : &*entry;
}

Ref<ListOfEventItem> EventSystemManager::GetEventBaseClass(EventEnum eventType) const {
  const List_Of_Event* entry = GetListEventBaseClass(eventType);
  return entry ? entry->listOfEventItem : nullptr;
}

const ChallengeEntry* EventSystemManager::todaysChallenge() const {
  if (!isMode(GameMode::career_mode) || !day()) return nullptr;
  const auto entry = std::ranges::find(challenges, day()->_chapterName, &ChallengeEntry::chapterName);
  return entry == challenges.end() ? nullptr : &*entry;
}

int EventSystemManager::GetSeasonLevelIndex() const {
  const auto& levels = MainController::seasonInfo->seasonChapters[seasons().chapterSelection]->seasonChapterLevels;
  for (int i = 0; i < levels.count(); ++i) {
    const Shared<GameDataForCareerWeekDays>& levelsDay = levels[i]->playingData._gameDataForCareerWeekDays;
    if (levelsDay && levelsDay->_chapterEventType == todaysEvent()) return i;
  }
  return -1;
}

int EventSystemManager::StationIndex() const {
  for (int i = 0; i < stops().count(); ++i)
    if (stops()[i]->city->cityId == day()->eventStationIndex) return i;
  return -1;
}
