#include "mapview/train/MapTrain.h"

#include "core/utilities/CommonFunctions.h"

namespace Zelvoran2::MiniMap::MapTrain {

DESCRIPTION(MapTrain, Component, _speed, _splineTravelPointsDelay, _splineTravelPoints,
            _offsetBetweenEngineAndCompartment, _offsetBetweenCompartments, _compartments, _trainModel, _coachModel,
            _payloadModel)

namespace {

constexpr float overrun = 0.06f;  // the share by which a trip is longer than asked for
constexpr float arrivalRange = 0.1f;
constexpr float turnPerSpeed = 8;  // degrees per second, for each unit of speed

Quaternion facing(Vector3 from, Vector3 to, Quaternion otherwise) {
  return distance(from, to) > 1e-4f ? lookRotation(to - from) : otherwise;
}

}  // namespace

// Models -------------------------------------------------------------------------------------------------------------

void MapTrain::SetTrainModel(Ref<SceneObject> trainModel) {
  if (trainModel) _trainModel = trainModel;
}

void MapTrain::SetCoachModel(Ref<SceneObject> coachModel) {
  if (coachModel) _coachModel = coachModel;
}

void MapTrain::SetUpTrainAndCoachModels() {
  for (const Ref<SceneObject>& model : _attached)
    if (model) model->destroy();
  _attached.clear();
  attach(_trainModel, &object());
  for (int i = 1; i < _compartments.count(); ++i) InstantiateCoachAndPayload(i);
}

void MapTrain::InstantiateCoachAndPayload(int i) {
  attach(_coachModel, _compartments[i]);
  attach(_payloadModel, _compartments[i]);
}

void MapTrain::attach(const Ref<SceneObject>& model, const Ref<SceneObject>& carriage) {
  if (!model) return;
  _attached.add(model->copy());
  CommonFunctions::SetParent_Reset_Position_Rotation(_attached.back(), carriage);
}

// Travelling ---------------------------------------------------------------------------------------------------------

bool MapTrain::IsTrainSetupValid() const {
  if (_compartments.count() + 1 == _splineTravelPoints.count()) return true;
  logError("Compartments length dont match spline travel points length");
  return false;
}

void MapTrain::MoveTrainToPoint(Vector3 position, Vector3 direction) {
  if (!IsTrainSetupValid()) return;
  SetUpTrainAndCoachModels();
  const Vector3 way = length(direction) > 1e-5f ? normalized(direction) : Vector3{};
  Vector3 place = position - way;
  const auto put = [&](const Ref<SceneObject>& part) {
    part->setPosition(place);
    part->setRotation(facing(place, place + way, part->rotation()));
  };
  put(&object());
  for (int k = 0; k < _splineTravelPoints.count(); ++k) {
    if (k > 0) place -= way * (k == 1 ? _offsetBetweenEngineAndCompartment : _offsetBetweenCompartments);
    put(_splineTravelPoints[k]);
  }
}

void MapTrain::StartTrain(Route pathList, float percentToTravel, std::function<void()> onTrainTravelComplete) {
  if (!IsTrainSetupValid()) return;
  _pathList = std::move(pathList);
  _running = true;
  _travelTime = 0;
  OnTrainTravelComplete = std::move(onTrainTravelComplete);
  _distanceToTravel = _pathList->back()->actualCost * percentToTravel * (1 + overrun);
  for (const SequenceHandle& sequence : _sequences) sequence.stop();
  _sequences.clear();
  _sequences.add(start(launchPoints()));
}

Sequence MapTrain::launchPoints() {
  for (int k = 0; k < _splineTravelPoints.count(); ++k) {
    _sequences.add(start(follow(_splineTravelPoints[k])));
    co_await seconds(_splineTravelPointsDelay);
  }
}

Sequence MapTrain::follow(Ref<SceneObject> point) {
  int target = 0;
  Vector3 goal = _pathList->front()->position();
  Quaternion heading = facing(point->position(), goal, point->rotation());
  for (; _running; co_await nextFrame) {
    const Vector3 way = goal - point->position();
    if (length(way) > arrivalRange) {
      point->setPosition(point->position() + normalized(way) * std::min(length(way), _speed * frameTime()));
      point->setRotation(turnTowards(point->rotation(), heading, turnPerSpeed * _speed * frameTime()));
    } else if (target + 1 < _pathList->count()) {
      goal = (*_pathList)[++target]->position();
      heading = facing(point->position(), goal, point->rotation());
    }
  }
}

void MapTrain::onFrame() {
  if (!_running) return;
  if (_pathList->empty()) {
    _running = false;
    return;
  }
  _travelTime += frameTime();
  if (_travelTime * _speed > _distanceToTravel) {
    _running = false;
    if (OnTrainTravelComplete) OnTrainTravelComplete();
    return;
  }
  PlaceCompartments();
}

void MapTrain::PlaceCompartments() {
  for (int i = 0; i < _compartments.count(); ++i) {
    const Vector3 ahead = _splineTravelPoints[i]->position(), behind = _splineTravelPoints[i + 1]->position();
    _compartments[i]->setPosition((ahead + behind) / 2);
    _compartments[i]->setRotation(facing(behind, ahead, _compartments[i]->rotation()));
  }
}

}  // namespace Zelvoran2::MiniMap::MapTrain
