/*
 * Gets leave to send reminders and keeps one planned. Initialized starts waitForPermission once;
 * that sequence needs the system's permission and then the player's stored answer before it sets
 * isNotificationCalled and registers the channel. From there NotificationCalled runs for the first
 * reminder and again when one is received: it selects a text, cancels what is planned and
 * schedules the new one.
 */
#include "services/LocalNotification.h"

#include "content/SeasonInfo.h"
#include "core/records/PlayerData.h"
#include "core/records/SeasonCareerData.h"
#include "core/start/MainController.h"
#include "core/start/MenuController.h"
#include "platform/services/phone/Phone.h"
#include "services/consent/Consent.h"
#include "store/wheel/SpinnerMechanism.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/UIManager.h"
#include "ui/overlay/AlertWindow.h"

RECORD_DESCRIPTION(NotificationData, title, description, type0fNotification)
RECORD_DESCRIPTION(NotificationSeason, notificationData)
DESCRIPTION(LocalNotification, Component, seasonChannelId, _notificationSeason)

namespace {

constexpr const char* answerKey = "remindersWanted";
constexpr int finishedLevelPercent = 50;  // the chance of recalling a finished level, when none is playable
constexpr TimeSpan hour = TimeSpan::ofHours(1), day = TimeSpan::ofHours(24);

// The texts of the available levels that are in this state, in catalogue order.
List<NotificationData> textsOfLevels(State_Chapter_Level state, const List<NotificationSeason>& texts) {
  const List<Ref<SeasonChapter>>& catalogue = MainController::seasonInfo->seasonChapters;
  const List<CareerSeasonChapter>& saved = MainController::seasonCareerData->careerSeasonChapters;
  List<NotificationData> found;
  // Catalogue, saved progress and texts are matched by index, so the shortest list sets the end:
  // five chapters in the catalogue, three saved and four with texts give three. The levels below
  // follow the same rule.
  for (int chapter = 0; chapter < std::min({catalogue.count(), saved.count(), texts.count()}); ++chapter) {
    const List<Ref<SeasonChapterLevel>>& levels = catalogue[chapter]->seasonChapterLevels;
    const List<NotificationData>& entries = texts[chapter].notificationData;
    for (int i = 0; i < std::min({levels.count(), saved[chapter].seasonLevel.count(), entries.count()}); ++i)
      if (saved[chapter].seasonLevel[i]->state_Chapter_Level == state &&
          levels[i]->availableState == AvailableState::available)
        found.add({entries[i].title, entries[i].description, NotificationData::seasonReminder});
  }
  return found;
}

// When the wheel's spins are used up, the time at which they come back; otherwise in an hour.
DateTime wheelReminderTime(DateTime now) {
  // With spinnerTime at 10:00, all spins used and the time now 18:00, the reminder falls at 10:00
  // the next day. With spins left, or once those 24 hours are over, it would be 19:00.
  const PlayerData& player = *MainController::playerdata;
  const DateTime refill = player.spinnerTime + day;
  return player.spinnerCount >= SpinnerMechanism::spinsPerDay && refill > now ? refill : now + hour;
}

}  // namespace

void LocalNotification::Initialized() {
  ++notificationCalling;
  // The flag is set before the sequence starts, so further calls only raise the counter and never
  // start a second wait.
  if (!isNotificationCalling) {
    isNotificationCalling = true;
    start(waitForPermission());
  }
}

// The player can grant the permission in the system's settings at any time, so a refusal doesn't end the wait.
Sequence LocalNotification::waitForPermission() {
  co_await nextFrame;
  phone().notifications->askPermission([](bool) {});
  co_await until([] { return phone().notifications->allowed(); });
  if (!preferences::has(answerKey)) co_await askPlayer();
  // A stored no ends the sequence before isNotificationCalled is set, so NotificationCalled keeps
  // returning at once.
  if (preferences::getInt(answerKey) == 0) co_return;
  isNotificationCalled = true;
  const SeasonCareerData& seasons = *MainController::seasonCareerData;
  if (seasons.chapterSelection < seasons.careerSeasonChapters.count()) registerChannel();
}

// An earlier version planned reminders without asking; a no ends those too.
Sequence LocalNotification::askPlayer() {
  // All conditions must hold in the same check: a second run or later, the privacy question
  // answered, the main menu in view and no other alert open.
  co_await until([] {
    return preferences::getInt("GameInside") > 1 && consent::isAnswered() && MenuController::ui_manager &&
           menu()._currentScreenNames == ScreenNames::MainMenu && AlertWindow::_instance &&
           !AlertWindow::_instance->isOpen();
  });
  const Ref<AlertWindow> dialog = AlertWindow::_instance;
  dialog->SetDetails(screens::translated("reminder_title"), screens::translated("reminder_question"), nullptr,
                     screens::translated("YES"), screens::translated("NO"), true);
  bool isWanted = false;
  // The handler writes to a local of this sequence, so the sequence must not finish while the
  // button can still be tapped; the wait below holds it until the window is closed or gone. The
  // answer is set before closing, because closing ends that wait.
  screens::onTap(dialog->confirm->mainButton, this, [&isWanted, dialog] {
    isWanted = true;
    dialog->CloseDialogueBox(true);
  });
  // Only the confirm button sets isWanted, so closing the window in another way counts as a no.
  co_await until([dialog] { return !dialog || !dialog->isOpen(); });
  // Nothing is stored in this case, so a later run can ask again.
  if (!dialog) co_return;  // the menu was left with the question open
  preferences::set(answerKey, isWanted ? 1 : 0);
  if (!isWanted) phone().notifications->cancelAll();
}

void LocalNotification::registerChannel() {
  Notifications& system = *phone().notifications;
  if (!system.hasChannel(seasonChannelId))
    system.addChannel(seasonChannelId, "TVQ_Season", "Season Chapter Waiting For You");
  NotificationCalled();
  // Subscribed after the first reminder is planned; from then on each one received leads to the
  // next.
  system.received.add(this, &LocalNotification::NotificationCalled);
}

void LocalNotification::NotificationCalled() {
  if (!isNotificationCalled) return;
  const NotificationData chosen = SelectNotificationData();
  // Cancelling comes before scheduling; the other way round the new reminder would be cancelled
  // too.
  phone().notifications->cancelAll();
  SendNotification(chosen);
}

NotificationData LocalNotification::SelectNotificationData() const {
  const List<NotificationData> playable = textsOfLevels(State_Chapter_Level::playable, _notificationSeason);
  // The first playable level in catalogue order wins, so while there is one, neither a finished
  // level nor the wheel is considered.
  if (!playable.empty()) return playable[0];
  const List<NotificationData> finished = textsOfLevels(State_Chapter_Level::finished, _notificationSeason);
  // The test for an empty list comes first, so pick gets at least one entry. If the draw fails,
  // the wheel's text is used.
  if (!finished.empty() && rng().integer(0, 100) < finishedLevelPercent) return rng().pick(finished);
  return {"Spin to Win! Your Chance Awaits...", "Get ready to win big! Spin the wheel now",
          NotificationData::wheelReminder};
}

void LocalNotification::SendNotification(const NotificationData& data) {
  const DateTime now = DateTime::now();
  DateTime fireTime = now;
  // A level is recalled a day from now, the wheel at the time worked out above; another type would
  // keep the present time.
  if (data.type0fNotification == NotificationData::seasonReminder) fireTime = now + day;
  if (data.type0fNotification == NotificationData::wheelReminder) fireTime = wheelReminderTime(now);
  phone().notifications->schedule(seasonChannelId, screens::translated(data.title),
                                  screens::translated(data.description), fireTime,
                                  {.color = {0, 1, 0, 1}, .smallIcon = "icon_small", .largeIcon = "icon_large"});
}
