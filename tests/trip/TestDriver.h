// Drives a trip as a player does: by touches, and by what the HUD shows. It needs no display and runs as fast as the
// machine allows. It works with one lever or two, in km/h or mph, in every language. A step that a player could not
// take raises an Error.
//
//   FreeDriveMenus::startTrip();
//   TestDriver driver;
//   driver.startEngine();
//   driver.driveToNextStop();
#pragma once

#include <functional>
#include <optional>

#include "network/signals/SignalController.h"
#include "platform/basics/Random.h"
#include "platform/platform.h"

enum class CabItemCategory : int;

// The people who play. The game must bear them all.
ENUM(Manner,
     brisk,      // as asked: fast, and to the metre
     careful,    // rolls in at 10 to 27 km/h, and stops up to 20 m past the board
     hasty,      // full throttle to the end
     idle,       // touches nothing until the train has stood for more than two minutes
     backwards,  // sets the reverser back at the start, and notices some way on
     curious,    // presses every switch, picks other views, pauses, and takes photos on the way
     obedient)   // does what the screen says, with lever positions, speeds, reactions and thumbs drawn by chance

class TestDriver {
 public:
  // How it drives. This sets all that follows; chance draws what a manner leaves open.
  void playLike(Manner manner, std::uint64_t chance = 1);

  bool obeysLimits = true, obeysSignals = true, stopsAtStations = true;
  bool worksDoors = true;                    // opens the platform side at each stop, and closes it before leaving
  float doorsOpenFor = 2;                    // seconds; INFINITY: until the screen asks to close them
  float readsFor = 0;                        // seconds for each new line on the screen, while the train stands
  bool waitsForGuard = true;                 // after a chain pull, stands until the guard gives the right away
  float repliesAfter = 1;                    // seconds to read the walkie-talkie before tapping the first reply
  float stopsShortBy = 2;                    // metres before the stop marker; negative: past it
  float topSpeed = 1000;                     // km/h
  float rollsInAt = 1000, rollsInFrom = 60;  // km/h in the last metres before a station; how many these are
  float pushesTo = 100, coastsAt = 10;       // percent of the throttle, to gain speed and to keep it
  float looksEvery = 0;                      // seconds between two looks at the dial
  bool leavesThumb = false;                  // on the throttle, until it is moved again or `liftThumb`
  bool obeysTasks = false;                   // and taps what the hand points at
  float restsFor = 0;                        // seconds at each stand in which it touches nothing
  std::function<void()> advance = oneFrame;  // runs one frame; benchmarks time it

  // What the HUD shows. Speeds are converted to km/h; distances are metres.
  struct Reading {
    float speed = 0;
    std::optional<float> limit, nextLimit, toNextLimit, toStation, toRedSignal;
  };
  static Reading read();
  std::string habits() const;  // the sizes that chance has drawn, to understand why somebody has lost

  // Waits for the trip to load, turns the key, and waits for the levers. The doors are worked when it drives on.
  void startEngine();
  void waitForLevers();
  // Drives until the condition holds (true), or until the trip ends or that much time has passed (false).
  bool driveUntil(const std::function<bool()>& condition, float seconds = 900);
  bool driveToNextStop();  // true once the stop is registered
  void driveToTheEnd();    // through all stops, until the trip has ended in any way

  // The single controls.
  void setThrottle(float percent);
  void setBrake(float percent);  // only where there are two levers
  static void liftThumb();
  void brakeToStand();
  void press(CabItemCategory control);
  void showSideBar();  // touches the screen's lower edge
  void throwReverser();
  static bool offersDoors();
  // The button on the side of the picture on which the platform lies, or the other one.
  void pressDoors(bool platformSide = true);
  static bool offersCoupling();  // or decoupling
  void pressCoupling();
  static bool offersChallenge();  // its start button shows; driveUntil taps it
  void tap(Ref<SceneObject> widget);
  // Does `meanwhile` before it lets go.
  void hold(Ref<SceneObject> widget, float seconds, const std::function<void()>& meanwhile = {});
  void pause();
  void leaveFromPause();

  void wait(float realSeconds);  // also while the game is paused
  void waitFor(const char* what, const std::function<bool()>& condition, float realSeconds = 30);

 private:
  static void oneFrame() { runFrame(); }
  struct Pace {
    float speed;  // km/h, where limits and signals allow it
    float push;   // percent of the throttle, to gain speed
    bool isUrgent = false;
  };
  Pace pace() const;
  float allowedSpeed(const Reading& hud, const Pace& pace) const;
  bool isResting();
  bool worksReverser();
  void tryThings();
  void pressSwitch();
  void pickView();
  void takePhoto();
  void answerRadio();
  bool isReading();
  bool worksAtStop();
  void workLevers();
  bool followsHand();
  void drag(Ref<SceneObject> lever, float counts, float countsPerScreenWidth);

  Manner manner_ = Manner::brisk;
  Random chance_;
  double doorsOpenedAt_ = 0, radioQuietAt_ = 0, readingUntil_ = 0;
  double restsSince_ = 0, nextThingAt_ = 0, lookedAt_ = 0, handSince_ = 0;
  float crawls_ = 0;                         // seconds
  bool isAwake_ = false, hasMoved_ = false;  // of a driver who rests
  int thingsTried_ = 0;
  std::optional<float> setBackAt_;  // metres to the station where the reverser was set back
  List<std::string> read_;          // at this stop
};
