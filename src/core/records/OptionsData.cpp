/*
 * Describes the settings as one record, and saves and loads the one that MainController holds.
 * List entries carry values but no ids, so their order must stay the same between saves.
 */
#include "core/records/OptionsData.h"

#include "core/start/MainController.h"

RECORD_DESCRIPTION(GamePlayData, gamePlayToggle, gamePlayButton, gamePlaySlider)
RECORD_DESCRIPTION(GraphicsData, graphicsToggle, graphicsLevel)
RECORD_DESCRIPTION(AudioData, audioPlaySlider)
RECORD_DESCRIPTION(OptionsData, gamePlayData, graphicsData, audioData, language, OptionSubMenuSelection, Isinit)

void OptionsData::SerializedOptionsData() { saveRecord(MainController::optionData, SaveGameEnum::OptionDataTVQ_New); }
void OptionsData::DeSerializeOptionData() { loadRecord(MainController::optionData, SaveGameEnum::OptionDataTVQ_New); }
