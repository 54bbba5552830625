#include "trip/cab/CabControl.h"

DESCRIPTION(CabControl, Component)

void CabControl::LeanTo(float) {}
void CabControl::Enable(Ref<CabObject>) {}
void CabControl::Disable(Ref<CabObject>) {}
Sequence CabControl::EnableRoutine(Ref<CabObject>) { co_return; }
Sequence CabControl::DisbleRoutine(Ref<CabObject>) { co_return; }
