/*
 * Moves a motorbike by three inputs, steering, throttle and brake, and shows and sounds the
 * result. In touch mode each physics step of a ridden bike first copies them from the handlebar
 * and the buttons; otherwise they stay as code has set them. The step makes a speed and a rate of
 * turn for the rigid body out of them, and the drawn frame reads the same `speed_` and `held_` to
 * pose the model and to set lamps, dust and engine sounds. The camera follows its target in the
 * late frame, or takes one of the fixed places.
 */
#include "missions/bikes/BikeControl.h"

#include "events/cutscenes/Actor.h"
#include "platform/atmosphere/ParticleEmitter.h"
#include "platform/sound/SoundSource.h"
#include "platform/space/RigidBody.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(BikeHandlebar, Control, bar)
RECORD_DESCRIPTION(BikeLights, brakeLights)
RECORD_DESCRIPTION(BikeSetting, cameraSwitchView)
DESCRIPTION(BikeControl, Component, controlMode, isActiveToMove, standingBiker, sittingbiker, bikeLights, bikeSetting,
            bikeStart, bikeIdle, bikeRunning, handlebar, throttleButton, brakeButton, steering, throttle, brake, model,
            dust, lane, topSpeed, reverseSpeed, acceleration, braking, coasting, turnRate)
DESCRIPTION(BikeCamera, Component, target, cameraSwitchView, Switch, behind, above, ahead)

namespace {

constexpr float wheelRadius = 0.165f;
constexpr float handsSpeed = 5;                      // from one side to the middle takes a fifth of a second
constexpr float steepestLean = 24, widestFork = 26;  // degrees
constexpr float slip = 0.25f;  // metres a second that friction may take before the bike counts as held up

Vector3 level(Vector3 way) { return {way.x, 0, way.z}; }

// The share of the way to a target that is covered in a time, the same at any frame rate.
float easing(float perSecond, float seconds) { return 1 - std::exp(-perSecond * seconds); }

// From one direction to another, to the right, in degrees.
float turnBetween(Vector3 from, Vector3 to) {
  // The lengths of both directions cancel out, so neither has to be normalized. From z to x gives
  // atan2(1, 0), which is 90 to the right.
  return std::atan2(from.z * to.x - from.x * to.z, from.x * to.x + from.z * to.z) * toDegrees;
}

}  // namespace

// The handlebar -------------------------------------------------------------------------------------------------------

void BikeHandlebar::onPress(const Press& press) {
  Control::onPress(press);
  onDrag(press);
}

// A thumb on either arrow steers fully.
void BikeHandlebar::onDrag(const Press& press) {
  if (!isHeldBy(press)) return;
  constexpr float fullAt = 0.55f;
  const Rect field = object().find<Rectangle>()->worldRect();
  const float middle = field.x + field.width / 2, half = field.width / 2;
  // On a field 200 wide, steering is full at 55 from the middle; a thumb 22 to the right gives
  // 0.4.
  steering_ = std::clamp((press.position.x - middle) / (fullAt * half), -1.0f, 1.0f);
}

void BikeHandlebar::onFrame() {
  // Only the drawn bar lags behind the thumb; steering() gives the new value at once, and 0 after
  // letting go.
  const float angle = blendAngles(bar->angles().z, -24 * steering_, easing(14, frameTime()));
  bar->setAngles({0, 0, angle});
}

// Riding --------------------------------------------------------------------------------------------------------------

// Each bike has a model of its own colour.
void BikeControl::onStart() {
  const Ref<SceneObject> bike = model->child("bike");
  fork = bike->child("fork");
  wheelFront = fork->child("wheel_front");
  wheelBack = bike->child("wheel_back");
  bikeLights.brakeLights = {bike->child("lamp_brake")};
}

void BikeControl::takeTouches() {
  steering = handlebar->steering();
  throttle = throttleButton->isHeld();
  brake = brakeButton->isHeld();
}

void BikeControl::standStill() {
  // A parked bike has lost its body to LoadBikeEvent::park(), hence the check.
  if (const Ref<RigidBody> body = object().find<RigidBody>()) body->velocity = body->angularVelocity = {};
  speed_ = held_ = 0;
}

void BikeControl::startEngine() {
  bikeIdle->volume = effectsSlider();
  bikeRunning->volume = 0;  // it swells with the speed
  bikeIdle->play();
  bikeRunning->play();
}

// Degrees a second. On its lane a bike points aside by `widest` at most, and comes round again when nobody steers.
float BikeControl::turning() const {
  constexpr float widest = 38, comingRound = 2.8f, turnedBack = 100;
  // Full from a third of the top speed, about 1.27 m/s, and 0 at a stand, so a standing bike can't
  // be steered round. Negative in reverse, which swaps the side it turns to.
  const float rolling = std::clamp(3 * speed_ / topSpeed, -1.0f, 1.0f);
  const float steered = turnRate * held_ * rolling;
  const float aside = lane ? turnBetween(lane->forward(), object().forward()) : turnedBack;
  if (std::abs(aside) >= turnedBack) return steered;
  // Fades only the steering that leads further from the lane. At 19 degrees aside half of it is
  // left, 39 degrees a second; steering back keeps the full 78.
  const float left = steered * aside > 0 ? 1 - clamp01(std::abs(aside) / widest) : 1;
  // With the handlebar let go, 19 degrees aside at speed are taken back at 2.8 * 19 = 53 degrees a
  // second. The 0.4 lets a bike that is held up come round too while the throttle is pressed.
  return steered * left -
         comingRound * aside * (1 - std::abs(held_)) * std::max(std::abs(rolling), throttle ? 0.4f : 0);
}

// Degrees a second at which a barrier turns the bike that slides along it.
float BikeControl::deflection(Vector3 moved) const {
  constexpr float least = 3, furthest = 70, eagerness = 9;  // degrees; per second
  if (speed_ < 0.1f || length(moved) < 0.05f) return 0;
  const float aside = turnBetween(object().forward(), moved);
  // `moved` is the way the body really took. If that is 10 degrees to the right of where the bike
  // points, it turns right at 90 degrees a second. Smaller angles than 3 are ignored, and from 70
  // on the bike has met something too squarely to slide along it.
  return std::abs(aside) > least && std::abs(aside) < furthest ? eagerness * aside : 0;
}

void BikeControl::onPhysicsStep() {
  const Ref<RigidBody> body = object().find<RigidBody>();
  if (!isActiveToMove || !body) {
    // The vertical speed is kept, so that a bike nobody rides can still settle on the ground.
    if (body) body->velocity = {0, body->velocity.y, 0};
    speed_ = held_ = 0;
    return;
  }
  if (controlMode == ControlMode::touch) takeTouches();
  held_ = moveTowards(held_, steering, handsSpeed * physicsStep);

  const Vector3 heading = normalized(level(object().forward()));
  const Vector3 moved = level(body->velocity);
  const float rolled = std::copysign(length(moved), dot(moved, heading));
  // Ties the wanted speed to what the body managed since the last step. At 3 m/s against an
  // obstacle that lets only 1 through, it drops to 1.25. Without this the speed would go on
  // building up against a wall and be released at its end.
  speed_ = std::clamp(speed_, rolled - slip, rolled + slip);
  // The brake wins over the throttle. It takes the bike from 3.8 m/s to a stand in about half a
  // second and, if still held, then drives it backwards at the gentler acceleration.
  if (brake)
    speed_ = moveTowards(speed_, speed_ > 0 ? 0 : -reverseSpeed, (speed_ > 0 ? braking : acceleration) * physicsStep);
  else if (throttle)
    speed_ = moveTowards(speed_, topSpeed, (speed_ < 0 ? braking : acceleration) * physicsStep);
  else
    speed_ = moveTowards(speed_, 0, coasting * physicsStep);

  // Turns about the upright axis only; leaning and pitching are left to the model. The line below
  // drops any sideways speed but keeps the vertical one, which gravity and the ramp need.
  body->angularVelocity = {0, turning() + deflection(moved), 0};
  body->velocity = heading * speed_ + Vector3{0, body->velocity.y, 0};
}

// What is seen and heard ----------------------------------------------------------------------------------------------

void BikeControl::onFrame() {
  const Ref<RigidBody> body = object().find<RigidBody>();
  const float share = std::abs(speed_) / topSpeed;
  // Rising at 0.5 m/s while riding at 3 gives about -9.5 degrees. Below a tenth of the top speed
  // the angle would jump about with tiny movements, so the last pitch stays.
  const float climb = body && share > 0.1f ? -std::atan2(body->velocity.y, std::abs(speed_)) * toDegrees : pitch_;
  const float squat = isActiveToMove && brake && speed_ > 0.4f ? 3.0f : 0.0f;
  // Leans into the turn, fully from about 71% of the top speed on.
  lean_ = blend(lean_, -steepestLean * held_ * std::min(1.4f * share, 1.0f), easing(8, frameTime()));
  pitch_ = blend(pitch_, std::clamp(climb, -12.0f, 12.0f), easing(10, frameTime()));
  // Distance over radius gives the angle. The remainder keeps the number small on a long ride, and
  // the wheels look the same after a whole turn.
  rolled_ = std::fmod(rolled_ + speed_ * frameTime() / wheelRadius * toDegrees, 360.0f);

  model->setAngles({pitch_ + squat, 0, lean_});
  // The fork turns less the faster the bike goes: 26 degrees at a stand, 10.4 at top speed.
  fork->setAngles({0, widestFork * held_ * (1 - 0.6f * share), 0});
  for (const Ref<SceneObject>& wheel : {wheelFront, wheelBack}) wheel->setAngles({rolled_, 0, 0});
  for (const Ref<SceneObject>& lamp : bikeLights.brakeLights) lamp->setActive(isActiveToMove && brake);

  if (dust) dust->rate = share > 0.3f ? 26 * share : 0;
  // Lamps and dust are set before this, so they go out on a bike that has been stopped. The sounds
  // of a bike nobody rides are left alone, as StopAllBike() has ended them.
  if (!isActiveToMove) return;
  const bool pulls = throttle && !brake;
  bikeIdle->volume = effectsSlider() * (1 - 0.8f * share);
  bikeIdle->pitch = 1 + 0.5f * share;
  bikeRunning->volume = blend(bikeRunning->volume, effectsSlider() * (pulls ? 0.45f + 0.55f * share : 0.6f * share),
                              easing(9, frameTime()));
  bikeRunning->pitch = 0.75f + 0.6f * share;
}

// The camera ----------------------------------------------------------------------------------------------------------

void BikeCamera::onLateFrame() {
  if (Switch > 0 && Switch <= cameraSwitchView.count()) {
    const SceneObject& place = *cameraSwitchView[Switch - 1];
    object().setPosition(place.position());
    object().setRotation(place.rotation());
    // Forgetting the target makes the camera jump straight behind the bike afterwards, instead of
    // sweeping there from an old heading.
    followed_ = nullptr;
    return;
  }
  if (!target) return;
  const Vector3 at = target->position(), way = normalized(level(target->forward()));
  const bool isNew = followed_ != target;
  followed_ = target;
  // The heading follows more slowly than the height, so the bike is seen turning before the view
  // comes round. A new target takes both over at once.
  heading_ = isNew ? way : normalized(blend(heading_, way, easing(3.5f, frameTime())));
  height_ = isNew ? at.y : blend(height_, at.y, easing(6, frameTime()));
  const Vector3 eye = Vector3{at.x, height_ + above, at.z} - heading_ * behind;
  object().setPosition(eye);
  // With the values of the header the eye is 0.6 m above the point it looks at and 3.5 m behind
  // it, so it looks down by about 10 degrees.
  object().setRotation(lookRotation(Vector3{at.x, height_ + 0.45f, at.z} + heading_ * ahead - eye));
}
