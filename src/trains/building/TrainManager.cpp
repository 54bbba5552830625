/*
 * Builds trains out of models and points, and turns them round at a platform. Both builders share
 * one path: beginBuild fixes the track, direction and front position, the add functions copy the
 * models and lay points from front to rear, and finishBuild waits a frame before it links the
 * points into the network and announces the head. The member lists hold the build in progress, and
 * each unit hangs from the last point laid, so engines must come before coaches. Turning keeps the
 * points: it records the gaps between them and sets them down in the opposite direction.
 */
#include "trains/building/TrainManager.h"

#include <numeric>

#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "network/followers/CompartmentController.h"
#include "platform/drawing/MeshRenderer.h"
#include "presentation/cameras/CameraEffects.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "stage/Stage.h"
#include "trains/ai/AITrainManager.h"
#include "trains/building/TrainConfigurationData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/ExteriorSwitch.h"
#include "trains/parts/InteriorData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SideDetect.h"
#include "trains/parts/SoundData.h"
#include "trains/parts/TrainLength.h"
#include "trains/parts/WheelData.h"
#include "trip/cab/CabComponent.h"

using namespace stage;

DESCRIPTION(TrainManager, Component)
DESCRIPTION(TrainManagerPosition, Component, position, couplingPoint, EngineReferenceOne)
DESCRIPTION(TrainPoints, Component, train_points)

struct TrainManager::Build {
  Ref<TrainParentData> engines, coaches;
  Ref<Spline> track;
  Direction direction = Direction::forward;
  float front = 0;  // the head's position along the track
  Ref<TrainConfigurationData> configuration;
  Ref<SceneObject> payload;
  bool hasPlayerTrain = false;  // so this is another one

  // Where a unit ends that begins at that position.
  float rearOf(const SceneObject& unit, float from) const {
    // A unit of 23 m that begins at 502 ends at 479 when the train faces forward, and at 525 when
    // it faces backward.
    float length = unit.find<TrainLength>()->length;
    return direction == Direction::forward ? from - length : from + length;
  }
};

namespace {

constexpr float pastStopPoint = 2;      // metres: a new train has the platform's item behind it
constexpr float shortOfStopPoint = 30;  // metres: where a turned train's head stands

float longestUnit(const SceneObject& coachTemplate) {
  float longest = 0;
  for (const Ref<SceneObject>& kind : coachTemplate.children())
    longest = std::max(longest, kind->find<TrainLength>()->length);
  return longest;
}

void destroyChildren(const SceneObject& unit, std::initializer_list<std::string_view> names) {
  for (std::string_view name : names)
    if (Ref<SceneObject> child = unit.child(name)) child->destroyNow();
}

template <class Part>
void remove(const SceneObject& unit) {
  if (Ref<Part> part = unit.find<Part>()) part->destroyNow();
}

Ref<SceneObject> interiorOf(const SceneObject& unit) {
  Ref<InteriorData> data = unit.find<InteriorData>();
  return data ? data->interior : nullptr;
}

void drawBetween(const SceneObject& unit, Ref<SceneObject> front, Ref<SceneObject> rear, bool isTurned) {
  // A turned model keeps its two points and their order in the train; its ends change places
  // between them.
  if (isTurned) std::swap(front, rear);
  unit.find<PhysicalPosition>()->reference = {front, rear};
}

void lightHeadLampsAtNight(const SceneObject& engine) {
  Ref<CabComponentData> lamps = engine.findBelow<CabComponentData>(Among::all);
  float hour = plan().timer;
  // Hours 6 to 20, both included, count as day, so the lamps are lit from just after 20 until just
  // before 6.
  if (!lamps || !lamps->headLight || (hour >= 6 && hour <= 20)) return;
  lamps->headLight->object().setActive(true);
  for (const List<Ref<SceneObject>>& group : {lamps->headLight->_headLight, lamps->headLight->_ultralightBeams})
    for (const Ref<SceneObject>& lamp : group)
      lamp->setActive(lamp->find<SideDetect>()->sidedetection == SideDetection::Front);
}

void keepOneInterior(const TrainParentData& coaches) {
  // The first coach whose interior has any content keeps it, and later ones lose theirs. An empty
  // interior does not use up the place.
  bool isKept = false;
  for (const Ref<CompartmentData>& coach : coaches.trainModel) {
    const Ref<SceneObject> interior = interiorOf(coach->object());
    if (!interior || interior->childCount() == 0) continue;
    if (isKept) interior->destroyNow();
    isKept = true;
  }
}

// Puts a point at its place, and makes it an item of the network that follows `ahead`.
template <class Controller>
Ref<Controller> enterTrack(SceneObject& point, float at, Direction direction, TrackItemType type,
                           const Ref<TrainUnit>& ahead) {
  point.find<Follower>()->position = at;
  Ref<Controller> controller = point.add<Controller>();
  controller->SetDirection(direction, false);
  Ref<TrackItem> item = point.add<TrackItem>();
  item->trackItemType = type;
  // Slot 1 is the link towards the rear, which FindlastItem and TrainData::Init follow.
  if (ahead) ahead->connected_items[1] = item;
  return controller;
}

// A point built in this frame has not entered the network yet; it does so wherever its follower then stands.
void moveTo(TrackItem& item, const Ref<Spline>& track, float at, Direction direction) {
  TrainUnit& unit = *item.object().find<TrainUnit>();
  if (unit.marker() && item.isInitialized) return unit.reseat(track, at, direction);
  unit.SetDirection(direction, false);
  // Three fields hold the same place, so they are set together.
  item.track_position = unit.current_position = unit.mysplinewalkerdistance->position = at;
}

}  // namespace

void TrainManager::onCreated() {
  enginePoint = findTemplate("Engine and Compartments/EnginePoint");
  compartmentPoint = findTemplate("Engine and Compartments/CompartmentPoint");
  comparmentSoundManager = findTemplate("CompartmentSoundManager");
}

// The two builders ----------------------------------------------------------------------------------------------------

Sequence TrainManager::quorlinGeneratingOnepoint(Ref<TrackItem> tempstation, int no_of_compartments,
                                                 Ref<SceneObject> engine_parents, Ref<SceneObject> coach_parents,
                                                 Ref<SceneObject> engine_model, Ref<SceneObject> Coach_model,
                                                 Ref<SceneObject> engine_power, Ref<SceneObject> PayLoad,
                                                 bool isDoubleEngine, bool IsEngineOnly, bool isPlayer) {
  // This clears the member lists, so it must run before enginelength and coachlength are filled.
  Build build = beginBuild(tempstation, no_of_compartments, engine_parents, coach_parents, Coach_model, PayLoad);
  if (engine_model) enginelength.assign(isDoubleEngine ? 2 : 1, engine_model);
  if (Coach_model && !IsEngineOnly) chooseCoaches(*Coach_model, no_of_compartments);

  bool isTurned = plan().direction == SideDetection::Back;
  // The add functions hang a unit from the last point laid. A train without an engine has none
  // yet, so it starts with a bare point at its front.
  if (enginelength.empty()) addPoint(build, build.front);
  if (enginelength.count() > 0) addFirstEngine(build, *enginelength[0], engine_power, isTurned);
  if (enginelength.count() > 1) addSecondEngine(build, *enginelength[1], isTurned);
  for (const Ref<SceneObject>& model : coachlength) {
    Ref<SceneObject> coach = addCoach(build, *model, isPlayer);
    if (isPlayer || !build.hasPlayerTrain) CastReceiverShadow(interiorOf(*coach));
  }
  co_await finishBuild(build);
}

Sequence TrainManager::QuorlinGeneratingOnPoint(Ref<TrackItem> tempstation, int no_of_compartments,
                                                Ref<SceneObject> engine_parents, Ref<SceneObject> coach_parents,
                                                Ref<SceneObject> engine_model, Ref<SceneObject> Coach_model,
                                                Ref<SceneObject> engine_power, Ref<SceneObject> PayLoad, bool, bool,
                                                bool isPlayer) {
  Build build = beginBuild(tempstation, no_of_compartments, engine_parents, coach_parents, Coach_model, PayLoad);
  // The children of engine_model are a whole train in order: the first is built as the engine, the
  // rest as coaches. There must be at least one child.
  coachlength = engine_model->children();
  addFirstEngine(build, *coachlength[0], engine_power, false);
  for (int i = 1; i < coachlength.count(); ++i) addCoach(build, *coachlength[i], isPlayer);
  co_await finishBuild(build);
}

TrainManager::Build TrainManager::beginBuild(const Ref<TrackItem>& platform, int coaches,
                                             const Ref<SceneObject>& engineSet, const Ref<SceneObject>& coachSet,
                                             const Ref<SceneObject>& coachTemplate, const Ref<SceneObject>& payload) {
  // total_car.back() and num_car.count() are later read as facts about this train alone, so
  // nothing from an earlier build may remain.
  for (List<Ref<SceneObject>>* list : {&coachlength, &enginelength, &num_car, &total_car}) list->clear();
  const Follower& stopPoint = *platform->object().find<Follower>();
  Build build{.engines = engineSet->find<TrainParentData>(),
              .coaches = coachSet->find<TrainParentData>(),
              .track = stopPoint.spline,
              .direction = platform->object().find<PlatformController>()->direction,
              .front = stopPoint.position,
              .configuration = coachTemplate ? coachTemplate->find<TrainConfigurationData>() : nullptr,
              .payload = payload,
              .hasPlayerTrain = static_cast<bool>(engine())};
  for (const Ref<TrainParentData>& set : {build.engines, build.coaches}) {
    set->train_points.clear();
    set->position.clear();
  }
  // Only a train that faces forward can hang off the start of its track.
  bool isForward = build.direction == Direction::forward;
  float longest = coachTemplate ? longestUnit(*coachTemplate) : 0;
  // A forward train reaches back from its front towards position 0. With 10 coaches and a longest
  // kind of 24 m, a stop at 200 is under 24 * 11 = 264, so the front moves to 24 * 12 = 288.
  // Without a coach template the length is 0, and a stop at 0 or more stays where it is.
  if (isForward && build.front < longest * static_cast<float>(coaches + 1))
    build.front = longest * static_cast<float>(coaches + 2);
  // A stop at 500 gives a front at 502 facing forward and at 498 facing backward.
  build.front += isForward ? pastStopPoint : -pastStopPoint;
  return build;
}

void TrainManager::chooseCoaches(const SceneObject& coachTemplate, int coaches) {
  List<int> counts = coachTemplate.find<TrainConfigurationData>()->countsFor(coaches);
  // Counts and children are matched by index, so a list of another length would skip kinds or
  // reach past the last child.
  if (counts.count() != coachTemplate.childCount())
    throw Error(coachTemplate.path() + ": `percentage` needs one entry for each kind of coach");
  // Coaches of one kind stay together: counts of 1 and 6 give the first child once, then the
  // second six times.
  for (int kind = 0; kind < counts.count(); ++kind)
    for (int n = 0; n < counts[kind]; ++n) coachlength.add(coachTemplate.child(kind));
}

// First frame: models and points --------------------------------------------------------------------------------------

Ref<SceneObject> TrainManager::addUnit(const Build& build, const SceneObject& model, TrainParentData& set) {
  Ref<SceneObject> unit = model.copy(set.object());
  unit->add<PhysicalPosition>();
  PayLoadData(build.payload, unit);
  set.trainModel.add(unit->find<CompartmentData>());
  // num_car counts engines and coaches alike; addEngine takes a count of 1 to mean the leading
  // engine.
  num_car.add(last_compart = unit);
  return unit;
}

Ref<SceneObject> TrainManager::addPoint(const Build& build, float at) {
  Ref<SceneObject> point = compartmentPoint->copy(build.coaches->object());
  total_car.add(point);
  point->rename("compartment" + text(total_car.count()));
  point->find<Follower>()->spline = build.track;
  // train_points and position grow together, because finishBuild reads both at the same index.
  build.coaches->train_points.add(point);
  build.coaches->position.add(at);
  return point;
}

Ref<SceneObject> TrainManager::addEngine(const Build& build, const SceneObject& model) {
  Ref<SceneObject> unit = addUnit(build, model, *build.engines);
  if (!build.hasPlayerTrain) {
    CastReceiverShadow(interiorOf(*unit));
    return unit;
  }
  // This test needs the ExteriorSwitch, so it comes before the switch itself is removed.
  if (unit->find<ExteriorSwitch>()) remove<ExteriorData>(*unit);
  remove<ExteriorSwitch>(*unit);
  destroyChildren(*unit, {"exteriorAngles", "driverAngles", "DrivingController"});
  if (num_car.count() == 1) lightHeadLampsAtNight(*unit);
  return unit;
}

void TrainManager::addFirstEngine(const Build& build, const SceneObject& model, const Ref<SceneObject>& power,
                                  bool isTurned) {
  Ref<SceneObject> unit = addEngine(build, model);
  Ref<SceneObject> head = enginePoint->copy(build.engines->object());
  head->add<TrainManagerPosition>();
  head->add<CameraShakeValue>();
  head->find<Follower>()->spline = build.track;
  if (power) {
    Ref<SceneObject> copy = power->copy(head);
    copy->rename("EnginePower");
    copy->setLocalPosition({});
  }
  Ref<SceneObject> rear = addPoint(build, build.rearOf(*unit, build.front));
  // The rear point now belongs to both sets. finishBuild takes just the head from this list and
  // the others from the coach set, so no point enters the track twice.
  build.engines->train_points = {head, rear};
  // addPoint has just stored the rear position, so back() is that of the new point.
  build.engines->position = {build.front, build.coaches->position.back()};
  drawBetween(*unit, head, rear, isTurned);
}

void TrainManager::addSecondEngine(const Build& build, const SceneObject& model, bool isTurned) {
  Ref<SceneObject> unit = addEngine(build, model);
  // The second engine sounds like a coach: its own sound manager goes, and a copy of the
  // compartment one takes its place.
  destroyChildren(*unit, {"DrivingController", "trainsoundmanager", "driverAngles", "model/cabin/crew"});
  Ref<SceneObject> sound = comparmentSoundManager->copy(unit);
  sound->rename("CompartmentSoundManager");
  sound->setLocalPosition({});
  if (Ref<SoundData> sounds = unit->find<SoundData>())
    sounds->CompartmentSound = sound->find<CompartmentSoundManager>();

  // Read before addPoint, which makes the new rear point the last of total_car.
  Ref<SceneObject> front = total_car.back();
  Ref<SceneObject> rear = addPoint(build, build.rearOf(*unit, build.coaches->position.back()));
  build.engines->train_points.add(rear);
  build.engines->position.add(build.coaches->position.back());
  drawBetween(*unit, front, rear, isTurned);
  Ref<EngineClass> entry = trip().engineClass;
  // The turn is applied to the model's first child, so the unit and its points stay as they are.
  if (entry && entry->alwaysDoubleHeading) unit->child(0)->turn({0, 1, 0}, 180);  // back to back
}

Ref<SceneObject> TrainManager::addCoach(const Build& build, const SceneObject& model, bool isPlayer) {
  Ref<SceneObject> unit = addUnit(build, model, *build.coaches);
  if (build.hasPlayerTrain && !isPlayer) {
    remove<ExteriorData>(*unit);
    remove<WheelData>(*unit);
    destroyChildren(*unit, {"exteriorAngles", "driverAngles"});
  }
  // Fetched on a line of its own, as addPoint in the next call changes total_car.back().
  Ref<SceneObject> front = total_car.back();
  drawBetween(*unit, front, addPoint(build, build.rearOf(*unit, build.coaches->position.back())), false);
  return unit;
}

void TrainManager::PayLoadData(Ref<SceneObject> PayLoad, Ref<SceneObject> num_car) {
  // A unit without a LoadPoint carries nothing, so in a mixed train just those units that have one
  // get a copy of the load.
  Ref<SceneObject> loadPoint = PayLoad ? num_car->child("LoadPoint") : nullptr;
  if (!loadPoint) return;
  Ref<SceneObject> load = PayLoad->copy(loadPoint);
  load->setLocalPosition({});
  load->setLocalRotation({});
}

void TrainManager::CastReceiverShadow(Ref<SceneObject> obj) {
  if (!obj) return;
  // Interiors are hidden until an inside view is chosen.
  for (const Ref<MeshRenderer>& renderer : obj->findAllBelow<MeshRenderer>(Among::all))
    renderer->castsShadow = renderer->receivesShadow = false;
}

// Second frame: onto the track ----------------------------------------------------------------------------------------

Sequence TrainManager::finishBuild(Build build) {
  keepOneInterior(*build.coaches);
  if (build.payload && !build.payload->isTemplate()) build.payload->destroy();  // a template serves later builds too
  // After the wait this uses the build and its two sets, not coachlength, num_car or total_car,
  // which another beginBuild may have cleared by then.
  co_await nextFrame;

  bool hasEngine = !build.engines->train_points.empty();
  Ref<SceneObject> head = (hasEngine ? build.engines : build.coaches)->train_points[0];
  // Stays null for a train without an engine, so its first point is linked to nothing in front.
  Ref<TrainUnit> ahead;
  if (hasEngine) {
    auto train = enterTrack<TrainController>(*head, build.front, build.direction, TrackItemType::Train, nullptr);
    if (build.configuration) train->trainType = build.configuration->typeTrain;
    ahead = train;
  }
  for (int i = 0; i < build.coaches->train_points.count(); ++i)
    ahead = enterTrack<CompartmentController>(*build.coaches->train_points[i], build.coaches->position[i],
                                              build.direction, TrackItemType::Compartment, ahead);
  // Raised after the loop, so a receiver finds the whole chain linked.
  EnginePointReturnEvent.raise(head);
  if (!hasEngine) build.engines->object().destroy();
}

// Turning round -------------------------------------------------------------------------------------------------------

Ref<TrackItem> TrainManager::FindlastItem(Ref<TrackItem> t) {
  // Walks to the rear and, on the way, adds the coach items to position and the gap at each link
  // to value_difference. The result is the last item, or null if t is null or the chain leads to
  // something other than a train or coach.
  while (t && t->isTrainOrCoach()) {
    if (t->trackItemType == TrackItemType::Compartment) position.add(t);
    Ref<TrackItem> next = t->object().find<TrainUnit>()->connected_items[1];
    if (!next) return t;
    value_difference.add(std::abs(t->object().find<Follower>()->position - next->object().find<Follower>()->position));
    t = next;
  }
  return nullptr;
}

void TrainManager::SwappingTrainOnepoint(Ref<TrackItem> t, Ref<TrackItem> stationPoint) {
  // FindlastItem appends, so both lists must start empty.
  position.clear();
  value_difference.clear();
  if (Ref<TrainController> train = t->object().find<TrainController>()) train->FlushNextTrackItems();
  FindlastItem(t);
  // If t is itself a coach, FindlastItem has listed it too. With t gone, position[i] is the point
  // behind gap i, which the loop below relies on. For an engine's head there is nothing to remove.
  position.remove(t);

  const Follower& stopPoint = *stationPoint->object().find<Follower>();
  bool platformIsForward = stationPoint->object().find<PlatformController>()->direction == Direction::forward;
  Direction direction = opposite(t->object().find<TrainUnit>()->direction);
  // Waiting coaches extend towards the stop point, and must end there: the platform's track does soon after.
  float shortBy = shortOfStopPoint;
  // With three gaps of 24 m, waiting coaches need 72 m instead of 30. At a forward platform with
  // its stop at 500 the first point goes to 428 and, facing backward, the rest go to 452, 476 and
  // 500.
  if (t->trackItemType == TrackItemType::Compartment)
    shortBy = std::max(shortBy, std::accumulate(value_difference.begin(), value_difference.end(), 0.0f));
  float at = stopPoint.position + (platformIsForward ? -shortBy : shortBy);
  moveTo(*t, stopPoint.spline, at, direction);
  for (int i = 0; i < position.count(); ++i) {
    // Each point goes behind the one before it, as seen in the new direction.
    at += direction == Direction::forward ? -value_difference[i] : value_difference[i];
    moveTo(*position[i], stopPoint.spline, at, direction);
  }
}

// Asks the train's own engine set: allengineData begins with the player's, so its places do not match the AI list's.
bool TrainManager::IsAiStationAssigned(int trainId) const {
  // A null entry, an unknown id or a train without an engine set above it counts as not assigned.
  return std::ranges::any_of(otherTrains(), [&](const Ref<AITrainManager>& train) {
    Ref<TrainParentData> engines =
        train && train->id == trainId ? train->object().findAbove<TrainParentData>() : nullptr;
    return engines && engines->isAiStationAssigned;
  });
}
