#include "trip/ending/PauseMenuManager.h"

DESCRIPTION(PauseMenuManager, Component)
void PauseMenuManager::Initialize() {}
void PauseMenuManager::PauseBtn(bool) {}
void PauseMenuManager::ExitBtn() {}
void PauseMenuManager::SetupScreenshot() {}
bool PauseMenuManager::IsPathFound() const {return {};}
void PauseMenuManager::ClimaxEventFired(bool) {}
void PauseMenuManager::SceneReLoad() {}
void PauseMenuManager::onStart() {}
void PauseMenuManager::onFrame() {}
void PauseMenuManager::onBackground(bool) {}
