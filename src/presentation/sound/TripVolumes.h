// The options' audio sliders that the sounds of a trip follow, each from 0 to 1.
#pragma once

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"

inline float musicSlider() { return MainController::optionData->audioData[0].audioPlaySlider; }
inline float trackSlider() { return MainController::optionData->audioData[1].audioPlaySlider; }
inline float hornSlider() { return MainController::optionData->audioData[2].audioPlaySlider; }
inline float effectsSlider() { return MainController::optionData->audioData[5].audioPlaySlider; }
inline float stationSlider() { return MainController::optionData->audioData[3].audioPlaySlider; }
