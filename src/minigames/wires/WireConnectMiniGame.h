// A puzzle in two of the stories: cable ends are dragged with a finger, each onto the socket of its colour. A wrong one
// flies back and costs a life. WireConnectMiniGame counts; the missions read its state.
#pragma once

#include "platform/interface/Pointer.h"
#include "platform/platform.h"
#include "platform/space/RigidBody.h"

namespace platform {
class LineRenderer;
class SoundSource;
}  // namespace platform

ENUM(WireColor, Yellow, Red, Green)
ENUM(WireConnectMiniGameStats, Stats_NotRunning, Stats_Running, Stats_GameEnd, Stats_GameFinished)
ENUM(ConnectedCouple, brake, power_line, water)  // the line between two trains that a cable belongs to

// A cable's loose end. It needs a collider and a rigid body.
class ConnectedWireMiniGame : public Component, public PressHandler {
 public:
  WireColor wireColor = WireColor::Yellow;
  ConnectedCouple connectedCouple = ConnectedCouple::brake;
  Ref<LineRenderer> cable;  // drawn from `root` to the end; it sags
  Ref<SceneObject> root;

  Ref<Camera> currentCamera;  // in whose picture it is dragged
  bool isPlaced = false;      // sits in its socket, for good
  Vector3 startPos;           // on the board, which may be on a moving train
  Vector3 screenPoint;        // where it was grabbed; z is the distance from the camera, which stays
  Vector3 offset;             // from the place under the finger

  void SetCamera(Ref<Camera> cam);
  void ResetPosition();  // back to its start, and out of the player's fingers
  void place(Vector3 socket);
  bool isHeld() const { return finger_ != nobody; }

  void onPress(const Press& press) override;

  DESCRIBED(ConnectedWireMiniGame)

 protected:
  void onPhysicsStep() override { hasMetSockets_ = true; }
  void onFrame() override;
  void onLateFrame() override;

 private:
  static constexpr int nobody = -1;
  int finger_ = nobody;
  bool isLetGo_ = false;        // the finger has left
  bool hasMetSockets_ = false;  // at the place where it lies now
};

// A socket, which takes one end. It needs a trigger.
class WireDestinationMiniGame : public Component, public ContactListener {
 public:
  WireColor color = WireColor::Yellow;
  Ref<ConnectedWireMiniGame> connecterWire;  // the end that came in last; a placed one stays
  bool isTaken() const { return connecterWire && connecterWire->isPlaced; }

  Event<bool> wireConnectedStatus;                                        // whether the colour was right
  static inline Event<Ref<ConnectedWireMiniGame>, bool> wireCableStatus;  // the same for all sockets, and after theirs

  void onEnter(Ref<Collider> other) override;

  DESCRIBED(WireDestinationMiniGame)
};

class WireConnectMiniGame : public Component {
 public:
  List<Ref<SceneObject>> sprintJoint;  // carry the cables' springs
  List<Ref<ConnectedWireMiniGame>> connectedWires;
  List<Ref<WireDestinationMiniGame>> wireDestinations;
  int numberOfConnectedWires = 0;
  int numberOfLives = 3;
  WireConnectMiniGameStats gameStats = WireConnectMiniGameStats::Stats_NotRunning;
  Ref<SoundSource> joined, refused;  // a cable; either may be missing

  void Init(Ref<Camera> cutSceneCamera);  // starts a game
  void WireConnectResponce(bool status);

  DESCRIBED(WireConnectMiniGame)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  void setSlack(float least, float most);
  Ref<WireDestinationMiniGame> freeSocketFor(const ConnectedWireMiniGame& end) const;

  float untouched_ = 0;                 // seconds
  Ref<ConnectedWireMiniGame> showing_;  // the cable that shows where it belongs
};
