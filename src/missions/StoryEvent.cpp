#include "missions/StoryEvent.h"

#include "events/conversations/CommunicationManager.h"
#include "events/help/HelpController.h"
#include "network/laying/PlacedPieces.h"
#include "platform/interface/Input.h"
#include "platform/interface/Pointer.h"
#include "platform/motion/OverTime.h"
#include "platform/motion/Timeline.h"
#include "platform/sound/SoundSource.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/sound/TripVolumes.h"
#include "stations/people/PeopleManager.h"
#include "trip/InputController.h"

DESCRIPTION(StoryEvent, EventBaseClass, set)
DESCRIPTION(StagedTalk, StoryEvent, isOnOpenLine)

using namespace stage;

namespace {

// The person in the set whose turn it is.
Ref<Actor> speakerAmong(const List<Ref<Actor>>& people) {
  const std::string name = radio().communicationUIManager->nameInSets(radio().speaker);
  if (name.empty()) return nullptr;
  for (const Ref<Actor>& person : people)
    if (person->object().name().starts_with(name)) return person;
  return nullptr;
}

const std::string asleep = "sit asleep";  // until it is their turn
const std::string offers = "hand over";   // something that the talk is about

Sequence untilSilent(Ref<SoundSource> sound) {
  co_await until([&] { return !sound->isPlaying(); });
}

// Beside the buttons, while the game is not paused.
bool isTapped() {
  const auto isTap = [](const Touch& touch) { return touch.phase == TouchPhase::began && !widgetAt(touch.position); };
  return timeScale() > 0 && std::ranges::any_of(touches(), isTap);
}

// Stalls and benches stand before some platforms' cameras.
void clearViews(const SceneObject& set) {
  constexpr float room = 1.2f, closeUp = 6;  // world units
  for (const Ref<VirtualCamera>& view : set.findAllBelow<VirtualCamera>(Among::all))
    for (const Ref<Actor>& person : set.findAllBelow<Actor>(Among::all)) {
      const Vector3 feet = person->object().position(), eye = view->object().position();
      if (distance(eye, feet) > closeUp) continue;
      for (const float share : {0.0f, 0.35f, 0.7f, 1.0f})
        PlacedPieces::clear("models/station/", blend(feet, {eye.x, feet.y, eye.z}, share), room);
    }
}

}  // namespace

void StoryEvent::stageAtPlatform() {
  constexpr float room = 3.5f;       // world units about each person and each camera
  constexpr float clearance = 1.9f;  // nobody walks between a camera and who is talking
  placeAtPlatform(*set);
  crowds().openPlatforms();  // the last scene's place
  for (const Ref<SceneObject>& piece : set->children()) crowds().makeRoom(piece->position(), room);
  for (const Ref<Actor>& person : set->findAllBelow<Actor>(Among::all))
    crowds().makeRoom(person->object().position(), room);
  crowds().viewClearance = clearance;
  clearViews(*set);
  set->setActive(true);
  showCrew(false);
  placeCutsceneRig();
}

void StoryEvent::stageBesideTrain() {
  constexpr float alongTheTrain = 60;  // metres
  const List<Ref<Actor>> people = set->findAllBelow<Actor>(Among::all);
  const List<Ref<VirtualCamera>> cameras = set->findAllBelow<VirtualCamera>(Among::all);
  List<float> heights;  // of the cameras above the people's feet
  for (const Ref<VirtualCamera>& camera : cameras)
    heights.add(camera->object().localPosition().y - people[0]->object().localPosition().y);
  placeAlongPath(*set, betweenMasts(levelGroundAhead(-alongTheTrain, 0, true)));
  set->setActive(true);
  showCrew(false);
  const List<Ref<Actor>> present = set->findAllBelow<Actor>();  // others come later
  Vector3 middle;
  for (const Ref<Actor>& person : present) middle += person->object().position() / static_cast<float>(present.count());
  // Where the bank falls away from the line, a camera farther down would look up at them.
  for (int i = 0; i < cameras.count(); ++i) {
    const Vector3 place = cameras[i]->object().position();
    cameras[i]->object().setPosition({place.x, std::max(place.y, middle.y + heights[i]), place.z});
  }
  for (const Ref<Actor>& person : people) {
    const Vector3 way = middle - person->object().position();
    person->object().setRotation(lookRotation({way.x, 0, way.z}));
  }
  placeCutsceneRig();
}

void StoryEvent::strikeSet() {
  set->setActive(false);
  crowds().viewClearance = PeopleManager::usualClearance;
  crowds().openPlatforms();
  showCrew(true);
  removeCutsceneRig();
}

// The start goes through views of its own, fades between them and brings back the HUD.
Sequence StoryEvent::warmUp() {
  EngineStartDoorControl();
  for (; !hasPath(); co_await nextFrame) {
    showHud(false);                 // the running engine brings it
    if (!cutsceneObject) continue;  // a telephone call fills the picture
    cameras().mainCamera->setEnabled(false);
    cameras().cameraCanvasContainer->setEnabled(false);
    cutsceneController->cutsceneCamera->setEnabled(true);
  }
  cameras().cameraCanvasContainer->setEnabled(true);
  showHud(false);
}

void StoryEvent::EndEvent() {
  closeWalkieTalkie();
  EventBaseClass::EndEvent();
}

void StoryEvent::OnCommunicationReceived(const CommData& _commonData) {
  if (_commonData.response_action != 0) eventState = _commonData.response_action;
}

Sequence StoryEvent::talk(Ref<Phrase> phrase) {
  const int before = eventState;
  say(phrase);
  co_await until([this, before] { return eventState != before; });
}

Sequence StoryEvent::talkOverRadio(Ref<Phrase> phrase) {
  co_await talk(phrase);
  co_await seconds(1);
  closeWalkieTalkie();
}

// The rig follows the camera that was enabled last.
void StoryEvent::film(const Ref<VirtualCamera>& camera) {
  camera->setEnabled(false);
  camera->setEnabled(true);
  shownSpeaker_ = CharacterName::none;  // whoever speaks turns to the new view
}

Sequence StoryEvent::skippable(Sequence scene) {
  const SequenceHandle running = start(std::move(scene));
  co_await nextFrame;  // the tap that ended the scene before is not for this one
  co_await until([&] { return isTapped() || !running.running(); });
  running.stop();
}

Sequence StoryEvent::watch(Ref<Timeline> scene) {
  const int during = eventState;
  scene->play();
  co_await nextFrame;
  co_await until([&] { return isTapped() || eventState != during; });
  if (eventState == during) scene->setTime(scene->calls.back().at);
  co_await until([&] { return eventState != during; });
}

Sequence StoryEvent::keepViewClear() {
  constexpr float readSeconds = 2.5f;
  for (float quiet = 0;; co_await nextFrame) {
    const bool wasRead = quiet > readSeconds;
    quiet = isQuiet() ? quiet + frameTime() : 0;
    if (quiet > readSeconds && !wasRead) closeWalkieTalkie();  // once: the player may look things up later
  }
}

Sequence StoryEvent::answerPhone(Ref<SoundSource> ringing, Ref<Actor> person) {
  ringing->volume *= effectsSlider();
  ringing->play();
  co_await seconds(1);
  person->hold("phone");
  person->act("phone");
  co_await skippable(untilSilent(ringing));
  ringing->stop();
}

Sequence StoryEvent::race(float time, float margin) {
  const SequenceHandle clock = start(countDown(time));
  co_await until([&] { return !clock.running() || hasArrived() || mustBrakeForStop(margin); });
  if (!hasArrived()) AutoBreakApplied(!clock.running());
  co_await until([&] { return hasArrived() || (!clock.running() && speed() <= 1); });
  isLate = !clock.running();
  clock.stop();
  hideCountDown();
}

Sequence StoryEvent::drivenUntil(std::function<bool()> condition) {
  constexpr float patience = 60;  // seconds
  for (float stood = 0; !condition(); co_await nextFrame) {
    stood = isMoving() ? 0 : stood + frameTime();
    if (stood < patience) continue;
    hints().LeverAnimationStart(true, 1, false);  // it leaves as the lever is moved
    stood = 0;
  }
  hints().StopLeverAnimation();
}

Sequence StoryEvent::riddenUntil(std::function<bool()> condition, float kmh) {
  constexpr float patience = 20;  // seconds
  SequenceHandle help;
  for (float stood = 0; !condition(); co_await nextFrame) {
    stood = isMoving() ? 0 : stood + frameTime();
    if (stood > patience && !help.running()) help = start(driveAt(kmh));
  }
  if (!help) co_return;
  help.stop();
  offerLevers();
}

Sequence StoryEvent::arriveAt(Milestone place) {
  constexpr float nearBy = 20, slowly = 30;  // metres, km/h
  co_await drivenUntil([=] { return place.ahead() - nearBy < speed(); });
  showHud(false);
  announceStop();
  co_await driveTo(place, std::max(speed(), slowly));
}

Sequence StoryEvent::filmWhile(Ref<VirtualCamera> camera, std::function<bool()> condition) {
  const int before = currentView();
  placeCutsceneRig();
  camera->setEnabled(true);
  co_await until([&] { return !condition(); });
  camera->setEnabled(false);
  removeCutsceneRig();
  showView(before);
}

Sequence StoryEvent::filmCab(Ref<VirtualCamera> camera, float time) {
  const int before = currentView();
  showOrbitView();  // who sits in the cab is hidden from every view inside
  camera->object().setParent(cabin(), Keep::local);
  const double end = gameTime() + time;
  co_await filmWhile(camera, [end] { return gameTime() < end; });
  showView(before);
}

Sequence StoryEvent::waitWithoutHud(std::function<bool()> condition) {
  for (; !condition(); co_await nextFrame) {
    showHud(false);
    cameras().cameraCanvasContainer->setEnabled(false);
  }
  withholdLevers();
  showHud(false);
}

Sequence StoryEvent::fadeMusic(Ref<SoundSource> music, float volume) {
  if (!music->isPlaying()) {
    music->volume = 0;
    music->play();
  }
  const float from = music->volume, to = volume * effectsSlider();
  co_await overTime(2, [&](float share) { music->volume = blend(from, to, share); });
  if (to == 0) music->stop();
}

void StoryEvent::onFrame() {
  if (!set || !hub().communicationManager || radio().speaker == shownSpeaker_) return;
  shownSpeaker_ = radio().speaker;
  const List<Ref<Actor>> people = set->findAllBelow<Actor>();
  const Ref<Actor> speaker = speakerAmong(people);
  constexpr float closeUp = 6;  // world units
  Ref<Component> view = cutsceneController ? cutsceneController->cutsceneCamera : nullptr;
  if (view && cutsceneController->_cameraBrain->enabled() && VirtualCamera::chosen()) view = VirtualCamera::chosen();
  if (speaker && radio().mood == Expression::phone && speaker->motion != "phone") {
    speaker->motion = "phone";  // until the scene ends
    speaker->hold("phone");
  }
  if (speaker && speaker->motion == asleep) speaker->motion = "sit";
  for (const Ref<Actor>& person : people) {
    if (speaker && person != speaker && person->motion != asleep) person->lookAt(speaker->object());
    if (person == speaker) person->lookAt(nullptr);  // whose face we see
    const SceneObject& body = person->object();
    const bool stands = person->motion.empty() && body.parent() == set;
    if (speaker && view && stands && distance(view->object().position(), body.position()) < closeUp)
      person->openTo(view->object().position());
    const bool isSeated = person->motion.starts_with("sit");
    if (person == speaker && person->motion != "phone" && person->motion != offers && !isSeated)
      person->act(rng().integer(0, 2) ? "talk" : "explain");
    else
      person->act(person->motion.empty() ? "listen" : person->motion);  // whom a set keeps busy goes on
  }
}

// Talks ---------------------------------------------------------------------------------------------------------------

Sequence StagedTalk::StartEvent() {
  co_await begin();
  if (set) isOnOpenLine ? stageBesideTrain() : stageAtPlatform();
  if (!engineRuns()) start(warmUp());
  co_await play();
  co_await seconds(0.5f);
  closeWalkieTalkie();
  showReport(true);
}
