// The words that mission scripts are written in: what they ask of the running trip, and what they do to it.
//
//   co_await until(hasPath);
//   emergencyBrake();
//   showHud(false);
//   say(warning);
#pragma once

#include "platform/platform.h"

class DrivingController;
class InputController;
class Phrase;
class PlayerTrainManager;
struct GameDataForCareerWeekDays;

namespace stage {

InputController& hub();
PlayerTrainManager& driver();
DrivingController& levers();
Shared<GameDataForCareerWeekDays> day();  // null in a free drive
bool tripHasEnded();

// The train ---------------------------------------------------------------------------------------------------------
bool hasPath();
float speed();      // km/h
float toStation();  // metres along the path; negative past the stop point
int toStopPoint();  // whole metres to the platform's marker, or to the coaches that wait there; never negative
float distanceTo(const Ref<SceneObject>& place);  // from the engine, in a straight line
void emergencyBrake();
void setSpeedLimitFactor(float factor);  // 1: the line's limits; -1: none

// Conversations -----------------------------------------------------------------------------------------------------
void say(Ref<Phrase> phrase);
bool isQuiet();  // no conversation is under way
void closeWalkieTalkie();

// The screen --------------------------------------------------------------------------------------------------------
void showHud(bool shown);
int currentView();  // a CameraPermitType, to return to later
void showView(int view);
void showOrbitView();

// Sets --------------------------------------------------------------------------------------------------------------
// Puts a set beside the player's path, that many metres ahead. The set is authored along a straight track that runs
// along z through its origin; each child is moved to where that place lies on the real, curved track. A set stands to
// the left of the line, and is mirrored where there is another track on that side.
void placeAlongPath(SceneObject& set, float metresAhead);
// The place between `from` and `to` metres ahead where the ground beside the line is most nearly level with it.
float levelGroundAhead(float from, float to);

}  // namespace stage
