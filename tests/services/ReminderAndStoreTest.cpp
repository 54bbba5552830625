/*
 * Checks when the game plans its reminder, when it asks the player for leave to do so, and how it
 * treats the store's update check and review prompt. The phone is a substitute that records what
 * would have been scheduled. A test changes the player's records or the phone's answers, lets the
 * game react to a start, an event or a frame, and then reads that record. The clock is stopped
 * where exact hours matter.
 */
#include "career/Seasons.h"
#include "content/SeasonInfo.h"
#include "core/records/OptionsData.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonCareerData.h"
#include "services/SubstitutePhone.h"
#include "ui/ScreenTools.h"

namespace {

struct Reminder : SubstitutePhone {
  const DateTime noon = DateTime::of(2026, 12, 24, 12);

  static LocalNotification& planner() { return *MainController::_localNotification; }
  static void setAllLevels(State_Chapter_Level state) {
    for (CareerSeasonChapter& chapter : MainController::seasonCareerData->careerSeasonChapters)
      for (const Shared<CareerSeasonLevel>& level : chapter.seasonLevel) level->state_Chapter_Level = state;
  }
  // Yields -1 for no reminder and also for several, so that comparing the hours checks the count
  // as well.
  double hoursToTheOnlyReminder() {
    return notifications->scheduled.count() == 1 ? (notifications->scheduled[0].time - noon).hours() : -1;
  }
};

TEST_F(Reminder, ExactlyOneIsScheduledOnceThePlayerAllowsIt) {
  // Stopped before the game starts, so that the planned time minus noon comes out in whole hours.
  stopClockAt(noon);
  notifications->isAllowed = false;
  ASSERT_TRUE(game.startAtMenu());
  offerAllLevels();
  planner().NotificationCalled();
  runSeconds(1);
  EXPECT_TRUE(notifications->scheduled.empty());
  notifications->isAllowed = true;
  // Nobody calls the planner again: one frame with the permission granted is enough for the
  // reminder to appear.
  runFrame();
  ASSERT_EQ(hoursToTheOnlyReminder(), 24);
  EXPECT_EQ(notifications->scheduled[0].title,
            screens::translated(planner()._notificationSeason[0].notificationData[0].title));

  // With every level locked there is none to drive, which leaves the wheel as the subject of the
  // reminder.
  setAllLevels(State_Chapter_Level::locked);
  struct Wheel {
    int spins;
    double hoursAgo, hoursToReminder;
  };
  // Eight spins, the last three hours ago, leave 24 - 3 = 21 hours to wait. With only seven spins,
  // or once the 24 hours are over, the reminder comes in one hour.
  for (Wheel wheel : {Wheel{8, 3, 21}, Wheel{7, 3, 1}, Wheel{8, 24, 1}}) {
    MainController::playerdata->spinnerCount = wheel.spins;
    MainController::playerdata->spinnerTime = noon - TimeSpan::ofHours(wheel.hoursAgo);
    // Makes the game plan again. The new reminder has to replace the former one, or the helper
    // would return -1.
    notifications->received.raise();
    EXPECT_EQ(hoursToTheOnlyReminder(), wheel.hoursToReminder);
  }

  setAllLevels(State_Chapter_Level::finished);
  int wheelReminders = 0;
  for (int i = 0; i < 1000; ++i) wheelReminders += planner().SelectNotificationData().type0fNotification;
  // With even odds the standard deviation over 1000 picks is about 16, so a margin of 80 is five
  // of them and chance hardly ever breaks it.
  EXPECT_NEAR(wheelReminders, 500, 80);
}

TEST_F(Reminder, ThePlayerIsAskedOnceFromTheSecondRunOnAndANoEndsThem) {
  for (const char* key : {"languageChosen", "firstDriveAnswered", "storyShown"}) preferences::set(key, 1);
  ASSERT_TRUE(game.start());
  runSeconds(3);
  // The first run must not ask; the second, below, must.
  EXPECT_EQ(dialogTitle(), "");
  game.leave();
  // Left over from earlier, so that the last check can show that a no also removes what was
  // already planned.
  notifications->scheduled.add({"planned by an older version", noon});
  ASSERT_TRUE(game.start());
  ASSERT_TRUE(runUntil([] { return dialogTitle() == "Reminders"; }));
  runSeconds(0.5f);
  RunningGame::tap(&dialog().cancel->object());
  game.leave();
  ASSERT_TRUE(game.start());
  runSeconds(3);
  EXPECT_EQ(dialogTitle(), "");
  EXPECT_TRUE(notifications->scheduled.empty());
}

TEST_F(Reminder, AYesIsKept) {
  // The extra key "GameInside" makes this count as a later run, so the question comes at the first
  // start here.
  for (const char* key : {"languageChosen", "firstDriveAnswered", "storyShown", "GameInside"}) preferences::set(key, 1);
  ASSERT_TRUE(game.start());
  ASSERT_TRUE(runUntil([] { return dialogTitle() == "Reminders"; }));
  runSeconds(0.5f);
  RunningGame::tap(&dialog().confirm->object());
  runSeconds(1);
  EXPECT_EQ(notifications->scheduled.count(), 1);
  game.leave();
  // Emptied between the runs, so that the reminder found at the end can only come from the new
  // start.
  notifications->scheduled.clear();
  ASSERT_TRUE(game.start());
  runSeconds(2);
  EXPECT_EQ(notifications->scheduled.count(), 1);
}

TEST_F(Reminder, EverySeasonLevelHasItsTexts) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::optionData->language = 1;  // in English a text is its own key
  const List<Ref<SeasonChapter>>& chapters = MainController::seasonInfo->seasonChapters;
  // Texts and chapters are matched by position alone, so the loop may only run when both lists are
  // equally long.
  ASSERT_EQ(planner()._notificationSeason.count(), chapters.count());
  for (int i = 0; i < chapters.count(); ++i) {
    const List<NotificationData>& entries = planner()._notificationSeason[i].notificationData;
    EXPECT_EQ(entries.count(), chapters[i]->seasonChapterLevels.count()) << "chapter " << i;
    for (const NotificationData& entry : entries)
      for (const std::string& key : {entry.title, entry.description}) EXPECT_NE(screens::translated(key), key);
  }
}

using AppStore = SubstitutePhone;

TEST_F(AppStore, UpdatesAreCheckedOnceAndReviewsShownOnlyWhenReady) {
  ASSERT_TRUE(game.startAtMenu());
  MainController::InAppUpdateFunction();
  store->apiLevel = 34;
  device::pretendOnline(false);
  // Neither this call nor the one before may use up the single check of a run, or the calls made
  // online would start no update.
  MainController::InAppUpdateFunction();
  EXPECT_EQ(store->checks, 0) << "first not on Android, then offline";
  device::pretendOnline(true);
  MainController::InAppUpdateFunction();
  // Comes before the first call has been answered, and still may not lead to a second update.
  MainController::InAppUpdateFunction();
  runFrame();
  EXPECT_EQ(store->updates, 1);

  // The order matters because reviews keeps counting: it must be 0, 0 and then 1, and success has
  // to come last.
  for (Reply reply : {Reply::silence, Reply::failure, Reply::success}) {
    store->reply = reply;
    MainController::_inGameReviewManager->RequestReviewCalling();
    runFrame();
    EXPECT_EQ(store->reviews, reply == Reply::success);
  }
}

}  // namespace
