/*
 * Railway rules are checked here on small scenes built in code: the order of items on a track, the
 * trains subscribed to signals and switches, the lamps, and the tools that shape tracks and place
 * trains. Tests about items and subscriptions place tracks and items first, then call open(), and
 * only then read lists or subscribe trains. Subscriptions link the parts: a signal or switch
 * reacts to who is first in its list and to the list running empty. Lamps follow their signal with
 * a delay, so those tests run simulated seconds before they look at materials, textures and halos.
 */
#include "network/SmallRailway.h"
#include "network/laying/SplineItemPlacement.h"
#include "network/laying/TrainSpawnning.h"
#include "network/signals/ChangingSignal.h"
#include "network/track/PlaceTrackItem.h"
#include "platform/assets/Templates.h"
#include "platform/drawing/Halo.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/TexturePixels.h"
#include "trip/Game.h"
#include "trip/InputController.h"

namespace {

struct Tracks : SmallRailway {};

TEST_F(Tracks, KeepTheirItemsInOrderWhileTrainsMove) {
  Ref<TrackType> line = track("line");
  Ref<TrackItem> far = item(TrackItemType::Signal, line, 700), near = item(TrackItemType::Signal, line, 200);
  Ref<TrackItem> board = item(TrackItemType::speedlimit, line, 200), train = item(TrackItemType::Train, line, 100);
  open();
  auto order = [&] { return line->track_items; };
  auto neighbours = [](const Ref<TrackItem>& item) { return item->adjacent_track_items; };
  using Pair = std::array<Ref<TrackItem>, 2>;
  // Sorted by place: 100, 200, 200, 700, although far was made first. At 200, near comes before
  // board because it was made earlier.
  EXPECT_EQ(order(), (List<Ref<TrackItem>>{train, near, board, far})) << "equal places: first come first";
  EXPECT_EQ(neighbours(near), (Pair{train, board}));
  EXPECT_EQ(neighbours(far), (Pair{board, nullptr}));

  // The place changes while the train is still listed, so for a moment the list isn't sorted and
  // the removal can't rely on its order. AddTrackItem then files the train by its new place, 450,
  // between board at 200 and far at 700.
  train->track_position = 450;
  manager->removeTrackItem(train, near);
  EXPECT_EQ(neighbours(near), (Pair{nullptr, board}));
  manager->AddTrackItem(train);
  EXPECT_EQ(order(), (List<Ref<TrackItem>>{near, board, train, far}));
  EXPECT_EQ(neighbours(train), (Pair{board, far}));

  struct Look {
    float from;
    Direction direction;
    Ref<TrackItem> next;
  };
  // The search passes over the train at 450: forward from 200 it gives far, backward from 700 it
  // gives board. Items exactly at the starting place don't count either, so forward from 200 skips
  // near and board, and backward from 200 finds nothing. Of the two at 200, the one met first in
  // the direction of search wins.
  for (const Look& look :
       {Look{200, Direction::forward, far}, Look{100, Direction::forward, near}, Look{700, Direction::forward, nullptr},
        Look{700, Direction::backward, board}, Look{200, Direction::backward, nullptr}})
    EXPECT_EQ(manager->getNextItem(line->track, look.from, look.direction), look.next)
        << look.from << " " << nameOf(look.direction);
  // This fits far's place in the sorted list counted from 0, not the order of making, in which it
  // came first.
  EXPECT_EQ(manager->getItemFromID("line3"), far);
}

TEST_F(Tracks, TakeItemsThatArePlacedByTheTracksName) {
  Ref<TrackType> line = track("line");
  Ref<SceneObject> object = SceneObject::make("late signal");
  object->add<Follower>()->position = 300;
  Ref<TrackItem> late = object->add<TrackItem>();
  late->trackItemType = TrackItemType::Signal;
  Ref<PlaceTrackItem> placing = object->add<PlaceTrackItem>();
  // Only the name ties the item to its track here; no reference is set. Opening must find the
  // track, list the item there and then drop the placing component, which is why the reference to
  // it tests false at the end.
  placing->track_name = "line";
  placing->track_distance = 300;
  open();
  ASSERT_EQ(line->track_items, List<Ref<TrackItem>>{late});
  EXPECT_EQ(late->track_position, 300);
  EXPECT_FALSE(placing);
}

TEST_F(Tracks, SignalsTurnRedOnceTheLastTrainHasPassed) {
  Ref<TrackType> line = track("line");
  Ref<SignalController> signal = this->signal(line, 500);
  Ref<TrackItem> first = item(TrackItemType::Train, line, 100, "first");
  Ref<TrackItem> second = item(TrackItemType::Train, line, 50, "second");
  open();
  TrackItem& item = *signal->track_item;
  // The first train subscribes twice but is held once, so the count is 2. Otherwise one removal
  // would leave a stale entry and the signal would never see an empty list.
  for (const Ref<TrackItem>& train : {first, second, first}) item.subscribe(train, nullptr);
  EXPECT_EQ(item.getSubscribedNumber(), 2);
  EXPECT_EQ(item.getSubscribedItem(0), first);
  EXPECT_EQ(item.getSubscribedItem(2), nullptr);
  signal->changeSignalState(SignalState::Green, "first");
  // With the first train gone the second moves up to index 0 and the signal stays green. Only the
  // removal that empties the list turns it red.
  item.removeSubscription(first, nullptr);
  EXPECT_EQ(signal->actualState, SignalState::Green);
  EXPECT_EQ(item.getSubscribedItem(0), second);
  item.removeSubscription(second, nullptr);
  EXPECT_EQ(signal->actualState, SignalState::Red);
}

TEST_F(Tracks, SwitchesAreSetForTheTrainThatReservedFirst) {
  Ref<TrackType> line = track("line"), loop = track("loop");
  Ref<ConnectingTrack> connection = connect(line, 300, loop, 380);
  Ref<TrackItem> signal = item(TrackItemType::Signal, line, 500);
  Ref<TrackItem> express = item(TrackItemType::Train, line, 100, "express");
  Ref<TrackItem> local = item(TrackItemType::Train, line, 50, "local");
  open();
  const auto& [entry, exit] = connection->connectedTrackItems;
  // The second argument is the item the train heads for next: express stays on the line towards
  // the signal, local crosses to exit. Both ends share their subscriptions, so exit counts 2
  // although its own call is refused.
  entry->subscribe(express, signal);
  entry->subscribe(local, exit);
  exit->subscribe(local, nullptr);  // refused: nobody can tell where it goes
  EXPECT_EQ(exit->getSubscribedNumber(), 2);
  // The switch obeys the head of the queue. Express goes straight, so it isn't set, even though
  // local, waiting behind, would need it.
  EXPECT_FALSE(connection->switchTracks);
  EXPECT_TRUE(connection->getSwitchState(local));
  EXPECT_FALSE(connection->compareWithFirstElement(express, entry));

  entry->removeSubscription(express, signal);
  EXPECT_TRUE(connection->switchTracks);
  // Leaving entry towards exit doesn't free the switch, as the train now stands on it. Its removal
  // at exit, with no further item, clears both ends.
  entry->removeSubscription(local, exit);
  EXPECT_EQ(entry->getSubscribedItem(0), local) << "it is on the switch now";
  exit->removeSubscription(local, nullptr);
  EXPECT_EQ(entry->getSubscribedNumber(), 0);
}

TEST_F(Tracks, LampsFollowTheirSignalsAfterSomeSeconds) {
  Ref<SignalController> signal = this->signal(track("line"), 500);
  Game::inputController = SceneObject::make("hub")->add<InputController>();
  auto& materials = Game::inputController->signal_mat;
  // Each slot gets a material of its own, so comparing pointers tells which one the lenses show.
  for (Asset<Material>& material : materials) material = std::make_shared<Material>();
  Ref<SceneObject> mast = SceneObject::make("mast");
  Ref<MeshRenderer> lenses = SceneObject::make("SignalRed", mast)->add<MeshRenderer>();
  mast->add<ChangingSignal>()->signalitem = signal->object();
  runSeconds(8);
  EXPECT_EQ(lenses->material(), materials[0]);
  signal->changeSignalState(SignalState::Green, "express");
  // Read without running any time: the signal is already green, but the lamp must still show the
  // old material until the delay is over.
  EXPECT_EQ(lenses->material(), materials[0]);
  runSeconds(8);
  EXPECT_EQ(lenses->material(), materials[2]);
}

// What a driver makes out: the lit lens by day, and the glow around it at night.
std::string aspectOf(Color light) {
  // Blue is tested first, or white {1, 1, 1} would pass for Yellow. Of the rest, {1, 0.7, 0.1} is
  // Yellow, as red is above 0.8, and {0.1, 0.9, 0.4} is Green.
  if (light.b > 0.65f) return "none";
  if (light.g < 0.5f) return "Red";
  return light.r > 0.8f ? "Yellow" : "Green";
}

// Picks the pixel whose channels lie furthest apart, not the lightest one: {200, 20, 20} with a
// spread of 180 beats pure white with 0. On equal spreads the earlier pixel stays, and alpha is
// ignored.
Color brightestIn(const Bitmap& picture) {
  Color brightest;
  float most = 0;
  for (std::size_t i = 0; i < picture.pixels.size(); i += 4) {
    const auto [low, high] = std::minmax({picture.pixels[i], picture.pixels[i + 1], picture.pixels[i + 2]});
    if (high - low <= most) continue;
    most = high - low;
    brightest = {picture.pixels[i] / 255.0f, picture.pixels[i + 1] / 255.0f, picture.pixels[i + 2] / 255.0f, 1};
  }
  return brightest;
}

TEST_F(Tracks, ASignalShowsItsAspectByDayAndAtNight) {
  Game::inputController = SceneObject::make("hub")->add<InputController>();
  Game::inputController->signal_mat = findTemplate("Assets/InputController")->find<InputController>()->signal_mat;
  const Ref<SceneObject> signal = spawn("routes/parts/signal");
  for (SignalState state : {SignalState::Red, SignalState::Green, SignalState::Yellow, SignalState::Red}) {
    signal->find<SignalController>()->changeSignalState(state, "express");
    runSeconds(12);
    const Ref<MeshRenderer> lenses = signal->child("mast/SignalRed")->find<MeshRenderer>();
    EXPECT_EQ(aspectOf(brightestIn(pixelsOf(*lenses->material()->texture()))), nameOf(state));
    // The aspects of all active halos are strung together, so equality demands exactly one lit
    // glow of the right colour. Two would give something like "RedGreen", none an empty string.
    std::string glows;
    for (const Ref<Halo>& halo : signal->findAllBelow<Halo>())
      if (halo->object().isActiveInScene()) glows += aspectOf(halo->color);
    EXPECT_EQ(glows, nameOf(state));
  }
}

TEST_F(Tracks, AreShapedBesideOneAnother) {
  Ref<TrackType> source = track("source", 100), result = track("result", 10);
  Ref<SplineItemPlacement> tool = SceneObject::make("tool")->add<SplineItemPlacement>();
  tool->sourceSpline = source->track;
  tool->resultSpline = result->track;
  tool->temp = SceneObject::make("point")->add<Follower>();
  tool->temp->spline = source->track;
  tool->minHeight = 2;
  tool->maxHeight = 6;
  tool->endPoint = 2;
  tool->call("setObjects");
  tool->call("setHeight");
  // The result is read only after this refresh, once both calls have moved the points. Heights run
  // from 2 to 6 in endPoint = 2 steps of (6 - 2) / 2 = 2, so point 0 lies at 2 and point 1 at 4.
  result->track->refresh();
  Vector3 start = source->track->positionAt(0), end = source->track->positionAt(100);
  EXPECT_EQ(result->track->positionAt(0), (start + Vector3{5, 2, 0}));
  EXPECT_EQ(result->track->controlPoint(1)->position(), (end + Vector3{5, 4, 0})) << "one step below the top";
}

TEST_F(Tracks, CarryATestTrainCouplerToCoupler) {
  Ref<TrainSpawnning> tool = SceneObject::make("tool")->add<TrainSpawnning>();
  tool->Track = track("line")->track;
  tool->Position = 100;
  runSeconds(0.5f);
  // Stops the test if models are missing, as index 2 is read next. Two models come before that
  // one, so it is expected at 100 + 23.6 + 5.125 = 128.725.
  ASSERT_EQ(tool->Train_Model.count(), 3);
  EXPECT_NEAR(tool->Train_Model[2]->position().z, 100 + 2 * 11.8f + 10.25f / 2, 0.01f);
}

}  // namespace
