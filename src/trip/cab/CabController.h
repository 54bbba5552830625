// The driver's panel on the screen: horn, lights, wipers, pantographs, doors, reverser and emergency brake, the
// throttle readout and the fault lamps.
#pragma once

#include "garage/TrainBuilderRequirements.h"
#include "trip/cab/CabObject.h"

class AutoHide;
class CabComponentData;
class DoorControl;
class Permit;
class TweenScale;

class ReverserData : public Component {
 public:
  Ref<Button> button;
  Ref<Image> icon;
  std::array<Asset<Texture>, 2> state;  // forward, reversed

  DESCRIBED(ReverserData)
};

struct FaultIndicationSprite {
  Ref<Image> faultIcon, faultGlow;
  DESCRIBED_RECORD
};

// What a change of route must not undo.
struct CabSettings {
  List<CabItemCategory> switchedOn;
  struct Pantograph {
    int presses;
    bool isUp;
  };
  List<Pantograph> pantographs;  // front to back
  bool withoutPower = false;     // the player has lowered them all
};

class CabController : public Component {
 public:
  // Authored ---------------------------------------------------------------------------------------------------------
  Ref<Canvas> CabCanvas;
  Ref<CanvasGroup> cabControlCanvas;   // missions fade it
  Ref<CanvasGroup> _cabControllerBtn;  // the hub fades it in
  Ref<TweenScale> cabControls;         // the row of switches
  List<Ref<CabObject>> cabObjects;
  Ref<DoorControl> door;
  Ref<ReverserData> reverser;
  Ref<SceneObject> reverser_throttle_Level;
  Ref<SceneObject> throttlePercentage, mfd;  // the readout shows one of them: the throttle, or the fault lamps
  Ref<Label> throttleValue;
  List<TrainPartServiceDetails> trainPartServiceDetails;
  List<FaultIndicationSprite> _faultIndication;  // one for each of those parts
  std::array<Color, 2> colorIndication;          // faulty, sound

  // Found by Initialize ----------------------------------------------------------------------------------------------
  static inline Ref<AutoHide> autohide;
  List<Ref<Permit>> temp;  // the Feature permits
  Ref<CabComponentData> _cabComponentData;
  Ref<CabControl> throttleControl, brakeControl;  // the levers of the 3D cab; may be none

  // After every toggle, with whether the player tapped it.
  using CabButtonClickedDelegate = Event<Ref<CabObject>, bool>;
  CabButtonClickedDelegate cabButtonClickedDelegate;

  void Initialize();

  // Toggles a control. Buttons pass true and their index, code passes false and -1.
  void ComponentControlAccessPurchased(Ref<CabObject> obj, bool isClicked, int doortype);
  // The game does not use these three.
  void ComponentControlAccessDependent(Ref<CabObject> obj) { ComponentControlAccessPurchased(obj, false, -1); }
  void ComponentControlAccessUnlocked(Ref<CabObject> obj) { ComponentControlAccessPurchased(obj, false, -1); }
  void ComponentControlAccessDownloaded(Ref<CabObject>) {}

  // A change of route takes them from the old train and gives them to the new one.
  CabSettings settings() const;
  void restore(const CabSettings& settings);

  // What the panel shows ---------------------------------------------------------------------------------------------
  void IndicationParticular(CabItemCategory category, bool ison);
  void On_Off_Indication(Ref<CabObject> obj, bool ison, bool isclicked);  // a tap is confirmed by a notification
  static std::string ButtonMessage(bool isOn, CabItemCategory category);
  void FaultIndication();
  void ReverseButtonColorChanged(bool isstopped);
  void InitScalled(Vector3 scaling);
  void HornSelection(Ref<CabObject> doubleHorn);  // shown only if the engine has a double horn fitted
  void EmergencyButton();                         // the seasons have none
  bool isPanto() const;                           // the engine has a pantograph

  // The 3D cab -------------------------------------------------------------------------------------------------------
  void ThrottleControlFunc(float fraction);
  void BrakeControlFunc(float fraction);
  void SpeedoMeterSetUp();

  void PauseEventFired(bool isPause);
  void StationStopEventFired(bool isStopped);
  void RenderCamEventFired(bool isRenderCam);
  void PathFoundEvent();
  void SceneReLoad();

  static float Remap(float value, float from1, float to1, float from2, float to2);  // not clamped

  DESCRIBED(CabController)

 protected:
  void onStart() override;

 private:
  void setUp(const Ref<CabObject>& control);
  void toggleLamps(const Ref<CabObject>& control, bool isClicked);
  void toggleWipers(const Ref<CabObject>& control, bool isClicked);
  void stepPantographs(const Ref<CabObject>& control, bool isClicked);
  void pullEmergencyBrake(const Ref<CabObject>& control, bool isClicked);

  bool isCanvasOn = false;  // the switches were enabled at some pause
  bool hiddenByPause_ = false;
};
