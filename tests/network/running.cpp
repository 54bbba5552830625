/*
 * Tests how trains on small railways find their way, reserve track, set signals and keep their
 * coaches together. The fixtures lay the tracks, and each test calls open() before it puts trains
 * on them. send() asks for a way and lets six seconds pass, but a train stands still until it gets
 * a SteadyDriver, so reservations can be checked before anything moves. After that, places follow
 * from speed times seconds.
 */
#include "SmallRailway.h"
#include "TestTrain.h"
#include "network/CompartmentSoundManager.h"
#include "trains/AITrainManager.h"
#include "trains/UnitModel.h"
#include "trip/EndController.h"
#include "trip/Game.h"
#include "trip/InputController.h"

namespace {

struct Running : SmallRailway {
  // Whatever the train passes, in order.
  struct Diary : Component {
    List<Ref<TrackItem>> passed;
    // A way that is found in two parts counts twice.
    int found = 0;
    void write(Ref<TrackItem> item) { passed.add(item); }
    void count() { ++found; }
    COMPONENT(Diary, Component)
  };

  Ref<TrainController> train(const TrainPlan& plan, const Ref<TrackType>& on, float place) {
    Ref<TrainController> train = layTrain(plan, on->track, place);
    runFrame();
    runFrame();
    return train;
  }
  Ref<Diary> diaryOf(const Ref<TrainController>& train) {
    Ref<Diary> diary = train->object().add<Diary>();
    train->pathFinder->trackItemCrossed.add(diary.get(), &Diary::write);
    train->pathFinder->pathFoundEvent.add(diary.get(), &Diary::count);
    return diary;
  }
  // Platform -1 leaves the choice to the path finder. A true result doesn't mean that there is a
  // way yet: endOf() may still be null afterwards. A failed ASSERT leaves only this helper, and
  // the test goes on.
  void send(const Ref<TrainController>& train, int station, int platform = -1) {
    train->target_station = station;
    train->pathFinder->refreshState = RefreshState::needs_refresh;
    ASSERT_TRUE(train->pathFinder->startPathFinding(station, ShortListEnum::shortest, platform));
    runSeconds(6);
  }
  static Ref<TrackItem> endOf(const Ref<TrainController>& train) { return train->pathFinder->getNextStationItem(); }
  void expectNothingReserved() {
    for (const Ref<TrackType>& track : manager->tracks)
      for (const Ref<TrackItem>& item : track->track_items)
        EXPECT_EQ(item->getSubscribedNumber(), 0) << item->object().path();
  }
};

struct Junction : Running {
  // Members are initialised in the order of their declaration, so the tracks must stay above
  // everything that is laid on them.
  Ref<TrackType> line = track("line", 2000), loop = track("loop", 2000);
  Ref<PlatformController> main = platform(2, 1, line, 1500), side = platform(2, 2, loop, 1500);
  Ref<SignalController> home = signal(line, 300, "home", Direction::forward);
  // Lies on the line beyond the switch at 400, so a train that turns off to the loop must not
  // report it.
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
  // 200 on the line up to the switch, then the curve, then 1020 on the loop.
  float way = (400 - 200) + junction->spline->length() + (1500 - 480);
  EXPECT_NEAR(express->pathFinder->getDistanceToStation(), way, 0.01f);
  EXPECT_NEAR(express->pathFinder->getDistanceToSignal(), 100, 0.01f);

  express->object().add<SteadyDriver>()->speed = 14;
  const auto& [entry, exit] = junction->connectedTrackItems;
  // 21 s at 14 make 294. The engine began 200 before the switch and the fifth coach, at 20 each,
  // 300 before it, so that coach is still about 6 short and the switch must stay reserved.
  runSeconds(21);  // the engine is past the switch, the last coach isn't
  EXPECT_FALSE(express->is_connecting_spline);
  EXPECT_EQ(express->current_track, loop->track);
  EXPECT_EQ(junction->getSubscribedItem(0), express->marker());
  EXPECT_EQ(home->actualState, SignalState::Red);
  runSeconds(16);
  EXPECT_EQ(diary->passed, (List<Ref<TrackItem>>{home->track_item, entry, exit}));
  EXPECT_EQ(junction->getSubscribedItem(0), nullptr);
  EXPECT_NEAR(express->pathFinder->getDistanceToStation(), way - 14 * 37, 1);
  // Positions count along one track, so the gaps can be compared only now that the last coach is
  // on the loop too.
  float before = express->current_position;
  for (Ref<CompartmentController> coach = express->behind(); coach; coach = coach->behind()) {
    EXPECT_NEAR(before - coach->current_position, 20, 0.3f) << coach->object().name();
    before = coach->current_position;
  }
}

TEST_F(Junction, NobodyIsSentToAPlatformThatAnotherTrainHasOrWants) {
  open();
  Ref<TrainController> first = train({"first"}, line, 200), second = train({"second"}, line, 100);
  Ref<TrainController> third = train({"third"}, line, 50);
  // Just before platform 1 at 1500, which is therefore taken until this train is moved on to 1900.
  Ref<TrainController> standing = train({"standing"}, line, 1480);
  send(first, 2);
  EXPECT_EQ(endOf(first), side->item()) << "at the other platform stands a train";
  send(second, 2);
  EXPECT_EQ(endOf(second), nullptr);
  send(third, 2);
  standing->reseat(line->track, 1900, Direction::forward);
  // The test doesn't ask again: the waiting trains must repeat their search themselves. The first
  // train never moves and keeps platform 2, so there is one platform for two of them.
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
  Ref<TrainController> player = train({"player", 2}, line, 500);
  player->isPlayer = true;
  player->reverseTrain();
  EXPECT_EQ(player->behind()->behind()->direction, Direction::backward);
  // The last coach starts near 460 and is pushed towards the switch at 400. After 5 s it is near
  // 410 and the trip goes on; after 8 s it is near 380 and the result has changed from -1 to 0.
  player->object().add<SteadyDriver>()->speed = 10;
  runSeconds(5);
  EXPECT_EQ(end->tripEndResult, -1);
  runSeconds(3);
  EXPECT_EQ(end->tripEndResult, 0);
}

// Signals at 300, 700, 1100 and 1500, the platform at 1900; the train stands at 100.
struct Blocks : Running {
  Ref<TrackType> line = track("line", 4000);
  List<Ref<SignalController>> signals;
  Blocks() {
    for (float place : {300.0f, 700.0f, 1100.0f, 1500.0f})
      signals.add(signal(line, place, "signal " + text(place), Direction::forward));
    // Not added to the list, so aspects() leaves it out.
    signal(line, 500, "for the others", Direction::backward);
    platform(2, 1, line, 1900);
    platform(3, 1, line, 3500);
  }
  // One letter for each signal in the list, by place: "GYRR" is green at 300, yellow at 700 and
  // red at 1100 and 1500.
  std::string aspects() {
    std::string text;
    for (const Ref<SignalController>& signal : signals) text += nameOf(signal->actualState)[0];
    return text;
  }
};

TEST_F(Blocks, SignalsShowHowFarTheWayIsFree) {
  open();
  // Needs this-> because the new variable already hides the method of the same name in its own
  // initialiser.
  Ref<TrainController> train = this->train({"train"}, line, 100);
  send(train, 2);
  EXPECT_EQ(aspects(), "GYRR");
  struct Ahead {
    float place;
    const char* aspects;
  };
  Ref<TrainController> slow = this->train({"slow"}, line, 3900);
  // From 1200 to 1000 the other train comes one block nearer, and the aspects move back by one
  // signal. At 705 it has barely passed the signal at 700 and still gives the same result as at
  // 600. At 3700 it is beyond the platform and changes nothing.
  for (const Ahead& ahead :
       {Ahead{1200, "GYRR"}, Ahead{1000, "YRRR"}, Ahead{705, "RRRR"}, Ahead{600, "RRRR"}, Ahead{3700, "GYRR"}}) {
    // The way of the previous case and its reservations go first, so that each case starts from a
    // free line.
    train->pathFinder->forgetPath();
    manager->unsubscribeAll(train);
    slow->reseat(line->track, ahead.place, Direction::forward);
    send(train, 2);
    EXPECT_EQ(aspects(), ahead.aspects) << "a train at " << ahead.place;
  }
  train->object().add<SteadyDriver>()->speed = 14;
  // 90 s at 14 bring the train from 100 to 1360, between the last two signals.
  runSeconds(90);
  EXPECT_EQ(aspects(), "RRRY") << "the last one before the platform";
}

TEST_F(Blocks, LongWaysAreFoundInParts) {
  open();
  Ref<TrainController> train = this->train({"train"}, line, 100);
  Ref<Diary> diary = diaryOf(train);
  send(train, 3);
  EXPECT_EQ(train->pathFinder->completion_state, PathCompletionState::half_path);
  EXPECT_EQ(endOf(train)->track_position, 1900);
  train->object().add<SteadyDriver>()->speed = 14;
  // The train is now near 1500, still 400 short of where the first part ends, and the second part
  // must already be there.
  runSeconds(100);
  EXPECT_EQ(train->pathFinder->completion_state, PathCompletionState::full_path);
  EXPECT_EQ(endOf(train)->track_position, 3500);
  EXPECT_EQ(diary->found, 2);
}

TEST_F(Blocks, ATrainThatIsTakenAwayLeavesNothingBehind) {
  open();
  Ref<TrainController> train = this->train({"train", 2}, line, 100);
  Ref<TrainData> data = train->object().add<TrainData>();
  data->engine = train->object().parent()->add<TrainParentData>();
  for (const Ref<SceneObject>& point : train->object().parent()->children()) data->engine->train_points.add(point);
  manager->train_trainData.add(data->engine);
  send(train, 2);
  manager->RemoveAllSubscribtion(train, data);
  runFrame();
  // This Ref doesn't keep the train alive; it turns false when the train is gone.
  EXPECT_FALSE(train);
  EXPECT_TRUE(manager->train_list.empty());
  EXPECT_TRUE(manager->train_trainData.empty());
  // Five signals and two platforms; more would mean that something of the train is still on the
  // track.
  EXPECT_EQ(line->track_items.count(), 7);
  expectNothingReserved();
}

TEST_F(Blocks, CoachesSoundLikeTheirEngine) {
  open();
  Ref<TrainController> train = this->train({"train", 1}, line, 100);
  // The coach starts with a volume of 0, so the 0.7 found after Init() must come from the engine.
  auto bands = [](const Ref<SceneObject>& object, float volume) {
    auto sounds = object->add<TrainTrackSoundSystem>();
    sounds->_trackAudioData.add({object->add<Speaker>(), {}, {}, {}, {0, volume}});
    return sounds;
  };
  Ref<SceneObject> engineModel = SceneObject::make("engine model"), coachModel = SceneObject::make("coach model");
  Ref<TrainData> data = train->object().add<TrainData>();
  data->engine = engineModel->add<TrainParentData>();
  data->engine->trainModel.add(engineModel);
  engineModel->add<SoundData>()->trainSound = engineModel->add<TrainSoundManager>();
  engineModel->find<TrainSoundManager>()->_trainTrackSoundSystem = bands(engineModel, 0.7f);
  coachModel->add<PhysicalPosition>()->reference.add(train->behind()->object());
  Ref<CompartmentSoundManager> sound = SceneObject::make("sound", coachModel)->add<CompartmentSoundManager>();
  sound->_trainTrackSoundSystem = bands(coachModel, 0);
  sound->Init();
  const TrackAudioData& coach = sound->_trainTrackSoundSystem->_trackAudioData[0];
  EXPECT_EQ(coach.volume, (Vector2{0, 0.7f}));
  EXPECT_EQ(coach.audioClips, coachModel->find<Speaker>()) << "from its own place";
  EXPECT_TRUE(sound->_trainTrackSoundSystem->isIntialize);
}

}  // namespace
