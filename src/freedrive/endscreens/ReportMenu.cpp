#include "freedrive/endscreens/ReportMenu.h"

DESCRIPTION(ReportMenu, Component, green, orange, yellow, red)

void ReportMenu::ShowMenu(bool) { showReportMenu = true; }
void ReportMenu::onFrame() {}
