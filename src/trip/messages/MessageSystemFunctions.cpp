#include "trip/messages/MessageSystemFunctions.h"

// stand-in: empty until the trip's other classes exist
DESCRIPTION(MessageSystemFunctions, Component)
void MessageSystemFunctions::SpeedLimit() {}
void MessageSystemFunctions::StopSpeedLimitCondition() {}
void MessageSystemFunctions::SignaCrossed(SignalState, bool) {}
void MessageSystemFunctions::CabLightMessage(bool) {}
void MessageSystemFunctions::HeadLightMessage(bool) {}
void MessageSystemFunctions::HornSoundMessage() {}
void MessageSystemFunctions::IsReverseCalled() {}
void MessageSystemFunctions::EmergencyMessage() {}
void MessageSystemFunctions::BufferMessage() {}
void MessageSystemFunctions::TrainFaultMessageSystem(int) {}
void MessageSystemFunctions::ReachedTimeLinessMessage() {}
void MessageSystemFunctions::StoppingScoring() {}
void MessageSystemFunctions::StationMessage() {}
void MessageSystemFunctions::DoorMessage(int) {}
void MessageSystemFunctions::PassengerBoardedMessage(bool) {}
void MessageSystemFunctions::ReadytoDepartMessage() {}
void MessageSystemFunctions::ResetMessageEveryStation() {}
std::string MessageSystemFunctions::StationTimerMessage(bool) { return {}; }
std::string MessageSystemFunctions::GetFormattedStationName(bool) { return {}; }
std::string MessageSystemFunctions::GetArrivalMessage(int, int, const std::string&) { return {}; }
std::string MessageSystemFunctions::GetDepartureMessage(int, int, const std::string&) { return {}; }
int MessageSystemFunctions::stopAccuracyMessage(float) { return {}; }
std::optional<int> MessageSystemFunctions::punctualityMessage(float) { return {}; }
