#include "trip/cab/CabComponent.h"

DESCRIPTION(CabComponent, Component)
DESCRIPTION(CabComponentData, Component)

void CabComponent::Enable(Ref<CabObject>) {}
void CabComponent::Disable(Ref<CabObject>) {}
void CabComponent::Headlight() {}
void CabComponent::CabinEnableLight() {}
Sequence CabComponent::LightMalFunction(int, Ref<SceneObject>, Ref<SceneObject>, float) { co_return; }
void CabComponent::ObjHeadLightStatus(int, bool, Ref<SceneObject>, Ref<SceneObject>, float) {}
void CabComponent::StopRoutine() {}
void CabComponent::onStart() {}
