// The hub of a running trip.
#pragma once

#include "events/CommunicationManager.h"
#include "platform/drawing/Material.h"
#include "platform/sound/Speaker.h"

class CameraController;
class CommonCanvasFunctions;
class DrivingController;
class EndController;
class EngineStartController;
class inGameSceneLoadingCanvas;
class ObjectivesCanvasController;
class TextController;

// stand-in: the cab's controls and displays come with the trip
class InputController : public Component {
 public:
  std::array<Asset<Material>, 4> signal_mat;  // the first three by SignalState
  Ref<CommunicationManager> communicationManager;
  Ref<TextController> textController;
  Ref<EndController> endController;
  Ref<ObjectivesCanvasController> objectivesCanvasController;
  Ref<EngineStartController> engineStartController;
  Ref<DrivingController> drivingControls;
  Ref<CameraController> cameraController;
  Ref<CommonCanvasFunctions> commonCanvasContoller;
  Ref<inGameSceneLoadingCanvas> sceneLoadingCanvas;
  Ref<Listener> mainCameraListener;
  bool hudShown = true;

  void HUDisEnabled(bool shown) { hudShown = shown; }

  DESCRIBED(InputController)
};
