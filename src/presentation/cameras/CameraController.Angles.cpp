// Collects the view points that the models of the player's train carry.
#include "presentation/cameras/CameraController.h"
#include "core/start/MainController.h"
#include "presentation/cameras/AngleClass.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/building/TrainData.h"
#include "trains/building/TrainParentData.h"
#include "trains/parts/CompartmentData.h"
#include "trains/parts/PhysicalPosition.h"
#include "trains/parts/SideDetect.h"

using namespace stage;

namespace {

// The view points in one group of a unit; with a side, only those marked for that leading end.
CameraController::Angles anglesIn(const CompartmentData& unit, std::string_view group,
                                  std::optional<SideDetection> side = {}) {
  CameraController::Angles angles;
  const Ref<SceneObject> points = unit.object().child(group);
  if (!points) return angles;
  for (const Ref<SceneObject>& point : points->children()) {
    const Ref<SideDetect> mark = point->find<SideDetect>();
    if (side && !(mark && mark->sidedetection == side)) continue;
    if (Ref<AngleClass> angle = point->find<AngleClass>()) angles.add(angle);
  }
  return angles;
}

List<Ref<CompartmentData>> unitsOf(const Ref<TrainParentData>& set) {
  return set ? set->trainModel : List<Ref<CompartmentData>>();
}

}  // namespace

bool CameraController::hasCoaches() const {
  return _trainData->currentCoach && !_trainData->currentCoach->trainModel.empty();
}

void CameraController::Exteriorangle(SideDetection Extposition) {
  anglesExterior.clear();
  for (const auto& unit : unitsOf(_trainData->engine))
    anglesExterior.add(anglesIn(*unit, "exteriorAngles", Extposition));
  for (const auto& unit : unitsOf(_trainData->currentCoach)) anglesExterior.add(anglesIn(*unit, "exteriorAngles"));
  currentExterior = std::max(0, std::min(currentExterior, anglesExterior.count() - 1));  // coaches may be gone
}

void CameraController::Drivingangle(SideDetection DrivePosition) {
  anglesDriver.clear();
  for (const auto& unit : _trainData->units()) anglesDriver.addAll(anglesIn(*unit, "driverAngles", DrivePosition));
  if (Rever) addRearViews();
}

// The reverse view, and the guard's beside it if the train has coaches.
void CameraController::addRearViews() {
  for (const Ref<AngleClass>& view : Rever->findAllBelow<AngleClass>()) {
    if (view->angle == CameraPermitType::Guard && !hasCoaches())
      anglesDriver.remove(view);
    else if (!anglesDriver.contains(view))
      anglesDriver.add(view);
  }
}

void CameraController::InteriorAngle() {
  anglesPassenger.clear();
  for (const auto& unit : unitsOf(_trainData->currentCoach))
    anglesPassenger.addAll(anglesIn(*unit, "interior/passengerAngles"));
}

void CameraController::ReverseAngle() {
  constexpr float ownHeight = 1.25f, templateHeight = 1.5f;
  constexpr float clearOfGangway = 0.02f;
  const auto own = std::ranges::find_if(
      anglesDriver, [](const Ref<AngleClass>& view) { return view && view->angle == CameraPermitType::Reverse; });
  const bool found = own != anglesDriver.end();
  Rever = found ? Ref((*own)->object()) : spawn("Reverse");
  addRearViews();

  SceneObject& last = _trainData->units().back()->object();
  const bool turned = !hasCoaches() && plan().direction == SideDetection::Back;
  const auto& ends = last.find<PhysicalPosition>()->reference;
  // Half the way between the unit's two track points, which holds even before the model has been drawn there.
  const float toEnd = distance(ends[0]->position(), ends[1]->position()) / 2 + clearOfGangway;
  Rever->setParent(last);
  Rever->setLocalPosition({0, found ? ownHeight : templateHeight, turned ? -toEnd : toEnd});
  Rever->setAngles({0, turned ? 180.0f : 0, 0});
}

void CameraController::CouplingAngle(SideDetection CoupleAngleType) {
  // Waiting coaches are met by the leading engine.
  const List<Ref<CompartmentData>>& engines = _trainData->engine->trainModel;
  anglesCoupling =
      anglesIn(*(_trainData->connectedCoach ? engines.front() : engines.back()), "couplingAngles", CoupleAngleType);
}
