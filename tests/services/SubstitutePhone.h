// The real game, online, on a phone whose services succeed, fail or never answer, and that records what it is asked.
#pragma once

#include <gtest/gtest.h>

#include "core/RunningGame.h"
#include "platform/services/phone/LaterInternal.h"
#include "ui/overlay/AlertWindow.h"

// Silence is a case of its own: no callback ever runs, so only a time limit of the game's own can
// end the wait.
enum class Reply { success, failure, silence };

// Calls back in the next frame with whether the request succeeded, or never.
inline void respond(Reply reply, std::function<void(bool good)> answer) {
  // The answer comes a frame later and not inside the request, so the game can't come to rely on
  // having it when its call returns.
  if (reply != Reply::silence) inNextFrame([=] { answer(reply == Reply::success); });
}

struct SubstituteSignIn : SignIn {
  std::optional<SignInStatus> result = SignInStatus::success;  // none: never answers
  List<bool> requests;                                         // whether each could show a prompt
  bool isIn = false;

  void signIn(bool playerAsked, std::function<void(SignInStatus)> answer) override {
    requests.add(playerAsked);
    // The result is tested now but read a frame later, so a test must not set it to none while an
    // answer is under way.
    if (result)
      inNextFrame([this, answer] {
        // Set before the callback, which may already ask signedIn(). Any result but success also
        // ends an earlier sign-in.
        isIn = result == SignInStatus::success;
        answer(*result);
      });
  }
  void signOut() override { isIn = false; }
  bool signedIn() const override { return isIn; }
  std::string userName() const override { return "Meena"; }
};

struct SubstituteCloud : CloudSaves {
  Reply opening = Reply::success, reading = Reply::success;
  Reply writing = Reply::success;  // an unanswered write still arrives
  std::map<std::string, std::string> snapshots;
  int writes = 0;

  void open(const std::string& name, std::function<void(std::optional<Snapshot>)> answer) override {
    // Opening creates nothing and succeeds for unknown names too; whether there is a backup shows
    // only when reading.
    respond(opening, [=](bool good) { answer(good ? std::optional(Snapshot{name, "", {}}) : std::nullopt); });
  }
  void read(const Snapshot& snapshot, std::function<void(std::optional<std::string>)> answer) override {
    // Taken at the time of the request, so a write that arrives before the answer doesn't change
    // it. An unknown name reads as empty text, which differs from the nullopt of a failed read.
    std::string bytes = snapshots.contains(snapshot.name) ? snapshots[snapshot.name] : "";
    respond(reading, [=](bool good) { answer(good ? std::optional(bytes) : std::nullopt); });
  }
  void write(const Snapshot& snapshot, const std::string& bytes, const Bitmap&,
             std::function<void(bool)> answer) override {
    // Counts attempts, refused ones included.
    ++writes;
    // Stored at once, a frame before the game hears of it. A test can kill the game in between and
    // leave the cloud ahead of what the game knows.
    if (writing != Reply::failure) snapshots[snapshot.name] = bytes;
    respond(writing, answer);
  }
  void choose(const std::string&, int, std::function<void(std::optional<Snapshot>)>) override {}
};

struct SubstituteBoards : Leaderboards {
  Reply reporting = Reply::success, loading = Reply::success;
  List<std::int64_t> reported;

  void report(const std::string&, std::int64_t score, std::function<void(bool)> answer) override {
    // Recorded before the outcome is known, so a report that fails is in the list as well.
    reported.add(score);
    respond(reporting, answer);
  }
  void load(const std::string&, int, std::function<void(ScorePage)> answer) override {
    respond(loading, [=](bool good) {
      // The page carries its rows even when good is false, so the game has to go by the flag and
      // not by whether there are rows.
      answer({good, {{1, 16000, "Arjun"}, {2, 14050, "Kavitha"}}, Score{41, 9000, "Meena"}});
    });
  }
  void askForFriends() override {}
};

struct SubstituteAd : Ad {
  bool isReady = false;
  int loads = 0, shows = 0;

  void load() override { ++loads; }
  bool ready() const override { return isReady; }
  void show() override {
    // Showing uses the ad up; ready() stays false until the test lets another one arrive.
    ++shows;
    isReady = false;
  }
  void arrive() {
    // Set before the event, so that a listener that asks ready() gets a yes.
    isReady = true;
    loaded.raise();
  }
};

// Never answers by itself: a test raises its events.
struct SubstituteAdvertising : Advertising {
  int starts = 0;
  std::optional<bool> consent;
  // The game owns the ads through the pointers it is handed. These only look at the latest of each
  // kind and are valid as long as the game keeps it.
  SubstituteAd *video = nullptr, *interstitial = nullptr;

  void start(const std::string&) override { ++starts; }
  void setConsent(bool given) override { consent = given; }
  std::unique_ptr<Ad> rewardedAd(const std::string&) override { return std::unique_ptr<Ad>(video = new SubstituteAd); }
  std::unique_ptr<Ad> interstitialAd(const std::string&) override {
    return std::unique_ptr<Ad>(interstitial = new SubstituteAd);
  }
};

struct SubstituteAnalytics : Analytics {
  Reply starting = Reply::success;
  // A service is contacted as soon as it is prepared or started, even if the start then fails;
  // running holds only those that succeeded.
  std::set<std::string> contacted, running;
  std::map<std::string, List<std::string>> events;  // by service: the event and its values, joined by "|"

  void askTrackingPermission(std::function<void()> answered) override { inNextFrame(answered); }
  void prepare(const std::string& service, const std::string&) override { contacted.insert(service); }
  void start(const std::string& service, std::function<void(bool)> answer) override {
    contacted.insert(service);
    respond(starting, [=, this](bool good) {
      if (good) running.insert(service);
      answer(good);
    });
  }
  bool started(const std::string& service) const override { return running.contains(service); }
  void report(const std::string& service, const std::string& event, const EventValues& values) override {
    std::string line = event;
    // The names of the values are dropped: an event "finish" with the values 3 and 12 becomes
    // "finish|3|12".
    for (const auto& [name, value] : values) line += "|" + value;
    events[service].add(line);
  }
  // Hands the events out once and leaves an empty list, so the next call returns only what came
  // after this one.
  List<std::string> take(const std::string& service) { return std::exchange(events[service], {}); }
};

struct SubstituteNotifications : Notifications {
  struct Reminder {
    std::string title;
    DateTime time;
  };
  bool isAllowed = true;
  List<Reminder> scheduled;
  std::set<std::string> channels;

  // Leaves the question unanswered; a test decides through isAllowed.
  void askPermission(std::function<void(bool)>) override {}
  bool allowed() const override { return isAllowed; }
  bool hasChannel(const std::string& id) const override { return channels.contains(id); }
  void addChannel(const std::string& id, const std::string&, const std::string&) override { channels.insert(id); }
  void schedule(const std::string& channel, const std::string& title, const std::string&, DateTime time,
                const NotificationLook&) override {
    // As on current Android, a reminder for a channel that doesn't exist is dropped without an
    // error, so the game has to add the channel first.
    if (hasChannel(channel)) scheduled.add({title, time});
  }
  void cancelAll() override { scheduled.clear(); }
};

struct SubstituteStore : Store {
  Reply reply = Reply::success;
  // An apiLevel of 0 stands for a phone that isn't Android.
  int apiLevel = 0, reviews = 0, checks = 0, updates = 0;

  // Shares its reply with checkForUpdate(), so a test sets both at once.
  void requestReview(std::function<void(bool)> answer) override { respond(reply, answer); }
  void showReview(std::function<void()>) override { ++reviews; }
  int androidApiLevel() const override { return apiLevel; }
  void checkForUpdate(std::function<void(bool)> answer) override {
    ++checks;
    respond(reply, answer);
  }
  void startUpdate(std::function<void()>) override { ++updates; }
};

struct SubstituteStorage : StoragePermission {
  std::set<Kind> granted;
  Answer answer = Answer::granted;
  List<Kind> asked;
  int settingsOpened = 0;

  bool has(Kind kind) const override { return granted.contains(kind); }
  void ask(Kind kind, std::function<void(Answer)> then) override {
    asked.add(kind);
    // The answer is copied now, so changing it later doesn't affect a question already asked. A
    // yes doesn't fill granted; the test has to do that itself.
    inNextFrame([=, given = answer] { then(given); });
  }
  // The count is at least 1 after the increment, so this returns true.
  bool openSettings() override { return ++settingsOpened; }
};

// Replaces one of the phone's services for as long as it lives.
template <class Substitute, auto slot>
class Substituted {
 public:
  // Until this swap other_ holds the substitute, afterwards the real service. The destructor swaps
  // them back, and other_ then destroys the substitute.
  Substituted() { (phone().*slot).swap(other_); }
  ~Substituted() { (phone().*slot).swap(other_); }
  // The cast holds because the slot contains this substitute between the two swaps.
  Substitute* operator->() const { return static_cast<Substitute*>((phone().*slot).get()); }

 private:
  std::remove_reference_t<decltype(phone().*slot)> other_ = std::make_unique<Substitute>();
};

struct SubstitutePhone : testing::Test {
  // Declared before the substitutes, so it is destroyed after them. The destructor below therefore
  // has to kill the game itself while they are still in place.
  RunningGame game;
  Substituted<SubstituteSignIn, &Phone::signIn> account;
  Substituted<SubstituteCloud, &Phone::cloudSaves> cloud;
  Substituted<SubstituteBoards, &Phone::leaderboards> boards;
  Substituted<SubstituteAdvertising, &Phone::advertising> ads;
  Substituted<SubstituteAnalytics, &Phone::analytics> analytics;
  Substituted<SubstituteNotifications, &Phone::notifications> notifications;
  Substituted<SubstituteStore, &Phone::store> store;
  Substituted<SubstituteStorage, &Phone::storagePermission> storage;

  SubstitutePhone() { device::pretendOnline(true); }
  ~SubstitutePhone() override {
    // Network and clock are global, so they are put back for the tests that follow.
    device::pretendOnline(false);
    letClockRun();
    game.kill();
    runFrame();  // delivers the last answers while the substitutes exist
  }

  static AlertWindow& dialog() { return *AlertWindow::_instance; }
  // A closed dialog gives an empty title, so comparing with "" means that nothing is being shown.
  static std::string dialogTitle() { return dialog().isOpen() ? dialog().title->text : ""; }
};
