// Free drive: the menu screen on which players set up a trip of their own. It hosts two pages, one at a time:
//   DriveTripController   trip type, origin, destination, hour and weather (its cities: DriveRouteController)
//   DriveLocoController   engine, coaches and the stops; starts the trip (its rules: StopPlan.h and Roster.h)
// Both pick from long lists on the shared page of DriveCommonController, and write every choice into GameData at once.
#pragma once

#include "ui/ScreenType.h"

class DriveCommonController;
class DriveLocoController;
class DriveRouteController;
class DriveTripController;

ENUM(DriveSubScreenNames, simple, loco)

class DriveScreenController : public ScreenType {
 public:
  static inline Ref<DriveScreenController> instance;

  List<Ref<ScreenType>> SubMenuScreens;  // by DriveSubScreenNames
  Ref<DriveTripController> driveTripInstance;
  Ref<DriveLocoController> driveLocoInstance;
  Ref<DriveCommonController> driveCommonController;
  Ref<DriveRouteController> _driveRouteController;
  List<Ref<SceneObject>> iconSets;  // named here so that their pictures load with the menu, not at the first tap
  bool saveDataLoading = false;     // the pages show a stored trip: its stops are kept and its cards can't be changed

  Ref<ScreenType> currentSubScreen, previousSubScreen;
  SequenceHandle driveScreenSwitchRoutine;

  void onOpen() override;
  void onBackButtonPressed() override;
  void onNextButtonPressed() override;

  void ShowSubScreen(DriveSubScreenNames name);  // dropped while a switch runs
  void ButtonClicked(int i) { ShowSubScreen(static_cast<DriveSubScreenNames>(i)); }
  bool isBackAvailable() const;  // the selection page is closed

  DESCRIBED(DriveScreenController)

 protected:
  void onCreated() override;

 private:
  Sequence switchTo(Ref<ScreenType> page);

  double openedAt = 0;  // real time at which the current page appeared
};

// What the pages ask of one another.
namespace driveMenu {

DriveScreenController& host();
DriveCommonController& selectionPage();
DriveRouteController& routes();

}  // namespace driveMenu
