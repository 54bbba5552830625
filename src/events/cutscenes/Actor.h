// A person of the stories, in a scene. A mission's script says what they do:
//
//   const Ref<Actor> kavitha = actor(*set, "Kavitha"), rajiv = enter("Rajiv", set->child("door"));
//   kavitha->hold("pen");
//   kavitha->act("write");
//   co_await rajiv->walkTo(set->child("beside Kavitha"));
//   rajiv->lookAt(kavitha->object());
//   rajiv->act("explain");
//
// The cast is in templates/missions/cast/, with the motions in motions.json there.
#pragma once

#include "platform/platform.h"

namespace platform {
class Animator;
}

class Actor : public Component {
 public:
  std::string motion, right, left;  // for a set in which they are busy from the start: what they do and hold

  // Starts a motion by its name. An unknown one is logged, and the person goes on with the last.
  void act(const std::string& motion);

  // In a straight line, at the pace of a walk or a run. The person ends facing as the place does, and idle.
  Sequence walkTo(Ref<SceneObject> place) { return goTo(place, "walk", 0.7f); }
  Sequence runTo(Ref<SceneObject> place) { return goTo(place, "run", 1.7f); }
  // To arm's length before the other; both then face each other, as "shake hands" and "hand over" need it.
  Sequence walkUpTo(Ref<Actor> other);
  // Seats or stands the person at a place, which they stay with if it moves: a seat, a cab, a deck.
  void takePlace(Ref<SceneObject> place);

  // Turns the head as far as a neck allows, and keeps it on the target, a person's face; null looks ahead again.
  void lookAt(Ref<SceneObject> target);
  void turnTo(Vector3 point);  // turns the whole person, in about half a second
  // Turns only as far as the viewer needs to see the face, as on a stage. The next lookAt() may turn the head away.
  void openTo(Vector3 viewer);

  // A thing from models/people/, "walkie_talkie" or "lunch_boxes", in the right or left hand.
  void hold(const std::string& thing);
  void holdLeft(const std::string& thing);
  void emptyHands();

  Vector3 topOfHead() const;
  static const List<Actor*>& shown() { return shown_; }  // everybody of the cast who is not hidden

  DESCRIBED(Actor)

 protected:
  void onEnabled() override { shown_.add(this); }
  void onStart() override;
  void onFrame() override;
  void onLateFrame() override;
  void onDisabled() override;

 private:
  // A joint that takes its share of a look; `posed` is its rotation in the motion.
  struct Joint {
    Ref<SceneObject> bone;
    Quaternion posed;
    float share = 0;
  };

  Sequence goTo(Ref<SceneObject> place, std::string gait, float pace);
  Sequence turning(Quaternion heading);
  float size() const;
  void take(const std::string& thing, const char* hand);
  void holdLevel() const;
  void restoreHead();

  static inline List<Actor*> shown_;
  Ref<SceneObject> watched_;
  std::optional<Vector3> viewer_;
  Vector2 look_;  // yaw and pitch in degrees, on their way to the target
  List<Joint> joints_;
  bool isLooking_ = false;
  int turns_ = 0;  // the latest one counts
  List<Ref<SceneObject>> things_;
  struct Full {
    Ref<SceneObject> thing;
    Quaternion upright;  // relative to the person
  };
  List<Full> full_;  // those of them that would spill
};

// A crowd: everybody below its object does the same.
class ActorGroup : public Component {
 public:
  void act(const std::string& motion);

  DESCRIBED(ActorGroup)
};

namespace stage {

// The person of that name in a set. Throws an Error that lists who is there.
Ref<Actor> actor(const SceneObject& set, std::string_view name);
// Brings somebody of the cast to a place.
Ref<Actor> enter(const std::string& name, Ref<SceneObject> place);

}  // namespace stage
