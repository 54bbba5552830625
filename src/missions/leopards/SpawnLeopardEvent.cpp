#include "missions/leopards/SpawnLeopardEvent.h"

#include "events/conversations/CommunicationManager.h"
#include "missions/goods/GoodsTrain.h"
#include "network/laying/PlacedPieces.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/Renderer.h"
#include "platform/interface/Tweens.h"
#include "platform/motion/OverTime.h"
#include "platform/space/Raycast.h"
#include "presentation/cameras/CameraController.h"
#include "presentation/cameras/CameraMotion.h"
#include "presentation/sound/TripVolumes.h"

DESCRIPTION(SpawnLeopardEvent, StoryEvent, coachModel, medicalTeamObj, doctor, waniIdle, waniHoldingGun, overallCamera,
            overallCameraEnd, karthickDoctorView1, karthickDoctorView2, medicalTeamInTrainView, spotAnimalCamera,
            bulletView, spawnLeopardMesh, minLeopardsToSpot, leopardColliderSize, weaponDistance, bulletModel,
            aimCursor, shootBtn, timeToShoot, popupSuccess, popupFailed, commonMeter, bgMusic, gunSoundSource,
            flightSound, roarSound, karthickDoctorPhrase1, karthickDoctorPhrase2, waniPhrase, karthickDoctorConvo3,
            shotExclaim1, shotExclaim2, shotExclaim3, shotExclaim4, endDoctorConvo, ShootLeopard)

using namespace stage;

namespace {

constexpr float overallSeconds = 5;
constexpr float driveShare = 0.1f, spotShare = 0.8f;  // of the way: by then the train is fast enough; the line ends

// km/h. Between the leopards nobody wants to wait.
constexpr float aimingSpeed = 20, betweenSpeed = 33, safeSpeed = 35;
constexpr float readSeconds = 2;
constexpr float exclamationSeconds = 4;  // from the radio's first noise until its line has been read

// Metres.
constexpr float firstSpot = 100, farthestApart = 130, beforeTheEnd = 40;
constexpr float besideLine = 12, aboutIt = 10;  // where the leopards are, and how much room they need
constexpr float searchFor = 36, searchStep = 9;
constexpr float walkableLength = 26, walkableWidth = 24;
constexpr float inRange = 0.45f;  // of the weapon's distance, for a fair shot

constexpr float watchRate = 50, restAfterTouch = 3;  // degrees a second; seconds

constexpr float wideView = 40, telescope = 5;  // degrees
constexpr float zoomSeconds = 0.25f, secondsToShoot = 5;
constexpr float cursorSize = 1600;
constexpr float popUpLift = 0.2f;  // of the screen's height: the leopard stays in view

constexpr float slowMotion = 0.075f, flightSeconds = 0.2f, spinRate = 3000;   // degrees a second
const Vector3 behindDart{-0.1f, 0.03f, -0.4f};                                // in the dart's space
const Vector3 beforeLeopard{0.7f, 0.42f, 1.25f}, atItsFace{0.55f, 0.38f, 1};  // in the leopard's
constexpr float glowSeconds = 0.5f;

float yawTo(const SceneObject& from, Vector3 place) {
  const Vector3 way = from.parent()->toLocal(place) - from.localPosition();
  return std::atan2(way.x, way.z) * 180 / std::numbers::pi_v<float>;
}

struct Lineside {
  Vector3 place, fromLine;
  // Trains stand and pass on other tracks between the player's own and the place.
  bool isBehindTracks() const { return std::hypot(fromLine.x, fromLine.z) > besideLine + 1; }
};

Lineside besideLineAt(float ahead) {
  const Ref<SceneObject> set = SceneObject::make("probe"), piece = SceneObject::make("piece", set);
  piece->setLocalPosition({-besideLine, 0, 0});
  placeAlongPath(*set, ahead);
  const Lineside found{piece->position(), piece->position() - set->position()};
  set->destroyNow();
  return found;
}

// Points on the views that a gun has of the place while the train comes nearer.
List<Vector3> sightLinesTo(const Lineside& there) {
  constexpr int parts = 8;
  const Vector3 rail = there.place - there.fromLine;
  Vector3 back = normalized(Vector3{there.fromLine.z, 0, -there.fromLine.x});
  if (dot(back, engine()->position() - rail) < 0) back = -back;
  List<Vector3> points;
  for (const float before : {36.0f, 22.0f, 8.0f})
    for (int i = 1; i < parts; ++i) points.add(blend(rail + back * before, there.place, float(i) / parts));
  return points;
}

// Near that many metres ahead, where the fewest trees and houses hide the leopards and the land is level.
float openGroundAhead(float ahead) {
  constexpr float houseSize = 2.5f, treeSize = 1, farthestView = 45;  // metres
  float best = ahead, leastHidden = INFINITY;
  for (float there = ahead - searchFor; there <= ahead + searchFor; there += searchStep) {
    const Lineside here = besideLineAt(there);
    float hidden = 2 * std::abs(here.fromLine.y) + (here.isBehindTracks() ? 100 : 0);
    const List<Vector3> views = sightLinesTo(here);
    if (!Terrain::all().empty()) {
      const Terrain& land = *Terrain::all()[0];
      hidden += float(land.treesNear({here.place}, aboutIt).count() + land.treesNear(views, treeSize).count());
    }
    for (const Ref<PlacedPieces>& pieces : PlacedPieces::all()) {
      const bool isThin = pieces->piece.find("mast") != std::string::npos;
      for (const Vector3 place : pieces->places) {
        const Vector3 piece = pieces->object().toWorld(place);
        const auto isNear = [&](Vector3 point, float metres) {
          return std::hypot(point.x - piece.x, point.z - piece.z) < metres;
        };
        if (!isNear(here.place, farthestView)) continue;
        if (isNear(here.place, aboutIt)) hidden += 3;
        if (!isThin && std::ranges::any_of(views, [&](Vector3 point) { return isNear(point, houseSize); }))
          hidden += 10;
      }
    }
    if (hidden < leastHidden) std::tie(best, leastHidden) = std::pair(there, hidden);
  }
  return best;
}

}  // namespace

Sequence SpawnLeopardEvent::StartEvent() {
  co_await begin();
  recordStep("Start");
  PlaceFlatBedCoach();
  stageAtPlatform();
  film(overallCamera);
  const double end = gameTime() + overallSeconds;
  start(glide(overallCamera, overallCameraEnd, overallSeconds));
  co_await warmUp();
  recordStep("PathFound");
  co_await until([end] { return gameTime() >= end; });

  film(karthickDoctorView1);
  eventState = State_KarthickDoctorConvo1;
  co_await talk(karthickDoctorPhrase1);
  film(karthickDoctorView2);
  eventState = State_KarthickDoctorConvo2;
  co_await talk(karthickDoctorPhrase2);
  strikeSet();
  seatInCab(actor(*set, "Karthik"), actor(*set, "Khalid"));
  doctor->setActive(true);
  waniIdle->setActive(true);

  co_await reachSpeed();
  showHud(false);
  run_ = start(driveAt(runs_ = aimingSpeed));
  co_await talkOverRadio(waniPhrase);
  placeCutsceneRig();
  film(medicalTeamInTrainView);
  co_await talkOverRadio(karthickDoctorConvo3);

  co_await SpawnAllLeopards();
  co_await spotLeopards();
}

void SpawnLeopardEvent::PlaceFlatBedCoach() {
  coachModel->setParent(wagon(wagonCount() - 2)->child("load"));
  coachModel->resetTransform();
  coachModel->setActive(true);
}

Sequence SpawnLeopardEvent::reachSpeed() {
  showOrbitView();
  co_await nextFrame;
  cameras().cameraCanvasContainer->setEnabled(false);
  showHud(true);
  offerLevers();
  legDistance = toStation();
  objectives().ObjectiveDisplay(_objectiveData[0]);
  const auto isFast = [] { return shownSpeed() >= aimingSpeed; };
  co_await drivenUntil([&] { return isFast() || covered() > legDistance * driveShare; });
  if (isFast())
    objectives().ObjectiveCompleted();
  else
    objectives().ObjectiveFailed();
}

// The leopards --------------------------------------------------------------------------------------------------------

// At even distances, so near that nobody waits long for the next. One place a frame: each needs ground to walk on.
Sequence SpawnLeopardEvent::SpawnAllLeopards() {
  eventState = State_SpawnLeopards;
  const float last = legDistance * spotShare - covered() - beforeTheEnd;
  float ahead = firstSpot;
  while (ahead < last / 2 && besideLineAt(ahead).isBehindTracks()) ahead += searchStep;
  const float apart = std::min((last - ahead) / static_cast<float>(spawnLeopardMesh.count() - 1), farthestApart);
  for (const Ref<SpawnLeopard>& place : spawnLeopardMesh) {
    const float there = openGroundAhead(ahead);
    placeAlongPath(place->object(), there);
    makeWalkable(place->object(), there, walkableLength, walkableWidth);
    place->object().setActive(true);
    place->Spawn(this);
    ahead += apart;
    co_await nextFrame;
  }
  eventState = State_SpottingLeopards;
}

Sequence SpawnLeopardEvent::spotLeopards() {
  waniIdle->setActive(false);
  waniHoldingGun->setActive(true);
  commonMeter->object().setActive(true);
  film(spotAnimalCamera);
  for (const Ref<SoundSource>& sound : {bgMusic, gunSoundSource, flightSound, roarSound})
    sound->volume *= effectsSlider();
  bgMusic->play();
  objectives().ObjectiveDisplay(_objectiveData[1]);
  spotAnimalCamera->shake = 0.2f;
  spotAnimalCamera->shakeSpeed = 4;
  const SequenceHandle watch = start(CheckSpeedLimit());

  // Nobody rides on through the snow once the last leopard has been passed.
  const auto goesOn = [this] { return covered() <= legDistance * spotShare && watchLine(); };
  while (spotedLeopard < minLeopardsToSpot && (goesOn() || aim_.running())) co_await nextFrame;
  watch.stop();
  eventState = State_EndSpottingLeopards;
  start(fadeMusic(bgMusic, 0));
  if (spotedLeopard < minLeopardsToSpot) {
    eventState = State_GameFailed;
    co_return reportFailure();
  }
  objectives().ObjectiveCompleted();
  co_await until([this] { return !aim_.running() && isQuiet(); });
  co_await seconds(readSeconds);
  closeWalkieTalkie();
  film(medicalTeamInTrainView);
  waniHoldingGun->setActive(false);
  waniIdle->setActive(true);
  co_await talk(endDoctorConvo);
  recordStep("Success");
  showReport(true);
}

bool SpawnLeopardEvent::canAimAt(const Leopard& leopard) const {
  const bool isSpotting = eventState == State_SpottingLeopards || eventState == State_SpeedLimitExits;
  return isSpotting && !aim_.running() && gameTime() >= isHeard_ &&
         distance(leopard.object().position(), spotAnimalCamera->object().position()) < weaponDistance * inRange;
}

// Wani looks for the next leopard himself, unless the player has just turned him. The train slows down for it. Returns
// false if there is none left.
bool SpawnLeopardEvent::watchLine() {
  const bool isAiming = aim_.running();
  Ref<SceneObject> next;
  float nearest = INFINITY;
  for (const Ref<SpawnLeopard>& place : spawnLeopardMesh)
    for (const Ref<Leopard>& leopard : place->animals) {
      const float metres = distance(leopard->object().position(), waniHoldingGun->position());
      if (leopard->wasAimedAt || metres >= nearest) continue;
      if (metres > weaponDistance * inRange && waniHoldingGun->parent()->toLocal(leopard->object().position()).z < 0)
        continue;  // it has been passed
      nearest = metres;
      next = leopard->object();
    }
  quiet_ = isQuiet() ? quiet_ + frameTime() : 0;
  const bool isOffered = next && canAimAt(*next->find<Leopard>());
  if (isOffered && !isQuiet()) radio().breakOff();
  if (isOffered || quiet_ > readSeconds) closeWalkieTalkie();  // its panel hides the line, and the leopard's button
  const float pace = isAiming || nearest < weaponDistance * inRange * 1.2f ? aimingSpeed : betweenSpeed;
  if (pace != runs_) {
    run_.stop();
    run_ = start(driveAt(runs_ = pace));
  }
  // A tap counts too: if the view turned, another leopard's button could come under the finger.
  const auto guides = [](const Touch& touch) { return touch.phase != TouchPhase::resting; };
  sinceTouch_ = std::ranges::any_of(touches(), guides) ? 0 : sinceTouch_ + frameTime();
  if (isAiming || !next || sinceTouch_ < restAfterTouch) return next != nullptr;
  CamRotate& turn = *waniHoldingGun->find<CamRotate>();
  const float off = std::remainder(yawTo(*waniHoldingGun, next->position()) - turn.x, 360.0f);
  turn.x += std::clamp(off, -watchRate * frameTime(), watchRate * frameTime());
  return true;
}

Sequence SpawnLeopardEvent::CheckSpeedLimit() {
  co_await untilTooFast(safeSpeed, "MAINTAIN SPEED BELOW 35");
  eventState = State_SpeedLimitExits;
}

// A shot --------------------------------------------------------------------------------------------------------------

void SpawnLeopardEvent::AimLeopard(Ref<Leopard> leopard) {
  if (aim_.running()) return;
  currentLeopard = leopard;
  aim_ = start(AddLeopard());
}

Sequence SpawnLeopardEvent::AddLeopard() {
  triggerPressed = hitResult = bulletCrossed = false;
  radio().breakOff();  // the walkie-talkie's panel hides the line
  closeWalkieTalkie();
  const Vector2 cursorBefore = aimCursor->size();
  const Quaternion headingBefore = spotAnimalCamera->object().localRotation();
  CamRotate& turn = *waniHoldingGun->find<CamRotate>();
  BoxCollider& target = *currentLeopard->object().find<BoxCollider>();
  target.setSize(leopardColliderSize);
  turn.setEnabled(false);
  spotAnimalCamera->lookAt = currentLeopard->lookPoint;
  aimCursor->object().setActive(true);
  co_await zoom();

  shootBtn->setActive(true);
  const auto follow = [&] {
    turn.x = yawTo(*waniHoldingGun, currentLeopard->object().position());
    waniHoldingGun->setLocalRotation(rotationOf({0, turn.x, 0}));
  };
  for (float left = secondsToShoot; left > 0 && !triggerPressed; left -= frameTime(), co_await nextFrame) {
    follow();
    timeToShoot->fill = left / secondsToShoot;
  }
  shootBtn->setActive(false);

  Ref<SceneObject> result;
  if (triggerPressed) {
    for (; !bulletCrossed; co_await nextFrame) follow();  // or the result would show behind his head
    if (hitResult) ++spotedLeopard;
    result = popUp(hitResult ? popupSuccess : popupFailed);
    for (const double end = gameTime() + 1; gameTime() < end; co_await nextFrame) follow();
  }
  aimCursor->object().setActive(false);
  aimCursor->setSize(cursorBefore);
  spotAnimalCamera->lookAt = nullptr;
  spotAnimalCamera->object().setLocalRotation(headingBefore);
  spotAnimalCamera->fieldOfView = wideView;
  turn.setEnabled(true);
  if (result) result->destroy();
  if (hitResult) exclaim();
  co_await seconds(1);
}

void SpawnLeopardEvent::exclaim() {
  const std::array exclamations{shotExclaim1, shotExclaim2, shotExclaim3, shotExclaim4};
  if (commonMeter->currentIndex < static_cast<int>(exclamations.size())) {
    say(exclamations[commonMeter->currentIndex]);
    isHeard_ = gameTime() + exclamationSeconds;  // the next aim would break it off
  }
  commonMeter->ChangeStatus();
}

Sequence SpawnLeopardEvent::zoom() {
  const Vector2 from = aimCursor->size(), to{cursorSize, cursorSize};
  co_await overTime(zoomSeconds, [&](float share) {
    aimCursor->setSize(from + (to - from) * share);
    spotAnimalCamera->fieldOfView = blend(wideView, telescope, share);
  });
}

Ref<SceneObject> SpawnLeopardEvent::popUp(const Ref<SceneObject>& model) const {
  const Ref<SceneObject> shown = model->copy(model->parent());
  const Vector3 place = cutsceneController->cutsceneCamera->worldToScreen(currentLeopard->aimButton->position());
  shown->setPosition({place.x, place.y + popUpLift * static_cast<float>(screenHeight()), 0});
  shown->setActive(true);
  return shown;
}

// What the telescope's middle shows counts. The box about a leopard is larger than its body, so a near miss is none.
void SpawnLeopardEvent::ShootLeopard() {
  if (triggerPressed) return;
  const SceneObject& eye = cutsceneController->cutsceneCamera->object();
  Vector3 end = eye.position() + eye.forward() * weaponDistance;
  for (const RayHit& hit : castRayAll({eye.position(), eye.forward()}, weaponDistance)) {
    const Ref<Leopard> leopard = hit.collider->object().findAbove<Leopard>();
    if (!leopard && hit.collider->trigger()) continue;
    end = hit.point;
    if (leopard) {
      currentLeopard = leopard;  // perhaps one that stood in the way
      spotAnimalCamera->lookAt = leopard->lookPoint;
      hitResult = leopard->wasAimedAt = true;
      if (!leopard->meshCollider->contains(end))
        end = (*std::ranges::min_element(leopard->nearPoints, {}, [&](const Ref<SceneObject>& point) {
                return distance(point->position(), hit.point);
              }))->position();
    }
    break;
  }
  triggerPressed = true;
  shootBtn->setActive(false);
  gunSoundSource->play();
  start(SpawnAndHitLeopard(end, hitResult));
}

Sequence SpawnLeopardEvent::SpawnAndHitLeopard(Vector3 endPoint, bool hit) {
  const Ref<SceneObject> dart = bulletModel->copy(object());
  const Ref<SceneObject> viewBefore = bulletView->object().parent();
  const Vector3 from = spotAnimalCamera->object().position();
  const Vector3 inLeopard = currentLeopard->object().toLocal(endPoint);  // it walks on
  dart->setPosition(from);
  dart->lookAt(endPoint);
  dart->setActive(true);
  if (hit) {
    aimCursor->object().setActive(false);
    bulletView->object().setParent(dart, Keep::local);
    bulletView->object().setLocalPosition(behindDart);
    bulletView->lookAt = dart;
    film(bulletView);
  }
  flightSound->play();
  {
    const Pace pace(slowMotion);
    co_await overTime(flightSeconds, [&](float share) {
      const Vector3 end = hit ? currentLeopard->object().toWorld(inLeopard) : endPoint;
      dart->setPosition(blend(from, end, share));
      dart->child(0)->turn({0, 0, 1}, spinRate * frameTime());
    });
  }
  if (hit) {
    roarSound->play();
    currentLeopard->start(currentLeopard->growl());
    bulletView->lookAt = currentLeopard->lookPoint;
    bulletView->object().setParent(currentLeopard->object(), Keep::local);
    co_await overTime(
        1, [&](float share) { bulletView->object().setLocalPosition(blend(beforeLeopard, atItsFace, share)); });
  }
  co_await seconds(1);

  start(LeopardEmission(hit));
  aimCursor->object().setActive(true);
  film(spotAnimalCamera);
  bulletView->object().setParent(viewBefore, Keep::local);
  dart->destroy();
  bulletCrossed = true;
}

// Green: it is safe now. Red: the dart lies in the snow.
Sequence SpawnLeopardEvent::LeopardEmission(bool hitStatus) {
  const Asset<Material> fur = currentLeopard->object().findBelow<Renderer>()->ownMaterial();
  const Color glow = hitStatus ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
  fur->setKeyword("_EMISSION", true);
  for (float time = 0; time < 2 * glowSeconds; co_await nextFrame) {
    time = std::min(time + frameTime(), 2 * glowSeconds);
    const float share = 1 - std::abs(time / glowSeconds - 1);
    fur->setColor("_EmissionColor", {glow.r * share, glow.g * share, glow.b * share, 1});
  }
  fur->setKeyword("_EMISSION", false);
}
