// Shows one menu screen at a time, sends the shared next and back buttons and the back key to it, and starts the menu
// up.
//
// Around it: screens/ are the menu's own screens, overlay/ is what lies above all of them, transitions/ moves widgets
// in and out, and widgets/ holds the small components that layouts are made of.
#pragma once

#include "platform/interface/ScrollView.h"
#include "ui/ScreenType.h"

class OptionsScreenController;

// What an advertisement can unlock for one trip.
ENUM(AdSupport, None, engine, coach, route, Retry, weather, multiCity, roundTrip, customCity, doubleHeading, engineOnly,
     hoodSide)

class UIManager : public Component {
 public:
  List<Ref<ScreenType>> MenuScreens;  // by ScreenNames; a name without a screen is none
  Ref<ScreenType> currentScreen, previousScreen;
  ScreenNames _currentScreenNames = ScreenNames::None;
  ScreenNames _previousScreenNames = ScreenNames::None;  // the last of the screens that one goes back to
  Ref<OptionsScreenController> optionsScreenController;
  Color sel, unSel, green, red;
  bool isCareerSubLevel = false;
  int baseValue = 200;
  float scrollValue = 0;  // where the next screen's scroll view begins
  SequenceHandle showScreenRoutine, AdjustScrollRoutine;
  Ref<ScreenType> screen;  // the one that is coming

  static inline bool isFirst = false;                  // the menu has started in this run
  static inline bool isInitializeAllInternet = false;  // and with it the services on the net
  static inline bool firstGame = false;                // a trip has begun in this run
  static inline AdSupport _adsupport = AdSupport::None;

  // Places the screens. From the second visit of the menu on it also starts it up.
  void MenuScreenPlaceMent();
  Sequence Init();
  void InternetActivity();

  // Nothing happens while packages are downloaded, while another switch runs, or when it is the current one.
  // None stands for the main menu, so that going back to _previousScreenNames always leads somewhere.
  void ShowScreen(ScreenNames screenName);
  void ScreenNamesUpdates();
  void GarageShutDown();
  void onBackButtonPresssed();
  void onNextButtonPressed();
  void TopBarSwitchItems();  // without a next button, with the bar and the way back
  void CanvasGroupStatus(Ref<CanvasGroup> canvasGroup, float range, bool rayCast, bool isInteract);
  // Keeps a scroll view at its beginning while its content is made.
  void AdjustScroll(Ref<ScrollView> scroll);

  // The game does not use these three.
  int getRange() const;  // the experience of a driver level
  float DriverLevelXp() const;
  static float Remap(float value, float from1, float to1, float from2, float to2) {
    return remap(value, from1, to1, from2, to2);
  }

  DESCRIBED(UIManager)

 protected:
  void onFrame() override;

 private:
  void placeScreens();
  void bindSharedButtons();
  Sequence startOnlineServices();
  Sequence ShowScreenRoutine(ScreenNames screenName);
  Sequence ScrollShiftPrevention(Ref<ScrollView> scroll);
};
