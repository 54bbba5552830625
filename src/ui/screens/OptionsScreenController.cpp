#include "ui/screens/OptionsScreenController.h"

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "platform/drawing/Quality.h"

DESCRIPTION(OptionsScreenController, ScreenType)

namespace {

// Appends the rows that the record lacks.
template <class Row>
void complete(List<Row>& rows, const List<Row>& defaults) {
  while (rows.count() < defaults.count()) rows.add(defaults[rows.count()]);
}

}  // namespace

void OptionsScreenController::Init() {
  OptionsData& options = *MainController::optionData;
  // Difficulty, lever set, sensitivity, rail traffic, speed unit, a single lever.
  complete(
      options.gamePlayData,
      {{}, {}, {.gamePlaySlider = 600}, {.gamePlayToggle = true, .gamePlaySlider = 600}, {}, {.gamePlayButton = 1}});
  // The quality level that suits the device, shadows, little traffic.
  complete(options.graphicsData, {{.graphicsLevel = recommendedQuality()}, {.graphicsLevel = 1}, {}});
  complete(options.audioData, List<AudioData>(6, {.audioPlaySlider = 0.7f}));
}
