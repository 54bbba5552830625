// Small components and records for scene content to build on. The game does not use them.
#pragma once

#include "core/saves/SavedRecord.h"
#include "platform/interface/Image.h"

// Texts from a remote configuration, in groups of four.
struct ConfigData {
  struct GroupData {
    std::string groupName;
    List<std::string> values;
  };

  List<std::string> format;
  List<GroupData> groups;

  void Initialize();
  void CreateGroups();
  // Shows the image at the address imageUrls[0] on bgArray[index], and the other texts on that image's children.
  static Sequence DownloadAndDisplayImages(List<std::string> imageUrls, int index, List<Ref<Image>> bgArray);
};

class RemoteConfigData : public Component {
 public:
  List<ConfigData> allConfigData;
  List<Ref<Image>> bg;
  int bgCount = 0;

  void CheckRemoteConfigValues() {}

  DESCRIBED(RemoteConfigData)

 protected:
  void onCreated() override { allConfigData.clear(); }
};

// Time stamps, in local time.
class TimeCalculation : public SerializationKestrova {
 public:
  DateTime storedTime, expiredTime, valueTime;
  TimeSpan currentTime;
  SequenceHandle timer;

  void StoreTime() { storedTime = DateTime::now(); }
  TimeSpan getDifference() const { return DateTime::now() - storedTime; }
  long long getDifferenceData() const { return (expiredTime - DateTime::now()).ticks; }  // negative once expired

  DESCRIBED_RECORD
};

// Shows a capture of the screen on an image. It shares nothing.
class SocialShare : public Component {
 public:
  Asset<Texture> texture;
  Ref<Image> screenShotApply;

  Sequence MakeScreenShot();  // does nothing without a display
  void Init() {}
  void ScreenShoptAutoSave() {}
  void Share() {}

  DESCRIBED(SocialShare)
};

// The interface of a push service, without a service behind it.
class PushNotification : public Component {
 public:
  Event<int> openNotificationEvent;

  static void clearAllNotifications() {}
  static int scheduleNotification(const std::string& /*title*/, const std::string& /*content*/, int /*duration*/) {
    return 0;
  }
  void checkIfOpenedViaNotification() {}
  void OnNotificationIdLoaded(int number) { openNotificationEvent.raise(number); }

  DESCRIBED(PushNotification)
};
