// Scripts drive with the real levers: the cab, the sounds and the heat of the engine follow them.
#include "events/Staging.h"
#include "platform/motion/Tween.h"
#include "trip/cab/DrivingController.h"
#include "trip/driver/EnginePowerCalculation.h"
#include "trip/driver/PlayerTrainManager.h"

namespace stage {

namespace {

constexpr float gentleStart = 7;  // km/h a second
constexpr float arrived = 0.1f;   // metres
constexpr float crawl = 1;        // km/h, so that a train comes to its place

// While it exists, the script works throttle and brake apart from each other, whatever the player has chosen.
class ScriptedLevers {
 public:
  ScriptedLevers() {
    PlayerTrainManager::accelsimple = 0;
    withholdLevers();
  }
  ~ScriptedLevers() { PlayerTrainManager::accelsimple = PlayerTrainManager::tempAccSimple; }

  // The player may have set the reverser back. Returns false while a train that runs backwards is still braking.
  bool goesForwards() const {
    if (!levers().isReverseImage) return true;
    set(0, 1);
    levers().FwdRevBtnFunc(true, 0, false);  // sets it forward once the train stands
    return !levers().isReverseImage;
  }

  void approach(float kmh) const { accelerate(std::clamp(kmh - speed(), -gentleStop, gentleStart)); }

  // Sets the levers to what this change of speed needs, in km/h a second. Most engines take half a minute to reach 50;
  // nobody watches that, so what they lack is added.
  void accelerate(float wanted) const {
    const EnginePowerCalculation& engine = *driver().powerCalculator;
    const float now = speed(), step = frameTime();
    if (step == 0) return;
    const float drag = (now - engine.decelaration(now)) / step;
    const float traction = (engine.calculateSpeed(now, 1) - now) / step;
    const float force = wanted + drag;
    set(force / traction, -force / (engine.BrakingFactor() * engine.weight_factor));
    PlayerTrainManager::speed += std::max(force - traction, 0.0f) * step;
  }

  void set(float throttle, float brake) const {
    DrivingController& both = levers();
    both.accCounter = both.oldAccCounter = 100 * clamp01(throttle);
    both.brakeCounter = both.oldBrakeCounter = 100 * clamp01(brake);
    both.followThrottleAid();
  }
};

// The speed from which a stop takes that many metres.
float speedToStopIn(float metres, float braking) {
  return std::sqrt(2 * braking * std::max(metres, 0.0f) / PlayerTrainManager::unitsPerKmh);
}

}  // namespace

Sequence driveAt(float kmh) {
  for (const ScriptedLevers script; !tripHasEnded(); co_await nextFrame)
    if (script.goesForwards()) script.approach(kmh);
}

Sequence driveTo(Milestone place, float kmh, float braking) {
  const ScriptedLevers script;
  for (; place.ahead() > arrived; co_await nextFrame) {
    if (!script.goesForwards()) continue;
    const float allowed = std::max(speedToStopIn(place.ahead(), braking), crawl);
    if (speed() < allowed)
      script.approach(std::min(kmh, allowed));
    else
      script.accelerate(-braking - (speed() - allowed));
  }
  for (; speed() > 0; co_await nextFrame) script.set(0, 1);
  script.set(0, 0);
}

void withholdLevers() { scaleTo(levers().container, 0, 0.1f); }

void offerLevers() {
  levers().container->setActive(true);
  levers().EnableContained();
  levers().ThrottelMessage();  // a script moves the levers without it
}

}  // namespace stage
