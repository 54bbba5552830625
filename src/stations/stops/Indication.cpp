#include "stations/stops/Indication.h"

#include "network/track/PlatformController.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Follower.h"
#include "stage/Stage.h"
#include "trip/Game.h"
#include "trip/driver/PlayerTrainManager.h"

using namespace stage;

DESCRIPTION(Indication, Component, _splineController, mat, stopper, markers, markersDist, _distanceToStation)
DESCRIPTION(IndicationAnimation, Component, pointer)
DESCRIPTION(IdentificationLookOut, Component)

namespace {

constexpr float markerSpacing = 4;
constexpr float nearBandEnd = 0.2f, middleBandEnd = 0.55f;  // shares of the row's length

// Coaches that wait to be coupled stand at the platform that the train heads for.
bool isForBackwardTrains(const SceneObject& stopPoint) {
  Ref<PlatformController> platform = stopPoint.find<PlatformController>();
  if (!platform && Game::target_station) platform = Game::target_station->object().find<PlatformController>();
  return platform && platform->direction == Direction::backward;
}

int bandAt(float fromStopPoint, float rowLength) {
  return fromStopPoint < nearBandEnd * rowLength ? 0 : fromStopPoint < middleBandEnd * rowLength ? 1 : 2;
}

Ref<SceneObject> layMarker(const SceneObject& pattern, const Follower& stopPoint, float position) {
  Ref<SceneObject> marker = pattern.copy(stopPoint.object().parent());
  marker->setActive(true);
  Ref<Follower> follower = marker->find<Follower>();
  follower->spline = stopPoint.spline;
  follower->position = position;
  follower->refresh();
  follower->setEnabled(false);
  marker->setScale({0.05f, 0.05f, 0.4f});
  marker->setLocalPosition(marker->localPosition() + Vector3{0, 0.1f, 0});
  return marker;
}

}  // namespace

void Indication::onStart() { markers->setScale(0); }

Sequence Indication::IndicationPlacement(Ref<Follower> IndicationPoint) {
  co_await seconds(1);
  Destory();
  int row = rowsBegun;
  float stopPoint = IndicationPoint->position, range = driver().stoppingRange;
  co_await nextFrame;

  bool upward = isForBackwardTrains(IndicationPoint->object());
  float length = upward ? range : std::min(range, stopPoint);
  for (float offset = 0; offset < length && row == rowsBegun; offset += markerSpacing) {
    Ref<SceneObject> marker =
        layMarker(_splineController->object(), *IndicationPoint, upward ? stopPoint + offset : stopPoint - offset);
    marker->find<MeshRenderer>()->setMaterial(mat[static_cast<std::size_t>(bandAt(offset, length))]);
    IndicationObj.add(marker);
    co_await nextFrame;
    co_await nextFrame;
  }
}

void Indication::Destory() {
  ++rowsBegun;
  for (const Ref<SceneObject>& marker : std::exchange(IndicationObj, {}))
    if (marker) marker->destroy();
}

void Indication::IndicationPlacement(Ref<SceneObject> temp) {
  markers->setParent(temp, Keep::local);
  markers->setLocalPosition({0, 0.6f, 0});
  markers->setScale(0.1f);
  markers->setAngles({90, 0, isForBackwardTrains(*temp) ? 180.f : 0.f});
  stopper->setLocalPosition({0, 0, 4.43f});
}

void Indication::IndicationHidePlacement(Ref<SceneObject>) {
  markers->setScale(0);
  markers->setLocalPosition({10000, 10000, 10000});
}

float Indication::ColorIndication(float startValue, float difference, float percentage, bool isForward) {
  return startValue + (isForward ? percentage : -percentage) / 100 * difference;
}

Sequence IndicationAnimation::bob() {
  constexpr float swing = 30, halfSwingsPerSecond = 0.5f;
  float rest = pointer->anchoredPosition().y;
  for (float heading = 1;; heading = -heading) {
    Vector2 from = pointer->anchoredPosition(), to{0, rest + heading * swing};
    for (float t = 0; t < 1;) {
      t = std::min(t + frameTime() * halfSwingsPerSecond, 1.f);
      pointer->setAnchoredPosition(from + (to - from) * t);
      co_await nextFrame;
    }
  }
}
