// A smooth function of one number through authored keys. In assets: { "keys": [[0, 1], [0.5, 0.8], [1, 0]] }.
#pragma once

#include "platform/scene/Description.h"

namespace platform {

struct KeyedCurve {
  List<Vector2> keys;  // x ascending

  // Monotone cubic interpolation: it never overshoots the two keys on either side. Outside the keys it holds the
  // nearest one's value; without keys it is 0.
  float evaluate(float x) const;

  DESCRIBED_RECORD
};

}  // namespace platform
