#include "missions/goods/GoodsTransport.h"

#include "core/loading/CommonCanvasFunctions.h"
#include "core/utilities/Utils.h"
#include "missions/goods/GoodsTrain.h"
#include "platform/interface/Input.h"
#include "platform/motion/Follower.h"
#include "platform/motion/Timeline.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/sound/TripVolumes.h"
#include "presentation/weather/WeatherInitialiser.h"
#include "stage/GameData.h"
#include "trains/ai/AITrainManager.h"
#include "trip/InputController.h"
#include "trip/cab/DrivingController.h"
#include "trip/hud/ObjectivesCanvasController.h"
#include "ui/ScreenTools.h"

RECORD_DESCRIPTION(CallOnTheWay, at, phrase)
DESCRIPTION(Common_Event, GoodsMission, canvoStartPhrase, cutscenePhrase, clearShot, propsOnTrackParent, time,
            cutSceneTime, LoadList, numOfLoadingObjs, LoadingCrane, invert, craneController, LoadingCranePosition,
            SplineController, controller, stopPos, unloadPos, Ramp, RampPosition, calls, trains, meetingPhrase,
            meetingPlace, IsCutSceneEvent, CutSceneObject, distantViews, cutSceneTimeline, cutSceneDialogue)

using namespace stage;

namespace {

constexpr Vector3 besideWagon{2, -0.23f, 0};  // from its deck to the platform, where goods wait for the crane
constexpr float rampSpeed = 1.4f;             // metres a second
constexpr float secondsPerCamera = 7, secondsUntilTour = 5;
constexpr float passingRange = 35;  // metres

Ref<Button> skipButton() { return hub().commonCanvasContoller->skipLoadingBtn; }

}  // namespace

Sequence Common_Event::StartEvent() {
  start(EventBaseClass::StartEvent());
  loadingObjCount_ = numOfLoadingObjs;
  if (!canvoStartPhrase) LoadingCrane = false;
  setOut();
  co_await until(hasPath);

  if (set) stageAtPlatform();
  if (LoadingCrane || SplineController) clearPlatform();
  if (LoadingCrane) invert = isPlatformLeft();
  spawnLoads();
  setHour(time);
  if (LoadingCrane) placeCrane();
  if (SplineController) placeRamp();
  openCurtain();
  if (clearShot) {
    for (const Ref<SceneObject>& view : clearShot->children())
      if (isPlatformLeft()) mirror(*view);
    clearShot->setParent(wagon(0), Keep::local);
    clearShot->setActive(true);
  }
  const bool isLoaded = !LoadingCrane && !SplineController;
  if (clearShot && isLoaded) {
    co_await showTrain(clearShot->findBelow<VirtualCamera>(Among::all));
    film(set->findBelow<VirtualCamera>(Among::all));
  }
  if (canvoStartPhrase) {
    say(canvoStartPhrase);
    if (!isLoaded) {
      loading_ = start(loadAll());
      start(cameraTour());
    }
    co_await until([this] { return !loading_.running() && eventState == NextDialog; });
  }
  co_await beginDriving();

  List<SequenceHandle> company{start(hearCalls()), start(keepViewClear())};
  if (followCamera) company.add(start(filmPassing(passingRange)));
  if (!trains.empty()) company.add(start(meetTrains()));
  co_await brakeAtStation();
  for (SequenceHandle& each : company) each.stop();
  objectives().ObjectiveCompleted();
  if (SplineController) co_await unload();
  if (IsCutSceneEvent) co_await showFilm();
  closeWalkieTalkie();
  showReport(true);
}

void Common_Event::OnCommunicationReceived(const CommData& _commonData) {
  if (readyToPlay_) return;
  GoodsMission::OnCommunicationReceived(_commonData);
  if (_commonData.response_action == 0 || !loading_.running()) return;
  skipButton()->object().setActive(true);
  screens::onTap(skipButton(), this, [this] { start(skipLoading()); });
}

void Common_Event::onFrame() {
  GoodsMission::onFrame();
  if (keyWentDown(Key::enter) && CutSceneObject && CutSceneObject->isActiveInScene()) cutSceneTimeline->stop();
}

void Common_Event::setHour(int hour) const {
  plan().timer = static_cast<float>(hour);
  hub().weatherInitialiser->timeInit(TimeSpan::ofHours(plan().timer), false);
}

// Loading -------------------------------------------------------------------------------------------------------------

int Common_Event::nextWagon() const { return wagonCount() - 1 - numOfLoadingObjs; }

void Common_Event::spawnLoads() {
  for (int i = 0; i < wagonCount() - 1 && !LoadList.empty(); ++i) {
    const Ref<SceneObject> load = place(LoadList[i % LoadList.count()], i);
    Vector3 at = load->find<OffsetController>() ? load->find<OffsetController>()->compartmentOffSetPos : Vector3();
    if (i >= nextWagon() && (LoadingCrane || SplineController)) {
      loadingObjects_.add(load);
      if (LoadingCrane) at += invert ? Vector3{-besideWagon.x, besideWagon.y, 0} : besideWagon;
      load->setActive(LoadingCrane);  // those for the ramp are shown by their followers until they stand
    }
    load->setLocalPosition(at);
  }
  if (!propsOnTrackParent) return;
  propsOnTrackParent->setPosition(wagon(0)->position());
  propsOnTrackParent->setRotation(wagon(0)->rotation());
  propsOnTrackParent->setActive(true);
}

void Common_Event::placeCrane() {
  showGuardsVan(false);
  SceneObject& crane = craneController->object();
  crane.setParent(wagon(nextWagon()));
  crane.setLocalPosition(LoadingCranePosition);
  crane.setAngles({0, invert ? 180.0f : 0.0f, 0});
  crane.setParent(object());
  crane.find<SoundSource>()->volume *= effectsSlider();
  crane.setActive(true);

  List<Ref<SceneObject>> decks, wagons, cranes;
  for (int i = nextWagon(); i < wagonCount() - 1; ++i) {
    decks.add(wagon(i)->child("load"));
    wagons.add(wagon(i));
    cranes.add(crane);
  }
  craneController->InitCrane(loadingObjects_, decks, wagons, cranes);
}

void Common_Event::placeRamp() {
  showGuardsVan(false);
  Ramp->setParent(wagon(wagonCount() - 2));
  Ramp->setLocalPosition(RampPosition);
  Ramp->setLocalRotation({});
  Ramp->find<SoundSource>()->volume *= effectsSlider();  // its winch
  Ramp->setActive(true);
}

void Common_Event::LoadObjectTotrain(const Ref<SceneObject>& load) {
  load->setParent(wagon(nextWagon())->child("load"));
  load->setLocalPosition(load->find<OffsetController>()->compartmentOffSetPos);
  load->setLocalRotation({});
  load->setActive(true);
  --numOfLoadingObjs;
}

Sequence Common_Event::loadAll() {
  if (LoadingCrane) {
    for (const Ref<SceneObject>& load : loadingObjects_) {
      const float height = deckHeight + load->find<OffsetController>()->compartmentOffSetPos.y;
      co_await craneController->Load(load, wagon(nextWagon()), height,
                                     [this](const Ref<SceneObject>& placed) { LoadObjectTotrain(placed); });
    }
    craneController->loadingComplete = true;
  } else {
    for (int i = 0; i < controller.count(); ++i) co_await ride(i, stopPos[i], true);
  }
}

Sequence Common_Event::ride(int follower, float goal, bool forward) {
  Follower& load = *controller[follower];
  load.setEnabled(true);
  load.forward = forward;
  load.speed = rampSpeed;
  co_await until([&] { return forward ? load.position >= goal : load.position <= goal; });
  load.speed = 0;
  load.setEnabled(false);
}

Sequence Common_Event::cameraTour() {
  co_await seconds(secondsUntilTour);
  co_await until(isQuiet);  // there is time for both
  if (LoadingCrane) co_return co_await craneController->Cameras();
  if (!clearShot) co_return;
  while (!readyToPlay_)
    for (const Ref<VirtualCamera>& camera : clearShot->findAllBelow<VirtualCamera>(Among::all)) co_await show(camera);
  clearShot->setActive(false);
}

Sequence Common_Event::show(Ref<VirtualCamera> camera) {
  film(camera);
  for (float left = secondsPerCamera; left > 0 && !readyToPlay_; co_await nextFrame) left -= frameTime();
}

Sequence Common_Event::skipLoading() {
  skipButton()->object().setActive(false);
  co_await cameras().cameraEyeController->FadeIn_Out(true, nullptr);
  loading_.stop();
  if (LoadingCrane) {
    craneController->ResetCrane();
    craneController->loading = false;
    craneController->loadingComplete = true;
    numOfLoadingObjs = loadingObjCount_;
    for (const Ref<SceneObject>& load : loadingObjects_) LoadObjectTotrain(load);
  }
  for (int i = 0; SplineController && i < controller.count(); ++i) {
    controller[i]->position = stopPos[i];
    controller[i]->speed = 0;
    controller[i]->refresh();
    controller[i]->setEnabled(false);
  }
}

// The drive -----------------------------------------------------------------------------------------------------------

Sequence Common_Event::beginDriving() {
  readyToPlay_ = true;
  skipButton()->object().setActive(false);
  if (SplineController) {
    for (int i = 0; i < loadingObjects_.count(); ++i) {
      loadingObjects_[i]->setActive(true);
      controller[i]->object().setActive(false);
    }
    Ramp->setActive(false);
  }
  showGuardsVan(true);
  co_await cameras().cameraEyeController->FadeIn_Out(true, nullptr);
  beginDrive();
  cameras().cameraEyeController->FadeIn_Out(false);
}

Sequence Common_Event::hearCalls() {
  const float way = toStation();
  for (const CallOnTheWay& call : calls) {
    co_await until([&] { return toStation() < (1 - call.at) * way && isQuiet(); });
    say(call.phrase);
  }
}

// One after the other: a train that another waits for would race.
Sequence Common_Event::meetTrains() {
  constexpr float heard = 330;  // metres
  bool isFirst = true;
  for (const AiStationDetails& details : trains) {
    co_await sendTrain(details);
    if (!comingTrain) continue;
    co_await until([this] { return !comingTrain || distanceTo(comingTrain->object()) < heard; });
    if (!std::exchange(isFirst, false)) continue;
    if (isQuiet()) say(meetingPhrase);
    co_await filmMeeting(comingTrain, meetingPlace);
  }
}

Sequence Common_Event::unload() {
  meetReceivers();
  film(set->findBelow<VirtualCamera>(Among::all));
  showGuardsVan(false);
  for (int i = 0; i < loadingObjects_.count(); ++i) {
    loadingObjects_[i]->setActive(false);
    controller[i]->object().setActive(true);
  }
  Ramp->setActive(true);
  for (int i = controller.count(); i-- > 0;)  // the last one aboard stands in the way of the others
    if (i < unloadPos.count()) co_await ride(i, unloadPos[i], false);
  Ramp->find<SoundSource>()->stop();
}

// The film ------------------------------------------------------------------------------------------------------------

Sequence Common_Event::showFilm() {
  co_await cameras().cameraEyeController->FadeIn_Out(true, nullptr);
  showHud(false);
  levers().container->setActive(false);
  setHour(cutSceneTime);
  const Ref<SceneObject> overlay = cutSceneDialogue.CutsceneSubtitle->copy(object());
  overlay->setActive(true);
  cutSceneDialogue.Init(overlay);
  placeAtLandmark(*distantViews, "models/landmarks/stadium.glb");
  set = CutSceneObject;
  stageAtPlatform();
  cameras().cameraEyeController->FadeIn_Out(false);
  clearPlatform();  // its people come from far along it
  if (cutscenePhrase) say(cutscenePhrase);
  cutSceneTimeline->play();
  cutSceneTimeline->setTime(cutSceneDialogue.cutSceneStartTime);
  const SequenceHandle subtitles = start(cutSceneDialogue.StartCutScene(cutSceneTimeline));
  const SequenceHandle music = start(cutSceneDialogue.PlayCutSceneMusic(cutSceneTimeline));
  const Ref<SoundSource> voice = cutSceneDialogue.CutsceneDialogueSource, tune = cutSceneDialogue.CutsceneAudioSource;
  const float loud = 0.75f * musicSlider(), underSpeech = 0.3f * musicSlider();
  voice->volume = voiceSlider();
  tune->volume = loud;
  const SequenceHandle balance = start(KSUtils::Utils::SetAudioSourcePriority(voice, tune, loud, underSpeech));
  co_await until([this] { return !cutSceneTimeline->playing(); });
  for (const SequenceHandle& running : {subtitles, music, balance}) SequenceHandle(running).stop();
}
