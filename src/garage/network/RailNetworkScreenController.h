// The rail-network screen: the stations by state, and for each the language of its announcements.
#pragma once

#include "ui/ScreenType.h"

class RailNetworkCustomization;
class RailNetworkData;

// The first two are both the list of stations.
ENUM(RailNetworkSubScreen, RailNetworkScreen, RailNetworkStationScreen, RailNetworkCustomization,
     RailNetworkAnnouncement)

class RailNetworkScreenController : public ScreenType {
 public:
  List<Ref<ScreenType>> SubMenuScreens;  // by RailNetworkSubScreen
  Ref<RailNetworkCustomization> railNetworkCustomization;
  Ref<ScreenType> currentSubScreen, previousSubScreen;
  RailNetworkSubScreen networkSubScreen = RailNetworkSubScreen::RailNetworkScreen;
  Ref<RailNetworkData> railNetworkData;  // the selected station

  void onOpen() override;
  void onClose() override;
  void onBackButtonPressed() override;

  void ShowSubScreen(RailNetworkSubScreen subScreen);
  void ButtonClicked(int i) { ShowSubScreen(static_cast<RailNetworkSubScreen>(i)); }
  void refreshAfterDownload();
  static bool hasBeenSeen();  // the player has opened it before

  DESCRIBED(RailNetworkScreenController)
};

// A station's card, or the header of a state, which holds its stations' cards.
class RailNetworkSampleCard : public Component {
 public:
  Ref<Label> stateName;  // on a station's card, the station's name
  Ref<Button> stationCard;
  Ref<Image> bg, selection;

  DESCRIBED(RailNetworkSampleCard)
};

class RailNetworkStationScreen : public ScreenType {
 public:
  Ref<Label> cityTitle, cityDescription, stationCardTitle;  // the last names the state
  Ref<Image> cityIcon, railNetworkBgIcon;
  Ref<Button> customization;
  Ref<SceneObject> contentParent;
  Ref<ScrollBar> Vscrollbar;
  Ref<RailNetworkSampleCard> railNetworkSampleCard, headerSampleCard;

  List<Ref<RailNetworkSampleCard>> railNetworks, railHeaderNetworks;
  List<Ref<RailNetworkData>> railNetworkDatas;  // by card
  SequenceHandle scrollMovement;

  void onOpen() override;

  void SpawnButton();  // makes the list, and marks its stations as available in the saved record
  void ButtonClicked(int clicked, int mainParentIndex, Ref<RailNetworkData> station);  // the card, and its state
  void RemoveRailNetworkCard();
  static List<Ref<RailNetworkData>> cities(int stateName);
  static float scrollTarget(float share);  // the bar's value that shows a place `share` of the way down the list

  DESCRIBED(RailNetworkStationScreen)

 private:
  void addState(int state);
  void selectStored();
  Ref<RailNetworkData> reached() const;  // a station that the player has driven to, or null
  void SelectionIcon(int selection);
};
