/*
 * Checks that preferences outlive a restart, also when their file is damaged or cannot be read.
 * Each test works in a NewInstall and calls its restart, which drops the cached values, so what is
 * read afterwards has to come from the disk.
 */
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"

#include <gtest/gtest.h>

#include "DiskFaults.h"
#include "NewInstall.h"

namespace platform {
namespace {

TEST(Preferences, OutliveTheGameWithTheirKinds) {
  NewInstall install;
  EXPECT_FALSE(preferences::has("Tvq_photoMode"));
  EXPECT_EQ(preferences::getInt("Tvq_photoMode"), 0);
  preferences::set("Tvq_photoMode", 2147483647);
  preferences::set("volume", 0.7f);
  preferences::set("name", "रवि \"7\"");
  // This is not a number, which JSON cannot express, so the default of 1 is expected after the
  // restart.
  preferences::set("broken", 0.0 / 0.0);
  install.restart();
  EXPECT_TRUE(preferences::has("Tvq_photoMode"));
  EXPECT_EQ(preferences::getInt("Tvq_photoMode"), 2147483647);
  EXPECT_EQ(preferences::getFloat("volume"), 0.7f);
  EXPECT_EQ(preferences::getText("name"), "रवि \"7\"");
  EXPECT_EQ(preferences::getInt("name", 5), 5);
  EXPECT_EQ(preferences::getFloat("broken", 1), 1);
}

TEST(Preferences, ADamagedFileIsSetAsideAndTheGameStarts) {
  for (const char* damage : {"", "{\"a\": 1", "[1]", "\xff\xfe"}) {
    NewInstall install;
    writeFile(install.folder + "/preferences.json", damage);
    install.restart();
    EXPECT_FALSE(preferences::has("a"));
    preferences::set("a", 2);
    install.restart();
    EXPECT_EQ(preferences::getInt("a"), 2);
    // Exactly one copy with the old bytes: the second restart finds a good file and must not set
    // another aside.
    EXPECT_EQ(install.damagedCopies(), std::multiset<std::string>{damage});
  }
}

TEST(Preferences, AnUnreadableFileIsKeptAndJoinedByLaterChanges) {
  NewInstall install;
  preferences::set("old", 1);
  {
    // The fault lasts until the end of this block. A value set meanwhile must not replace the
    // file, or the old value would be lost.
    ReadErrorIn fault(install.folder + "/preferences.json");
    install.restart();
    preferences::set("meanwhile", 2);
  }
  preferences::set("later", 3);
  install.restart();
  for (auto [key, value] : {std::pair{"old", 1}, {"meanwhile", 2}, {"later", 3}})
    EXPECT_EQ(preferences::getInt(key), value);
}

}  // namespace
}  // namespace platform
