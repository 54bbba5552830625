// Where people can walk: surfaces, and links from one to another.
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class WalkGround;

ENUM(WalkShapes, colliders, meshes)

// The ground that the things on and below its object offer: level enough, wide enough and with room above. It moves
// with its object, so a coach can carry one.
class WalkSurface : public Component {
 public:
  WalkShapes from = WalkShapes::colliders;
  bool buildAtStart = false;

  // Takes in what is shown at this moment (a hidden surface: when it is next shown). The ground is there some frames
  // later; an older one stays until then.
  void build();
  bool built() const { return ground_ != nullptr; }
  bool building() const { return nextGround_ || buildWhenShown_; }

  DESCRIBED(WalkSurface)

 protected:
  friend class Walking;

  void onEnabled() override;
  void onDisabled() override;

 private:
  void takeInGround();
  List<Vector3> triangles() const;
  // Between the world and its ground, which knows no scale.
  Vector3 toWorld(Vector3 point) const { return keepUp(), origin_ + rotation_ * point; }
  Vector3 toGround(Vector3 point) const { return keepUp(), rotation_.inverse() * (point - origin_); }
  void keepUp() const;

  mutable std::uint32_t placeVersion_ = 0;
  mutable Vector3 origin_;
  mutable Quaternion rotation_;
  std::shared_ptr<WalkGround> ground_, nextGround_;
  bool buildWhenShown_ = false;
  int people_ = 0;       // on it
  bool moving_ = false;  // any of them
};

// Lets people cross between two points, each on a surface: a door's two sides. It follows the points wherever they
// move.
class WalkLink : public Component {
 public:
  Ref<SceneObject> from, to;
  bool activated = true;  // beside the component's own switch
  bool bothWays = true;

  DESCRIBED(WalkLink)

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace platform
