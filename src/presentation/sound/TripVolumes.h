// The options' audio sliders, each from 0 to 1.
#pragma once

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"

// Reads the options record afresh on every call, so a moved slider counts from the next call on.
// Each function is tied to one row of audioData by its position, so the rows must keep their
// order.
inline float musicSlider() { return MainController::optionData->audioData[0].audioPlaySlider; }
inline float trackSlider() { return MainController::optionData->audioData[1].audioPlaySlider; }
inline float hornSlider() { return MainController::optionData->audioData[2].audioPlaySlider; }
inline float stationSlider() { return MainController::optionData->audioData[3].audioPlaySlider; }
inline float voiceSlider() { return MainController::optionData->audioData[4].audioPlaySlider; }
inline float effectsSlider() { return MainController::optionData->audioData[5].audioPlaySlider; }
