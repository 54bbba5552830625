// Drives the player's train: turns the levers into speed, moves the train, watches the line ahead, and starts the stop
// at the platform. It sits on the train's head point. Speeds are km/h, distances metres along the track.
//
// The source is in four files: PlayerTrainManager.cpp (start-up, the frame, items passed, spacing of the units),
// .Speed.cpp (the speed step and the dial), .LookAhead.cpp (distances to what comes next) and .Station.cpp (the
// approach to the platform).
#pragma once

#include "network/followers/TrainDriver.h"

class EnginePowerCalculation;
class StationStopController;
class TrainData;
class TrainSoundManager;

ENUM(SpeedState, running, suddenstop)
ENUM(PlayerState, running, stopping)  // moving or standing
ENUM(GameState, playing, gameover, neutral)
ENUM(PlayerPathStatus, no_path, in_path, station_missed, signal_missed)
ENUM(TrainSpeedCondition, Both, AcceleartionOnly, BrakeOnly)  // AcceleartionOnly: neither drag nor brake

class PlayerTrainManager : public TrainDriver {
 public:
  INNER_ENUM(TrainStoppingStatus, approachingStation, approachingRange, withinRange, stopped)

  static constexpr float noLimit = -10;  // as a zone's limit: none applies; on a board: a buffer stop

  // Shared by the whole driving scene -------------------------------------------------------------------------------
  static inline float speed = 0;          // never negative after the speed step
  static inline float previousSpeed = 0;  // at the end of the last speed step; -1 before the first
  static inline int maxspeed = 200;       // the engine's top speed
  static inline int needleSpeed = 0;      // full scale of the levers' speed needle
  static inline int accelsimple = 0;      // 1: throttle lever only, with automatic brake; 0: two levers
  static inline int tempAccSimple = 0;    // the mode chosen for this trip, while the levers override it
  static inline int rounding = 0;         // index into Realigning_pos while the units are spaced

  // The train ---------------------------------------------------------------------------------------------------------
  Ref<TrackItem> trainPlayerTrackItem;
  Ref<EnginePowerCalculation> powerCalculator;
  Ref<StationStopController> stationStopController;
  Ref<TrainSoundManager> soundManager;
  bool instantiated = false;  // start-up has finished

  SpeedState speedState = SpeedState::running;                          // the game leaves it
  TrainSpeedCondition trainSpeedCondition = TrainSpeedCondition::Both;  // a story takes the brake away
  PlayerState state = PlayerState::stopping;
  GameState gameState = GameState::playing;
  PlayerPathStatus playerPathStatus = PlayerPathStatus::no_path;

  // Speed -------------------------------------------------------------------------------------------------------------
  float speedFactor = 1;      // share of traction left by engine heat
  float trainSuddenStop = 1;  // multiplies the speed every step; below 1 after an engine failure
  float temp_speed = 0;
  float speed_dt = 0;  // this frame's change from traction and drag
  float braking = 0;   // 0 to 1, applied by the automatic brake
  SequenceHandle reducingSpeed;
  float speed_unitRange = 1;  // shown speed per km/h: 0.6214 for mph
  bool overspeeding = false;
  int shownSpeed(float kmh) const;  // as the dial writes it: whole km/h, or whole mph
  // In the player's units, for reports.
  std::string speedText(double kmh, int decimals) const;
  std::string distanceText(double metres) const;
  // By the figures on the dial: who reads "50" under a limit of "50" is not over it. False where no limit applies.
  bool isOverLimit() const;

  // Distance run ----------------------------------------------------------------------------------
  float previousDistance = 0;         // the odometer at the last count
  float currentOccupiedDistance = 0;  // since the speed-limit rule last ran
  float skillKiloMeterDistance = 0;   // not yet credited to the trip's distanceDriven

  // Spacing of the units ----------------------------------------------------------------------------------------------
  List<float> Realigning_pos;  // between consecutive points, front to back
  float differences = 0;       // the last of them, signed

  // What lies ahead, beyond what every TrainDriver knows ------------------------------------------
  std::array<bool, 4> isShowing{};           // [0]: the train is on the track of the next switch
  int traincon_state = 6, stored_state = 5;  // the next signal's aspect now, and as the HUD last drew it
  float dist_to_signal = 0, dist_to_trackchange = 0;

  // The approach to the platform ------------------------------------------------------------------
  bool StationChangeActivitiesCheck = true;               // the look-ahead runs; false during a stop
  float stoppingRange = 100, stoppingRangeNegative = 30;  // tolerance short of and past the stop point
  float dist_to_compart = 0;  // from the platform's stop point to coaches that wait to be coupled
  float distance = 0;         // to the stop point, absolute
  TrainStoppingStatus tStatus = TrainStoppingStatus::approachingStation;
  bool withinrange = false;  // within 600 m of the platform
  Direction actualTrainDirection = Direction::backward;
  float relocateDist = 0;  // to the platform when the route was found
  SequenceHandle signalUpdateRoutine;

  // Linear, not clamped.
  static float Remap(float value, float from1, float to1, float from2, float to2) {
    return remap(value, from1, to1, from2, to2);
  }

  void ApplySpeeds();        // one frame of traction, drag and brake
  void OrvelAccelaration();  // one frame of scripted acceleration, straight from the levers
  void BufferCrash();        // stops the train dead; above 5 km/h the trip ends

  void CheckForTrackItems();  // one frame of look-ahead
  // Of the route or, once the route has none left, the one that the driver sees beyond its platform.
  Ref<TrackItem> nextSignal() const;
  float GetNextStationDistance() const { return dist_to_trackitem[stationSlot]; }  // negative past the stop point
  // The same, but to the coaches that wait there to be coupled.
  float toStopPoint() const { return GetNextStationDistance() - dist_to_compart; }
  float getDistanceToSignal();              // whole metres
  float getDistanceToTrackChangeItem();     // whole metres
  float StoppingRange();                    // the tolerance that applies now
  std::string NextStationItemName() const;  // the next stop, or the coaches to be coupled there

  // Appends the spacings behind `item` to Realigning_pos. Returns the last point; none if `item` is no train point.
  Ref<TrackItem> RetakingTrainPosition(Ref<TrackItem> item);
  // Puts the points behind `item` back at those spacings.
  Ref<TrackItem> ReassigningPosition(Ref<TrackItem> item);
  void WheelRotationDirection(int direction);  // +1 or -1
  Sequence SceneReload();                      // opens the driving scene anew

  DESCRIBED(PlayerTrainManager)

 protected:
  void onStart() override;
  void onFrame() override;
  void onDestroyed() override;

 private:
  Sequence startUp();
  void chooseControls();
  void startSounds();
  void subscribe();
  void takeEngineFigures();
  void restrictCameraTouches() const;
  void followPlayerState();
  void SpeedChangeFunc(bool isStopped);
  void WheelRotationUpdate();
  Sequence SpeedCalculation();
  void creditDistance(float metres);
  Sequence ReassigningPositionLoop();
  void SignalCrossed(Ref<TrackItem>) {}
  void onTrackItemCrossed(Ref<TrackItem> item);
  void onTrackItemCrossedInPath(Ref<TrackItem> item);
  bool pushesAgainstBuffer() const;

  void applyPowerAndBrake();
  float simpleAccelation(float speedChange);
  Sequence SpeedReducing();
  void whileStanding();
  void whileMoving();
  void showSpeed();
  Sequence SpeedLimitCheck();

  void pathFoundEventFired();
  Sequence followNewPath();
  bool isSignalOnRoute() const;
  Ref<TrackItem> signalBeyondRoute() const;
  void CheckForSignal();
  void CheckForTrackChange();
  float wholeDistanceTo(TrackItemType type, float alongRoute) const;

  void CheckForStation();
  Ref<TrackItem> waitingCoaches() const;
  void followApproach();
  void enterRange();
  void leaveRange();
  void tryToStop();
  void beginStop();
  void EndingRange();
  Sequence SignalUpdate();
  Sequence StationAnnouncement_People();

  TrainData& train() const;

  double odometer_ = 0;  // metres run with the reverser at forward
};
