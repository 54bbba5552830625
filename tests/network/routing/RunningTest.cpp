/*
 * Runs trains over small networks and checks what they reserve, where they go and what they
 * report. Typically a test builds tracks and items, calls open(), lays trains and calls send(),
 * which starts a path search and lets time pass until signals and switches are set; a SteadyDriver
 * then keeps the speed fixed, so places follow from speed times seconds. Running holds the
 * helpers, Junction joins two tracks by a switch, and Blocks has one long line with four signals.
 * Trains affect each other through the subscribers of the track items.
 */
#include "Complaints.h"
#include "core/start/MainController.h"
#include "network/SmallRailway.h"
#include "network/TestTrain.h"
#include "network/cities/CityClass.h"
#include "platform/drawing/Camera.h"
#include "presentation/sound/CompartmentSoundManager.h"
#include "stage/GameData.h"
#include "trains/ai/AITrainAssistant.h"
#include "trains/ai/AITrainManager.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SoundData.h"
#include "trip/Game.h"
#include "trip/InputController.h"
#include "trip/ending/EndController.h"

namespace {

struct Running : SmallRailway {
  // Whatever the train passes, in order.
  struct Diary : Component {
    List<Ref<TrackItem>> passed;
    int found = 0;
    void write(Ref<TrackItem> item) { passed.add(item); }
    void count() { ++found; }
    DESCRIBED(Diary)
  };

  Ref<TrainController> train(const TrainPlan& plan, const Ref<TrackType>& on, float place) {
    Ref<TrainController> train = layTrain(plan, on->track, place);
    // The path finder and the marker are not ready as soon as the train is laid, and the tests use
    // them right after this call.
    runFrame();
    runFrame();
    return train;
  }
  // With all that the network needs to take it away.
  Ref<AITrainManager> giveDriver(const Ref<TrainController>& train) {
    Ref<AITrainManager> driver = train->object().add<AITrainManager>();
    Ref<TrainData> data = driver->_trainData = train->object().add<TrainData>();
    data->engine = train->object().parent()->add<TrainParentData>();
    data->engine->train_points = train->object().parent()->children();
    manager->train_trainData.add(data->engine);
    return driver;
  }
  // Needs the path finder, so the train must have come from train(). The diary sits on the train's
  // own object and goes when the train goes.
  Ref<Diary> diaryOf(const Ref<TrainController>& train) {
    Ref<Diary> diary = train->object().add<Diary>();
    train->pathFinder->trackItemCrossed.add(diary.get(), &Diary::write);
    train->pathFinder->pathFoundEvent.add(diary.get(), &Diary::count);
    return diary;
  }
  // Without a platform number any platform of the station will do. The search must be accepted at
  // once; the six seconds leave time to finish it and to reserve the way. A failed ASSERT_TRUE
  // leaves this helper, not the test that called it, so some tests check endOf() before they go
  // on.
  void send(const Ref<TrainController>& train, int station, int platform = -1) {
    train->target_station = station;
    train->pathFinder->refreshState = RefreshState::needs_refresh;
    ASSERT_TRUE(train->pathFinder->startPathFinding(station, ShortListEnum::shortest, platform));
    runSeconds(6);
  }
  // The platform item at which the present path ends, or null while the train has no path.
  static Ref<TrackItem> endOf(const Ref<TrainController>& train) { return train->pathFinder->getNextStationItem(); }
  void expectNothingReserved() {
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items)
        EXPECT_EQ(item->getSubscribedNumber(), 0) << item->object().path();
  }
};
DESCRIPTION(Running::Diary, Component)

struct Junction : Running {
  // Tracks are declared first because the other members are laid on them. A train that starts on
  // the line before 400 can reach side over the junction alone, and passes home at 300 first.
  Ref<TrackType> line = track("line", 2000), loop = track("loop", 2000);
  Ref<PlatformController> main = platform(2, 1, line, 1500), side = platform(2, 2, loop, 1500);
  Ref<SignalController> home = signal(line, 300, "home", Direction::forward);
  Ref<TrackItem> board = item(TrackItemType::speedlimit, line, 1700, "board");
  Ref<ConnectingTrack> junction = connect(line, 400, loop, 480);
};

TEST_F(Junction, TrainsKeepTogetherOverSwitchesAndReportEachItemOnce) {
  open();
  Ref<TrainController> express = train({"express", 5}, line, 200);
  Ref<Diary> diary = diaryOf(express);
  send(express, 2, 2);
  ASSERT_EQ(endOf(express), side->item());
  EXPECT_EQ(home->actualState, SignalState::Yellow);
  // From 200 to the switch at 400, then the length of the curve, then on the loop from 480, where
  // the curve ends, to the platform at 1500.
  float way = (400 - 200) + junction->spline->length() + (1500 - 480);
  EXPECT_NEAR(express->pathFinder->getDistanceToStation(), way, 0.01f);
  EXPECT_NEAR(express->pathFinder->getDistanceToSignal(), 100, 0.01f);
  const auto& [entry, exit] = junction->connectedTrackItems;
  express->MyUpdate();
  EXPECT_EQ(express->pathFinder->getNextTrackChangeItem(), entry);
  EXPECT_NEAR(express->pathFinder->getDistanceToTrackChangeItem(), 200, 0.01f);

  express->object().add<SteadyDriver>()->speed = 14;
  // 21 seconds at 14 are 294 units. The engine has left the curve, but the fifth coach, which
  // began at 100, is at 394, just before the switch at 400. The switch therefore has to stay
  // reserved and home has to stay red.
  runSeconds(21);  // the engine is past the switch, the last coach isn't
  EXPECT_FALSE(express->is_connecting_spline);
  EXPECT_EQ(express->current_track, loop->track);
  EXPECT_EQ(junction->getSubscribedItem(0), express->marker());
  EXPECT_EQ(home->actualState, SignalState::Red);
  runSeconds(16);
  // Six units have passed these items, yet each is in the diary once, in the order in which the
  // engine met them.
  EXPECT_EQ(diary->passed, (List<Ref<TrackItem>>{home->track_item, entry, exit}));
  EXPECT_EQ(junction->getSubscribedItem(0), nullptr);
  // 21 and 16 seconds make 37, so the engine has run 518 units of its way.
  EXPECT_NEAR(express->pathFinder->getDistanceToStation(), way - 14 * 37, 1);
  // The whole train is on the loop by now, so positions of neighbouring units can be compared
  // directly: 20 apart, as they were laid.
  float before = express->current_position;
  for (Ref<CompartmentController> coach = express->behind(); coach; coach = coach->behind()) {
    EXPECT_NEAR(before - coach->current_position, 20, 0.3f) << coach->object().name();
    before = coach->current_position;
  }
}

TEST_F(Junction, AnEngineCanBeSetPastItemsWithoutReportingThem) {
  open();
  const Ref<TrainController> engine = train({"engine"}, line, 290);
  const Ref<Diary> diary = diaryOf(engine);
  send(engine, 2, 2);
  ASSERT_EQ(endOf(engine), side->item());
  // The position is kept by the walker and by the engine, and both are set before
  // reactToTrackChanger brings the marker and the track into line with them.
  const auto moveTo = [&](float place) {
    engine->mysplinewalkerdistance->position = engine->current_position = place;
    engine->reactToTrackChanger();
  };
  moveTo(310);
  EXPECT_EQ(engine->marker()->track_position, 310);
  EXPECT_EQ(engine->marker()->next(Direction::backward), home->track_item.get());
  EXPECT_FALSE(engine->is_connecting_spline);
  // 5 past the start of the switch, so the engine must be on the curve, at 5 from its beginning.
  moveTo(405);
  EXPECT_TRUE(engine->is_connecting_spline);
  EXPECT_EQ(engine->current_track, junction->spline);
  EXPECT_NEAR(engine->current_position, 5, 0.01f);
  EXPECT_TRUE(diary->passed.empty());
  EXPECT_EQ(junction->getSubscribedItem(0), engine->marker()) << "it still holds the switch";
  EXPECT_EQ(home->actualState, SignalState::Yellow) << "and its signal";
}

TEST_F(Junction, TrainsComeOutOfACurveRunningTheOtherWay) {
  // A train that enters this switch running forward at 700 comes out on the loop at 900 running
  // backward, which takes it towards the platform at 100.
  connect(line, 700, loop, 900)->directionCompatible = {Direction::forward, Direction::forward};
  Ref<PlatformController> back = platform(3, 1, loop, 100, Direction::backward);
  open();
  Ref<TrainController> train = this->train({"train", 3}, line, 600);
  send(train, 3);
  ASSERT_EQ(endOf(train), back->item());
  // From the loop it must not take the junction, which it meets from the side where it could.
  float way = train->pathFinder->getDistanceToStation();
  train->object().add<SteadyDriver>()->speed = 10;
  // At speed 10 this leaves 50 units to the platform at 100. As the train runs backward, the
  // engine is then at 150 and its coaches at the higher places 170, 190 and 210.
  runSeconds((way - 50) / 10);
  float place = 150;
  for (Ref<TrainUnit> unit = train; unit; unit = unit->behind(), place += 20) {
    EXPECT_EQ(unit->current_track, loop->track);
    EXPECT_EQ(unit->direction, Direction::backward);
    EXPECT_NEAR(unit->current_position, place, 1);
  }
}

TEST_F(Junction, ASwitchKeepsOnlyThoseWaitingWhoseWaysMeet) {
  Ref<SignalController> beside = signal(loop, 300, "beside");
  open();
  // One train stays on the line and the other on the loop, so both go straight past the switch and
  // neither has to wait.
  Ref<TrainController> first = train({"first", 2}, line, 200), second = train({"second"}, loop, 200);
  send(first, 2, 1);
  send(second, 2, 2);
  EXPECT_EQ(home->actualState, SignalState::Yellow);
  EXPECT_EQ(beside->actualState, SignalState::Yellow) << "each passes its own end";
  first->MyUpdate();
  EXPECT_EQ(first->pathFinder->getNextTrackChangeItem(), nullptr) << "it stays on its track";
}

TEST_F(Junction, NobodyFollowsIntoASwitchThatIsStillSetForAnother) {
  open();
  Ref<TrainController> first = train({"first"}, line, 200), second = train({"second"}, line, 100);
  send(first, 2, 2);
  send(second, 2, 1);
  Ref<SteadyDriver> driver = first->object().add<SteadyDriver>();
  // 25 seconds at 10 bring the engine from 200 to 50 units into the curve. Stopped there, it keeps
  // the switch set for itself while second asks for the straight way.
  runSeconds(25);
  driver->speed = 0;
  runSeconds(15);
  ASSERT_TRUE(first->is_connecting_spline);
  EXPECT_EQ(home->actualState, SignalState::Red);
  EXPECT_EQ(second->pathFinder->dependantTrain, first);
  EXPECT_TRUE(first->isDependentTrain);
  driver->speed = 10;
  runSeconds(15);
  EXPECT_EQ(home->actualState, SignalState::Yellow);
  // Once first has left the curve, the switch is set back for second, which stays on the line.
  EXPECT_FALSE(junction->switchTracks);
  EXPECT_FALSE(first->isDependentTrain);
}

TEST_F(Junction, NobodyWaitsForATrainThatIsStillFarAway) {
  // Five signals lie between far and the second switch. That one joins the line at 390, just
  // before the junction at 400, so the ways of the two trains meet.
  for (float place : {50.0f, 100.0f, 150.0f, 200.0f}) signal(loop, place);
  Ref<SignalController> last = signal(loop, 250);
  connect(loop, 310, line, 390);
  open();
  Ref<TrainController> far = train({"far"}, loop, 10), near = train({"near"}, line, 200);
  send(far, 2, 1);
  EXPECT_EQ(last->actualState, SignalState::Yellow);
  // Near asks later but is much closer. Far has to give up what it had reserved, so its last
  // signal turns red and it waits for near.
  send(near, 2, 2);
  runSeconds(10);
  EXPECT_EQ(home->actualState, SignalState::Yellow);
  EXPECT_EQ(last->actualState, SignalState::Red);
  EXPECT_TRUE(junction->switchTracks);
  EXPECT_EQ(far->pathFinder->dependantTrain, near);
}

TEST_F(Junction, TheBestWayIsChosen) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 200), other = this->train({"other"}, line, 1900);
  // Gives up the old way and searches again, so each answer reflects the network as it is at that
  // moment. The changes below add up: none is undone before the next one.
  auto chosen = [&] {
    runSeconds(0.1f);
    manager->unsubscribeAll(train);
    send(train, 2);
    return train->pathFinder->getTargetPlatform();
  };
  EXPECT_EQ(chosen(), 1) << "over the fewest switches";
  // The new signal is already reserved by the other train, so the way to platform 1 now lies
  // behind a reservation.
  signal(line, 1000)->object().find<TrackItem>()->AddItem(other->marker());
  EXPECT_EQ(chosen(), 2) << "a free one, even over a switch";
  EXPECT_FALSE(other->isDependentTrain) << "nobody waits for it";
  // A signal for backward trains makes the loop the wrong line for a forward one.
  signal(loop, 1000, "for the others", Direction::backward);
  EXPECT_EQ(chosen(), 1) << "rather behind another train than on the wrong line";
  item(TrackItemType::block, line, 1200);
  EXPECT_EQ(chosen(), 2);
  // The block has closed the way to platform 1, and a goods platform does not suit this train, so
  // none is left and the number is 0.
  side->platformType = PlatformType::goods;
  EXPECT_EQ(chosen(), 0);

  TrainPathFinder& finder = *train->pathFinder;
  finder.paths.clear();
  // Called directly, FindPath collects every way it finds before any choice is made: the blocked
  // one and the one to the goods platform are both there.
  finder.start(finder.FindPath(2, {}, train->marker(), Direction::forward));
  runSeconds(1);
  EXPECT_EQ(finder.paths.count(), 2) << "item by item, also past the block";
}

TEST_F(Junction, ThePlayerPassesOnlyPlatformsThatLeadOnToTheNextStop) {
  // Station 3 can be reached from the loop alone. Platform 1 would need fewer switches, but behind
  // it no way leads over to the loop.
  platform(3, 1, loop, 1900);
  open();
  Ref<CityClass> city = SceneObject::make("city")->add<CityClass>();
  city->stationid = 3;
  MainController::_gameData = Shared<GameData>::make();
  MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
  MainController::_gameData->StationList.add(Shared<StationListClass>::make(StationListClass{city}));
  Ref<TrainController> player = train({"player"}, line, 200);
  player->isPlayer = true;
  send(player, 2);
  EXPECT_EQ(endOf(player), side->item());
}

TEST_F(Junction, ASearchThatTheTrainHasOvertakenIsMadeAgain) {
  open();
  // One unit before home at 300, so that a short move is enough to pass the first item of the
  // path.
  Ref<TrainController> train = this->train({"train"}, line, 299);
  train->target_station = 2;
  train->pathFinder->startPathFinding(-1, ShortListEnum::shortest, 2);
  train->pathFinder->findAllPaths();
  // The first search is still under way, and a second one is refused until it is done.
  EXPECT_FALSE(train->pathFinder->startPathFinding(-1, ShortListEnum::shortest, 1));
  Ref<SteadyDriver> driver = train->object().add<SteadyDriver>();
  driver->speed = 30;
  // 0.2 seconds at 30 are about 6 units, which put the train past home. A path that begins with
  // home is useless now, so it is dropped; the search made later must leave home out.
  runSeconds(0.2f);
  driver->speed = 0;
  EXPECT_EQ(train->pathFinder->status, PathFinderStatus::idle);
  EXPECT_EQ(endOf(train), nullptr);
  runSeconds(20);
  EXPECT_EQ(endOf(train), side->item());
  EXPECT_FALSE(train->pathFinder->checkIfinPath(home->track_item));
}

TEST_F(Junction, NobodyIsSentToAPlatformThatAnotherTrainHasOrWants) {
  open();
  Ref<TrainController> first = train({"first"}, line, 200), second = train({"second"}, line, 100);
  Ref<TrainController> third = train({"third"}, line, 50);
  // 20 before platform 1, which counts as taking it, so first is left with platform 2 and the
  // other two with nothing.
  Ref<TrainController> standing = train({"standing"}, line, 1480);
  send(first, 2);
  EXPECT_EQ(endOf(first), side->item()) << "at the other platform stands a train";
  send(second, 2);
  EXPECT_EQ(endOf(second), nullptr);
  send(third, 2);
  // At 1900 the train is well past the platform at 1500. That frees one platform for two waiting
  // trains.
  standing->reseat(line->track, 1900, Direction::forward);
  runSeconds(20);
  EXPECT_EQ(endOf(second), main->item()) << "who asked first gets it";
  EXPECT_EQ(endOf(third), nullptr);
  for (const Ref<TrainController>& train : {first, second, third}) manager->unsubscribeAll(train);
  expectNothingReserved();
}

TEST_F(Junction, PushingCoachesIntoASwitchEndsTheTrip) {
  open();
  Game::inputController = SceneObject::make("hub")->add<InputController>();
  Ref<EndController> end = Game::inputController->object().add<EndController>();
  Game::inputController->endController = end;
  // The coaches stand at 480 and 460, beyond the switch at 400. After the turn the last one leads,
  // running back towards it.
  Ref<TrainController> player = train({"player", 2}, line, 500);
  player->isPlayer = true;
  player->reverseTrain();
  EXPECT_EQ(player->behind()->behind()->direction, Direction::backward);
  player->object().add<SteadyDriver>()->speed = 10;
  // After 5 seconds at 10 the leading coach is at 410, still clear of the switch. Three more take
  // it to 380, over the switch with the engine pushing from behind.
  runSeconds(5);
  EXPECT_FALSE(end->hasEnded());
  expectComplaint("there is no PauseMenuManager");  // the ending reaches for the pause of a trip that this train lacks
  runSeconds(3);
  EXPECT_TRUE(end->hasEnded());
  EXPECT_EQ(MainController::endResult, TripResult::derailed);
}

// Signals at 300, 700, 1100 and 1500, the platform at 1900; the train stands at 100.
struct Blocks : Running {
  Ref<TrackType> line = track("line", 4000);
  List<Ref<SignalController>> signals;
  Blocks() {
    for (float place : {300.0f, 700.0f, 1100.0f, 1500.0f})
      signals.add(signal(line, place, "signal " + text(place), Direction::forward));
    signal(line, 500, "for the others", Direction::backward);
    item(TrackItemType::speedlimit, line, 1700);
    platform(2, 1, line, 1900);
    platform(3, 1, line, 3500);
  }
  // The first letters of the four signal states, in the order of their places: GYRR is green at
  // 300, yellow at 700 and red at 1100 and 1500. The backward signal at 500 is not among them.
  std::string aspects() {
    std::string text;
    for (const Ref<SignalController>& signal : signals) text += nameOf(signal->actualState)[0];
    return text;
  }
};

TEST_F(Blocks, SignalsShowHowFarTheWayIsFree) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 100);
  struct Ahead {
    float place;
    const char* aspects;
  };
  Ref<TrainController> slow = this->train({"slow"}, line, 3900);
  // A full block stays free behind the train ahead. At 1600 it is beyond the signal at 1500, so
  // that one and the one before it are red, 700 is yellow and 300 green. At 1200 everything moves
  // one signal nearer. At 3700 it is past the platform and does not matter.
  for (const Ahead& ahead :
       {Ahead{1600, "GYRR"}, Ahead{1200, "YRRR"}, Ahead{1000, "RRRR"}, Ahead{400, "RRRR"}, Ahead{3700, "GGGY"}}) {
    // The way of the last round is given up before the slow train is moved, or its reservations
    // would show in the next result.
    manager->unsubscribeAll(train);
    slow->reseat(line->track, ahead.place, Direction::forward);
    send(train, 2);
    EXPECT_EQ(aspects(), ahead.aspects) << "a train at " << ahead.place;
    // Only a train before the platform at 1900 is one to wait for.
    EXPECT_EQ(train->pathFinder->dependantTrain == slow, ahead.place < 1900);
    train->pathFinder->refreshPath();
    EXPECT_EQ(train->pathFinder->train_state == TrainPathStatus::train_stop, ahead.place < 1500);
  }
  train->object().add<SteadyDriver>()->speed = 14;
  // 90 seconds at 14 are 1260 units, from 100 to 1360. Three signals have been passed and are red
  // again.
  runSeconds(90);
  EXPECT_EQ(aspects(), "RRRY") << "the last one before the platform";
}

TEST_F(Blocks, AnErrorInOneTrainsPathCostsNoOther) {
  signal(line, 2500, "beyond the first station");
  open();
  Ref<TrainController> broken = train({"broken"}, line, 2600), other = train({"other"}, line, 100);
  send(broken, 3);
  send(other, 2);
  ASSERT_EQ(aspects(), "GGGY");
  // Announced before the path is broken, because the refresh is expected to complain about it.
  expectComplaint("broken");
  broken->pathFinder->selected_path->path[0] = nullptr;
  // All four are set to red by hand, so GGGY can come back only if the refresh reached the other
  // train in spite of the error.
  for (const Ref<SignalController>& signal : signals) signal->changeSignalState(SignalState::Red, "");
  manager->refreshAllTrains(nullptr);
  runSeconds(0.2f);
  EXPECT_EQ(aspects(), "GGGY");
}

TEST_F(Blocks, LongWaysAreFoundInParts) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 100);
  Ref<Diary> diary = diaryOf(train);
  send(train, 3);
  // The first search ends at the platform of station 2, on the way to station 3.
  EXPECT_EQ(train->pathFinder->completion_state, PathCompletionState::half_path);
  EXPECT_EQ(endOf(train)->track_position, 1900);
  train->object().add<SteadyDriver>()->speed = 14;
  // 1400 units take the train to 1500, still before the platform at 1900. By then the second part
  // must have been found, so that it need not stop there.
  runSeconds(100);
  EXPECT_EQ(train->pathFinder->completion_state, PathCompletionState::full_path);
  EXPECT_EQ(endOf(train)->track_position, 3500);
  EXPECT_EQ(diary->found, 2);
}

TEST_F(Blocks, ThePlayersHalfPathEndsAtARedSignalUntilTheRestIsFree) {
  signal(line, 2500, "beyond the first station");
  open();
  Ref<TrainController> other = this->train({"other"}, line, 3490), train = this->train({"train"}, line, 100);
  train->isPlayer = true;
  MainController::_gameData = Shared<GameData>::make();
  MainController::_gamePlayTripData = Shared<GamePlayTripData>::make();
  Ref<CityClass> city = SceneObject::make("city")->add<CityClass>();
  city->stationid = 3;
  MainController::_gameData->StationList = {Shared<StationListClass>::make()};
  MainController::_gameData->StationList[0]->city = city;
  send(train, 3);
  runSeconds(20);
  // The other train stands at 3490, just before the platform the player wants. The way is
  // therefore reserved no further than the signal at 1500, which stays red, and the one before it
  // is yellow.
  EXPECT_EQ(aspects(), "GGYR");
  other->object().parent()->destroyNow();
  runSeconds(15);
  // With the whole way free, the signal at 2500 is the last before the platform, so the four
  // before it can all be green.
  EXPECT_EQ(aspects(), "GGGG");
}

TEST_F(Blocks, SignalsForTheOtherDirectionAreNotReported) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 100);
  Ref<Diary> diary = diaryOf(train);
  train->pathFinder->trackItemCrossedInPath.add(diary.get(), &Diary::write);
  send(train, 2);
  train->object().add<SteadyDriver>()->speed = 50;
  runSeconds(10);
  // The train has run from 100 to about 600, past the signals at 300 and 500. The diary listens to
  // two events, so the first signal is there twice, while the backward one at 500 is in neither.
  EXPECT_EQ(diary->passed, (List<Ref<TrackItem>>{signals[0]->track_item, signals[0]->track_item}));
}

TEST_F(Blocks, TheFastestTrainsGetTheirWholeWayBeforeTheyLeave) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 100);
  train->trainType = TrainType::superfast;
  send(train, 3);
  // The train has not moved, yet its path is complete, unlike that of an ordinary train, which
  // begins with half a path.
  runSeconds(15);
  EXPECT_EQ(train->pathFinder->completion_state, PathCompletionState::full_path);
  EXPECT_NEAR(train->pathFinder->getDistanceToStation(), 3400, 0.01f);
  EXPECT_NEAR(train->pathFinder->getDistanceToSpeedLimitItem(), 1600, 0.01f);
}

TEST_F(Blocks, ATrainThatRunsIntoAnothersWayIsTakenAwayAndLeavesNothingBehind) {
  expectComplaint("not the first to subscribe");
  open();
  // Counted before any train is laid, because markers of trains are track items too. At the end
  // just the marker of the other train may have been added.
  int items = line->track_items.count();
  Ref<TrainController> other = train({"other"}, line, 3900);
  // Its last coach passes the signal for the others just as its engine passes the one that isn't its own.
  Ref<TrainController> train = this->train({"train", 10}, line, 250);
  giveDriver(train);
  send(train, 2);
  // Put in front after the train has reserved its way, so the train reaches its own signal as the
  // second in the list. At 14 the engine needs about 32 seconds for the 450 units to it.
  signals[1]->track_item->subscribed.insertAt(0, other->marker());
  train->object().add<SteadyDriver>()->speed = 14;
  runSeconds(35);
  EXPECT_FALSE(train);
  EXPECT_EQ(manager->train_list, List<Ref<TrainController>>{other});
  EXPECT_TRUE(manager->train_trainData.empty());
  EXPECT_EQ(line->track_items.count(), items + 1);
  manager->unsubscribeAll(other);
  expectNothingReserved();
}

TEST_F(Blocks, ATrainThatStandsInTheWayIsPutBeforeItsPlatform) {
  open();
  Ref<TrainController> train = this->train({"train", 2}, line, 100);
  Ref<AITrainManager> driver = giveDriver(train);
  Ref<AITrainAssistant> planner = train->object().add<AITrainAssistant>();
  send(train, 2);
  manager->SkipTrackItemForSingleTrain(train);
  runFrame();
  // 2 past the speed limit board at 1700, the last item before the platform at 1900, which leaves
  // 198. The coaches are drawn up close: the second is 10 behind the engine instead of 40.
  EXPECT_EQ(train->current_position, 1702);
  EXPECT_EQ(train->behind()->behind()->current_position, 1692);
  EXPECT_EQ(train->track_item[2], endOf(train));
  EXPECT_EQ(train->pathFinder->getDistanceToStation(), 198);
  EXPECT_EQ(driver->runningState, AIRunningState::Run);
  EXPECT_EQ(planner->stationState, StationState::cruising);
  // The train has jumped over its signals, so what it had reserved on the way must be given back.
  EXPECT_EQ(aspects(), "RRRR");
  expectNothingReserved();
}

TEST_F(Blocks, OnlyNearTrainsAreHeard) {
  open();
  Ref<AITrainManager> driver = giveDriver(train({"train"}, line, 100));
  Ref<SceneObject> camera = SceneObject::make("camera")->add<Camera>()->object();
  // At exactly 350 the sound keeps the state it had: off after 351, on after 349. The order of the
  // pairs matters for this.
  for (auto [away, heard] : {std::pair{351.0f, false}, {350.0f, false}, {349.0f, true}, {350.0f, true}}) {
    camera->setPosition(driver->object().position() + Vector3{0, away, 0});
    runSeconds(2.1f);
    EXPECT_EQ(driver->soundActive, heard) << away;
  }
}

// As trains are built, coupled and uncoupled.
TEST_F(Blocks, UnitsMayBeTurnedAtOnceAddedTwiceAndDestroyedOnTheTrack) {
  open();
  int items = line->track_items.count();
  // Laid without the helper, which would run frames: the train is to be turned before its parts
  // have had one.
  Ref<TrainController> train = layTrain({"train", 1}, line->track, 100);
  train->SetDirection(Direction::backward, false);
  train->MyUpdate();
  runSeconds(0.1f);
  EXPECT_FALSE(train->mysplinewalkerdistance->forward);
  // The coach's marker is added a second time by hand. The count must still be one for the engine
  // and one for the coach.
  manager->AddTrackItem(train->behind()->marker());
  ASSERT_EQ(line->track_items.count(), items + 2);
  train->behind()->object().destroyNow();
  EXPECT_EQ(line->track_items.count(), items + 1);
  // The engine's marker at 100 lies nearer, but the answer is the signal at 300.
  EXPECT_EQ(manager->getNextItem(line->track, 0, Direction::forward), signals[0]->track_item);
}

TEST_F(Blocks, CoachesSoundLikeTheirEngine) {
  open();
  Ref<TrainController> train = this->train({"train", 1}, line, 100);
  Ref<SceneObject> engineModel = SceneObject::make("engine model"), coachModel = SceneObject::make("coach model");
  Ref<TrainData> data = train->object().add<TrainData>();
  data->engine = engineModel->add<TrainParentData>();
  data->engine->trainModel.add(engineModel->add<CompartmentData>());
  engineModel->add<SoundData>()->trainSound = engineModel->add<TrainSoundManager>();
  Ref<TrainTrackSoundSystem> engine = engineModel->add<TrainTrackSoundSystem>();
  engine->_trackAudioData.add({.audioClips = engineModel->add<SoundSource>(), .volume = {0, 0.7f}});
  engineModel->find<TrainSoundManager>()->_trainTrackSoundSystem = engine;
  // This is the one link from the coach's model to the train. Init is given nothing, so it has to
  // reach the engine's sounds from here.
  coachModel->add<PhysicalPosition>()->reference[0] = train->behind()->object();
  Ref<CompartmentSoundManager> sound = spawn("CompartmentSoundManager", coachModel)->find<CompartmentSoundManager>();
  sound->Init();
  const TrackAudioData& coach = sound->_trainTrackSoundSystem->_trackAudioData[0];
  EXPECT_EQ(coach.volume, (Vector2{0, 0.7f}));
  EXPECT_EQ(coach.audioClips, sound->object().child("slow")->find<SoundSource>()) << "from its own place";
  EXPECT_TRUE(sound->_trainTrackSoundSystem->isIntialize);
}

TEST_F(Junction, APathIsFoundForWhoeverLacksOneAndRestoredFromTheIdsOfItsItems) {
  open();
  // A green signal that no train has reserved falls back to red by itself, here between 2.8 and
  // 3.2 seconds after it was set.
  home->start(home->checkIfActive());
  home->changeSignalState(SignalState::Green, "");
  runSeconds(2.8f);
  EXPECT_EQ(home->actualState, SignalState::Green);
  runSeconds(0.4f);
  EXPECT_EQ(home->actualState, SignalState::Red) << "nobody has reserved it";

  const Ref<TrainController> express = train({"express"}, line, 200);
  express->target_station = 2;
  // No search is started by the test: a train that is ready and has a target but no path must be
  // picked up by the manager.
  express->pathFinder->status = PathFinderStatus::ready;
  manager->FindPathForTrains();
  runSeconds(6);
  ASSERT_TRUE(express->pathFinder->selected_path);
  PathType path = *express->pathFinder->selected_path;
  const List<Ref<TrackItem>> items = path.path;
  path.copyToString();
  // An id that belongs to no item must be passed over when the path is read back, leaving neither
  // a gap nor a null entry.
  path.items.insertAt(1, "no such item");
  path.path.clear();
  path.copyFromString();
  EXPECT_EQ(path.path, items);

  path.Add(express->marker(), Direction::forward);
  // Items and directions are parallel lists, so taking the marker out has to remove its direction
  // as well.
  path.removeTrains();
  EXPECT_EQ(path.path, items);
  EXPECT_EQ(path.directions.count(), items.count());
  EXPECT_EQ(home->track_item->getDirection(), 2) << "only trains run in one";
  express->SetDirection(Direction::backward, false);
  EXPECT_EQ(express->marker()->getDirection(), static_cast<int>(Direction::backward));
}

}  // namespace
