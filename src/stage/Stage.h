// The running trip in one set of words. Whoever takes part in a trip finds its records, its controllers and the
// player's train here, and asks for its state in the same terms:
//
//   if (inSeason() && isMoving()) messages().messageQueue(...);
//
// The references exist from the moment the trip's hub is initialised until its scene closes; using one outside of a
// trip throws. Mission scripts have more words in events/Staging.h. Whoever changes the shared state itself, rather
// than asking for it, includes trip/Game.h.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class CabController;
class CameraController;
class CommunicationManager;
class CoupleDeCoupleController;
class DoorScript;
class DrivingController;
class EndController;
class GameData;
class GamePlayTripData;
class InputController;
class LoadRouteAssets;
class MessageSystem;
class MessageSystemFunctions;
class PauseMenuManager;
class PeopleManager;
class PlayerTrainManager;
class SpeedLimitManager;
class StationStopController;
class TextController;
class TimeData;
class TrackItem;
class TrackManager;
class TrainController;
class TrainData;
class TrainPathFinder;
struct GameDataForCareerWeekDays;
struct StationListClass;

namespace stage {

// Its records. They exist in the menu too --------------------------------------------------
GameData& plan();                         // train, route, stops, weather and clock, as chosen
List<Shared<StationListClass>>& stops();  // of the plan, in driving order
GamePlayTripData& trip();                 // where it stands, and its results so far
Shared<GameDataForCareerWeekDays> day();  // the level that it plays; null in a free drive

// The way it is played ---------------------------------------------------------------------
bool inSeason();     // a story level
bool inCareer();     // a day of a chapter
bool inFreeDrive();  // chosen by the player: no level
bool tripHasEnded();

// Its controllers --------------------------------------------------------------------------
bool inTrip();  // they exist; false in the menu, and while a trip begins to load
InputController& hub();
CabController& cab();         // the switches
DrivingController& levers();  // throttle, brake and reverser
TextController& hud();
MessageSystem& messages();
MessageSystemFunctions& rules();  // what earns and costs points
CameraController& cameras();
DoorScript& doors();
CoupleDeCoupleController& coupling();
StationStopController& stationStop();  // the task at a platform
PeopleManager& crowds();
CommunicationManager& radio();  // conversations of every kind
PauseMenuManager& pauseMenu();
EndController& ending();
TimeData& gameClock();
TrackManager& network();
Ref<LoadRouteAssets> scenery();            // the track and the land around it; none in the menu
Ref<SceneObject> tripRoot();               // what is put below it stays until the trip ends
List<Ref<AITrainManager>>& otherTrains();  // their drivers

// The player's train -----------------------------------------------------------------------
bool hasTrain();
Ref<SceneObject> engine();      // its front; none before hasTrain()
PlayerTrainManager& driver();   // turns the levers into speed, and looks ahead
TrainData& train();             // its engines and coaches
TrainController& follower();    // its engine's point on the track
TrainPathFinder& pathFinder();  // its route
Ref<TrackItem> platform();      // at which it stands
Ref<TrackItem> destination();   // the stop point that it heads for or stands at; none before its first path
SpeedLimitManager& limits();

bool engineRuns();
bool hasCoaches();
bool hasPath();
bool isMoving();
float speed();      // km/h
float toStation();  // metres along the path; negative past the stop point
int toStopPoint();  // whole metres to the platform's marker, or to the coaches that wait there; never negative

}  // namespace stage
