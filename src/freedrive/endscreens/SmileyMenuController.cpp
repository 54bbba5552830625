#include "freedrive/endscreens/SmileyMenuController.h"

#include "freedrive/endscreens/ReportMenu.h"

DESCRIPTION(SmileyMenuController, Component, reportMenu)

void SmileyMenuController::onCreated() {}
void SmileyMenuController::Initialize() {}
