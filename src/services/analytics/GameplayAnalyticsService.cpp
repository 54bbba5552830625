/*
 * Turns what happens in trips, menus, the garage and the store into events of one analytics
 * service. Most become a "design" event whose name is built from parts joined by colons; progress,
 * resources and advertisements have their own kinds with named values. These events pass through
 * report(), which tests the consent, so the methods above it do not. The trip methods read the
 * current plan, season and mission when called, so they must run while those still describe the
 * trip.
 */
#include "services/analytics/GameplayAnalyticsService.h"

#include "career/GameDataForCareerWeekDays.h"
#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "events/EventSystemManager.h"
#include "network/cities/CityClass.h"
#include "platform/services/phone/Phone.h"
#include "platform/text/Unicode.h"
#include "services/ServiceTools.h"
#include "services/consent/Consent.h"
#include "stage/GameData.h"
#include "stage/Stage.h"

using stage::day;
using stage::inCareer;
using stage::inSeason;
using stage::plan;

DESCRIPTION(GameplayAnalyticsService, Component)

namespace {

// Starting, reporting and following impressions must use the same name, or they would reach
// different services.
constexpr const char* service = "gameplay";

void report(const std::string& kind, const EventValues& values) {
  if (consent::isGiven()) phone().analytics->report(service, kind, values);
}

// The name of the EngineClass or CoachClass with this id; empty if there is none.
template <class Vehicle>
std::string vehicleName(int id) {
  // An id of 0 or less means no vehicle and is not looked up. An engine's id asked for as
  // CoachClass gives an empty name, because the package's object has no such part; UnlockVehicle()
  // relies on this.
  Ref<AssetBundleClass> package = id > 0 ? MainController::allAssetManager->GetAssetFromID(id) : nullptr;
  Ref<Vehicle> vehicle = package ? package->object().find<Vehicle>() : nullptr;
  return vehicle ? vehicle->nameValue : "";
}

// A stop without a city is named by its station instead.
std::string cityIdOf(const StationListClass& stop) { return nameOf(stop.city ? stop.city->cityId : stop.stationName); }

std::string withBlanks(const std::string& name) { return replaced(name, "_", " "); }

}  // namespace

// Waits without a time limit until there is a connection and consent at the same moment, then asks
// for the tracking permission before it starts the service.
Sequence GameplayAnalyticsService::startWhenAllowed() {
  co_await until([] { return device::online() && consent::isGiven(); });
  // Whatever the player answers here, the service starts; the system then withholds the advertising identifier.
  phone().analytics->askTrackingPermission([self = Ref(this)] {
    if (self) phone().analytics->start(service, [](bool) {});
  });
}

// Trips ---------------------------------------------------------------------------------------------------------------

void GameplayAnalyticsService::CustomModeEvent() {
  if (plan().StationList.empty()) return;
  const StationListClass& last = *plan().StationList.back();
  CustomEvent("CustomMode", "Source", cityIdOf(*plan().StationList[0]));
  CustomEvent("CustomMode", "Destination", cityIdOf(last));
  CustomEvent("CustomMode", "TripType", nameOf(plan()._tripType));
  CustomEvent("CustomMode", "Engine", vehicleName<EngineClass>(last.engineId));
  // A trip without a coach sends no coach event, rather than one with an empty name.
  if (std::string coach = vehicleName<CoachClass>(last.coachId); !coach.empty())
    CustomEvent("CustomMode", "Coach", coach);
}

void GameplayAnalyticsService::CustomModeStatus(AnalyticsProgressionStatus status) {
  CustomEvent("CustomMode", nameOf(status));
}

void GameplayAnalyticsService::ChallengeLogEvent(AnalyticsProgressionStatus status) {
  const List<Shared<StationListClass>>& stops = plan().StationList;
  // The local name hides the function day(), so the call has to be qualified.
  const Shared<GameDataForCareerWeekDays>& day = stage::day();
  if (!inCareer() || stops.empty() || !day) return;
  const std::string chapter = withBlanks(nameOf(day->_chapterName));
  // The status, the engine and the coach go out as separate events under the same chapter, with
  // blanks for the underscores in its name.
  CustomEvent("ChallengeMode", chapter, nameOf(status));
  CustomEvent("ChallengeMode", chapter, vehicleName<EngineClass>(stops.back()->engineId));
  if (std::string coach = vehicleName<CoachClass>(stops.back()->coachId); !coach.empty())
    CustomEvent("ChallengeMode", chapter, coach);
}

void GameplayAnalyticsService::SeasonLogEvent(AnalyticsProgressionStatus status) {
  if (!inSeason()) return;
  const List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  const int chapter = MainController::seasonCareerData->chapterSelection;
  // The selection is used as an index below, so one outside the list ends the method without an
  // event.
  if (chapter < 0 || chapter >= chapters.count()) return;
  // While the route loads no mission has been placed yet; the level's record names the same event.
  const Shared<GameDataForCareerWeekDays>& level = day();
  Ref<EventBaseClass> mission = MainController::_eventSystemManager->_currentEvent;
  // The placed mission decides first, then the level's record; with neither, the event is none.
  const EventEnum event = mission ? mission->typeOfEvent : level ? level->_chapterEventType : EventEnum::none;
  report("progression", {{"status", nameOf(status)},
                         {"season", chapters[chapter]->seasonDetails.seasonName},
                         {"level", lowerCase(nameOf(event))}});
}

// The selections count from 0 and the names from 1: chapter 0 and level 4 give "Season_1:Level_5:"
// followed by the data. The numbers are not used as indexes here, so no range is tested.
void GameplayAnalyticsService::SeasonAnalytics(const std::string& levelSequenceData) {
  if (!inSeason()) return;
  const SeasonCareerData& seasons = *MainController::seasonCareerData;
  CustomEvent("Season_" + text(seasons.chapterSelection + 1), "Level_" + text(seasons.levelSelection + 1),
              levelSequenceData);
}

// Menus, store and garage ---------------------------------------------------------------------------------------------

void GameplayAnalyticsService::LogEvents(const std::string& identifier) { report("design", {{"name", identifier}}); }

// The colon separates the levels of the name, so a colon inside a part would add another level.
void GameplayAnalyticsService::CustomEvent(const std::string& _eventName, const std::string& _param1) {
  LogEvents(_eventName + ":" + _param1);
}

void GameplayAnalyticsService::CustomEvent(const std::string& _eventName, const std::string& _param1,
                                           const std::string& _param2) {
  LogEvents(_eventName + ":" + _param1 + ":" + _param2);
}

void GameplayAnalyticsService::PurchaseOfferCustomEvent(const std::string& _eventName, const std::string& _param1) {
  CustomEvent(_eventName, _param1);
}

// The event's name becomes the second level: "Engine" and "Big Red" give "Garage:Engine:Big Red".
void GameplayAnalyticsService::Garage(const std::string& _eventName, const std::string& _value) {
  CustomEvent("Garage", _eventName, _value);
}

// The id does not say which kind it is, so it is tried as an engine and then as a coach. If it is
// neither, nothing is sent.
void GameplayAnalyticsService::UnlockVehicle(int builderId) {
  if (std::string engine = vehicleName<EngineClass>(builderId); !engine.empty())
    Garage("Engine", withBlanks(engine));
  else if (std::string coach = vehicleName<CoachClass>(builderId); !coach.empty())
    Garage("Coach", withBlanks(coach));
}

// The amount is sent as it is given; whether it was gained or spent is told by the flow.
void GameplayAnalyticsService::ResourceEvent(ResourceFlow flow, const std::string& currency, int amount,
                                             const std::string& itemType, const std::string& itemId) {
  report("resource", {{"flow", nameOf(flow)},
                      {"currency", currency},
                      {"amount", text(amount)},
                      {"item type", itemType},
                      {"item id", itemId}});
}

// Advertising ---------------------------------------------------------------------------------------------------------

void GameplayAnalyticsService::AdsEventLogs(AnalyticsAdAction action, AnalyticsAdType type,
                                            const std::string& placement) {
  // The network is the one named in the settings, not the one that supplied the advertisement. The
  // placement may be empty, as it is for the load requests of AdScript.
  report("ad", {{"action", nameOf(action)},
                {"type", nameOf(type)},
                {"network", serviceSettings().adNetworkName},
                {"placement", placement}});
}

// The phone's analytics follow the impressions themselves from here on, so these do not pass
// through report(). AdScript calls this when it starts the advertising service, after it has
// tested the consent.
void GameplayAnalyticsService::subscribeToImpressions() { phone().analytics->followAdImpressions(service); }
