// A straight track on which the real builder makes trains from small templates: engines 10 long, coaches 12.
#pragma once

#include "core/start/MainController.h"
#include "network/SmallRailway.h"
#include "network/followers/CompartmentController.h"
#include "stage/GameData.h"
#include "stage/GamePlayTripData.h"
#include "trains/building/TrainConfigurationData.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SoundData.h"
#include "trains/parts/TrainLength.h"
#include "trip/Game.h"

// Lays one line with a platform for each direction and has TrainManager build trains there from
// bare templates. A test fills in an Order and calls build, which goes through beginBuilding; the
// builder reports the leading point by event, and it is kept in head. engines, coaches and head
// always refer to the last train, and chain reads its points back from head to tail. Change the
// templates before building, as the train is made from them.
struct TrainYard : SmallRailway {
  struct Order {
    int coaches = 2;
    // Only none, one and more are told apart: 0 hands the builder no engine template, and anything
    // above 1 asks for double heading.
    int engines = 1;
    bool isEngineOnly = false, isTrainset = false;
  };

  Ref<TrackType> line = track("line", 2000);
  Ref<TrackItem> up = platform(1, 1, line, 500)->item(), down = platform(1, 1, line, 200, Direction::backward)->item();
  Ref<TrainManager> builder = spawn("TrainManager")->find<TrainManager>();
  Ref<SceneObject> shelf = hiddenObject();  // holds the templates
  Ref<SceneObject> engine = unit("engine", 10, shelf), coachKinds = SceneObject::make("Coach", shelf);
  Ref<SceneObject> coach = unit("coach", 12, coachKinds), power = SceneObject::make("power", shelf), payload;
  Ref<TrainParentData> engines, coaches;  // of the train built last
  Ref<SceneObject> head;

  TrainYard() {
    MainController::_gameData = Shared<GameData>::make();
    MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
    engine->find<TrainLength>()->CoachType = CoachModel::Engine;
    // A single kind with a share of 100 keeps the trains uniform unless a test changes the mix.
    coachKinds->add<TrainConfigurationData>()->percentage = {100};
    builder->EnginePointReturnEvent.add(builder.get(), [this](Ref<SceneObject> point) { head = point; });
  }

  static Ref<SceneObject> hiddenObject() {
    Ref<SceneObject> object = SceneObject::make("shelf");
    // Everything below an inactive parent is inactive too, so the templates don't take part in the
    // scene.
    object->setActive(false);
    return object;
  }
  static Ref<SceneObject> unit(const std::string& name, float length, const Ref<SceneObject>& parent) {
    Ref<SceneObject> unit = SceneObject::make(name, parent);
    Ref<TrainLength> measures = unit->add<TrainLength>();
    measures->length = length;
    measures->CoachType = CoachModel::Passenger;
    unit->add<CompartmentData>();
    unit->add<SoundData>();
    SceneObject::make("model", unit);
    return unit;
  }

  // Returns in the frame in which the builder reports the head.
  void beginBuilding(const Ref<TrackItem>& at, const Order& order) {
    // The railway opens with the first train, which lets a test lay further platforms before that.
    if (!manager) open();
    engines = SceneObject::make("engines")->add<TrainParentData>();
    coaches = SceneObject::make("coaches")->add<TrainParentData>();
    auto routine =
        order.isTrainset ? &TrainManager::QuorlinGeneratingOnPoint : &TrainManager::quorlinGeneratingOnepoint;
    builder->start((*builder.*routine)(at, order.coaches, engines->object(), coaches->object(),
                                       order.engines > 0 ? engine : nullptr, order.isTrainset ? nullptr : coachKinds,
                                       power, payload, order.engines > 1, order.isEngineOnly, false));
    runFrame();
  }
  void build(const Ref<TrackItem>& at, const Order& order) {
    beginBuilding(at, order);
    // Without an engine no TrainData is added, so such a train's units must be read from coaches.
    if (order.engines > 0) head->add<TrainData>()->Init(-1, -1);
    // The head is reported before the train is complete; this gives the routine time to finish.
    runSeconds(0.1f);
  }

  // Where the points of the last train stand, from its head along the chain of track items.
  List<float> chain() const {
    List<float> positions;
    // Each point must share the head's direction, agree with its marker on the position, and have
    // that marker on the line exactly once. A marker left behind or entered twice by a move fails
    // here.
    for (Ref<TrainUnit> point = head->find<TrainUnit>(); point; point = point->behind()) {
      EXPECT_EQ(point->direction, head->find<TrainUnit>()->direction);
      EXPECT_EQ(point->marker()->track_position, point->mysplinewalkerdistance->position);
      EXPECT_EQ(std::ranges::count(line->track_items, point->marker()), 1);
      positions.add(point->mysplinewalkerdistance->position);
    }
    return positions;
  }
};
