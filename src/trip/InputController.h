// The hub of a trip: the one place through which its controllers find each other. It chooses the lever set and
// initialises the controllers in a fixed order once the player's train stands on the track.
//
// Each controller is a child of the template "Assets/InputController". A reference that the template leaves empty is
// filled with the first component of its type below the hub.
#pragma once

#include "network/RailVocabulary.h"

namespace platform {
class Camera;
class Material;
}  // namespace platform
class CabController;
class CabObject;
class CameraController;
class CameraEyeController;
class CameraToGallery;
class CheckFrameRate;
class CommonCanvasFunctions;
class CommunicationManager;
class CoupleDeCoupleController;
class DoorScript;
class DrivingController;
class DynamicCamera;
class EndController;
class EngineStartController;
class EnterCabinController;
class HelpController;
class Indication;
class InGameAudioController;
class inGameSceneLoadingCanvas;
class MessageSystem;
class ObjectivesCanvasController;
class PassengerCamera;
class PassengerCounter;
class PauseMenuManager;
class PeopleManager;
class RenderCamController;
class ScoreController;
class SmileyMenuController;
class StationAnnouncement;
class TextController;
class WeatherInitialiser;
enum class CabItemCategory : int;
enum class ExteriorState : int;

class InputController : public Component {
 public:
  static inline bool everythingInitialised = false;

  // Cab and HUD
  Ref<DrivingController> drivingControls;          // the active lever set
  Ref<DrivingController> drivingControlsNewLever;  // the template's other set
  Ref<CabController> cabController;
  Ref<EngineStartController> engineStartController;
  Ref<EnterCabinController> enterCabinController;
  Ref<DoorScript> doorScript;
  Ref<CoupleDeCoupleController> coupleDeCoupleController;
  Ref<TextController> textController;
  Ref<MessageSystem> messageSystem;
  Ref<PassengerCounter> passengerCounter;
  // Stories
  Ref<CommunicationManager> communicationManager;
  Ref<ObjectivesCanvasController> objectivesCanvasController;
  Ref<HelpController> helpController;
  // Cameras, sound and weather
  Ref<CameraController> cameraController;
  Ref<CameraEyeController> _cameraEyeController;
  Ref<DynamicCamera> dynamicCameraSystem;
  Ref<PassengerCamera> _passengerCameraSystem;
  Ref<RenderCamController> renderController;
  Ref<CameraToGallery> screenShot;
  Ref<InGameAudioController> inGameAudioController;
  Ref<WeatherInitialiser> weatherInitialiser;  // set by the bootstrap
  Ref<CheckFrameRate> checkframerate;          // on the first trip of an install only
  // Stations
  Ref<Indication> indication;
  Ref<PeopleManager> peopleManager;              // made by initialize
  Ref<StationAnnouncement> stationAnnouncement;  // made by initialize
  // Score, pause and end
  Ref<ScoreController> scoreController;
  Ref<PauseMenuManager> pauseMenuManager;
  Ref<EndController> endController;
  Ref<SmileyMenuController> smileyMenuController;
  Ref<CommonCanvasFunctions> commonCanvasContoller;
  Ref<inGameSceneLoadingCanvas> sceneLoadingCanvas;

  Ref<Canvas> cabControlCanvas, commonCanvas;
  Ref<CanvasGroup> inputController;
  std::array<Asset<Material>, 4> signal_mat;  // the first three by SignalState
  Asset<Material> _lightBeam;
  List<Asset<Material>> markerLight;  // unlit lower lamp, unlit other lamp, head lamp, tail lamp
  Asset<SoundClip> bridgeSound, tunnelSound;

  Ref<Camera> currentCamera;
  Ref<Listener> mainCameraListener;  // on the trip's main camera; set by initialize
  bool isCanvasOn = false;  // as last given to HUDisEnabled
  bool isNewLever = false;
  bool pantographStarting = false;

  // A stage of the player's leg, and the station that it concerns. AI trains wait for it.
  Event<PlayerTrainStatus, int> pathFoundEvent;

  // Setting up --------------------------------------------------------------------------------------------------------
  Sequence initialize();
  void ChooseLeverType();
  // Makes a lever set the active one. It takes over the old set's speed needle, and the old set is destroyed.
  void LeverMechanism(Ref<DrivingController> drivingController, Ref<DrivingController> oldDrivingController);
  bool EngineStatus() const;  // the level starts with the engine running

  // During the trip ---------------------------------------------------------------------------------------------------
  void MyUpdate();
  // Shows or hides the HUD for a story. While the engine is off it only hides the start button and the messages.
  void HUDisEnabled(bool isEnabled);
  void AllUiStatus(bool isEnabled);  // the pause button too
  void PathFoundEventCalled(PlayerTrainStatus trainStatus, int stationId) {
    pathFoundEvent.raise(trainStatus, stationId);
  }
  Ref<CabObject> FindCabObject(CabItemCategory cabobject) const;  // none when the cab has none
  void MarkerLightChange(Ref<CabObject> obj);
  void ExteriorStateChange(ExteriorState _exteriorState);
  void CameraChangingRuntime(Ref<Camera> _MainCamera) { currentCamera = _MainCamera; }
  // Records the arrival in the target stop and raises the message on punctuality.
  void TimerUpdateAfterReachedStation();
  // Saves the records that a trip changes.
  void SerializedData();

  DESCRIBED(InputController)

 protected:
  void onCreated() override;
};
