// A railway of a few lines for one test: straight tracks side by side, with what the test puts on them.
#pragma once

#include <gtest/gtest.h>

#include "network/routing/PathFinder.h"
#include "network/signals/SignalController.h"
#include "network/track/ConnectingTrack.h"
#include "network/track/RouteCheck.h"
#include "network/track/TrackChangeTechController.h"

// Tests lay tracks, items and switches first and call open() afterwards, which gives them the
// manager. Objects made without a parent are roots of the scene, and the destructor removes them
// through allRoots.
struct SmallRailway : testing::Test {
  Ref<SceneObject> tracks;
  Ref<TrackManager> manager;  // once it is open

  SmallRailway() {
    Scene::make("railway")->makeCurrent();
    tracks = SceneObject::make("main Splines");
  }
  ~SmallRailway() override {
    for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
    runFrame();
  }
  void open() { manager = openRailway(); }

  Ref<TrackType> track(const std::string& name, float length = 1000) {
    Ref<SceneObject> object = SceneObject::make(name, tracks);
    // The new object is already counted, so the first track lies at 5 m, the second at 10 m.
    float side = 5 * static_cast<float>(tracks->childCount());
    // The two end points are made before the Spline is added to their parent.
    point(object, 0)->setPosition({side, 0, 0});
    point(object, 1)->setPosition({side, 0, length});
    Ref<TrackType> track = object->add<TrackType>();
    track->track = object->add<Spline>();
    return track;
  }

  Ref<TrackItem> item(TrackItemType type, const Ref<TrackType>& on, float at, const std::string& name = "item") {
    return lay(SceneObject::make(name), type, on, at);
  }
  Ref<SignalController> signal(const Ref<TrackType>& on, float at, const std::string& name = "signal",
                               Direction direction = Direction::forward) {
    Ref<SignalController> signal = item(TrackItemType::Signal, on, at, name)->object().add<SignalController>();
    signal->direction = direction;
    return signal;
  }
  Ref<PlatformController> platform(int station, int number, const Ref<TrackType>& on, float at,
                                   Direction direction = Direction::forward) {
    // Messages quote this name, as in "platform 1/1 forward", and tests compare with them word for
    // word.
    std::string name = "platform " + text(station) + "/" + text(number) + " " + nameOf(direction);
    auto platform = item(TrackItemType::station, on, at, name)->object().add<PlatformController>();
    platform->station_id = station;
    platform->platform_id = number;
    platform->direction = direction;
    return platform;
  }
  // For trains that run forward from the first track to the second, and back the same way.
  Ref<ConnectingTrack> connect(const Ref<TrackType>& from, float at, const Ref<TrackType>& to, float far) {
    // Named after both tracks, such as "loop-line". Its child CP0000 lies on the first track and
    // CP0001 on the second, and tests reach for the ends by these names.
    Ref<SceneObject> object = SceneObject::make(from->object().name() + "-" + to->object().name());
    lay(point(object, 0), TrackItemType::trackchange, from, at);
    lay(point(object, 1), TrackItemType::trackchange, to, far);
    object->add<Spline>();
    Ref<ConnectingTrack> connection = object->add<ConnectingTrack>();
    // In the order of the ends: forward trains enter at the first, backward trains at the second.
    connection->directionCompatible = {Direction::forward, Direction::backward};
    return connection;
  }

 private:
  static Ref<SceneObject> point(const Ref<SceneObject>& of, int i) {
    return SceneObject::make("CP" + padded(i, 4), of);
  }
  // The follower says where the object lies, the track item what it is. Signals and platforms add
  // their own controller to the same object afterwards.
  static Ref<TrackItem> lay(Ref<SceneObject> object, TrackItemType type, const Ref<TrackType>& on, float at) {
    Ref<Follower> follower = object->add<Follower>();
    follower->spline = on->track;
    follower->position = at;
    Ref<TrackItem> item = object->add<TrackItem>();
    item->trackItemType = type;
    return item;
  }
};
