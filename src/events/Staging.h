// The words that mission scripts are written in, beside those of stage/Stage.h: what they do to the running trip.
//
//   co_await until(hasPath);
//   emergencyBrake();
//   showHud(false);
//   say(warning);
#pragma once

#include "stage/Stage.h"

class Phrase;

namespace stage {

// The train --------------------------------------------------------------------------------
float distanceTo(const Ref<SceneObject>& place);  // from the engine, in a straight line
void emergencyBrake();
void setSpeedLimitFactor(float factor);  // 1: the line's limits; -1: none

// Conversations ----------------------------------------------------------------------------
void say(Ref<Phrase> phrase);
bool isQuiet();  // no conversation is under way
void closeWalkieTalkie();

// The screen -------------------------------------------------------------------------------
void showHud(bool shown);
int currentView();  // a CameraPermitType, to return to later
void showView(int view);
void showOrbitView();

// Sets -------------------------------------------------------------------------------------
// Puts a set beside the player's path, that many metres ahead. The set is authored along a straight track that runs
// along z through its origin; each child is moved to where that place lies on the real, curved track. A set stands to
// the left of the line, and is mirrored where there is another track on that side.
void placeAlongPath(SceneObject& set, float metresAhead);
// The place between `from` and `to` metres ahead where the ground beside the line is most nearly level with it.
float levelGroundAhead(float from, float to);

}  // namespace stage
