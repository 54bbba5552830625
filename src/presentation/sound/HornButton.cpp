#include "presentation/sound/HornButton.h"

DESCRIPTION(HornButton, Component)
void HornButton::OnPointerDown() {}
void HornButton::OnPointerUp() {}
void HornButton::onCreated() {}
void HornButton::onDisabled() {}
void HornButton::showOnCabPanel(bool) const {}
