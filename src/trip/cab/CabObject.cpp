#include "trip/cab/CabObject.h"

DESCRIPTION(CabObject, Component)

void CabObject::Initialize() {}
void CabObject::FaultIndication(bool) {}
void CabObject::PlayerSpeed() {}
