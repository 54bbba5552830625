/*
 * Asks the phone services for scores, snapshots, photos, reminders and event logs through phone(),
 * and checks both the answers and the files or program calls they leave behind. Many answers come
 * through a callback in the next frame, so answerTo asks, plays one frame and hands the value
 * back. Tests that look at files first make a NewInstall, which points the data folder at an empty
 * temporary one.
 */
#include "platform/services/Files.h"
#include "platform/services/phone/Phone.h"

#include <gtest/gtest.h>

#include "FakePrograms.h"
#include "platform/scene/Frame.h"
#include "platform/services/Cipher.h"

namespace platform {
namespace {

// Asks a service and plays the frame in which the answer comes.
template <class Answer, class Question>
Answer answerTo(Question ask) {
  std::optional<Answer> given;
  // The callback refers to a local variable, so the answer has to come in the one frame played
  // below, before this function returns.
  ask([&](Answer answer) { given = answer; });
  EXPECT_FALSE(given) << "answered inside the question";
  runFrame();
  EXPECT_TRUE(given);
  // Without an answer the check above has already failed; the default value lets the test go on
  // instead of throwing.
  return given.value_or(Answer());
}

Bitmap photo() { return {2, 1, {255, 0, 0, 255, 0, 255, 0, 255}}; }

TEST(Phone, ABoardKeepsTheBestDifferentScores) {
  NewInstall install;
  Leaderboards& boards = *phone().leaderboards;
  auto load = [&](int count) { return answerTo<ScorePage>([&](auto answer) { boards.load("speed", count, answer); }); };
  EXPECT_TRUE(load(10).good);
  EXPECT_FALSE(load(10).own);
  // The different values from the top begin 9000, 8725, 50, so a page of three ends with 50 at
  // rank 3 although 50 was reported three times. Reports that do not beat the best are answered
  // with true as well.
  for (int score : {50, 8725, 50, 9000, 50, -3})
    EXPECT_TRUE(answerTo<bool>([&](auto answer) { boards.report("speed", score, answer); }));
  ScorePage page = load(3);
  ASSERT_EQ(page.scores.size(), 3u);
  EXPECT_EQ(page.scores[1].value, 8725);
  EXPECT_EQ(page.scores[2].rank, 3);
  EXPECT_EQ(page.scores[2].value, 50);
  // The own score is the best one, not the -3 that was reported last.
  EXPECT_EQ(page.own->value, 9000);
  EXPECT_FALSE(page.own->player.empty());

  // The text breaks off and holds entries of the wrong kind. The board then loads without scores
  // instead of failing.
  writeFile(install.folder + "/leaderboards.json", "{\"speed\": [1, \"x\", {}], \"miles\"");
  EXPECT_TRUE(load(10).scores.empty());
}

TEST(Phone, ASnapshotComesBackWhole) {
  NewInstall install;
  CloudSaves& cloud = *phone().cloudSaves;
  using Opened = std::optional<Snapshot>;
  using Bytes = std::optional<std::string>;
  auto open = [&] { return answerTo<Opened>([&](auto answer) { cloud.open("Player/2021", answer); }); };
  // The opened snapshot is used without a check, so this helper fits only while open gives one.
  // The last step of the test therefore calls open alone.
  auto read = [&] { return answerTo<Bytes>([&](auto answer) { cloud.read(*open(), answer); }); };

  // A snapshot that was never written still gives a value to read.
  EXPECT_EQ(read(), "");
  Snapshot snapshot = *open();
  snapshot.description = "रवि";
  snapshot.played = TimeSpan::ofHours(8.5);
  // The length is given because the bytes begin with a zero, at which a C string would end.
  std::string bytes("\0\xff record", 9);
  EXPECT_TRUE(answerTo<bool>([&](auto answer) { cloud.write(snapshot, bytes, photo(), answer); }));
  EXPECT_EQ(read(), bytes);
  EXPECT_EQ(open()->description, "रवि");
  EXPECT_EQ(open()->played, TimeSpan::ofHours(8.5));

  // The slash of Player/2021 is missing from the file name, and the file lies beside the data
  // folder, not inside it.
  const std::string file = install.folder + "-backup/Player2021.json", whole = readFile(file);
  // The first byte of the record changes from 0 to 1. The Base64 stays well formed, so only a
  // comparison with something else in the file can tell that the content is another.
  const std::string otherRecord = replaced(whole, toBase64(bytes), toBase64("\1" + bytes.substr(1)));
  for (const std::string& damaged : {otherRecord, whole.substr(0, whole.size() / 2), std::string("{\"played\": 1}")}) {
    writeFile(file, damaged);
    EXPECT_EQ(read(), damaged) << "as it is, for whoever wants to keep it";
  }
  deleteFile(file);
  // A folder in the place of the file makes reading fail, where a missing file would count as a
  // new snapshot.
  makeFolder(file);
  EXPECT_FALSE(open()) << "unreadable is not the same as empty";
}

TEST(Phone, ASnapshotOfAnOlderVersionIsFoundAndKept) {
  NewInstall install;
  CloudSaves& cloud = *phone().cloudSaves;
  auto read = [&] {
    return answerTo<std::optional<std::string>>([&](auto answer) { cloud.read({"Player2021"}, answer); });
  };
  const std::string older = install.folder + "/snapshots/Player2021.json";
  // With nothing written yet at the present place, read falls back to this file in the data
  // folder. After the write the new record wins and this file stays.
  writeFile(older, R"({"content": ")" + toBase64("before") + R"("})");
  EXPECT_EQ(read(), "before");
  EXPECT_TRUE(answerTo<bool>([&](auto answer) { cloud.write({"Player2021"}, "after", {}, answer); }));
  EXPECT_EQ(read(), "after");
  EXPECT_TRUE(std::filesystem::exists(older));
}

TEST(Phone, APhotoNeverReplacesAnOlderOne) {
  NewInstall install;
  std::vector<std::string> paths;
  for (int i = 0; i < 2; ++i) {
    phone().gallery->save(photo(), "Tarvalo", "TarvaloSim_000", [&](bool good, std::string path) {
      EXPECT_TRUE(good);
      paths.push_back(path);
    });
    // The callback refers to paths and runs in this frame. Both photos ask for the same name, so
    // the second must be given another path.
    runFrame();
  }
  ASSERT_EQ(paths.size(), 2u);
  EXPECT_NE(paths[0], paths[1]);
  for (const std::string& path : paths) EXPECT_TRUE(readFile(path).starts_with("\x89PNG")) << path;

  bool failed = false;
  phone().gallery->save({}, "Tarvalo", "empty", [&](bool good, std::string) { failed = !good; });
  runFrame();
  EXPECT_TRUE(failed);
}

TEST(Phone, ANewReminderFollowsTheCancelledOne) {
  FakePrograms programs({"systemd-run", "systemctl", "busctl"});
  Notifications& reminders = *phone().notifications;
  EXPECT_TRUE(answerTo<bool>([&](auto answer) { reminders.askPermission(answer); }));

  DateTime evening = DateTime::of(2026, 12, 24, 18);
  // The clock stands still so that an hour from now is exactly the 19:00:00 looked for below.
  stopClockAt(evening);
  reminders.cancelAll();
  reminders.schedule("season", "Spin to win $5", "It's \"your\" turn", evening + TimeSpan::ofHours(1));
  std::string calls = programs.calls(2);
  // The stop goes by a name pattern. If it ran after the new timer was made it could end that one
  // too, so the order of the two calls matters.
  EXPECT_TRUE(calls.starts_with("[systemctl][--user][stop][tarvalo-reminder-*.timer]\n[systemd-run]")) << calls;
  EXPECT_NE(calls.find("[--on-calendar=2026-12-24 19:00:00]"), std::string::npos) << calls;
  // systemd puts variables in the place of $ names and reads $$ as one dollar, hence the doubling.
  // The quotes stay as they are because each text is an argument of its own.
  EXPECT_NE(calls.find("[Spin to win $$5][It's \"your\" turn]"), std::string::npos) << calls;
  letClockRun();
}

TEST(Phone, EventsStayInALogThatThePlayerCanSwitchOff) {
  NewInstall install;
  auto log = [&] { return readFile(install.folder + "/events.log"); };
  phone().analytics->report("gameplay", "Garage:Engine:WAP 7", {{"revenue", "0.5"}});
  std::string first = log();
  EXPECT_NE(first.find("gameplay: Garage:Engine:WAP 7, revenue 0.5\n"), std::string::npos) << first;
  std::string settings = readFile(install.folder + "/preferences.json");
  // Turns the first 1 in the file into a 0. This needs the report above to have left a preferences
  // file in which the switch is the first 1; without any 1, replace would throw.
  settings.replace(settings.find("1"), 1, "0");
  writeFile(install.folder + "/preferences.json", settings);
  // Preferences are cached in memory, so the edited file counts only after this.
  install.restart();
  phone().analytics->report("gameplay", "Garage:Engine:WAP 5");
  EXPECT_EQ(log(), first);
}

}  // namespace
}  // namespace platform
