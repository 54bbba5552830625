#include "trip/messages/SpecialMessageClass.h"

// stand-in: empty until the trip's other classes exist

DESCRIPTION(SpecialMessageClass, Component)
void SpecialMessageClass::SpecialMessageOpen() {}
void SpecialMessageClass::SpecialMessageClose(bool) {}
DESCRIPTION(WatchingSpecialMessage, SpecialMessageClass)
void WatchingSpecialMessage::SpecialMessageOpen() {}
void WatchingSpecialMessage::SpecialMessageClose(bool) {}
DESCRIPTION(SpeedLimitSpecialMessage, WatchingSpecialMessage)
void SpeedLimitSpecialMessage::SpecialMessageOpen() {}
void SpeedLimitSpecialMessage::StopCoureRoutine() {}
void SpeedLimitSpecialMessage::OverSpeedingGameStopped() {}
Sequence SpeedLimitSpecialMessage::watch() { co_return; }
Sequence SpeedLimitSpecialMessage::checkPenalty() { co_return; }
DESCRIPTION(StationStopRangeSpecialMessage, WatchingSpecialMessage)
Sequence StationStopRangeSpecialMessage::watch() { co_return; }
DESCRIPTION(ReadyToDepartSpecialMessage, WatchingSpecialMessage)
Sequence ReadyToDepartSpecialMessage::watch() { co_return; }
DESCRIPTION(RenderCamSpecialMessage, WatchingSpecialMessage)
Sequence RenderCamSpecialMessage::watch() { co_return; }
DESCRIPTION(ChainPullEventSpecialMessage, WatchingSpecialMessage)
Sequence ChainPullEventSpecialMessage::watch() { co_return; }
DESCRIPTION(LeaveStationSpecialMessage, SpecialMessageClass)
void LeaveStationSpecialMessage::SpecialMessageOpen() {}
Sequence LeaveStationSpecialMessage::closeAndRearm() { co_return; }
