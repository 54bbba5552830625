#include "stations/stops/Indication.h"

DESCRIPTION(Indication, Component)
Sequence Indication::IndicationPlacement(Ref<Follower>) {co_return;}
void Indication::Destory() {}
void Indication::IndicationPlacement(Ref<SceneObject>) {}
void Indication::IndicationHidePlacement(Ref<SceneObject>) {}
float Indication::ColorIndication(float, float, float, bool) {return {};}
void Indication::onStart() {}
DESCRIPTION(IndicationAnimation, Component)
Sequence IndicationAnimation::bob() {co_return;}
DESCRIPTION(IdentificationLookOut, Component)
