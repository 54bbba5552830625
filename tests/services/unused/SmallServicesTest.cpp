/*
 * Checks three small helpers without starting the game, so each test turns frames or the clock by
 * hand where it needs them and tidies up after itself.
 */
#include "services/unused/SmallServices.h"

#include <gtest/gtest.h>

#include <thread>

#include "Complaints.h"
#include "platform/interface/Label.h"
#include "platform/services/WebRequest.h"

namespace {

TEST(SmallServices, TextsAreCutIntoGroupsOfFour) {
  ConfigData config;
  config.format = {"a", "b", "c", "d", "e", "f", "g", "h", "i"};
  config.Initialize();
  config.CreateGroups();
  // Nine texts give groups of 4, 4 and 1; names count from one, so index 2 is Group3.
  ASSERT_EQ(config.groups.count(), 3);
  EXPECT_EQ(config.groups[1].values, (List<std::string>{"e", "f", "g", "h"}));
  EXPECT_EQ(config.groups[2].groupName, "Group3");
  EXPECT_EQ(config.groups[2].values, List<std::string>{"i"});
}

TEST(SmallServices, OnlyADownloadedImageChangesPictureAndCaptions) {
  Ref<SceneObject> banner = SceneObject::make("banner");
  banner->add<Rectangle>();
  Ref<Image> picture = banner->add<Image>();
  // The caption hangs below the picture and is not passed to the download, which has to find it
  // from there.
  Ref<SceneObject> line = SceneObject::make("caption", banner);
  line->add<Rectangle>();
  Ref<Label> caption = line->add<Label>();
  Ref<RemoteConfigData> holder = banner->add<RemoteConfigData>();
  auto download = [&](const std::string& asset) {
    SequenceHandle running = holder->start(
        ConfigData::DownloadAndDisplayImages({fileUrl(assetFolder() + asset), "Monsoon", "spare"}, 0, {picture}));
    // The download needs real time and frames to go on; the limit of 5000 turns stops a stuck one
    // from hanging the test.
    for (int wait = 0; wait < 5000 && running.running(); ++wait) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      runFrame();
    }
  };

  expectComplaint("Failed to download image. Error: ");
  download("/missing.png");
  // This asset exists but is no image, so it must change neither picture nor caption.
  download("/settings/services.json");
  EXPECT_FALSE(picture->texture);
  EXPECT_NE(caption->text, "Monsoon");
  download("/notifications/icon_large.png");
  EXPECT_EQ(picture->texture->width(), 256);
  EXPECT_EQ(caption->text, "Monsoon");
  banner->destroyNow();
}

TEST(SmallServices, TimeStampsSurviveSaving) {
  const DateTime noon = DateTime::of(2026, 12, 24, 12);
  stopClockAt(noon);
  TimeCalculation stamps;
  stamps.StoreTime();
  stamps.expiredTime = noon + TimeSpan::ofSeconds(59);
  stopClockAt(noon + TimeSpan::ofMinutes(1));
  auto loaded = SerializationKestrova::DeSerialize<TimeCalculation>(stamps.Serialize(stamps));
  EXPECT_EQ(loaded->getDifference().seconds(), 60);
  // 12:00:59 minus 12:01:00 is minus one second, counted in ticks of 100 nanoseconds; the stored
  // noon gives the 60 above.
  EXPECT_EQ(loaded->getDifferenceData(), -10'000'000);
  letClockRun();
}

}  // namespace
