// Someone who finds the way on walk surfaces, around others and through links.
#pragma once

#include "platform/space/WalkSurface.h"

namespace platform {

// How far a way leads: to the point, to the nearest place that can be reached, or nowhere.
ENUM(WalkPath, none, partial, complete)

// While it is on, it moves its object and turns it to where it goes. It starts from wherever the object is, and from
// there again when others move the object. Off, hidden, or away from all surfaces, everything can be asked and told.
class Walker : public Component {
 public:
  // May change at any time.
  float speed = 1;
  float radius = 0.25f;
  float stoppingDistance = 0;

  // The path counts as pending at once and is known within a few frames. One given while it is off counts from when it
  // is switched on; switching off forgets it.
  void setDestination(Vector3 point);
  // Forgets its destination.
  void standStill();
  // Puts the object there at once.
  void warp(Vector3 point);
  WalkPath pathTo(Vector3 point) const;

  bool pathPending() const { return state_ == State::pending; }
  // Until it arrives. Then this is false, and the velocity exactly 0.
  bool hasPath() const { return state_ == State::walking; }
  // Along the path; 0 once it has arrived, infinite while the path is pending.
  float remainingDistance() const;
  Vector3 velocity() const { return velocity_; }  // as seen from its surface
  bool onSurface() const { return surface_ && !crossing_; }
  bool onLink() const { return crossing_; }

  DESCRIBED(Walker)

 protected:
  friend class Walking;

  void onEnabled() override;
  void onDisabled() override;

 private:
  enum class State { standing, pending, walking };

  State state_ = State::standing;
  bool asked_ = false;  // the way is being searched
  Vector3 destination_, velocity_;
  float remaining_ = 0;
  float nearest_ = 0, hindered_ = 0;  // how near it came, and for how long it has come no nearer

  Ref<WalkSurface> surface_;
  int agent_ = -1;       // in its surface's crowd
  int groundsSeen_ = 0;  // when it last looked for ground
  Vector3 lastPlace_;    // of the object, as it was left

  bool toLink_ = false;  // it has to cross a link first:
  Ref<WalkLink> link_;
  bool back_ = false;  // from the link's second point to its first
  Vector3 linkEnd_;    // where it was when the walker set out for it
  bool crossing_ = false;
};

}  // namespace platform
