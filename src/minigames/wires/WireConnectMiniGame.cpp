#include "minigames/wires/WireConnectMiniGame.h"

#include "platform/drawing/Camera.h"
#include "platform/drawing/LineRenderer.h"
#include "platform/sound/SoundSource.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(ConnectedWireMiniGame, Component, wireColor, connectedCouple, cable, root)
DESCRIPTION(WireDestinationMiniGame, Component, color)
DESCRIPTION(WireConnectMiniGame, Component, sprintJoint, connectedWires, wireDestinations, numberOfLives, joined,
            refused)

// Cable ends ----------------------------------------------------------------------------------------------------------

void ConnectedWireMiniGame::SetCamera(Ref<Camera> cam) {
  currentCamera = cam;
  startPos = object().localPosition();
}

void ConnectedWireMiniGame::onPress(const Press& press) {
  if (!currentCamera || isPlaced || isHeld()) return;
  finger_ = press.finger;
  isLetGo_ = false;
  screenPoint = currentCamera->worldToScreen(object().position());
  offset = object().position() - currentCamera->screenToWorld({press.position.x, press.position.y, screenPoint.z});
}

// Sockets take what is held. An end that is let go counts as held until physics has seen it at its last place, or
// one that a quick hand pushes home would lie in its socket and not be joined.
void ConnectedWireMiniGame::onFrame() {
  if (!currentCamera || (isLetGo_ && hasMetSockets_)) finger_ = nobody;
  if (!isHeld() || isLetGo_) return;
  const auto touch = std::ranges::find(touches(), finger_, &Touch::finger);
  isLetGo_ = touch == touches().end() || touch->phase == TouchPhase::ended;
  if (touch == touches().end()) return;
  hasMetSockets_ = false;
  object().setPosition(currentCamera->screenToWorld({touch->position.x, touch->position.y, screenPoint.z}) + offset);
}

// The cable hangs in an arc; a taut one would hide the sockets behind it.
void ConnectedWireMiniGame::onLateFrame() {
  constexpr int pieces = 10;
  constexpr float sag = 0.35f;  // as a share of its length
  if (!cable || !root) return;
  const Vector3 from = root->position(), to = object().position();
  cable->points.clear();
  for (int i = 0; i <= pieces; ++i) {
    const float share = float(i) / pieces;
    const Vector3 drop{0, -4 * share * (1 - share) * sag * distance(from, to), 0};
    cable->points.add(blend(from, to, share) + drop);
  }
}

void ConnectedWireMiniGame::ResetPosition() {
  finger_ = nobody;  // or it would be under the finger again in the next frame, and cost another life
  isPlaced = false;
  object().setLocalPosition(startPos);
}

void ConnectedWireMiniGame::place(Vector3 socket) {
  finger_ = nobody;
  isPlaced = true;
  object().setPosition(socket);
  if (const Ref<RigidBody> body = object().find<RigidBody>()) body->freeze();
}

// Sockets -------------------------------------------------------------------------------------------------------------

void WireDestinationMiniGame::onEnter(Ref<Collider> other) {
  const Ref<ConnectedWireMiniGame> end = other ? other->object().find<ConnectedWireMiniGame>() : nullptr;
  // An end that nobody holds is on its way back, or was pushed home before this socket's turn.
  constexpr float reach = 0.15f;  // the farthest at which the two touch
  const bool liesHere =
      end && end->wireColor == color && distance(end->object().position(), object().position()) < reach;
  if (end && !end->isHeld() && !liesHere) return;
  const bool isRight = end && end->wireColor == color;
  if (isTaken() && isRight) return end->ResetPosition();  // no mistake, but there is no room
  if (!isTaken()) connecterWire = end;
  if (!end) return;
  if (isRight)
    end->place(object().position());
  else
    end->ResetPosition();
  wireConnectedStatus.raise(isRight);
  wireCableStatus.raise(end, isRight);
}

// The game ------------------------------------------------------------------------------------------------------------

void WireConnectMiniGame::onStart() {
  for (const Ref<SoundSource>& sound : {joined, refused})
    if (sound) sound->volume *= effectsSlider();
  if (gameStats == WireConnectMiniGameStats::Stats_NotRunning) setSlack(0, 0);
}

void WireConnectMiniGame::setSlack(float least, float most) {
  for (const Ref<SceneObject>& carrier : sprintJoint) {
    const Ref<SpringJoint> joint = carrier->find<SpringJoint>();
    joint->minDistance = least;
    joint->maxDistance = most;
  }
}

void WireConnectMiniGame::Init(Ref<Camera> cutSceneCamera) {
  gameStats = WireConnectMiniGameStats::Stats_Running;
  for (const Ref<WireDestinationMiniGame>& socket : wireDestinations)
    socket->wireConnectedStatus.add(this, &WireConnectMiniGame::WireConnectResponce);
  for (const Ref<ConnectedWireMiniGame>& end : connectedWires) end->SetCamera(cutSceneCamera);
  setSlack(0.1f, 2);
}

Ref<WireDestinationMiniGame> WireConnectMiniGame::freeSocketFor(const ConnectedWireMiniGame& end) const {
  for (const Ref<WireDestinationMiniGame>& socket : wireDestinations)
    if (socket->color == end.wireColor && !socket->isTaken() && socket->object().find<Collider>()->enabled())
      return socket;
  return nullptr;
}

// Who touches nothing for a while sees what to do: a loose cable sets out for its socket, and swings back.
void WireConnectMiniGame::onFrame() {
  constexpr float patience = 3, swingSeconds = 1.6f, way = 0.5f;  // not as far as the socket
  const bool isBusy = std::ranges::any_of(connectedWires, &ConnectedWireMiniGame::isHeld);
  untouched_ = isBusy || gameStats != WireConnectMiniGameStats::Stats_Running ? 0 : untouched_ + frameTime();
  const float swung = std::fmod(untouched_, patience + swingSeconds) - patience;
  if (swung < 0) {
    const Ref<ConnectedWireMiniGame> shown = std::exchange(showing_, nullptr);
    if (shown && !shown->isHeld() && !shown->isPlaced) shown->ResetPosition();
    return;
  }
  for (const Ref<ConnectedWireMiniGame>& end : connectedWires) {
    const Ref<WireDestinationMiniGame> socket = end->isPlaced ? nullptr : freeSocketFor(*end);
    if (!socket) continue;
    showing_ = end;
    const float share = way * std::sin(pi * swung / swingSeconds);
    end->object().setLocalPosition(blend(end->startPos, socket->object().localPosition(), share));
    return;
  }
}

void WireConnectMiniGame::WireConnectResponce(bool status) {
  if (const Ref<SoundSource>& sound = status ? joined : refused) sound->play();
  (status ? numberOfConnectedWires : numberOfLives) += status ? 1 : -1;
  if (numberOfLives <= 0)
    gameStats = WireConnectMiniGameStats::Stats_GameEnd;
  else if (numberOfConnectedWires == wireDestinations.count())
    gameStats = WireConnectMiniGameStats::Stats_GameFinished;
}
