// The three pages of the options that are made of rows. Row k edits entry k of a list in OptionsData; a list that is
// too short grows by defaults.
#pragma once

#include "platform/interface/Toggle.h"
#include "ui/options/OptionsScreenController.h"

ENUM(GamePlayEnumData, Difficulty, Driving_Control, Sensitivity, Rail_Traffic, Speed_Unit, Brake_Controls)
ENUM(GamePlayDifficulty, Low, Medium, High)
ENUM(graphicsType, graphicsType, shadow, RailTraffic)
ENUM(AudioEnumData, Menu_Bg, Track_Sound, Horn_Sound, Station_Sound, Conversation_Sound, InGame_Sound)

// Game play -----------------------------------------------------------------------------------------------------------

struct GamePlayToggle_Button {
  List<Ref<Toggle>> GamePlayToggle;
  List<Ref<EditableButton>> GamePlayButtons;  // the choices; in the sensitivity row "lower" and "raise"
  List<Ref<Slider>> GamePlaySlider;           // each with an EditableButton, whose `value` shows the percentage
  DESCRIBED_RECORD
};

class OptionsGamePlayScreenController : public OptionsPage {
 public:
  List<GamePlayToggle_Button> GamePlay;  // by GamePlayEnumData

  void Init() override;
  void GamePlayButton(int row, int button);
  void GampePlaySlider(int row, int slider);  // stores 400 to 1000
  void GampePlaySelection(int row, int toggle);
  void Selection_unSelection(int row, int button) { highlight(GamePlay[row].GamePlayButtons, button); }

  DESCRIBED(OptionsGamePlayScreenController)

 private:
  void applyDefaults();
  void bindRow(int row);
};

// Graphics ------------------------------------------------------------------------------------------------------------

struct GraphicsToggle_Button {
  List<Ref<Toggle>> GraphicsToggle;
  List<Ref<EditableButton>> GraphicsButtons;  // by the value that they choose
  DESCRIBED_RECORD
};

// The quality level limits the other rows: shadows need level 3, medium traffic level 2 and heavy traffic level 4.
class OptionsGraphicScreenController : public OptionsPage {
 public:
  List<GraphicsToggle_Button> graphics;  // by graphicsType
  List<int> Range;                       // by quality level: the most memory, in MB, for which it is recommended
  List<std::string> description;         // by quality level: the key of its name
  Ref<Label> recommendedGraphics, recommendedSetting;

  void Init() override { Initialize(); }
  void Initialize();  // the first one on an install stores the recommended level
  void GraphicsButton(int row, int button);
  void GraphicsSelection(int row, int toggle);  // the game does not use it
  void Selection_unSelection(int row, int button);
  void ShadowButtonStatus(bool enabled);
  void TrafficStatus(int enableCount);
  void ReturnSettingInt();  // limits the traffic by the quality level

  std::optional<int> levelForMemory(int megabytes) const;  // none if it is above every threshold

  DESCRIBED(OptionsGraphicScreenController)

 private:
  void recommend();
};

// Audio ---------------------------------------------------------------------------------------------------------------

struct AudioPlayToggle_Button {
  List<Ref<Button>> AudioPlayButtons;  // lower, raise
  List<Ref<Slider>> AudioPlaySlider;
  Ref<Label> audioValue;
  DESCRIBED_RECORD
};

class OptionAudioManagerScreenController : public OptionsPage {
 public:
  List<AudioPlayToggle_Button> AudioPlay;  // by AudioEnumData

  void Init() override;
  void AudioPlayButton(int row, int button);  // one step of 5 % down or up
  void GampePlaySlider(int row, int slider);
  void Selection_unSelection(int row);  // switches off the button that has reached its end
  static void EnableButton(Ref<Button> button) { button->interactable = false; }

  DESCRIBED(OptionAudioManagerScreenController)

 private:
  void setLevel(int row, float level);
};
