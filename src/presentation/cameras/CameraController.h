// The trip's camera manager, on the canvas of the camera panel. It collects the view points (AngleClass) of the train,
// the station and the landscape, offers those that have a permit in a dropdown, and applies the one that is picked.
#pragma once

#include "platform/interface/DropDown.h"
#include "presentation/cameras/CameraVocabulary.h"

class AngleButton;
class AngleClass;
class CameraEyeController;
class Permit;
class TrackItem;
class TrainData;
enum class SideDetection : int;

class CameraController : public Component {
 public:
  INNER_ENUM(SignalAssign, NoSignalAssigned, SignalAssigned, NextSignalFound)
  using Angles = List<Ref<AngleClass>>;
  using CameraChangeDelegate = Event<CameraPermitType, CameraCategory>;
  using CameraChanged = Event<Ref<Camera>>;

  // Authored ---------------------------------------------------------------------------------------------------
  Ref<DropDown> dropdown;  // value 0 is the cinematic camera, value n is permitId[n - 1]
  Asset<Texture> dynamicCameraIcon;
  Ref<Button> camPrev_btn, camNext_btn;  // step an exterior view from vehicle to vehicle
  Ref<Label> carKind, carCount;          // what the exterior view shows: "Coach", "3/7"
  Ref<CanvasGroup> cameraControllerCanvasGroup;
  List<Color> categoryColor;
  List<int> cameraFarRange{300, 300, 300, 300};  // far clip distance by graphics level; higher levels use the last

  // Read by the rest of the trip -------------------------------------------------------------------------------
  Ref<Camera> mainCamera;
  Ref<CameraEyeController> cameraEyeController;
  Ref<Canvas> cameraCanvasContainer;  // enabled while the panel is shown
  Ref<TrainData> _trainData;
  float preFieldofview = 60;  // to return to after a close-up

  Angles TotalCameraAngle;              // the offered views
  Angles permitId;                      // those of them that the dropdown lists
  int currentAngle = 0;                 // index into the offered views
  int currentCategory = 0;              // cycled by CategoryBtnFunc
  int currentExterior = 0;              // the vehicle whose exterior view is shown
  CameraPermitType currentAngleTemp{};  // last chosen
  CameraPermitType currentallAngle{};   // last applied; follows 0.1 s later, behind the fade
  CameraCategory _category{};           // of the view last chosen
  int _permitId = -1;                   // shown in the dropdown's caption
  bool isManualClicked = false;         // the player has picked a view

  CameraChangeDelegate cameraChangeDelegate;  // a view was chosen, or the offered views were refreshed
  CameraChanged _cameraChangedRuntime;        // the camera that renders from now on

  // Once per trip, after the player's train is built.
  void Initialize();
  float farRange() const;  // at the present graphics level

  // Choosing a view --------------------------------------------------------------------------------------------
  void CategoryBtnFunc(bool isClicked);
  // Rebuilds the offered views: Station, CouplingDecoupling, or None for all views of the running train. With
  // isCameraAcess the current entry is applied; with isCheckStatus only Station works while the engine is off.
  void CategoryRefresh(int customAngle, CameraCategory category, bool isCameraChanged, int customExterior,
                       bool isCameraAcess, bool isCheckStatus);
  // Applies entry k of the offered views; ignores an index outside them.
  void AngleBtnFunc(int k, int permit);
  // Picks a view by its kind; ignores a kind that the dropdown does not list.
  void ChangeAngleManualRefresh(CameraPermitType cameraType);
  void DropdownValueChanged(Ref<DropDown> changed);  // the player's choice
  void CameraCalled(Ref<DropDown> changed);
  void CameraChanging(Ref<Camera> camera);
  bool IsAlreadyAvailable(Ref<AngleClass> angle) const;
  Sequence CameraAccess(bool isCameraAcess);

  // Special views: CameraController.Views.cpp ------------------------------------------------------------------
  void Orbit_EngineSide();  // applies the current kind of view on vehicle currentExterior
  void CamPrevBtnFunc();
  void CamNextBtnFunc();
  void HandleInteractable();
  void StationCamera(Ref<TrackItem> cameraStation, bool ischangeManual);
  void CouplingAngleBasedOnDirction();
  void CouplingTime();
  void AngleRefreshedAnyTime();  // after vehicles were added or removed
  void followTrain();            // after it was turned round: the view from outside opens anew
  void birdeyeview();
  Sequence SignalCameraRoutine();  // keeps the signal point at the signal nearest to the train

  // Collecting view points: CameraController.Angles.cpp --------------------------------------------------------
  void Exteriorangle(SideDetection Extposition);
  void Drivingangle(SideDetection DrivePosition);
  void InteriorAngle();
  void ReverseAngle();
  void CouplingAngle(SideDetection CoupleAngleType);

  List<Angles> anglesExterior;  // one list per vehicle
  Angles anglesDriver, anglesPassenger, anglesStation, anglesCoupling;
  Angles anglesEnvironment;  // the bird's-eye point, then the signal point

  // The panel: CameraController.Panel.cpp ----------------------------------------------------------------------
  void PathFoundEvent();
  void PathFoundCanvasOn(bool isAuto);
  void StationStopEventFired(bool isStopped);
  void ClimaxEventFired(bool isClimax);
  void PauseEventFired(bool isPause);
  void SceneReLoad();
  void showCaption(int permit);  // keeps it if there is no such permit; the cinematic camera goes first
  void showArrows(bool shown);

  // For a panel of AngleButtons; the game does not use them.
  int getActualAngleNumber() const { return getActualAngleNumber(currentAngle, currentCategory); }
  int getActualAngleNumber(int angle, int category) const { return angle + startingAngleCount[category]; }
  void CameraSelectionIndication(CameraPermitType kind, const List<Ref<AngleButton>>& buttons, int currentcategory);

  DESCRIBED(CameraController)

 protected:
  void onStart() override;

 private:
  void subscribe();
  void makeMainCamera();
  void showSnowfall();
  void findDefaultAngles();
  bool hasCameraPermit(const AngleClass& angle) const;
  void offer(CameraCategory category);
  void fillDropdown();
  bool hasCoaches() const;
  void addRearViews();
  void hidePanel();
  void startDynamicCamera();
  void stepExterior(int by);
  Sequence bringArrows();
  void startSignalView();
  void followSignals();
  Ref<TrackItem> nextSignal() const;

  List<Ref<Permit>> temp;  // all camera permits
  List<Option> optionDatas;
  Angles _angleClass;  // the current kind of exterior view on every vehicle
  Ref<SceneObject> Rever;
  List<int> CategoryCurrentAngle{0, 0, 0, 0, 0, 0};  // default view per category
  List<int> startingAngleCount{0, 4, 8, 12};
  int Prev_currentCategory = 0, prev_currentAngle = 0;
  bool isfirst = true;
  bool hiddenByPause_ = false;
  SequenceHandle dropDownRoutine, signalCamRoutine, arrows_;
  SignalAssign assign = SignalAssign::NoSignalAssigned;
  Ref<TrackItem> prevSignal, currentSignal;
};
