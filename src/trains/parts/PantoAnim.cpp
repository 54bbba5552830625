#include "trains/parts/PantoAnim.h"

DESCRIPTION(PantoAnim, Component)
DESCRIPTION(PantographData, Component, panto)
void PantoAnim::PantoMovement() {}
