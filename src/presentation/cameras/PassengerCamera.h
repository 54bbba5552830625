// The door view: the train as a passenger sees it who stands in one of its doorways. Sits on its button in the camera
// panel.
#pragma once

#include "platform/interface/Toggle.h"
#include "presentation/cameras/CameraVocabulary.h"

class DoorType;
namespace platform {
class MeshRenderer;
}

struct CoachModelDetails {
  Ref<SceneObject> transForm;  // the vehicle
  List<Ref<DoorType>> _doortype;
};

class PassengerCamera : public Component {
 public:
  Ref<Button> button;  // shown while the train has doors

  List<CoachModelDetails> _coachModelDetails;  // the vehicles with doors
  Ref<SceneObject> cameraTransform;
  SequenceHandle passengerRoutine;  // the running view
  int _modelTempIndex = 0, _doorModelIndex = 0;
  Ref<SceneObject> selectionDoor;  // the leaf that is hidden for the view
  Ref<MeshRenderer> _meshRender;

  // At the start of the trip, and whenever coaches are added or removed.
  void Initialized();
  bool IsPassengerCameraAvailable() const { return !_coachModelDetails.empty(); }
  // The button: enters the view, or leaves it for the dropdown's first view.
  void Toggle();
  void CallingPassengerCamera();  // unless the view runs
  // Shows the view from a random door until the player picks one from the dropdown, or another takes the camera.
  Sequence PassengerCameraDisplaying();

  DESCRIBED(PassengerCamera)

 private:
  void placeAt(const DoorType& door, const Ref<SceneObject>& vehicle);
};

// Marks an object as the target of a kind of view. The game does not use it.
class TargetClass : public Component {
 public:
  CameraCategory category{};
  CameraPermitType angle{};
  Ref<SceneObject> position;  // its own object

  DESCRIBED(TargetClass)

 protected:
  void onStart() override { position = object(); }
};
