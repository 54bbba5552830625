// The words and figures that all parts of the shunting game share. Distances are world units, times seconds.
#pragma once

#include "platform/platform.h"

namespace shunting {

class CoupleCollider;

ENUM(GameState, Loading, Tutorial, Playing, TrainAssembled, Win, TimeExceeded, CompartmentsMismatch)

// A direction along a spline. As a unit's blocked direction, None means that it is free.
ENUM(DirectionEnum, Forward, Backward, None)

inline constexpr float TIME_LIMIT = 240;
inline constexpr float CUSTOM_CONNECTION_CHECK_DISTANCE = 12.6f;  // a nearer vehicle locks a switch
inline constexpr float HIGHLIGHT_ARROW_LENGTH = 1;
inline constexpr int HIGHLIGHT_ARROWS_PER_CONNECTION = 20;
inline constexpr char IS_SHUNTING_TUTORIAL[] = "IS_SHUNTING_TUTORIAL";  // a preference: the lesson has been offered

// A unit: an engine or a coach, which can be coupled at both ends.
class IRailYardShuntingID {
 public:
  virtual ~IRailYardShuntingID() = default;

  Ref<IRailYardShuntingID> ForwardConnection, BackwardConnection;  // the units coupled to it; null at a free end

  // Moves the unit so that its nearer end stands on another unit's end.
  virtual void AdjustFromCoupleCollider(Ref<CoupleCollider> coupleCollider) = 0;
  virtual Ref<CoupleCollider> GetNearestCoupleCollider(Ref<CoupleCollider> coupleCollider) const = 0;
  // From now on the unit's end `newStudent` follows another unit's end `master`. Engines are never led.
  virtual void UpdateStudentCoupleCollider(Ref<CoupleCollider> master, Ref<CoupleCollider> newStudent) = 0;
};

}  // namespace shunting
