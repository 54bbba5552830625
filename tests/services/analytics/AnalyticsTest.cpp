/*
 * Compares the exact lines that reach the substitute analytics services, and checks what becomes
 * of events logged before a service runs. Each test starts the game itself, because the reply that
 * a starting service gets has to be chosen before startAtMenu. The first test covers spelling in
 * three game modes; the other two cover the single held event of the event service and the queues
 * of the marketing service.
 */
#include "career/GameDataForCareerWeekDays.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "content/SeasonInfo.h"
#include "core/records/SeasonCareerData.h"
#include "garage/TrainBuilderRequirements.h"
#include "services/SubstitutePhone.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "stage/GameData.h"

namespace {

using Lines = List<std::string>;
using Gameplay = GameplayAnalyticsService;
using Status = AnalyticsProgressionStatus;
using AnalyticsEvents = SubstitutePhone;

TEST_F(AnalyticsEvents, IdentifiersAreSpelledAsTheDashboardsExpect) {
  ASSERT_TRUE(game.startAtMenu());
  Ref<EngineClass> engine = MainController::engineInfo->engineClass[0];
  Ref<CoachClass> coach = MainController::coachInfo->coachClass[0];
  engine->nameValue = "WAP_7";
  coach->nameValue = "ICF_Blue";
  auto first = Shared<StationListClass>::make(), last = Shared<StationListClass>::make();
  first->stationName = allOf<StationName>()[1];
  last->stationName = allOf<StationName>()[2];
  last->engineId = engine->_builderRequirements->id;
  last->coachId = coach->_builderRequirements->id;
  MainController::_gameData->StationList = {first, last};
  auto day = MainController::_gamePlayTripData->_gameDataForCareerWeekDays = Shared<GameDataForCareerWeekDays>::make();
  day->_chapterName = CareerGenerationType::Taj_Mahal;
  day->_chapterEventType = EventEnum::trainingDay;
  // Logs all three kinds of event whatever the mode; those that do not belong to it must leave no
  // line. In custom mode none of the three does.
  auto eventsOfAllModes = [&](GameMode mode) {
    Game::gamemode = mode;
    Gameplay::ChallengeLogEvent(Status::Fail);
    Gameplay::SeasonLogEvent(Status::Start);
    Gameplay::SeasonAnalytics("Exit Manual");
    return analytics->take("gameplay");
  };

  analytics->events.clear();
  Gameplay::CustomModeEvent();
  Gameplay::CustomModeStatus(Status::Complete);
  // The garage lines turn underscores into spaces, WAP 7, while the custom mode lines keep WAP_7.
  // The id -5 matches no vehicle and logs nothing.
  Gameplay::UnlockVehicle(last->engineId);
  Gameplay::UnlockVehicle(last->coachId);
  Gameplay::UnlockVehicle(-5);
  Gameplay::PurchaseOfferCustomEvent("Offer", "Diwali");
  EXPECT_EQ(eventsOfAllModes(GameMode::custom_mode),
            (Lines{"design|CustomMode:Source:" + nameOf(first->stationName),
                   "design|CustomMode:Destination:" + nameOf(last->stationName), "design|CustomMode:TripType:OneWay",
                   "design|CustomMode:Engine:WAP_7", "design|CustomMode:Coach:ICF_Blue", "design|CustomMode:Complete",
                   "design|Garage:Engine:WAP 7", "design|Garage:Coach:ICF Blue", "design|Offer:Diwali"}));
  last->coachId = 0;
  EXPECT_EQ(eventsOfAllModes(GameMode::career_mode),
            (Lines{"design|ChallengeMode:Taj Mahal:Fail", "design|ChallengeMode:Taj Mahal:WAP_7"}));
  MainController::seasonInfo->seasonChapters[0]->seasonDetails.seasonName = "Monsoon";
  // Selections count from zero and the reported levels from one, so 2 becomes Level_3.
  MainController::seasonCareerData->levelSelection = 2;
  EXPECT_EQ(eventsOfAllModes(GameMode::seasonChapter),
            (Lines{"progression|Start|Monsoon|trainingday", "design|Season_1:Level_3:Exit Manual"}));
}

TEST_F(AnalyticsEvents, TheLatestEventIsHeldForTenSeconds) {
  analytics->starting = Reply::silence;
  ASSERT_TRUE(game.startAtMenu());
  EventAnalyticsService& service = *EventAnalyticsService::instance;
  service.LogEvent("too early");
  // Outlasts the ten seconds an event is held, so nothing is left when the service comes up.
  runSeconds(10.1f);
  analytics->running.insert("events");
  runSeconds(0.1f);
  EXPECT_EQ(analytics->take("events"), Lines{});

  analytics->running.clear();
  // One slot holds the waiting event: the second call replaces the first, and the impression
  // record leaves it alone. After nine seconds it is still fresh enough to send.
  service.LogEvent("replaced");
  service.LogEvent("latest");
  service.LogEvent(AdImpressionRecord{});
  runSeconds(9);
  analytics->running.insert("events");
  runSeconds(0.1f);
  device::pretendOnline(false);
  service.LogEvent("offline");
  EXPECT_EQ(analytics->take("events"), Lines{"latest"});
}

TEST_F(AnalyticsEvents, MarketingQueuesSurviveAFailedStart) {
  analytics->starting = Reply::failure;
  ASSERT_TRUE(game.startAtMenu());
  MarketingAnalyticsService& service = *MarketingAnalyticsService::instance;
  service.HandleCustomEvent("first");
  // An empty name is not queued, which leaves two lines waiting.
  service.HandleCustomEvent("");
  service.HandleImpressionData({"Interstitial", "net", "unit", 0});
  runSeconds(0.1f);
  EXPECT_EQ(analytics->take("marketing"), Lines{});
  EXPECT_EQ(MainController::_appAnalyticsService->_appAnalyticsStatus, AppAnalyticsStatus::not_initalize);

  analytics->starting = Reply::success;
  service.HandleCustomEvent("second", {{"level", "3"}});
  runFrame();
  EXPECT_LT(analytics->events["marketing"].count(), 3) << "one a frame";
  runSeconds(0.1f);
  // Impressions leave before custom events, although "first" was logged earlier; among custom
  // events the order stays. A parameter adds its value but not its name: second|3.
  EXPECT_EQ(analytics->take("marketing"), (Lines{"impression|3|net|0|unit|0|USD|true", "first", "second|3"}));
}

}  // namespace
