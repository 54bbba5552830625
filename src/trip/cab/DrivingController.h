// The player's throttle and brake: two levers that are dragged on the screen, with the reverser, the emergency brake
// and the driving aids that missions use. The player train reads the two fractions every frame.
//
// A trip has one of three lever sets: the sliding levers, their variant for the seasons, or the engine's own turning
// handles. With the automatic brake (PlayerTrainManager::accelsimple) only the throttle shows.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

class TemperatureCalaculation;
class TweenScale;

class DrivingController : public Component {
 public:
  INNER_ENUM(LeverType, Rot, Pos)  // turned or slid

  // Authored ---------------------------------------------------------------------------------------------------------
  Ref<SceneObject> container;                        // the whole panel
  Ref<SceneObject> accelerationHandle, brakeHandle;  // each lever with its slot
  Ref<SceneObject> accelerator, brake;               // the parts that move
  Ref<SceneObject> accCollider, brakeCollider;       // the widgets on which a drag begins
  Ref<CanvasGroup> _acceleratorCanvasGroup, _brakeCanvasGroup, controllersCanvas;
  // A lever's position or angles are its vector times a number that runs from StartPos to EndPos.
  LeverType levertype = LeverType::Rot, braketype = LeverType::Rot;
  Vector3 accelatorVect, brakeVect;
  float accLeverStartPos = 0, accLeverEndPos = 0, BrakeLeverStartPos = 0, BrakeLeverEndPos = 0;
  // Each is an image that fills, or a bar that is scaled along z. The throttle's image shows the speed.
  Ref<SceneObject> throttleMeter, brakeMeter;
  float scaleThrottleMeterFrom = 0, scaleThrottleMeterTo = 0;
  Asset<Texture> blueImage, redImage;  // for rising and falling speed
  Ref<SceneObject> needle;             // of the cab's speedometer; may be none
  Vector3 needleStartingPos, needleEndPos;
  Ref<Camera> Camera_HUD;  // for a panel that stands in the world; the game's own sets lie on the screen and have none
  Ref<TemperatureCalaculation> temperatureCalaculation;  // may be none

  // State ------------------------------------------------------------------------------------------------------------
  float accCounter = 0, brakeCounter = 0;                        // 0 to 100
  float accCounterTranslation = 0, brakeCounterTranslation = 0;  // 0 to 1
  float oldAccCounter = 0, oldBrakeCounter = 0;                  // where the next drag starts
  float accLeverFactor = 0, brakingFactor = 0;                   // counts for a drag as long as the screen is wide
  bool inputFlag = false, binputFlag = false;                    // the throttle, the brake is being dragged
  bool isReverseImage = false;                                   // the reverser stands at reverse
  bool isEmergencyBrake = true;                                  // false while the emergency brake locks the levers
  bool isManuallyControl = false;                                // a mission drives: no touches, no emergency brake
  bool hasToSetBack = false;                                     // a mission asks the player to run backwards
  Ref<TweenScale> _anim;
  using TrainMovingDelegate = Event<>;
  TrainMovingDelegate TrainMovingEvent;  // the train moves off

  void Initialize();
  void MyUpdate();  // every frame, from the hub

  // The levers -------------------------------------------------------------------------------------------------------
  void shaftMovement(bool isInit);  // places the dragged lever, or both
  void autoShaftMovement();         // places both; to be called after writing a counter
  void ResetAllDataAfterStopped();
  // For the buttons of a layout; the game has none that use these three.
  void ResetLeversInUI(bool resetThrottle, bool resetBrake);
  void SetAcceleratorInteractable(bool status, float alpha);
  void SetBrakeInteractable(bool status, float alpha);
  // Closes the throttle and applies the full brake; with isError it only raises the message.
  void EmergencyBrakeBtnFunc(bool isError, bool isStopped);
  // Throws the reverser of a standing train. Display only: redraws it, after setting it forward unless k is 1.
  void FwdRevBtnFunc(bool isDisplayOnly, int k, bool isClicked);
  void TrainMoving() { TrainMovingEvent.raise(); }
  void TemperatureStatusChanging(bool temperatureStatus);  // the game does not use it

  // Driving aids -----------------------------------------------------------------------------------------------------
  // Moves the throttle to a count by 30 x Value a second; with isScale the panel goes away.
  Sequence AutoAcceleration(float accelerationValue, float Value, bool isScale);
  // Brings the train to the stop marker at 30 km/h, or stops it at once. It stands just before the marker, however fast
  // it came.
  Sequence SpeedReducing(bool IsStoopedBefooreMarker);
  void followThrottleAid();  // what the player sees of the levers, for who moves them instead

  // The panel --------------------------------------------------------------------------------------------------------
  void EnableContained();
  Sequence EnableDrivingControllers(bool isFade);  // fades in (true) or out, and the HUD with it
  void ThrottelMessage();
  void ProgressMeter();
  void NeedlePosRotChange();
  void AsceptRatio();
  // Switches the cab's readout to the fault display (after 2 s) or to the throttle percentage.
  Sequence LeanTweenMfd_Throttle(bool isMfd);
  void StopAMfdRoutine();

  void PathFoundEvent();
  void StationStopEventFired(bool isStopped);
  void PauseEventFired(bool isPause);
  void SceneReLoad();

  static float Remap(float value, float from1, float to1, float from2, float to2);  // not clamped

  DESCRIBED(DrivingController)

 private:
  static constexpr float fullCount = 100;

  static bool hasAutomaticBrake();
  static bool engineHasFault();  // on a part that the cab has a lamp for
  bool acceptsTouches() const;
  void beginDrag(const Touch& touch);
  void followFingers();
  void noteLeverChange();
  void endDrags(bool throttleEnds, bool brakeEnds);
  void placeThrottle();
  void placeBrake();
  void showThrottle(int percent);
  void showAfterPathFound();

  Vector2 initPos, binitPos;  // where the drags began, in pixels
  int throttleFinger_ = 0, brakeFinger_ = 0;
  float preaccValue = 0, prebrakeValue = 0;  // as the readout last saw them
  float previousSpeed = 0, tempMeter = 0;    // as the needle and the meter last saw it
  bool isSwitchMfd = true;                   // the readout may switch
  SequenceHandle LeanTweenMfd_ThrottleRoutine;
  bool isContainer = false;  // the panel showed at some pause
  bool hiddenByPause_ = false;
};
