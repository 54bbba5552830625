#include "trip/messages/MessageSystem.h"

// stand-in: empty until the trip's other classes exist
RECORD_DESCRIPTION(MessageColorData, _colorValue, _colorType)
DESCRIPTION(MessageTable, Component, entries)
DESCRIPTION(MessageSystem, Component)
void MessageSystem::Initialize() {}
void MessageSystem::messageQueue(int) {}
void MessageSystem::LookForIncomingMessages() {}
void MessageSystem::LookForSpecialIncomingMessages() {}
void MessageSystem::showMessage(int) {}
void MessageSystem::CountQueuedPoints() {}
void MessageSystem::ResetAllMessage() {}
void MessageSystem::SpecialMessageCalling(SpecialMessageType) {}
void MessageSystem::SpecialMessageStopCalling(SpecialMessageType) {}
Ref<SpecialMessageClass> MessageSystem::GetSpecialMessage(SpecialMessageType) const { return {}; }
float MessageSystem::ReturnSpecialMessageTimer(int) const { return {}; }
void MessageSystem::AgendaTaskController(bool) {}
void MessageSystem::StopTimerMeter() {}
std::string MessageSystem::GetCurrentTime() { return {}; }
void MessageSystem::SeasonStatus() {}
void MessageSystem::onCreated() {}
void MessageSystem::onStart() {}
void MessageSystem::SceneReLoad() {}
void MessageSystem::PauseEventFired(bool) {}
void MessageSystem::ClimaxEventFired(bool) {}
void MessageSystem::StationStopEventFired(bool) {}
void MessageSystem::PathFoundEvent() {}
Sequence MessageSystem::SpecialMessageOpen(int) { co_return; }
void MessageSystem::countDownToDeparture() {}
void MessageSystem::countDownToArrival(bool) {}
void MessageSystem::hideAll() {}
