// A navigation agent: finds paths on navigation surfaces and through links, and avoids other agents.
#pragma once

#include "platform/space/NavSurface.h"

namespace platform {

// Whether a path reaches the destination (complete), only the nearest reachable point (partial), or doesn't exist.
ENUM(NavPathStatus, none, partial, complete)

// While active it moves and turns its object. If other code moves the object, it continues from there. All calls are
// also safe while it is inactive or off every surface.
class NavAgent : public Component {
 public:
  // May change at any time.
  float speed = 1;
  float radius = 0.25f;
  float stoppingDistance = 0;

  // The path is pending until it has been found, within a few frames. A destination set while inactive is used on
  // activation; deactivating clears it.
  void setDestination(Vector3 point);
  // Clears the destination.
  void standStill();
  // Teleports the object.
  void warp(Vector3 point);
  NavPathStatus pathTo(Vector3 point) const;

  bool pathPending() const { return state_ == State::pending; }
  // False once it has arrived; the velocity is then exactly 0.
  bool hasPath() const { return state_ == State::walking; }
  // Along the path; 0 once it has arrived, infinite while the path is pending.
  float remainingDistance() const;
  Vector3 velocity() const { return velocity_; }  // relative to its surface
  bool onSurface() const { return surface_ && !crossing_; }
  bool onLink() const { return crossing_; }

  DESCRIBED(NavAgent)

 protected:
  friend class Navigation;

  void onEnabled() override;
  void onDisabled() override;

 private:
  enum class State { standing, pending, walking };

  State state_ = State::standing;
  bool asked_ = false;  // the path request is under way
  Vector3 destination_, velocity_;
  float remaining_ = 0;
  float nearest_ = 0, hindered_ = 0;  // the least remaining distance so far, and seconds without progress

  Ref<NavSurface> surface_;
  int agent_ = -1;        // index in the surface's crowd
  int versionSeen_ = 0;   // the navigation version when it last searched for a surface
  Vector3 lastPosition_;  // detects moves by other code

  bool toLink_ = false;  // heading for link_
  Ref<NavLink> link_;
  bool back_ = false;  // crosses the link from `to` to `from`
  Vector3 linkEnd_;    // the link's position when the path was requested
  bool crossing_ = false;
};

}  // namespace platform
