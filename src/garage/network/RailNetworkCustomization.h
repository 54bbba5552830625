// The sub-screen in which a station gets the second language of its announcements.
#pragma once

#include "garage/customisation/CustomizationContainer.h"
#include "ui/ScreenType.h"

class RailNetworkAnnouncementScreen;
struct DownloadResultDataNew;

class RailNetworkCustomization : public ScreenType {
 public:
  Ref<SceneObject> customizeOptions;       // the option bar; announcements are its only option
  List<Ref<Button>> customizeOptionsBtns;  // child 0 of each is its background, child 1 its label
  Asset<Texture> selected, deselected;
  Ref<Rectangle> individualOptions;  // the card panel, which slides in
  Vector2 startPos, reachPos;
  Ref<SceneObject> customizationContent;  // the cards' parent
  Ref<ScrollBar> scrollbar;
  Ref<CustomizationContainer> customizationContainer;
  Ref<Image> previewIcon;
  Ref<RailNetworkAnnouncementScreen> railNetworkAnnouncementScreen;

  OptionCards individualOptionsBtns;
  int currentIndex = 0;  // the selected card
  SequenceHandle scrollMovement;

  void onOpen() override;
  void onClose() override;

  void MainOptions(int index);                // opens an option
  void SubOptions(int index, int selection);  // selects a card of that option
  void ClearButton();

  DESCRIBED(RailNetworkCustomization)

 private:
  void SubSelection(int index);
};

// Makes the cards and fills the panel. A card's index is that of the announcement catalogue; 0 is English alone.
class RailNetworkAnnouncementScreen : public ScreenType {
 public:
  Ref<RailNetworkCustomization> railnetworkcustomizationScreenController;
  Ref<CustomizeOptionCard> annoucementCard;
  Ref<Button> listen;
  Ref<SoundSource> loudspeaker;
  Ref<SceneObject> builtInVoice;  // the clips of English, which has no package

  void AnnouncementAssignment(int selection);  // makes the cards
  void AnnouncementSubOption(int index);       // shows one announcement
  void EquipAnnouncement();                    // the selected one, at the selected station
  void playSample();                           // of the selected one

  DESCRIBED(RailNetworkAnnouncementScreen)

 private:
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void speak(Ref<SceneObject> voice);
};
