#include "events/cutscenes/Actor.h"

#include <map>

#include "career/GameDataForCareerWeekDays.h"
#include "events/cutscenes/CutsceneController.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Featured.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Renderer.h"
#include "platform/motion/Animator.h"
#include "stage/Stage.h"

DESCRIPTION(Actor, Component, motion, right, left, act, takePlace, lookAt, turnTo, hold, holdLeft, emptyHands)
DESCRIPTION(ActorGroup, Component, act)

namespace {

constexpr float armsLength = 0.43f;                  // between two people who shake hands
constexpr float turnRate = 400, headRate = 240;      // degrees per second
constexpr float widestYaw = 68, steepestPitch = 32;  // of head and neck together
constexpr float profile = 72;                        // degrees from the viewer at which a face can still be read
const std::string chest = "root/hips/spine/chest/";

std::string armOf(const std::string& side) {
  return chest + "shoulder_" + side + "/upper_arm_" + side + "/lower_arm_" + side + "/hand_" + side;
}

// What would spill or hangs down, and how the hand is turned in the motion for which the thing was made: "stand", "hold
// parcel".
const std::map<std::string, Vector3> uprightInHand{{"lunch_boxes", {340.5f, 328.6f, 333.8f}},
                                                   {"sock", {340.5f, 328.6f, 333.8f}},
                                                   {"tea_glasses", {324.7f, 82.8f, 228.2f}}};

Vector3 level(Vector3 way) { return {way.x, 0, way.z}; }

// Within half a degree. A rotation and its negative are the same one.
bool isAlong(Quaternion a, Quaternion b) { return std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) > 0.99999f; }

}  // namespace

void Actor::onStart() {
  object().setLayerBelow(featuredLayer);
  if (!right.empty()) hold(right);
  if (!left.empty()) holdLeft(left);
  if (stage::day() && stage::day()->snowCoverEnable) spawn("effects/breath", object().child(chest + "neck/head"));
  if (motion.empty()) return;
  act(motion);
  object().find<Animator>()->speed *=
      0.94f + 0.02f * float(object().siblingIndex() % 7);  // neighbours fall out of step
}

void Actor::act(const std::string& motion) {
  const Ref<Animator> animator = object().find<Animator>();
  for (const AnimatorStates::State& state : animator->states->states)
    if (state.name == motion) return animator->set(CharactersAnimations::STATE, state.when[0].with);
  warnOnce(object().name() + " knows no motion \"" + motion + "\"");
}

void Actor::onDisabled() {
  shown_.remove(this);
  restoreHead();
}

// The models of short people are tall ones made smaller, and so are their steps.
float Actor::size() const { return object().child("root")->worldScale().y; }

Sequence Actor::goTo(Ref<SceneObject> place, std::string gait, float pace) {
  act(gait);
  while (true) {
    const Vector3 here = object().position(), way = place->position() - here;
    const float step = pace * size() * frameTime();
    if (length(way) <= step) break;
    ++turns_;
    if (length(level(way)) > 0.01f)
      object().setRotation(turnTowards(object().rotation(), lookRotation(level(way)), turnRate * frameTime()));
    object().setPosition(moveTowards(here, place->position(), step));
    co_await nextFrame;
  }
  object().setPosition(place->position());
  act("idle");
  co_await turning(place->rotation());
}

Sequence Actor::turning(Quaternion heading) {
  for (const int mine = ++turns_; mine == turns_ && !isAlong(object().rotation(), heading);) {
    object().setRotation(turnTowards(object().rotation(), heading, turnRate * frameTime()));
    co_await nextFrame;
  }
}

void Actor::turnTo(Vector3 point) { start(turning(lookRotation(level(point - object().position())))); }

void Actor::openTo(Vector3 viewer) {
  viewer_ = viewer;
  constexpr float widest = 60;  // degrees between the body and the way to the viewer
  const auto heading = [](Vector3 way) { return std::atan2(way.x, way.z) * toDegrees; };
  const float there = heading(viewer - object().position());
  const float away = std::remainder(heading(object().forward()) - there, 360.0f);
  if (std::abs(away) > widest)
    turnTo(object().position() + rotationOf({0, there + std::copysign(widest, away), 0}) * Vector3{0, 0, 1});
}

Sequence Actor::walkUpTo(Ref<Actor> other) {
  const Vector3 there = other->object().position(), way = normalized(level(object().position() - there));
  const Ref<SceneObject> mark = SceneObject::make("mark", other->object().parent());
  mark->setPosition(there + way * armsLength);
  mark->setRotation(lookRotation(way * -1));
  other->turnTo(mark->position());
  co_await walkTo(mark);
  mark->destroy();
}

void Actor::takePlace(Ref<SceneObject> place) {
  object().setParent(place, Keep::local);
  object().setLocalPosition({});
  object().setLocalRotation({});
}

// Hands ---------------------------------------------------------------------------------------------------------------

void Actor::hold(const std::string& thing) { take(thing, "right"); }
void Actor::holdLeft(const std::string& thing) { take(thing, "left"); }

void Actor::take(const std::string& thing, const char* hand) {
  things_.add(spawn("models/people/" + thing + ".glb", object().child(armOf(hand))));
  things_.back()->setLayerBelow(featuredLayer);
  if (const auto full = uprightInHand.find(thing); full != uprightInHand.end())
    full_.add({things_.back(), rotationOf(full->second)});
  if (const Ref<SceneObject> cloth = things_.back()->child("cloth"))  // of a flag: whoever shows one lets trains pass
    cloth->find<Renderer>()->setMaterial(Asset<Material>::load("materials/flag-green.json"));
}

// Whatever the hand does. The thing turns about the palm, in which it lies, and not about the wrist, from which it
// hangs.
void Actor::holdLevel() const {
  constexpr float wristToPalm = 0.0425f;
  for (const Full& each : full_) {
    if (!each.thing) continue;
    const Ref<SceneObject> hand = each.thing->parent();
    const Vector3 palm = normalized(hand->localPosition()) * wristToPalm;  // the forearm goes on in the hand
    each.thing->setRotation(lookRotation(level(object().forward())) * each.upright);
    each.thing->setPosition(each.thing->position() + hand->toWorld(palm) - each.thing->toWorld(palm));
  }
}

void Actor::emptyHands() {
  for (const Ref<SceneObject>& thing : things_)
    if (thing) thing->destroy();
  things_.clear();
  full_.clear();
}

// Eyes ----------------------------------------------------------------------------------------------------------------

void Actor::lookAt(Ref<SceneObject> target) {
  watched_ = target && target->find<Actor>() ? target->child(chest + "neck/head") : target;
  viewer_ = {};
}

// Motions set the joints between onFrame and onLateFrame, but not in every frame for people far away. So the look is
// taken off before and put on again after them.
void Actor::onFrame() { restoreHead(); }

void Actor::restoreHead() {
  if (!isLooking_) return;
  for (const Joint& joint : joints_)
    if (joint.bone) joint.bone->setLocalRotation(joint.posed);
  isLooking_ = false;
}

Vector3 Actor::topOfHead() const {
  constexpr float skull = 0.15f;  // above the joint, with hair or a cap
  return object().child(chest + "neck/head")->position() + Vector3{0, skull * size(), 0};
}

void Actor::onLateFrame() {
  holdLevel();
  Vector2 wanted;
  if (watched_) {
    const Ref<SceneObject> neck = object().child(chest + "neck");
    const auto wayTo = [&](Vector3 point) { return neck->parent()->rotation().inverse() * (point - neck->position()); };
    const Vector3 way = wayTo(watched_->position());
    float yaw = std::atan2(way.x, way.z) * toDegrees;
    if (viewer_) {
      const Vector3 open = wayTo(*viewer_);
      const float middle = std::atan2(open.x, open.z) * toDegrees;
      yaw = std::clamp(yaw, middle - profile, middle + profile);
    }
    wanted = {std::clamp(yaw, -widestYaw, widestYaw),
              std::clamp(-std::atan2(way.y, length(level(way))) * toDegrees, -steepestPitch, steepestPitch)};
  }
  if (wanted == Vector2() && look_ == Vector2()) return;
  const float step = headRate * frameTime();
  look_ = {moveTowards(look_.x, wanted.x, step), moveTowards(look_.y, wanted.y, step)};
  if (joints_.empty()) {
    joints_.add({object().child(chest + "neck"), {}, 0.4f});
    joints_.add({object().child(chest + "neck/head"), {}, 0.6f});
  }
  for (Joint& joint : joints_) {
    joint.posed = joint.bone->localRotation();
    joint.bone->setLocalRotation(rotationOf({look_.y * joint.share, look_.x * joint.share, 0}) * joint.posed);
  }
  isLooking_ = true;
}

void ActorGroup::act(const std::string& motion) {
  for (const Ref<Actor>& person : object().findAllBelow<Actor>()) person->act(motion);
}

// The cast ------------------------------------------------------------------------------------------------------------

namespace stage {

Ref<Actor> actor(const SceneObject& set, std::string_view name) {
  std::string others;
  for (const Ref<Actor>& each : set.findAllBelow<Actor>(Among::all)) {
    if (each->object().name() == name) return each;
    others += (others.empty() ? "" : ", ") + each->object().name();
  }
  throw Error("There is no " + std::string(name) + " in " + set.path() + ", only: " + others);
}

Ref<Actor> enter(const std::string& name, Ref<SceneObject> place) {
  const Ref<SceneObject> person = spawn("missions/cast/" + name);
  if (!person) throw Error("There is no " + name + " in the cast");
  person->setPosition(place->position());
  person->setRotation(place->rotation());
  return person->find<Actor>();
}

}  // namespace stage
