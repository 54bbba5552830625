/*
 * Works out where view points stand and which way they face. Points on vehicles and platforms are
 * set once, on creation, from the unit's length and nodes or from the stop's side and direction.
 * Points about a subject are set whenever they are enabled, by a search for the nearest model or
 * person on the stop's platform; a person is then followed frame by frame. These searches measure
 * from the point's parent and need a PlatformController above them. They switch themselves off
 * when done, so that the next enabling starts a new search.
 */
#include "presentation/cameras/ViewAnchor.h"

#include "core/start/MainController.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/PlatformController.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "stations/people/PeopleBehaviour.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/TrainLength.h"

using namespace stage;

DESCRIPTION(UnitAnchor, Component, node, needs, along, offset, angles)
DESCRIPTION(PlatformAnchor, Component, offset, angles)
DESCRIPTION(SubjectAnchor, Component, offset, angles)
DESCRIPTION(PieceAnchor, SubjectAnchor, piece)
DESCRIPTION(PersonAnchor, SubjectAnchor, who)
DESCRIPTION(UnitShelter, RainShelter)

namespace {

// Searches depth first and returns the first match, or null. The object itself is not tested, just
// what lies below it.
Ref<SceneObject> findNode(const SceneObject& object, const std::string& name) {
  for (const Ref<SceneObject>& child : object.children()) {
    if (child->name() == name) return child;
    if (Ref<SceneObject> found = findNode(*child, name)) return found;
  }
  return nullptr;
}

// A SideDetect on the point decides first. Without one, an engine follows the direction of the
// trip, while a coach, or an engine without game data, counts as led by its front.
SideDetection leadingEnd(const SceneObject& point, const TrainLength& unit) {
  if (const Ref<SideDetect> mark = point.find<SideDetect>()) return mark->sidedetection;
  const bool isEngine = unit.CoachType == CoachModel::Engine;
  return isEngine && MainController::_gameData ? plan().direction : SideDetection::Front;
}

// The camera must not follow a boarder through the side of the coach.
bool staysOnPlatform(const SceneObject& person) {
  return person.isActiveInScene() && person.find<PeopleBehaviour>()->location == Location::InPlatform;
}

}  // namespace

void UnitAnchor::onCreated() {
  const Ref<TrainLength> size = object().findAbove<TrainLength>();
  if (!size) throw Error(object().path() + " is not on an engine or coach");
  const SceneObject& unit = size->object();
  // A unit without the needed node is no error: the point removes itself and the unit goes without
  // this view.
  if (!needs.empty() && !findNode(unit, needs)) return object().destroy();

  // A unit's own z axis points from its front end to its back end.
  const bool frontLeads = leadingEnd(object(), *size) == SideDetection::Front;
  const Quaternion ahead = rotationOf({0, frontLeads ? 180.0f : 0, 0});
  // Still as the driver faces. With length 20 and along 1 this gives z = 10, which the half turn
  // for a leading front makes -10, the front end on the unit's own axis.
  Vector3 position = offset + Vector3{0, 0, along * size->length / 2};
  if (!node.empty()) {
    Ref<SceneObject> found = frontLeads ? nullptr : findNode(unit, node + "_rear");
    // A unit without a rear node falls back on its front node, whichever end leads.
    if (!found) found = findNode(unit, node + "_front");
    if (!found) throw Error(unit.path() + " has no node \"" + node + "_front\" for its view " + object().name());
    // The node's place is in the unit's axes, so it is turned back here; the turn applied to the
    // whole sum below then leaves the node where it is.
    position += ahead.inverse() * unit.toLocal(found->position());
  }
  object().setPosition(unit.toWorld(ahead * position));
  object().setRotation(unit.rotation() * ahead * rotationOf(angles));
}

void PlatformAnchor::onCreated() {
  const Ref<PlatformController> stop = object().findAbove<PlatformController>();
  if (!stop) throw Error(object().path() + " is not below a platform's stop");
  // A stop whose platform is on both sides is treated like one on the right.
  const float side = stop->platformPosition == PlatFormPosition::left ? -1 : 1;
  const Quaternion ahead = rotationOf({0, stop->direction == Direction::forward ? 0 : 180.0f, 0});
  // The side is mirrored first and the direction turned afterwards. An x of 2 at a left platform
  // becomes -2 for a forward stop and 2 for the opposite direction.
  object().setLocalPosition(ahead * Vector3{offset.x * side, offset.y, offset.z});
  object().setLocalRotation(ahead * rotationOf({angles.x, angles.y * side, 0}));
}

bool SubjectAnchor::isOnPlatform(Vector3 position) const {
  constexpr float platformWidth = 5, platformLength = 350;  // from the track's middle; from the stop
  const PlatformController& stop = *object().findAbove<PlatformController>();
  const Vector3 local = stop.object().toLocal(position);
  // For a stop that is not forward, right and left change places: a local x of 3 then lies on the
  // left.
  const bool onRight = (local.x > 0) == (stop.direction == Direction::forward);
  const bool onItsSide =
      stop.platformPosition == PlatFormPosition::both || onRight == (stop.platformPosition == PlatFormPosition::right);
  return onItsSide && std::abs(local.x) < platformWidth && std::abs(local.z) < platformLength;
}

void PieceAnchor::onEnabled() {
  // Measured from the parent, because the point itself is moved by each search.
  const Vector3 stop = object().parent()->position();
  float nearest = INFINITY;
  for (const Ref<PlacedPieces>& placed : PlacedPieces::all())
    for (int i = 0; placed->piece == piece && i < placed->places.count(); ++i) {
      const Matrix copy = placed->object().world() * placed->matrixOf(i);
      // At equal distance the copy found first stays.
      if (!isOnPlatform(copy.origin) || distance(copy.origin, stop) >= nearest) continue;
      nearest = distance(copy.origin, stop);
      object().setPosition(copy.point(offset));
      object().setRotation(lookRotation(copy.z) * rotationOf(angles));
    }
  // The search is done once per enabling; the point then rests until the view is chosen again.
  setEnabled(false);
}

void PersonAnchor::onEnabled() {
  const auto fromStop = [this](const SceneObject& it) {
    return distance(it.position(), object().parent()->position());
  };
  // Forgets the person of the last search, so that a search without result does not go on
  // following them.
  person_ = nullptr;
  for (const Ref<PeopleBehaviour>& person : findAllInScenes<PeopleBehaviour>()) {
    SceneObject& figure = person->object();
    if (person->peopleType != who || !staysOnPlatform(figure) || !isOnPlatform(figure.position())) continue;
    if (!person_ || fromStop(figure) < fromStop(*person_)) person_ = figure;
  }
  // A share of 1 takes over the person's heading at once, without a slow turn from the previous
  // one.
  if (person_) follow(1);
}

void PersonAnchor::onLateFrame() {
  constexpr float turnRate = 2.5f;  // share of the gap per second
  // A point without children has lost its camera. The camera must therefore be attached before the
  // first late frame, or the following ends there.
  if (!person_ || !staysOnPlatform(*person_) || object().childCount() == 0) return setEnabled(false);
  // With a frame of 0.02 s the share is 2.5 * 0.02 = 0.05, a twentieth of the remaining turn.
  follow(turnRate * frameTime());
}

// Just the heading is smoothed. The person's position is taken as it is, so the point does not
// fall behind someone who walks.
void PersonAnchor::follow(float turnShare) {
  heading_ = blend(heading_, person_->rotation(), turnShare);
  object().setPosition(person_->position() + heading_ * offset);
  object().setRotation(heading_ * rotationOf(angles));
}

// Needs a TrainLength on the same object; the other measures of the shelter stay as they are.
void UnitShelter::onCreated() { size.z = object().find<TrainLength>()->length; }
