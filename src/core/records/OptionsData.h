// The player's settings. The options screens give each entry its meaning; entry 0 of the graphics is the quality level.
#pragma once

#include "core/saves/SavedRecord.h"

struct GamePlayData {
  bool gamePlayToggle = false;
  int gamePlayButton = 0;
  float gamePlaySlider = 0;
  DESCRIBED_RECORD
};

struct GraphicsData {
  bool graphicsToggle = false;
  int graphicsLevel = 0;
  DESCRIBED_RECORD
};

struct AudioData {
  float audioPlaySlider = 0;
  DESCRIBED_RECORD
};

class OptionsData : public SerializationKestrova {
 public:
  List<GamePlayData> gamePlayData;
  List<GraphicsData> graphicsData;
  List<AudioData> audioData;
  int language = 0;  // the button of the language screen; -1: none chosen
  int OptionSubMenuSelection = 0;
  bool Isinit = false;

  void SerializedOptionsData();
  void DeSerializeOptionData();

  DESCRIBED_RECORD
};
