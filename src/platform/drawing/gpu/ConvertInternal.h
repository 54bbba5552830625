// Converts between the game's left-handed axes and OGRE's, whose z points backwards.
#pragma once

#include <Ogre.h>

#include "platform/basics/Maths.h"

namespace platform::drawing {

inline Ogre::Vector3 toOgre(Vector3 v) { return {v.x, v.y, -v.z}; }
inline Ogre::Vector4 toOgre(Vector3 v, float w) { return {v.x, v.y, -v.z, w}; }
// Mirroring z reverses turns about x and y but not about z; OGRE takes w first.
inline Ogre::Quaternion toOgre(Quaternion q) { return {q.w, -q.x, -q.y, q.z}; }
inline Ogre::ColourValue toOgre(Color c) { return Ogre::ColourValue(c.r, c.g, c.b, c.a); }

// Entries with exactly one z among row and column change sign, so m.z.z keeps its own.
inline Ogre::Affine3 toOgre(const Matrix& m) {
  return {m.x.x,  m.y.x,  -m.z.x, m.origin.x,  //
          m.x.y,  m.y.y,  -m.z.y, m.origin.y,  //
          -m.x.z, -m.y.z, m.z.z,  -m.origin.z};
}

// Negation swaps the z ends: 2 to 5 becomes -5 to -2.
inline Ogre::AxisAlignedBox toOgre(const Box& box) {
  if (box.empty()) return {};
  return {box.min.x, box.min.y, -box.max.z, box.max.x, box.max.y, -box.min.z};
}

}  // namespace platform::drawing
