/*
 * Ties the controls of three option pages to the entries of OptionsData. Each page first lengthens
 * its list to the number of its rows and applies one-time resets, then binds the controls and
 * shows the stored values. A handler writes the entry before it redraws the row, because the
 * drawing reads the entry in places. Button taps also save; moving a slider changes only the
 * entry, which waits for the next save. On the graphics page one row can force changes in the
 * others.
 */
#include "ui/options/OptionsPages.h"

#include "core/start/MainController.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "ui/ScreenTools.h"

using namespace screens;

RECORD_DESCRIPTION(GamePlayToggle_Button, GamePlayToggle, GamePlayButtons, GamePlaySlider)
RECORD_DESCRIPTION(GraphicsToggle_Button, GraphicsToggle, GraphicsButtons)
RECORD_DESCRIPTION(AudioPlayToggle_Button, AudioPlayButtons, AudioPlaySlider, audioValue)
DESCRIPTION(OptionsGamePlayScreenController, OptionsPage, GamePlay)
DESCRIPTION(OptionsGraphicScreenController, OptionsPage, graphics, Range, description, recommendedGraphics,
            recommendedSetting, GraphicsSelection)
DESCRIPTION(OptionAudioManagerScreenController, OptionsPage, AudioPlay)

namespace {

OptionsData& options() { return *MainController::optionData; }

// True the first time that an install asks with this key.
bool isFirstTime(const std::string& key) {
  // Asking also marks the key, so a second call with the same key gives false. A caller that needs
  // the answer more than once has to keep it.
  if (preferences::getInt(key) != 0) return false;
  preferences::set(key, 1);
  return true;
}

std::string percentText(int percent) { return text(percent) + " %"; }

}  // namespace

// Game play -----------------------------------------------------------------------------------------------------------

namespace {

constexpr int leverSetRow = static_cast<int>(GamePlayEnumData::Driving_Control);
constexpr int sensitivityRow = static_cast<int>(GamePlayEnumData::Sensitivity);
constexpr int brakeRow = static_cast<int>(GamePlayEnumData::Brake_Controls);
constexpr int oneLever = 1;
constexpr float lowestSensitivity = 400, sensitivityRange = 600, defaultSensitivity = 600;

void showPosition(const Slider& slider) {
  constexpr float roundingError = 0.001f;  // ten steps of 0.1 must read 100
  slider.object().find<EditableButton>()->value->text = percentText(truncated(slider.value() * 100 + roundingError));
}

}  // namespace

void OptionsGamePlayScreenController::Init() {
  // This must come first, since bindRow looks up an entry for each row.
  applyDefaults();
  for (int row = 0; row < GamePlay.count(); ++row) bindRow(row);
}

void OptionsGamePlayScreenController::applyDefaults() {
  List<GamePlayData>& entries = options().gamePlayData;
  // Starts at the end of the stored list, so saved entries stay and only missing rows get
  // defaults.
  for (int row = entries.count(); row < GamePlay.count(); ++row)
    entries.add({.gamePlayToggle = !GamePlay[row].GamePlayToggle.empty(),
                 .gamePlayButton = row == brakeRow ? oneLever : 0,
                 .gamePlaySlider = GamePlay[row].GamePlaySlider.empty() ? 0 : defaultSensitivity});
  // For a new list these resets repeat the defaults. For a list saved earlier they replace the
  // player's choices, once per install.
  if (isFirstTime("ResetDrivingControl")) {
    entries[brakeRow].gamePlayButton = oneLever;
    entries[leverSetRow].gamePlayButton = 0;
  }
  if (isFirstTime("Slider"))
    for (int row = 0; row < GamePlay.count(); ++row)
      if (!GamePlay[row].GamePlaySlider.empty()) entries[row].gamePlaySlider = defaultSensitivity;
}

void OptionsGamePlayScreenController::bindRow(int row) {
  const GamePlayToggle_Button& controls = GamePlay[row];
  const GamePlayData& entry = options().gamePlayData[row];
  for (int i = 0; i < controls.GamePlayToggle.count(); ++i) {
    Toggle& toggle = *controls.GamePlayToggle[i];
    // The listener is off while the stored state is set, so that restoring it does not pass for a
    // choice by the player and play the sound.
    toggle.changed.removeAll();
    toggle.setOn(entry.gamePlayToggle);
    toggle.changed.add(this, [this, row, i](bool) { GampePlaySelection(row, i); });
  }
  for (int i = 0; i < controls.GamePlayButtons.count(); ++i)
    onTap(controls.GamePlayButtons[i]->mainButton, this, [this, row, i] { GamePlayButton(row, i); });
  // The sensitivity buttons are steps down and up, not choices, so neither is highlighted.
  if (row != sensitivityRow) Selection_unSelection(row, entry.gamePlayButton);
  for (int i = 0; i < controls.GamePlaySlider.count(); ++i) {
    Slider& slider = *controls.GamePlaySlider[i];
    slider.changed.removeAll();
    slider.setValue((entry.gamePlaySlider - lowestSensitivity) / sensitivityRange);
    showPosition(slider);
    slider.changed.add(this, [this, row, i](float) { GampePlaySlider(row, i); });
  }
}

void OptionsGamePlayScreenController::GamePlayButton(int row, int button) {
  options().gamePlayData[row].gamePlayButton = button;
  if (row == sensitivityRow) {
    Slider& slider = *GamePlay[row].GamePlaySlider[0];
    // One step is 0.1 of the range, or 60 units: from 600 the slider goes from 0.333 to 0.433,
    // which stores 660 and reads 43 %. The listener runs before the save below, so the new value
    // is included.
    slider.setValue(slider.value() + (button == 1 ? 0.1f : -0.1f));  // its listener stores the value
  } else {
    Selection_unSelection(row, button);
  }
  OptionsScreenController::save();
}

void OptionsGamePlayScreenController::GampePlaySlider(int row, int slider) {
  const Slider& moved = *GamePlay[row].GamePlaySlider[slider];
  options().gamePlayData[row].gamePlaySlider = lowestSensitivity + sensitivityRange * moved.value();
  showPosition(moved);
}

void OptionsGamePlayScreenController::GampePlaySelection(int row, int toggle) {
  options().gamePlayData[row].gamePlayToggle = GamePlay[row].GamePlayToggle[toggle]->isOn();
  playSound(soundType::selection);
}

// Graphics ------------------------------------------------------------------------------------------------------------

namespace {

constexpr int qualityRow = static_cast<int>(graphicsType::graphicsType);
constexpr int shadowRow = static_cast<int>(graphicsType::shadow);
constexpr int trafficRow = static_cast<int>(graphicsType::RailTraffic);
constexpr int shadowQuality = 3;  // the lowest level with shadows

int& level(int row) { return options().graphicsData[row].graphicsLevel; }

// Levels 0 and 1 allow traffic 0, levels 2 and 3 allow 1, and from level 4 on 2 is allowed.
int heaviestTraffic(int quality) { return quality < 2 ? 0 : quality < 4 ? 1 : 2; }

}  // namespace

void OptionsGraphicScreenController::Initialize() {
  List<GraphicsData>& entries = options().graphicsData;
  for (int row = entries.count(); row < graphics.count(); ++row)
    entries.add({.graphicsToggle = !graphics[row].GraphicsToggle.empty()});
  if (isFirstTime("GraphicsPlay")) level(shadowRow) = 0;
  // Has to precede the loop: it may set the quality level, which the loop highlights and which
  // decides about shadows.
  recommend();
  for (int row = 0; row < graphics.count(); ++row) {
    for (int i = 0; i < graphics[row].GraphicsButtons.count(); ++i)
      onTap(graphics[row].GraphicsButtons[i]->mainButton, this, [this, row, i] {
        // The save is here and not in GraphicsButton, because ReturnSettingInt calls that too. One
        // save after the whole chain also covers a traffic level that was lowered on the way.
        GraphicsButton(row, i);
        OptionsScreenController::save();
      });
    Selection_unSelection(row, level(row));
  }
  ReturnSettingInt();
}

std::optional<int> OptionsGraphicScreenController::levelForMemory(int megabytes) const {
  // Range must ascend, as the first threshold that is not below the memory wins. With thresholds
  // of 2000, 4000 and 8000, for example, both 3000 and 4000 MB give level 1, and 9000 gives none.
  for (int i = 0; i < Range.count(); ++i)
    if (Range[i] >= megabytes) return i;
  return std::nullopt;
}

void OptionsGraphicScreenController::recommend() {
  recommendedGraphics->text = text(device::memory()) + " MB";
  std::optional<int> recommended = levelForMemory(device::memory());
  if (!recommended) return;
  // Without a GPU, much memory does not make a machine fast.
  if (!Display::isOpen() || isSoftwareRenderer()) recommended = std::min(*recommended, recommendedQuality());
  // Isinit lets the recommendation set the level once; after that the player's own choice stands
  // and only the label is renewed.
  if (!options().Isinit) {
    options().Isinit = true;
    level(qualityRow) = *recommended;
  }
  recommendedSetting->text = translated(description[*recommended]);
}

void OptionsGraphicScreenController::GraphicsButton(int row, int button) {
  // The level is stored first because both calls below read it. Going from quality 4 with traffic
  // 2 to quality 1 sets shadows to 0, then finds a traffic cap of 0 and calls this again for the
  // traffic row with 0.
  level(row) = button;
  Selection_unSelection(row, button);
  ReturnSettingInt();
}

void OptionsGraphicScreenController::GraphicsSelection(int row, int toggle) {
  options().graphicsData[row].graphicsToggle = graphics[row].GraphicsToggle[toggle]->isOn();
}

void OptionsGraphicScreenController::Selection_unSelection(int row, int button) {
  if (row == qualityRow && button < shadowQuality) level(shadowRow) = 0;
  highlight(graphics[row].GraphicsButtons, button);
  // The shadow row is redrawn whichever row was chosen, since the line above may have changed its
  // level.
  highlight(graphics[shadowRow].GraphicsButtons, level(shadowRow));
  ShadowButtonStatus(level(qualityRow) >= shadowQuality);
  MainController::OptionQuality();
}

void OptionsGraphicScreenController::ShadowButtonStatus(bool enabled) {
  for (const Ref<EditableButton>& button : graphics[shadowRow].GraphicsButtons) {
    button->value->color.a = enabled ? 1 : 0.5f;
    button->mainButton->interactable = enabled;
  }
}

void OptionsGraphicScreenController::TrafficStatus(int enableCount) {
  const List<Ref<EditableButton>>& buttons = graphics[trafficRow].GraphicsButtons;
  for (int i = 0; i < buttons.count(); ++i) {
    buttons[i]->value->color.a = i < enableCount ? 1 : 0.5f;
    buttons[i]->canvasGroup->interactable = buttons[i]->canvasGroup->blocksTouches = i < enableCount;
  }
}

void OptionsGraphicScreenController::ReturnSettingInt() {
  const int cap = heaviestTraffic(level(qualityRow));
  // The nested call stores the cap, so its own pass through here finds nothing above it and goes
  // on to TrafficStatus; the recursion ends after one round.
  if (level(trafficRow) > cap) return GraphicsButton(trafficRow, cap);
  // Choices count from 0, so a cap of 1 leaves two buttons usable.
  TrafficStatus(cap + 1);
}

// Audio ---------------------------------------------------------------------------------------------------------------

void OptionAudioManagerScreenController::Init() {
  constexpr float defaultLevel = 0.7f;
  List<AudioData>& entries = options().audioData;
  while (entries.count() < AudioPlay.count()) entries.add({defaultLevel});
  // Asked once, ahead of the loop: asked per row, only the first row would be reset.
  const bool reset = isFirstTime("AudioSlider");
  for (int row = 0; row < AudioPlay.count(); ++row) {
    const AudioPlayToggle_Button& controls = AudioPlay[row];
    for (int i = 0; i < controls.AudioPlayButtons.count(); ++i)
      onTap(controls.AudioPlayButtons[i], this, [this, row, i] { AudioPlayButton(row, i); });
    for (int i = 0; i < controls.AudioPlaySlider.count(); ++i) {
      controls.AudioPlaySlider[i]->changed.removeAll();
      controls.AudioPlaySlider[i]->changed.add(this, [this, row, i](float) { GampePlaySlider(row, i); });
    }
    setLevel(row, reset ? defaultLevel : entries[row].audioPlaySlider);
  }
}

void OptionAudioManagerScreenController::AudioPlayButton(int row, int button) {
  constexpr float steps = 20;
  // A step is 0.05, and the result snaps to a multiple of it. A slider dragged to 0.72 goes up to
  // 0.77, which is 15.4 steps, rounded to 15, and so to 0.75. Clamping keeps the ends at 0 and 1.
  const float position = AudioPlay[row].AudioPlaySlider[0]->value() + (button == 1 ? 1 : -1) / steps;
  setLevel(row, static_cast<float>(rounded(clamp01(position) * steps)) / steps);
  OptionsScreenController::save();
}

void OptionAudioManagerScreenController::GampePlaySlider(int row, int slider) {
  setLevel(row, AudioPlay[row].AudioPlaySlider[slider]->value());
}

void OptionAudioManagerScreenController::setLevel(int row, float level) {
  options().audioData[row].audioPlaySlider = level;
  // Set silently, because the slider's listener leads back to this method.
  for (const Ref<Slider>& slider : AudioPlay[row].AudioPlaySlider) slider->setValueSilently(level);
  AudioPlay[row].audioValue->text = percentText(rounded(level * 100));
  Selection_unSelection(row);
  MainController::soundManager->AudioController();
}

void OptionAudioManagerScreenController::Selection_unSelection(int row) {
  const List<Ref<Button>>& buttons = AudioPlay[row].AudioPlayButtons;
  const float level = options().audioData[row].audioPlaySlider;
  // Both buttons come back first, so that one switched off at an end works again once the level
  // has left it. EnableButton, despite its name, switches a button off.
  for (const Ref<Button>& button : buttons) button->interactable = true;
  if (level <= 0) EnableButton(buttons[0]);
  if (level >= 1) EnableButton(buttons[1]);
}
