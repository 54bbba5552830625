/*
 * Turns the door nodes of a unit's model into movable doors and lays walkways through them. rig
 * hangs each passenger leaf or step in a frame of its own and must come before onStart, which
 * collects the DoorType components made there; addWalkways in turn needs that collection. Once
 * started, a DoorType holds its closed pose, and setTravel places the door by its distance from
 * that pose. Cab doors are not rigged: they stay plain nodes whose layer is switched.
 */
#include "trains/parts/DoorData.h"

#include "platform/drawing/MeshRenderer.h"
#include "platform/space/Collider.h"
#include "platform/space/NavSurface.h"
#include "trains/parts/CompartmentData.h"

DESCRIPTION(DoorType, Component, cameraPoint, doorSide, doorPosition, doorCategory, _doorTypes, BritishDoorEnum)
DESCRIPTION(DoorData, Component, engineDoor)

namespace {

using Category = DoorType::Category;
using Position = DoorType::Position;

constexpr float hingedAngle = 90, stepAngle = 80;  // degrees
constexpr int outsideLayer = 8, cabLayer = 11;

// A sliding door's parent is stretched so that the common movement profiles fit its leaf.
constexpr float outwardStretch = 2;      // the leaf and its window clear the body's skin
constexpr float twinSlideShare = 0.95f;  // of a twin leaf's width

// Units from the coach's middle, and above the rails.
constexpr float insideDoor = 0.6f, onPlatform = 1.1f, platformHeight = 0.42f;
// Half the width, 0.78, reaches beyond insideDoor at 0.6, so the inner end of each link lies over
// this floor.
constexpr Vector3 vestibule{1.56f, 0.02f, 1.2f};
constexpr float sameDoorway = 0.6f;  // the leaves of a doorway are closer together than this

float signOf(float value) { return value < 0 ? -1.0f : 1.0f; }

// Hangs a node of the model into "<frameName>/door", whose origin and axes are given in the unit's frame.
DoorType& hang(SceneObject& leaf, const SceneObject& unit, const char* frameName, Vector3 origin, Quaternion axes,
               Vector3 stretch = {1, 1, 1}) {
  // Place and rotation are worked out before the leaf changes parents, because Keep::local would
  // otherwise shift it in the world. Setting them afterwards puts it back exactly where the model
  // had it.
  const Vector3 position = axes.inverse() * (unit.toLocal(leaf.position()) - origin);
  const Quaternion rotation = (unit.rotation() * axes).inverse() * leaf.rotation();
  Ref<SceneObject> frame = SceneObject::make(frameName, leaf.parent());
  frame->setPosition(unit.toWorld(origin));
  frame->setRotation(unit.rotation());
  frame->setScale(stretch);
  Ref<SceneObject> door = SceneObject::make("door", frame);
  door->setLocalRotation(axes);
  // The inverse scale cancels the frame's for the leaf but not for the door's own movement: with a
  // stretch of 2, moving the door by 0.1 carries the leaf 0.2, and its shape stays the same. This
  // relies on unturned axes, which is why only sliding doors pass a stretch.
  door->setScale({1 / stretch.x, 1 / stretch.y, 1 / stretch.z});
  leaf.setParent(door, Keep::local);
  leaf.setLocalPosition(position);
  leaf.setLocalRotation(rotation);

  DoorType& type = *door->add<DoorType>();
  type.doorSide = origin.x < 0 ? Side::right : Side::left;
  type.BritishDoorEnum = origin.x < 0 ? DoorRotation::Anticlockwise : DoorRotation::ClockWise;
  type.cameraPoint = frame;
  return type;
}

// A single door slides towards the middle of the coach; twin leaves part.
void rigSlidingDoor(SceneObject& leaf, const SceneObject& unit, bool isTwin) {
  const Box& shape = leaf.find<MeshRenderer>()->mesh->bounds;
  const Vector3 middle = unit.toLocal(leaf.toWorld({0, 0, shape.centre().z}));
  // A twin leaf 0.6 wide gets a stretch of 0.57 along the coach, so a profile that slides by 1
  // moves it by 0.57.
  const Vector3 stretch{outwardStretch, 1, isTwin ? twinSlideShare * shape.size().z : 1};
  DoorType& door = hang(leaf, unit, isTwin ? "Twin" : "Single", middle, {}, stretch);
  // Front means sliding towards positive z. At z = 5 an outer leaf gets front and moves away from
  // the middle, while an inner or single leaf gets back and moves towards it; at z = -5 both are
  // reversed.
  door.doorPosition = (middle.z > 0) == leaf.name().ends_with("_outer") ? Position::front : Position::back;
}

// The hinge is at the leaf's outer end, and the leaf swings into the vestibule.
void rigHingedDoor(SceneObject& leaf, const SceneObject& unit) {
  const Vector3 hinge = unit.toLocal(leaf.position());
  // The door's z axis points up at one end of the coach and down at the other. The same turn in
  // setTravel therefore swings the doors of the two ends in mirrored directions.
  const Quaternion axes = lookRotation({0, signOf(hinge.z), 0}, {0, 0, 1});
  hang(leaf, unit, "Single", hinge, axes)._doorTypes = DoorTypes::rotation;
}

void rigStep(SceneObject& tread, const SceneObject& unit) {
  // This lays the door's y axis along the coach, the axis round which setTravel turns a step.
  const Quaternion axes = lookRotation({0, 1, 0}, {0, 0, 1});
  hang(tread, unit, "Step", unit.toLocal(tread.position()), axes).doorCategory = Category::step;
}

Ref<NavLink> addLink(const Ref<SceneObject>& walkway, float side, float z) {
  Ref<SceneObject> inside = SceneObject::make("doorway", walkway), outside = SceneObject::make("platform", inside);
  inside->setLocalPosition({side * insideDoor, 0, z});
  // The outer point is a child of the inner one, so both values are offsets: 0.5 further out and,
  // with a walkway 0.6 above the rails, 0.18 down to the platform.
  outside->setLocalPosition({side * (onPlatform - insideDoor), platformHeight - walkway->localPosition().y, 0});
  Ref<NavLink> link = inside->add<NavLink>();
  link->from = inside;
  link->to = outside;
  link->activated = false;
  return link;
}

}  // namespace

// One door ------------------------------------------------------------------------------------------------------------

void DoorType::onStart() {
  door = object();
  // "Twin" is the frame name that rigSlidingDoor gives, so renaming it there would make every leaf
  // count as single.
  doorCount = door->parent() && door->parent()->name() == "Twin" ? Count::twin : Count::single;
  // The door must still be closed here, since setTravel measures from this pose.
  closedPosition_ = door->localPosition();
  closedRotation_ = door->localRotation();
}

float DoorType::fullTravel(const doorMovement& profile) const {
  if (slides()) return profile.outDistance + profile.slideDistance;
  return _doorTypes == DoorTypes::rotation ? hingedAngle : stepAngle;
}

void DoorType::setTravel(float travel, const doorMovement& profile) {
  travel_ = travel;
  const float towardsLeft = doorSide == Side::left ? 1 : -1;
  if (slides()) {
    // The outward part is used up first, so the leaf clears the body before it slides. With an
    // outDistance of 0.1, a travel of 0.05 only moves it out; a travel of 0.3 gives 0.1 out and
    // 0.2 along.
    const float out = std::min(travel, profile.outDistance), along = travel - out;
    return door->setLocalPosition(closedPosition_ +
                                  Vector3{out * towardsLeft, 0, doorPosition == Position::front ? along : -along});
  }
  // Travel is absolute, so the turn starts from the closed pose each time; otherwise repeated
  // calls would add up.
  door->setLocalRotation(closedRotation_);
  if (_doorTypes == DoorTypes::rotation)
    door->turn({0, 0, 1}, BritishDoorEnum == DoorRotation::ClockWise ? travel : -travel);
  else
    door->turn({0, -1, 0}, travel * towardsLeft);
}

// A unit's doors ------------------------------------------------------------------------------------------------------

void DoorData::rig(SceneObject& body) {
  const auto isAt = [](const std::string& name, const std::string& end) { return name.starts_with("door_" + end); };
  // The presence of "step_left" is taken as the sign of a passenger unit.
  const bool carriesPassengers = static_cast<bool>(body.child("step_left"));
  for (const Ref<SceneObject>& node : body.children()) {
    const std::string& name = node->name();
    const bool isHinged = isAt(name, "front") || isAt(name, "rear");
    const bool isTwin = name.ends_with("_inner") || name.ends_with("_outer");
    // Without passengers every front and rear door belongs to the cab. In a passenger unit only
    // the front doors do, and only if there is a desk at that end.
    if (isHinged && (!carriesPassengers || (isAt(name, "front") && body.child("desk_front"))))
      engineDoor.add(node);
    else if (name.starts_with("slide_") || (isHinged && isTwin))
      rigSlidingDoor(*node, object(), isTwin);
    else if (isHinged)
      rigHingedDoor(*node, object());
    else if (name.starts_with("footstep_"))
      rigStep(*node, object());
  }
}

void DoorData::onStart() {
  doors = object().findAllBelow<DoorType>(Among::all);
  EngineDoorLayerChanged(false);
}

void DoorData::addWalkways() {
  CompartmentData& unit = *object().find<CompartmentData>();
  // The doors must have been collected by onStart. A unit that already has a surface is left
  // alone, so calling this again adds nothing.
  if (doors.empty() || !unit.surfaces.empty()) return;
  Ref<SceneObject> walkway = SceneObject::make("walkway", object()), floors = SceneObject::make("floors", walkway);

  // The leaves of each doorway, and the space that they close.
  struct Doorway {
    Box opening;
    List<Ref<DoorType>> leaves;
  };
  List<Doorway> doorways;
  for (const Ref<DoorType>& door : doors) {
    if (door->doorCategory == Category::step) continue;
    const MeshRenderer& leaf = *door->object().findBelow<MeshRenderer>(Among::all);
    Box shape;
    // Two opposite corners are enough as long as the leaf lies square to the unit.
    for (Vector3 corner : {leaf.mesh->bounds.min, leaf.mesh->bounds.max})
      shape.add(object().toLocal(leaf.object().toWorld(corner)));
    // Twin leaves with centres 0.5 apart share a doorway, and so one link; at 0.6 or more a new
    // doorway begins. The box grows with each leaf, so later leaves are compared with the centre
    // of those found so far.
    auto doorway = std::ranges::find_if(
        doorways, [&](const Doorway& other) { return distance(other.opening.centre(), shape.centre()) < sameDoorway; });
    if (doorway == doorways.end()) doorway = doorways.insert(doorways.end(), Doorway{});
    doorway->opening.add(shape);
    doorway->leaves.add(door);
  }

  // The lower edge of the first doorway sets the height of the walkway for all of them.
  walkway->setLocalPosition({0, doorways[0].opening.min.y, 0});
  for (const Doorway& doorway : doorways) {
    const Vector3 middle = doorway.opening.centre();
    const Ref<NavLink> link = addLink(walkway, signOf(middle.x), middle.z);
    for (const Ref<DoorType>& leaf : doorway.leaves) leaf->link = link;
    unit.platformLinkPoints.add(link->to);
    Ref<BoxCollider> floor = floors->add<BoxCollider>();
    floor->setSize(vestibule);
    // Lowering the box by half its thickness, 0.01, brings its top level with the walkway's
    // origin, where the inner link ends are.
    floor->setCentre({0, -vestibule.y / 2, middle.z});
  }
  unit.surfaces.add(walkway->add<NavSurface>());
  // The floor colliders must all exist by now, as they give the surface its shape.
  unit.surfaces[0]->build();
  floors->destroyNow();  // the surface has their shape now; as colliders they would cost time while the train runs
}

void DoorData::EngineDoorLayerChanged(bool isCabin) {
  for (const Ref<SceneObject>& door : engineDoor) door->setLayer(isCabin ? cabLayer : outsideLayer);
}
