#include "trip/cab/CabComponent.h"

#include "core/start/MainController.h"
#include "platform/drawing/Light.h"
#include "platform/drawing/MeshRenderer.h"
#include "stage/GameData.h"
#include "stage/Stage.h"
#include "trains/faults/TrainFaultsInfo.h"
#include "trains/parts/SideDetect.h"
#include "trip/InputController.h"
#include "trip/cab/CabObject.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(CabComponent, Component, _headLight, _cabinLight, _ultralightBeams, _lightbeamObj, intersityCabLight,
            intensityHeadLight, _switchData, StopRoutine)
DESCRIPTION(CabComponentData, Component, cabLight, headLight, speedoMeterPoints, speedoMeter)

namespace {

bool leads(const SceneObject& lamp) { return lamp.find<SideDetect>()->sidedetection == plan().direction; }

bool hasFault(FaultAffectedItem item) { return MainController::trainFaultsInfo->IsAvailableIssue(item); }

void shine(SceneObject& lamp, const Ref<SceneObject>& beam, bool on, float intensity) {
  lamp.setActive(on);
  if (beam) beam->setActive(on);
  if (on) lamp.find<Light>()->intensity = intensity;
}

}  // namespace

void CabComponent::onStart() {
  intersityCabLight = 1;
  for (const Ref<SceneObject>& beam : _lightbeamObj) beam->find<MeshRenderer>()->setMaterial(hub()._lightBeam);
}

void CabComponent::Enable(Ref<CabObject> obj) {
  MessageSystemFunctions& rules = *messages().MessageSystemFunctions;
  if (obj->_itemCategory == CabItemCategory::cabLight) {
    object().setActive(true);
    rules.CabLightMessage(true);
    CabinEnableLight();
  } else if (obj->_itemCategory == CabItemCategory::headLight) {
    object().setActive(true);
    rules.HeadLightMessage(true);
    Headlight();
  }
}

void CabComponent::Disable(Ref<CabObject> obj) {
  if (obj->_itemCategory != CabItemCategory::cabLight && obj->_itemCategory != CabItemCategory::headLight) return;
  StopRoutine();
  object().setActive(false);
}

void CabComponent::Headlight() {
  if (lightMalfunction) return;
  for (int i = 0; i < _headLight.count(); ++i) {
    Ref<SceneObject> lamp = _headLight[i], beam = i < _ultralightBeams.count() ? _ultralightBeams[i] : nullptr;
    if (leads(*lamp) && hasFault(FaultAffectedItem::HeadLight))
      lightMalfunction = start(LightMalFunction(i, lamp, beam, 1));
    else
      shine(*lamp, beam, leads(*lamp), intensityHeadLight);
  }
}

void CabComponent::CabinEnableLight() {
  if (lightMalfunction) return;
  for (int i = 0; i < _cabinLight.count(); ++i) {
    Ref<SceneObject> lamp = _cabinLight[i];
    if (leads(*lamp) && hasFault(FaultAffectedItem::CabinLight))
      lightMalfunction = start(LightMalFunction(i, lamp, nullptr, 0.1f));
    else
      shine(*lamp, nullptr, leads(*lamp), intersityCabLight);
  }
}

Sequence CabComponent::LightMalFunction(int index, Ref<SceneObject> light1, Ref<SceneObject> light2, float startValue) {
  int slowFlashes = rng().integer(2, 4);
  for (int step = 0; step < 4 * 2; ++step) {
    ObjHeadLightStatus(index, step % 2 == 0, light1, light2, startValue);
    co_await nextFrame;
  }
  for (int step = 0; step < slowFlashes * 2; ++step) {
    co_await seconds(0.1f);
    ObjHeadLightStatus(index, step % 2 == 0, light1, light2, startValue);
  }
  co_await seconds(0.25f);
  ObjHeadLightStatus(index, true, light1, light2, startValue);
  lightMalfunction = nullptr;
}

void CabComponent::ObjHeadLightStatus(int /*index*/, bool status, Ref<SceneObject> light1, Ref<SceneObject> light2,
                                      float startValue) {
  shine(*light1, light2, status, status ? rng().real(startValue, intersityCabLight) : 0);
}

void CabComponent::StopRoutine() {
  stopSequences();  // each faulty lamp has a flicker of its own
  lightMalfunction = nullptr;
}
