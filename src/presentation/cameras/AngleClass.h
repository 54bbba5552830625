// A view point: a place on a train, a platform or beside the line where the trip's main camera can be put.
#pragma once

#include "presentation/cameras/CameraVocabulary.h"

class CameraEyeController;
class CamRotate;
class MouseOrbit;
class SmoothFollow;
class SmoothLookAt;
enum class ExteriorState : int;

// Access to the main camera and its four motion behaviours.
class CameraClass : public Component {
 public:
  Ref<Camera> mainCamera;
  Ref<SmoothFollow> smoothFollow;
  Ref<SmoothLookAt> smoothLookAt;
  Ref<CamRotate> camRotate;
  Ref<MouseOrbit> mouseOrbit;

  void Initialize();
  // Initialize, then switches all four behaviours and the shake off.
  void onOpen();

  DESCRIBED(CameraClass)
};

class AngleClass : public CameraClass {
 public:
  // CameraPermitType of the view last applied; -1 if there is none, or the train has been turned round since.
  static inline int angleTemp = -1;

  CameraCategory category = CameraCategory::Driver;
  CameraPermitType angle = CameraPermitType::Driver;  // selects the camera's behaviour and limits
  std::string angleName;
  int Angle_id = 0;        // the camera permit that offers the view
  ExteriorState _State{};  // whether this view shows the exterior models (ON) or the interiors
  Color eyeColor;
  Ref<CameraEyeController> tempcameraEyeController;

  // Moves the camera here. If the player would see that, the picture is black meanwhile. The dropdown's caption then
  // shows that permit; -1 keeps it.
  void ChangeAngle(int permitid);
  Sequence CameraChanged(int permitid);
  // Fixes the camera to this point at once, without a fade or a behaviour.
  void attachCamera();

  static bool IsInterior(CameraPermitType kind);
  // Shows the train's outside or its saloons, and the driver's desk only from the cab.
  void showModels() const;
  // Puts the cab doors on the layer for this view, and shows a season's decorations only from outside.
  void InteriorDetails();
  // Places the Platform view: beside a coach when the doors can be worked, else beside an engine.
  void PlaceCameraAngle();

  DESCRIBED(AngleClass)

 private:
  bool changesPicture();
  float fieldOfView() const;  // degrees
  void resetCamera();
  void showCab();
  void showArrows() const;
  void setUpCamera();
  void mount();
  void lookAround(float lowestPitch, float highestPitch, float lowestYaw, float highestYaw);
  void follow(float distance, float height);
  void orbit();
  float trailingOff() const;  // the orbit's yaw from which the train runs away to the left, behind its engine
  void watchTrain();
};

// A platform's own views; sits on the platform's track item or on its parent.
class StationAngles : public Component {
 public:
  List<Ref<AngleClass>> Angle;

  DESCRIBED(StationAngles)
};
