// The levels of the seasons, each from its first talk to its last report.
#include "Tour.h"
#include "events/SeasonTrip.h"
#include "events/help/BarFillSystem.h"
#include "minigames/wires/WireHands.h"
#include "missions/chainpull/ChainPullEventSeason.h"
#include "missions/elephants/AnimalCrossingEvent.h"
#include "missions/filming/FilmShootEvent.h"
#include "missions/firstday/FirstDayEvent.h"
#include "missions/maintenance/MaintenanceSeason.h"
#include "missions/passenger/PregnantLadyEvent.h"
#include "missions/rescue/AvalancheRescueEvent.h"
#include "missions/snow/SnowWayOutEvent.h"
#include "platform/motion/VirtualCamera.h"
#include "trip/cab/CabObject.h"
#include "trip/cab/DrivingController.h"

namespace {

// Plays a level and takes pictures of its moments. The tour's own trip is not used.
class StoryTour {
 public:
  // The menu has to be running before a level can start from it. Once this has returned, the level
  // is under way, and the stretches may ask for its mission.
  StoryTour(Tour& tour, EventEnum story) : tour_(tour) {
    tour.startAtMenu();
    if (!level.start(story)) throw Error("The level does not start");
  }

  // Open to the stretches, which set the driver's top speed and the level's impatience through it.
  SeasonTrip level;

  // Plays on until the moment holds, lets `later` seconds pass and then takes the picture, so the
  // name belongs to the state after the wait. A moment that always holds turns this into a plain
  // timed picture. A level that never gets there ends the stretch with the name in the error.
  void pictureWhen(const std::string& name, const std::function<bool()>& moment, float later = 0.4f) {
    if (!level.playUntil(moment)) throw Error("The level does not come to: " + name);
    level.driver.wait(later);
    tour_.picture(name);
  }
  // The report on a part, and on to the next.
  void report(const std::string& name) {
    // Going on closes the report, so that the next call waits for the report of the next part and
    // not for this one.
    pictureWhen(name, [] { return SeasonTrip::report() != nullptr; });
    level.goOn();
  }

 private:
  Tour& tour_;
};

// True while the radio shows buttons to answer with, which marks the points where the player is
// asked something.
bool offersReply() { return !radio().responsesBtns.empty(); }
bool isTalking() { return conversations().isTalking(); }

// Plays the level at a speed that it accepts and follows the train's approach to the gang by the
// distance left.
const Stretch trackGang("track-gang", [](Tour& tour) {
  StoryTour story(tour, EventEnum::maintenanceSeason);
  // Gives back a condition that looks the mission up whenever it is asked, so it can be made
  // before the train is anywhere near.
  const auto gangWithin = [](float metres) {
    return [=] { return currentMission<MaintenanceEventSeason>()->position.ahead() < metres; };
  };
  story.pictureWhen("order", isTalking, 3);
  story.pictureWhen("vest", [] {
    return conversations().communicationUIManager->_faceToFaceCommunicationMessenger->rewardItemController->isClicked;
  });
  story.report("order-given");

  // Kept low for this level; the next stretch shows what becomes of 70.
  story.level.driver.topSpeed = 45;
  story.pictureWhen("setting-out", [] { return PlayerTrainManager::speed > 20; });
  story.pictureWhen("warning", offersReply);
  // The distances have to fall, as a larger one after a smaller would hold at once. There is no
  // wait after the moment, because the train moves on meanwhile and the picture would no longer
  // fit its name.
  for (int metres : {240, 175, 140, 95, 70, 30, 8})
    story.pictureWhen(text(metres) + "-metres", gangWithin(static_cast<float>(metres)), 0);
  // Below zero the gang lies behind the train. The reply has to be offered as well, so this waits
  // for the question that follows the passing.
  story.pictureWhen("counted", [&] { return gangWithin(0)() && offersReply(); });
  story.report("passed");
  story.pictureWhen("marks", isTalking, 3);
  story.report("finished");
});

// The same level driven too fast, up to the report on its loss. Impatience is set before the first
// report, since the talk up to there has its pictures in the stretch above.
const Stretch tooFast("track-gang-lost", [](Tour& tour) {
  StoryTour story(tour, EventEnum::maintenanceSeason);
  story.level.isImpatient = true;
  story.report("order-given");
  story.level.driver.topSpeed = 70;
  story.pictureWhen("too-fast", stage::isWarning, 3);
  story.report("lost");
});

const Stretch weddingTrain("wedding-train", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Avalanche_Rescue);
  using Rescue = AvalancheRescueEvent;
  // Compares with at least, so a state that went by between two checks still counts, and so does
  // one that has long been reached.
  const auto in = [](int state) { return [=] { return currentMission<Rescue>()->eventState >= state; }; };
  // The camera is taken by value, so the condition holds its own reference to it after this call
  // has ended.
  const auto films = [](Ref<VirtualCamera> camera) { return [=] { return camera->active(); }; };
  // Fetched once, as the level has started by now; the whole stretch then relies on this one
  // mission.
  const Rescue& rescue = *currentMission<Rescue>();
  story.pictureWhen("station", films(rescue.outerView), 1);
  for (int i = 0; i < rescue.aiAngles.count(); ++i)
    story.pictureWhen("train-" + text(i + 1), films(rescue.aiAngles[i]), 1.5f);
  // The state stays reached after the first round, so the three pictures come 4.2 seconds apart:
  // about 4.2, 8.4 and 12.6 seconds into the show.
  for (int i = 1; i <= 3; ++i) story.pictureWhen("avalanche-" + text(i), in(Rescue::State_MountainShow), 4.2f);
  story.pictureWhen("call", films(rescue.playerView), 1.5f);
  story.pictureWhen("run", films(rescue.runningView), 1);
  story.pictureWhen("out", [] { return PlayerTrainManager::speed > 40; });
  story.pictureWhen("halfway", offersReply);
  story.pictureWhen("close", in(Rescue::State_CoupleTrain), 2);
  story.pictureWhen("touching", films(rescue.couplingViewFinal), 1);
  // Waits for the bar to be fully faded in, as a half-transparent one would spoil the picture.
  story.pictureWhen("couple", [&] { return rescue.couplingBar->alpha == 1; });
  const WireConnectMiniGame& game = *rescue.miniGameObj;
  story.pictureWhen(
      "lines", [&] { return game.gameStats == WireConnectMiniGameStats::Stats_Running; }, 1);
  // Drags each wire onto the destination with the same index, and gives the line a second to
  // settle before its picture.
  for (int i = 0; i < 3; ++i) {
    dragOnto(*game.connectedWires[i], *game.wireDestinations[i]);
    story.pictureWhen(
        "line-" + text(i + 1), [] { return true; }, 1);
  }
  story.pictureWhen("back", in(Rescue::State_AgainMoveTrain), 4);
  // One picture for each camera in the list, in the order in which the mission keeps them.
  for (int i = 0; i < rescue.listOfAngle.count(); ++i)
    story.pictureWhen("back-" + text(i + 1), films(rescue.listOfAngle[i]), 1);
  story.report("finished");
});

const Stretch snowCutter("snow-cutter", [](Tour& tour) {
  StoryTour story(tour, EventEnum::Snow_Way_Out);
  using Drifts = SnowWayOutEvent;
  const Drifts& mission = *currentMission<Drifts>();
  const auto films = [](Ref<VirtualCamera> camera) { return [=] { return camera->active(); }; };
  story.pictureWhen("talk", isTalking, 3);
  // The first round takes the engine at a fifth of the camera's way. The second takes it at nine
  // tenths and then the cutter, whose view comes after the engine's.
  for (float share : {0.2f, 0.9f}) {
    const auto rolled = [&](const Ref<VirtualCamera>& camera) {
      return [=] { return camera->active() && camera->trackPosition > share; };
    };
    story.pictureWhen("engine", rolled(mission.engineIntroView), 0);
    if (share > 0.5f) story.pictureWhen("cutter", rolled(mission.snowCutterIntroView), 0);
  }
  // The buttons come one after the other, and each is tapped only once it is fully faded in.
  for (const Ref<CanvasGroupButton>& button : {mission.couplingBtn, mission.snowCutterStartBtn}) {
    story.pictureWhen("button", [&] { return button->canvasGroup->alpha == 1; });
    story.level.driver.tap(button->object());
    story.pictureWhen(
        "pressed", [] { return true; }, 1.5f);
  }
  story.pictureWhen("ready", [&] { return mission.snowCutterBtn->canvasGroup->alpha == 1; });
  // Brings the layout up to date first, so that the centre read below is where the button now
  // stands.
  layOutNow();
  const Vector3 middle = mission.snowCutterBtn->object().find<Rectangle>()->centre();
  // The finger stays down while the drifts are counted and is lifted after the report, because the
  // cutter's button has to be held.
  pressTouch(1, {middle.x, middle.y});
  // Rising counts compared with at least, so several drifts cleared between two checks do not stop
  // the stretch.
  for (int cleared : {1, 3, 6, 9, 13, 17, 21})
    story.pictureWhen(text(cleared) + "-drifts", [&] { return mission.snowCutter->noOfSnowCleared >= cleared; });
  story.report("finished");
  releaseTouch(1);
});

// A level that is only talked through, line by line.
void talkThrough(Tour& tour, EventEnum level) {
  StoryTour story(tour, level);
  // Goes round once for each change of speaker, until the report is up: two lines in a row by the
  // same person give one picture.
  for (int line = 1; !SeasonTrip::report(); ++line) {
    // Noted before the wait, so that the condition can tell when someone else begins. The report
    // is part of that condition too, since nobody speaks after the last line.
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(
        text(line), [&] { return SeasonTrip::report() || conversations().speaker != speaker; }, 1.2f);
  }
  story.report("finished");
}

const Stretch thankYou("thank-you", [](Tour& tour) { talkThrough(tour, EventEnum::rewardDay); });
const Stretch firstDay("first-day", [](Tour& tour) { talkThrough(tour, EventEnum::trainingDay); });
const Stretch firstMorning("first-morning", [](Tour& tour) {
  StoryTour story(tour, EventEnum::trainingDay);
  for (int second : {3, 6, 9, 12}) story.pictureWhen("platform-" + text(second), stage::isCurtainUp, 2.8f);
});

// The driven part of the first day. The prologue has stretches of its own and is hurried through
// here.
const Stretch firstDrive("first-drive", [](Tour& tour) {
  StoryTour story(tour, EventEnum::trainingDay);
  story.level.isImpatient = true;
  if (!story.level.playToReport()) throw Error("The prologue does not end");
  story.level.goOn();
  // Turned off again before the drive, whose shots and talks are to run at their full length.
  story.level.isImpatient = false;
  // Looked up with each use, so the conditions below follow whichever mission is current when they
  // are checked.
  const auto mission = [] { return currentMission<FirstDayEvent>(); };
  // Tells the cameras by the names of their objects. The name is copied into the condition, which
  // outlives the argument, and a moment without a chosen camera counts as no.
  const auto films = [](const std::string& camera) {
    return [camera] {
      const Ref<VirtualCamera> live = VirtualCamera::chosen();
      return live && live->object().name() == camera;
    };
  };
  const auto toSignal = [&](float metres) { return [=] { return stage::distanceTo(mission()->signal) < metres; }; };
  story.pictureWhen("curtain", films("over the road"), 1.5f);
  // Timed from the curtain picture at 1.5 seconds, two seconds apart: about 3.5, 5.5 and 7.5,
  // which the names round down.
  for (int second : {3, 5, 7})
    story.pictureWhen(
        "opening-" + text(second), [] { return true; }, 2);
  story.pictureWhen("leaving", films("beside the engine"), 2);
  story.pictureWhen("above", films("above the train"), 3);
  story.pictureWhen(
      "above-later", [] { return true; }, 3);
  // Falling distances without a wait, so that each picture shows the signal as far away as its
  // name says.
  for (int metres : {100, 60, 28, 12})
    story.pictureWhen("signal-" + text(metres), toSignal(static_cast<float>(metres)), 0);
  // Past the signal there is no distance left to go by, so these four follow each other by time
  // alone.
  for (int i = 0; i < 4; ++i)
    story.pictureWhen(
        "passing-" + text(i + 1), [] { return true; }, 1.4f);
  story.pictureWhen("passed", films("beside the engine"), 2);
  story.pictureWhen("pilot", films("from the windscreen"), 2);
  story.pictureWhen("throttle", films("behind the seats"), 2);
  // The cutscene's object goes when the cutscene ends, which leaves the player at the levers.
  story.pictureWhen(
      "levers", [&] { return !mission()->cutsceneObject; }, 2);
  story.pictureWhen("to-ninety", offersReply);
  story.pictureWhen(
      "ninety", [] { return stage::speed() > 90; }, 1);
  for (const char* camera : {"at the ramp", "on the platform", "at the stop"})
    story.pictureWhen(replaced(camera, " ", "-"), films(camera), 1.5f);
  story.report("arrived");
  story.pictureWhen("two-minutes", isTalking, 2);
  // Waits for a certain speaker instead of counting lines, so it holds however many lines come
  // before.
  story.pictureWhen(
      "not-hungry", [] { return conversations().speaker == CharacterName::playeruniform; }, 1.5f);
  story.report("finished");
});
const Stretch theChain("the-chain", [](Tour& tour) {
  StoryTour story(tour, EventEnum::chainPullEventSeason);
  // Compares for equality, unlike the wedding train, so a picture has to be asked for while the
  // level is in that state or before it, in the order of play.
  const auto comesTo = [](int state) {
    return [state] { return currentMission<ChainPullEventSeason>()->eventState == state; };
  };
  using enum ChainPullEventSeason::ChainPullSeasonEvent;
  story.pictureWhen("rival-comes", stage::isCurtainUp, 3);
  story.pictureWhen("rival", comesTo(rajivTalk), 3);
  story.pictureWhen("pilot-comes", comesTo(againRajivBacktoPlace), 3);
  story.pictureWhen("pilot", comesTo(locoPilotTalk), 3);
  story.pictureWhen("in-the-cab", comesTo(leavingStation), 2);
  story.pictureWhen("horn", comesTo(checkHornBlow), 0.2f);
  story.pictureWhen("running", [] { return stage::speed() > 60; });
  story.pictureWhen("pulled", comesTo(afterChainPulling), 3);
  story.pictureWhen("coach", comesTo(gaurd_passenger), 2.5f);
  // The whole row is timed: 5.6 seconds before each of the first three pictures and 3.6 before the
  // last two, matching names that lie 6 and then 4 apart.
  for (int second : {12, 18, 24, 28, 32})
    story.pictureWhen(
        "coach-" + text(second), [] { return true; }, second > 24 ? 3.6f : 5.6f);
  story.pictureWhen("found", comesTo(againGaurd), 2);
  story.pictureWhen("going-on", comesTo(Co_Op_Mode), 4);
  story.pictureWhen("evening", comesTo(work_Assin), 3);
  story.report("finished");
});

const Stretch elephants("elephants", [](Tour& tour) {
  StoryTour story(tour, EventEnum::animalCrossing);
  TestDriver& driver = story.level.driver;
  // May give nothing while a part without the herd is played, which is why isIn tests it before
  // reading the state.
  const auto herd = [] { return currentMission<AnimalCrossingEvent>(); };
  const auto isIn = [&](AnimalCrossingEventState state) {
    return [=] { return herd() && herd()->eventState == static_cast<int>(state); };
  };
  using enum AnimalCrossingEventState;
  story.report("no-elephants");
  story.pictureWhen("two-in-a-cab", isTalking, 1);
  // Both are needed: the herd still lies ahead, and the radio waits for an answer about it.
  story.pictureWhen("warning", [&] { return herd()->herd.ahead() > 0 && offersReply(); });
  for (int metres : {300, 160})
    story.pictureWhen(
        text(metres) + "-metres", [&] { return herd()->herd.ahead() < static_cast<float>(metres); }, 0);
  story.pictureWhen("stopped", isIn(State_ShowAnimals), 3);
  // Timed by hand, because the mission stays in the same state while the view moves on.
  driver.wait(4);
  tour.picture("past-the-herd");
  story.pictureWhen("what-they-are", offersReply);
  for (const char* action : {"horn", "torch", "crackers"}) {
    story.pictureWhen(
        std::string(action) + "-before", [&] { return herd()->canvasAnimalCrossing->isActive(); }, 1);
    // Fetched anew for each way of driving the herd off, once its panel is open.
    const Ref<SceneObject> button = herd()->barFillSystem->barPressBtn->object();
    // Three long holds, each with a picture, and then short ones until the panel closes. How often
    // the button must be held is left to the level, so the loop fits any length of the bar.
    for (int moment = 1; moment <= 3; ++moment)
      driver.hold(button, 2.6f, [&] { tour.picture(action + std::string("-") + text(moment)); });
    while (herd()->canvasAnimalCrossing->isActive()) driver.hold(button, 0.5f);
    driver.wait(1);
    tour.picture(std::string(action) + "-after");
  }
  story.pictureWhen("fists", isIn(State_RajivCabin), 3);
  story.report("driven-off");
  story.pictureWhen("by-train", isTalking, 2);
  story.report("finished");
});
const Stretch seat14("seat-14", [](Tour& tour) {
  StoryTour story(tour, EventEnum::perganentLady);
  TestDriver& driver = story.level.driver;
  const auto mission = [] { return currentMission<PregnantLadyEvent>(); };
  story.pictureWhen("ticket", isTalking, 2);
  story.pictureWhen(
      "two-drivers", [] { return conversations().speaker == CharacterName::rajiv; }, 2);
  story.report("day-off");
  // The steps below read their buttons from the mission, so it has to exist before the list is
  // made.
  if (!story.level.playUntil([&] { return mission() != nullptr; })) throw Error("No train to get on");
  // In the order in which the player goes through them on the way to the seat; each button appears
  // only after the step before it.
  const List<std::pair<std::string, Ref<Button>>> steps{{"platform", mission()->findCoachBtn},
                                                        {"coach", mission()->enterCoachBtn},
                                                        {"gangway", mission()->findSeatBtn},
                                                        {"seat", mission()->sitBtn}};
  for (const auto& [name, button] : steps) {
    // A button that is not yet active in the scene could not be tapped, so its appearance is the
    // moment to wait for.
    story.pictureWhen(name, [&] { return button->object().isActiveInScene(); });
    driver.tap(button->object());
    driver.wait(1.5f);
    tour.picture(name + "-later");
  }
  // The views follow each other by themselves, so the pictures are spaced by time, 3.5 seconds
  // apart.
  for (const char* view : {"window", "neighbours", "lady"}) {
    driver.wait(3.5f);
    tour.picture(view);
  }
  story.pictureWhen(
      "from-outside", [&] { return mission()->eventState == PregnantLadyEvent::State_ShowOutside; }, 4);
  story.pictureWhen(
      "question", [&] { return mission()->miniGame->object().isActiveInScene(); }, 1);
  // The wrong answer goes first, for the picture of its reply. The level lets the player choose
  // again, and the three seconds give that reply time to pass.
  driver.tap(mission()->miniGame->wrongButton1->object());
  driver.wait(1);
  tour.picture("no-water");
  driver.wait(3);
  driver.tap(mission()->miniGame->correctButton->object());
  driver.wait(0.4f);
  tour.picture("right");
  story.pictureWhen(
      "ambulance", [&] { return mission()->siren->isPlaying(); }, 0.5f);
  // Two seconds apart, starting from the siren's picture: about 2.5, 4.5 and 6.5 seconds after it
  // begins to sound.
  for (int second : {2, 4, 7}) {
    driver.wait(2);
    tour.picture("ambulance-" + text(second));
  }
  story.report("helped");
  story.pictureWhen("ramani", isTalking, 2);
  story.report("finished");
});

// The speed is held down for the whole level, so that the train stays slow enough for the filming.
const Stretch lastTake("the-last-take", [](Tour& tour) {
  StoryTour story(tour, EventEnum::filmShoot);
  story.level.driver.topSpeed = 45;
  const auto comesTo = [](int state) {
    // The mission is fetched once for each check and tested first, because the level also has
    // parts without the film shoot.
    return [state] {
      const Ref<FilmShootEvent> mission = currentMission<FilmShootEvent>();
      return mission && mission->eventState == state;
    };
  };
  using enum FilmShootEvent::FilmShootEventState;
  story.pictureWhen("cousin", isTalking, 3);
  story.report("called");
  story.pictureWhen("guard", offersReply);
  story.pictureWhen(
      "to-the-flag", [] { return stage::speed() > 35; }, 6);
  story.pictureWhen("aboard", comesTo(State_ShowTrain), 2);
  story.pictureWhen("director", comesTo(State_DirectorCommunication), 2);
  story.pictureWhen("levers", comesTo(State_MoveTrain), 3);
  story.pictureWhen("action", [&] { return comesTo(State_StartCamera)() && offersReply(); });
  // The state stays the same through the dance, so the three pictures come 2.2 seconds apart.
  for (int second : {1, 4, 7}) story.pictureWhen("dance-" + text(second), comesTo(State_ShowActor), 2.2f);
  for (int camera : {1, 2}) {
    story.pictureWhen(
        "camera-" + text(camera),
        [&] {
          // The state alone is not enough, as the cutscene for this camera may not be there yet.
          // Asking for the state first also makes sure that there is a mission to read it from.
          return comesTo(camera == 1 ? State_View1 : State_View2)() && currentMission<EventBaseClass>()->cutsceneObject;
        },
        4);
    // Nine seconds after the moment in all, four from the picture above and five here, when the
    // train has come closer to the camera.
    story.level.driver.wait(5);
    tour.picture("camera-" + text(camera) + "-near");
  }
  story.pictureWhen("second-flag", comesTo(State_DirectorFinalMessage), 4);
  story.pictureWhen("cut", comesTo(State_LevelSucess), 2);
  story.report("last-take");
  story.pictureWhen("one-second", isTalking, 2);
  story.report("finished");
});

// Every line of a part, until the moment at which the player may drive.
void listen(StoryTour& story, const std::function<bool()>& end) {
  static int line;
  // Ends as soon as the given moment holds. The same test stands in the condition below, so the
  // last line does not wait for another speaker who never comes.
  for (line = 1; !end(); ++line) {
    const CharacterName speaker = conversations().speaker;
    story.pictureWhen(
        "line-" + text(line), [&] { return end() || conversations().speaker != speaker; }, 1.2f);
  }
}
// The path is asked for first, so the levers are read only once there is a way to drive. A scale
// of 1 means that they have come out in full.
bool mayDrive() { return stage::hasPath() && stage::levers().container->scale().x == 1; }
bool hasReport() { return SeasonTrip::report() != nullptr; }
// Gives back a condition on the distance to the station; calling the result, as in
// metresLeft(300)(), asks it at once.
auto metresLeft(float metres) {
  return [=] { return stage::toStation() < metres; };
}

const Stretch theSuit("the-suit", [](Tour& tour) {
  StoryTour story(tour, EventEnum::packageDelivery);
  listen(story, mayDrive);
  story.pictureWhen("racing", [] { return PlayerTrainManager::speed > 60; });
  // Arriving is not enough: the picture is of the talk that begins once the train has stopped at
  // the station.
  story.pictureWhen(
      "fits", [] { return stage::hasArrived() && isTalking(); }, 3);
  story.report("finished");
});
const Stretch allGreen("all-green", [](Tour& tour) {
  StoryTour story(tour, EventEnum::oxygenCylinder);
  story.pictureWhen("kavitha-calls", isTalking, 3);
  story.report("called");
  story.pictureWhen("pilot-calls", isTalking, 3);
  story.report("called-again");
  // With the curtain up for all three, the waits add up: pictures at about 1, 5 and 10 seconds.
  story.pictureWhen("tanks", stage::isCurtainUp, 1);
  story.pictureWhen("more-tanks", stage::isCurtainUp, 4);
  story.pictureWhen("engine", stage::isCurtainUp, 5);
  listen(story, mayDrive);
  story.pictureWhen("racing", [] { return PlayerTrainManager::speed > 60; });
  // Follows the views beside the line, of which the level may show several. It makes up to three
  // rounds even with no camera on, and more while one is.
  for (int moment = 0; VirtualCamera::chosen() || moment < 3; ++moment) {
    // The distance is the way out: near the station no further view may come, and waiting for a
    // camera alone could last until the level ends.
    story.pictureWhen(
        "beside-the-line", [] { return VirtualCamera::chosen() || metresLeft(300)(); }, 2);
    story.pictureWhen(
        "onwards", [] { return !VirtualCamera::chosen() || metresLeft(200)(); }, 1);
    // Within 300 metres the rest belongs to the arrival below, so the loop leaves whatever camera
    // is on.
    if (metresLeft(300)()) break;
  }
  story.pictureWhen(
      "arrived", [] { return stage::hasArrived() && isTalking(); }, 2);
  story.report("delivered");
  listen(story, hasReport);
  story.report("finished");
});
const Stretch record("206", [](Tour& tour) {
  StoryTour story(tour, EventEnum::speedLimitTest);
  // Two parts of talk: up to the moment there is a path, and from there until the levers are out.
  listen(story, [] { return stage::hasPath(); });
  listen(story, mayDrive);
  story.pictureWhen("off", [] { return stage::speed() > 100; });
  story.pictureWhen(
      "bridge", [] { return VirtualCamera::chosen() != nullptr; }, 0.6f);
  for (int shot = 0; shot < 4; ++shot)
    story.pictureWhen(
        "on-the-bridge", [] { return true; }, 1);
  // Meets the speed with at least, since the exact value can be jumped over between two checks.
  story.pictureWhen("206", [] { return stage::speed() >= 206; });
  // Waits for the throttle to be back at zero and for the talk, so the picture shows the moment
  // after the record and not the run itself.
  story.pictureWhen(
      "measured", [] { return stage::levers().accCounter == 0 && isTalking(); }, 1);
  story.pictureWhen(
      "standing", [] { return !stage::isMoving() && isTalking(); }, 2);
  listen(story, hasReport);
  story.report("finished");
});
const Stretch horn("the-ministers-horn", [](Tour& tour) {
  StoryTour story(tour, EventEnum::inauguration);
  story.pictureWhen("collar", isTalking, 2);
  // The arch is recognised by any chosen camera, since none was on during the talk before it.
  story.pictureWhen(
      "arch", [] { return VirtualCamera::chosen() != nullptr; }, 0.5f);
  story.pictureWhen(
      "carpet", [] { return true; }, 2.5f);
  listen(story, mayDrive);
  story.pictureWhen("guest", [] { return PlayerTrainManager::speed > 30; });
  story.pictureWhen("what-does-this-do", offersReply);
  story.pictureWhen(
      "horn", [] { return VirtualCamera::chosen() != nullptr; }, 1.5f);
  // Compares the objective on show with the mission's own list, counted from 0, so task(1) holds
  // while the second one is shown.
  const auto task = [](int number) {
    return
        [=] { return stage::objectives().objectiveData == currentMission<EventBaseClass>()->_objectiveData[number]; };
  };
  story.pictureWhen("wipers", task(1), 1);
  // The driver works the wipers here to fulfil the task, so that the next one, the lamp, can come
  // up.
  story.level.driver.press(CabItemCategory::wiper);
  story.pictureWhen("lamp", task(2), 1);
  story.pictureWhen("beginners", task(3));
  // Asks for the arrival as well as a camera, so a view from earlier in the drive is not taken for
  // the farewell.
  story.pictureWhen(
      "farewell", [] { return stage::hasArrived() && VirtualCamera::chosen(); }, 1);
  story.pictureWhen(
      "applause", [] { return true; }, 2.5f);
  story.report("finished");
});
// Nothing is driven here, so the way used for the other talked levels is enough.
const Stretch evening("evening", [](Tour& tour) { talkThrough(tour, EventEnum::epilogue); });

}  // namespace
