// The language packs of station announcements.
#pragma once

#include "content/AudioLanguage.h"
#include "content/IconInfoController.h"

class AssetBundleClass;

class AnnouncementClass : public Component {
 public:
  std::string announcementLanguage, description;
  int id = 0;  // that of its content package
  AudioLanguage audioLanguage = AudioLanguage::English;

  Ref<AssetBundleClass> package() const;

  DESCRIBED(AnnouncementClass)

 protected:
  void onCreated() override;
};

// What it costs. Stands beside the pack.
class AnnouncementRequirementData : public Component {
 public:
  int id = 0, creditsValue = 0;
  bool isClaimed = false;

  DESCRIBED(AnnouncementRequirementData)

 protected:
  void onCreated() override;
};

class AnnouncementInfo : public Component {
 public:
  Ref<IconInfoController> iconInfoController;
  List<Ref<AnnouncementClass>> announcementClass;

  Asset<Texture> GetThumbnail(int id);
  Asset<Texture> GetButtonThumbnail(int id);  // the game does not use it
  void IconControllerCheck();
  void RemovedIcon() { iconInfoController = nullptr; }

  DESCRIBED(AnnouncementInfo)
};

const List<Ref<AnnouncementClass>>& announcementPacks();  // of the running game
