#include "trip/hud/TextController.h"

DESCRIPTION(TextController, Component)

void TextController::Initialize() {}
void TextController::SpeeddoMeterValue() {}
void TextController::DrawSpeedDial() {}
void TextController::SpeedLimitUpdate() {}
void TextController::SpeedometerColor() {}
void TextController::OverSpeedingRed(bool) {}
void TextController::AllTrackItemValueDisplay() {}
void TextController::FeedValue() {}
void TextController::FeedTextValue(TextTypes) {}
void TextController::UpdateTextValues(TextTypes) {}
void TextController::DistToStationGreen(bool) {}
void TextController::SignalUpdate(float) {}
void TextController::refreshSignalLights() {}
const char* TextController::SignalMessage() const { return {}; }
void TextController::StartLeftPartDataCoroutine(int) {}
void TextController::DisableTrackItem(Ref<TrackItem>) {}
const TrackItemList* TextController::GetAvailableItem(Ref<TrackItem>) const { return {}; }
TextTypes TextController::GetTextTypeForTrackItem(TrackItemType) { return {}; }
void TextController::TweenScale(bool) {}
void TextController::StationStopEventFired(bool) {}
void TextController::PathFoundEvent() {}
void TextController::PauseEventFired(bool) {}
void TextController::RenderCamEventFired(bool) {}
void TextController::ClimaxCamEventFired(bool) {}
void TextController::onTrackItemCrossed(Ref<TrackItem>) {}
void TextController::SceneReLoad() {}
float TextController::Remap(float, float, float, float, float) { return {}; }
void TextController::onStart() {}
