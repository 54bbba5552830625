#include "presentation/cameras/CameraMotion.h"

#include "network/laying/PlacedPieces.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/space/RigidBody.h"

DESCRIPTION(CamRotate, Component, xSpeed, ySpeed, yMinLimit, yMaxLimit, xMinLimit, xMaxLimit)
DESCRIPTION(MouseOrbit, Component, Target, Distance, xSpeed, ySpeed, yMinLimit, yMaxLimit, xMinLimit, xMaxLimit,
            miniGame)
DESCRIPTION(SmoothFollow, Component, target, distance, height, heightDamping, rotationDamping)
DESCRIPTION(SmoothLookAt, Component, target, damping, smooth)
DESCRIPTION(PinchZoom, Component, mainCamera, perspectiveZoomSpeed, pinchZoom)

namespace {

constexpr float groundClearance = 0.25f;  // more than the near plane reaches
constexpr float birdsEyeHeight = 30;
constexpr float narrowestView = 30, widestView = 60;
constexpr float pixelsPerWheelTurn = 12;

// Where a road crosses the line on a bridge, a camera beside the train rises and goes over it. One that is low enough
// goes below it.
Vector3 overRoadBridges(Vector3 position) {
  constexpr float lowest = 2.5f, over = 6.6f;  // above the rails
  constexpr float halfRoad = 4, rise = 16;     // along the line: at full height, and on the way there
  constexpr float halfBridge = 20;             // beyond, its ramps lie lower
  for (const Matrix& bridge : PlacedPieces::copiesOf("models/lineside/road_bridge.glb")) {
    const Vector3 offset = position - bridge.origin;
    const float along = std::abs(dot(offset, bridge.z));
    if (offset.y < lowest || offset.y > over || along > halfRoad + rise) continue;
    if (std::abs(dot(offset, bridge.x)) > halfBridge) continue;
    const float share = clamp01((halfRoad + rise - along) / rise);
    position.y += (over - offset.y) * share * share * (3 - 2 * share);
  }
  return position;
}

// Puts a camera at an offset from a target, looking at it. The direction comes from the offset: far from the origin,
// the difference of two world positions is too coarse and the picture would shake.
void viewFrom(SceneObject& camera, Vector3 target, Vector3 offset, ClearOfLand& land) {
  const Vector3 wanted = target + offset, position = overRoadBridges(land.place(target, wanted));
  offset.y += position.y - wanted.y;
  camera.setPosition(position);
  if (offset != Vector3{}) camera.setRotation(lookRotation(-offset));
}

void freezeRotation(const SceneObject& object) {
  if (Ref<RigidBody> body = object.find<RigidBody>()) body->frozenRotation = {true, true, true};
}

// A finger that wipes over a cut scene does not turn the view that comes after it.
bool isShown(const SceneObject& camera) {
  const Ref<Camera> lens = camera.find<Camera>();
  return !lens || lens->enabled();
}

float signedAngle(float degrees) { return degrees > 180 ? degrees - 360 : degrees; }

}  // namespace

Vector3 aboveGround(Vector3 position, const List<Ref<Terrain>>& ground) {
  for (const Ref<Terrain>& terrain : ground) {
    if (!terrain) continue;
    const Box bounds = terrain->worldBounds();
    if (!bounds.contains({position.x, bounds.min.y, position.z})) continue;
    position.y = std::max(position.y, terrain->worldHeightAt(position.x, position.z) + groundClearance);
  }
  return position;
}

float riseIntoSight(Vector3 target, Vector3 eye, const List<Ref<Terrain>>& ground) {
  constexpr int steps = 8, first = 3;  // nearer to the target lies its own track
  float rise = 0;
  for (int i = first; i < steps; ++i) {
    const float share = float(i) / steps;
    const Vector3 between = blend(target, eye, share);
    rise = std::max(rise, (aboveGround(between, ground).y - between.y) / share);
  }
  return rise;
}

void ClearOfLand::restart() {
  ground_ = Terrain::all();
  rise_ = {};
}

Vector3 ClearOfLand::place(Vector3 target, Vector3 position) {
  constexpr float nearest = 3;               // world units; closer cameras are on the train
  constexpr float upRate = 5, downRate = 1;  // share of the gap per second
  if (distance(target, position) < nearest) return aboveGround(position, ground_);
  const float wanted = riseIntoSight(target, position, ground_);
  const float rate = wanted > rise_.value_or(0) ? upRate : downRate;
  rise_ = rise_ ? blend(*rise_, wanted, clamp01(rate * frameTime())) : wanted;
  return aboveGround(position + Vector3{0, *rise_, 0}, ground_);
}

void ViewGestures::update() {
  std::erase_if(fingers_, [](int finger) {
    return std::ranges::none_of(
        touches(), [finger](const Touch& touch) { return touch.finger == finger && touch.phase != TouchPhase::began; });
  });
  for (const Touch& touch : touches())
    if (touch.phase == TouchPhase::began && !widgetAt(touch.position)) fingers_.add(touch.finger);
}

bool ViewGestures::has(int count) const { return touches().count() == count && fingers_.count() == count; }

float CamRotate::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::max(min, std::min(angle, max));
}

void CamRotate::onStart() {
  const Vector3 angles = anglesOf(centre.inverse() * object().localRotation());
  x = signedAngle(angles.y);
  y = signedAngle(angles.x);
}

void CamRotate::onFrame() {
  gestures_.update();
  if (!touchRestricted && !MouseOrbit::touchRestricted && gestures_.isDrag()) {
    touch = touches()[0];
    x += physicsStep * touch.movement.x * xSpeed * 0.5f;
    y -= physicsStep * touch.movement.y * ySpeed * 0.5f;
  }
  turn();
}

void CamRotate::turn() {
  x = ClampAngle(x, xMinLimit, xMaxLimit);
  y = ClampAngle(y, yMinLimit, yMaxLimit);
  object().setLocalRotation(centre * rotationOf({y, x, 0}));
}

void MouseOrbit::onCreated() {
  const Vector3 angles = anglesOf(object().rotation());
  x = angles.x + 45;
  y = angles.y + 30;
  freezeRotation(object());
}

void MouseOrbit::onEnabled() { land_.restart(); }

void MouseOrbit::cameraMove() {
  gestures_.update();
  if (!Target) return;
  if (!touchRestricted && gestures_.isDrag() && pointerPosition().x < static_cast<float>(screenWidth()) / 1.2f &&
      isShown(object())) {
    isTurned = true;
    touch = touches()[0];
    x += physicsStep * touch.movement.x * xSpeed * 0.25f;
    y -= physicsStep * touch.movement.y * ySpeed * 0.25f;
  }
  x = ClampAngle(x, xMinLimit, xMaxLimit);
  y = ClampAngle(y, yMinLimit, yMaxLimit);
  viewFrom(object(), Target->position(), rotationOf({y, x, 0}) * Vector3{0, 0, -Distance}, land_);
}

void SmoothFollow::onEnabled() { land_.restart(); }

void SmoothFollow::onDisabled() { sceneLighting().shadowFocus = 0; }

void SmoothFollow::settle() {
  if (target) step(1, 1);
}

void SmoothFollow::onCameraFrame() {
  // So close to its target, the least lag on a slope would turn a camera to the sky or to the sleepers.
  constexpr float onTheTrain = 1;
  if (target) step(rotationDamping * frameTime(), distance <= onTheTrain ? 1 : heightDamping * frameTime());
}

void SmoothFollow::step(float rotationShare, float heightShare) {
  const Vector3 aim = target->position();
  const float wantedRotationAngle = anglesOf(target->rotation()).y, wantedHeight = aim.y + height;
  const float currentRotationAngle = blendAngles(anglesOf(object().rotation()).y, wantedRotationAngle, rotationShare);
  const float currentHeight = blend(object().position().y, wantedHeight, heightShare);
  const Quaternion currentRotation = rotationOf({0, currentRotationAngle, 0});
  viewFrom(object(), aim, currentRotation * Vector3{0, currentHeight - aim.y, -distance}, land_);
  // From high above, the ground is farther away than shadows usually reach.
  if (height >= birdsEyeHeight) sceneLighting().shadowFocus = platform::distance(object().position(), aim);
}

void SmoothLookAt::onStart() { freezeRotation(object()); }

void SmoothLookAt::onCameraFrame() {
  if (!target) return;
  const Quaternion wanted = lookRotation(target->position() - object().position());
  object().setRotation(smooth ? blend(object().rotation(), wanted, frameTime() * damping) : wanted);
}

void PinchZoom::pinchZoom() {
  if (touches().count() < 2) return;
  const Touch &first = touches()[0], &second = touches()[1];
  const float before = distance(first.position - first.movement, second.position - second.movement);
  zoom(distance(first.position, second.position) - before);
}

void PinchZoom::onFrame() {
  gestures_.update();
  if (mainCamera->fieldOfView > widestView) return;  // a wide-angle view would snap into the range, with no way back
  if (gestures_.has(2)) pinchZoom();
  if (wheel() != 0 && !widgetAt(pointerPosition())) zoom(wheel() * pixelsPerWheelTurn);
}

void PinchZoom::zoom(float pixelsSpread) {
  mainCamera->fieldOfView =
      std::clamp(mainCamera->fieldOfView - pixelsSpread * perspectiveZoomSpeed, narrowestView, widestView);
}
