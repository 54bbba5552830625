// The words that mission scripts are written in, beside those of stage/Stage.h: what they do to the running trip.
//
//   co_await until(hasPath);
//   emergencyBrake();
//   showHud(false);
//   say(warning);
#pragma once

#include <functional>

#include "stage/Stage.h"

namespace platform {
class Button;
class Spline;
class VirtualCamera;
}  // namespace platform
class Actor;
class HelpController;
class ObjectivesCanvasController;
class Phrase;

namespace stage {

// The train --------------------------------------------------------------------------------
float distanceTo(const Ref<SceneObject>& place);  // from the engine, in a straight line
void emergencyBrake();
void setSpeedLimitFactor(float factor);  // 1: the line's limits; -1: none
// Swings the door of the player's engine that is nearest to somebody, inwards; then it stays as it is.
Sequence openCabDoor(Ref<SceneObject> person);
// The player's cab. Its children are the places in it, "seat_driver" and "guest_1" among them; z points ahead.
Ref<SceneObject> cabin();
// Puts people of a set into the cab, in place of its plain crew. Like that one they are only seen from outside. Without
// an assistant the plain one stays.
void seatInCab(const Ref<Actor>& driver, const Ref<Actor>& assistant);
void showCrew(bool shown);  // hidden while they stand on the platform
bool hasArrived();          // stands at the last station
// A moving train that has to brake now for its stop point: one metre for each km/h, and the margin.
bool mustBrakeForStop(float margin = 0);
float shownSpeed();  // as the dial has it, in whole km/h or mph: a task is done as soon as the dial says so
constexpr float fullThrottle = 0.95f;  // 0 to 1; few thumbs push the lever to the very end

// A place on the player's path. Unlike a straight line to it, the distance shrinks below 0 once the train is past.
class Milestone {
 public:
  Milestone() = default;
  explicit Milestone(float metresAhead) : toStation_(toStation() - metresAhead) {}
  float ahead() const { return toStation() - toStation_; }

 private:
  float toStation_ = 0;
};

// Driving by script. The levers leave the screen, and no touch moves them, until offerLevers().
//
//   const SequenceHandle run = start(driveAt(50));   // until run.stop(), or the report
//   co_await driveTo(Milestone(400), 50);            // ends once the train stands there
constexpr float gentleStop = 3;                                            // km/h a second that nobody on board minds
Sequence driveAt(float kmh);                                               // gathers or loses speed, and holds it
Sequence driveTo(Milestone place, float kmh, float braking = gentleStop);  // the same, and brakes to a stand there
void withholdLevers();  // the train may have a path, but nobody drives yet
void offerLevers();     // the player goes on with the speed that the train has

// Conversations ----------------------------------------------------------------------------
void say(Ref<Phrase> phrase);
bool isQuiet();         // no conversation is under way
Sequence untilHeard();  // the talk that runs has ended, and its last line has been read
void closeWalkieTalkie();

// What the player is told ------------------------------------------------------------------
ObjectivesCanvasController& objectives();
HelpController& hints();  // a hand that taps a button, arrows over the levers
// A card that counts down, and leaves early once the HUD shows that speed or less.
void warnOfSpeed(float seconds, float limit, const std::string& text);
bool isWarning();
void announceStop();  // to who is still fast when the train begins to stop by itself, and the levers go
// Warns whoever drives faster than the HUD's `limit`. Ends once somebody has not slowed down within 15 s, and has lost.
Sequence untilTooFast(float limit, const char* warning);
bool isCardGone();                  // no settled objective's card is on its way out
Sequence countDown(float seconds);  // at the top of the screen; ends when the time is up
void hideCountDown();
// The report on this part of a story. It brakes the train; the player goes on from there. A talk that still runs is
// heard to its end first, unless the part is lost. What the mission has put on the screen goes, and its sounds end.
void showReport(bool isWon);
void reportFailure();                      // the objective has failed, and with it this part
void recordStep(const std::string& step);  // how far players come in a story, for the analytics

// Waits until the player has done it. Whoever does nothing for 20 s has it done for them.
Sequence untilPlayer(std::function<bool()> hasDone, std::function<void()> doIt);
// Waits until the button is pressed. After 20 s it counts as pressed. The caller shows it before and hides it after.
Sequence untilPressed(Ref<platform::Button> button);

// The time scale while it exists: below 1 for slow motion, above it for a ride that takes too long.
class Pace {
 public:
  explicit Pace(float scale) : scale_(scale) { platform::setTimeScale(scale); }
  ~Pace();
  Pace(const Pace&) = delete;
  Pace& operator=(const Pace&) = delete;

 private:
  float scale_;
};

// The screen -------------------------------------------------------------------------------
bool isCurtainUp();  // the loading screen has gone
void showHud(bool shown);
int currentView();  // a CameraPermitType, to return to later
void showView(int view);
void showOrbitView();

// Cameras of a cut scene. Both keep up with the train that they hang on -----------------------
Sequence roll(Ref<VirtualCamera> camera, float seconds);  // along its track, from the beginning to the end
// In a straight line to another place, turning as that one does, with a soft start and end.
Sequence glide(Ref<VirtualCamera> camera, Ref<SceneObject> to, float seconds);

// Sets -------------------------------------------------------------------------------------
// A place on a main track, as trains count it.
struct RailPoint {
  Ref<platform::Spline> track;
  float position = 0;
  float way = 1;  // 1 if the player's train runs towards larger positions there, or -1
};
RailPoint railAhead(float metres);  // on the player's path
// Puts a set on the player's path, that many metres ahead of the engine's front, or beside the train behind it. The set
// is authored along a straight single track that runs along z through its origin, on level ground at -0.46. Each child
// is moved to where that place lies beside the real, curved track, on the land as it is there. The set's left is on the
// side without another track; what stands on the other side stands beyond the tracks there. A set about a place of the
// route, a lake or a garden, keeps its sides.
void placeAlongPath(SceneObject& set, float metresAhead, bool keepsSides = false);
// Lets everybody with a NavAgent walk about there: on the land and on the player's track, but on no other, and round
// masts, trees and houses. It takes some frames until they can. `length` is along the line, `width` to each side.
void makeWalkable(SceneObject& set, float metresAhead, float length, float width);
float landAt(Vector3 place);  // the height of the land there
// The place between `from` and `to` metres ahead where the ground beside the line is most nearly level with it.
// isOpen: for a scene, which houses and trees would hide.
float levelGroundAhead(float from, float to, bool isOpen = false);
// The nearest place to that one along the line with no mast about it, which would stand before a camera. Masts are 25
// apart, so that `room` can't be much above 11.
float betweenMasts(float metresAhead, float room = 9);
// Puts a set beside the player's engine, which stands at a platform. Its origin is the middle of the track at rail
// height; z points along the train and x across the platform, whose edge is at 0.85 and whose surface at 0.42. On a
// platform to the left the set is mirrored.
void placeAtPlatform(SceneObject& set);
// The same where the engine will stop next. Needs a path, which chooses the platform.
void placeAtNextPlatform(SceneObject& set);
// Moves a part of a set to the other side of the line, which runs along z. It keeps its own children, except for the
// control points of a camera's rail.
void mirror(SceneObject& piece);
// Puts a set where a route has that model, at the copy nearest to the player's engine: its origin lies on the land
// there, and its axes are the model's.
void placeAtLandmark(SceneObject& set, const std::string& model);
// Takes the furniture out of a coach of the player's train, counted from 0 behind the engine, for the rest of the trip.
// Returns what a set becomes a child of: y is 0 at rail height, and z points to the front.
Ref<SceneObject> emptyCoach(int number);

}  // namespace stage
