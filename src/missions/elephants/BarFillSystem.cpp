#include "missions/elephants/BarFillSystem.h"

#include "ui/ScreenTools.h"

DESCRIPTION(BarFillSystem, Component, fillImage, barPressBtn, currentProgressText, hornBar, flameBar, bombBar, hornBtn,
            flameBtn, bombBtn, increaseAmtRatio, redueceAmtRatio, maxPercentage)
DESCRIPTION(CallingBarFillFunction, Component, BarFillSystem)

using screens::translated;

namespace {

// The rates are authored for 60 frames a second. Slower machines have fewer frames, and not more patience.
float framesPassed() { return 60 * frameTime(); }

}  // namespace

void BarFillSystem::Reset() {
  IsAnimationPlay = false;
  fillSystem.stop();
  show(0);
}

void BarFillSystem::ChangeBarColor(AnimalCrossingEventState eventState) {
  const auto look = [this](const Asset<Texture>& picture, const std::string& caption, Color color) {
    barPressBtn->object().find<Image>()->texture = picture;
    currentProgressText->text = caption;
    fillImage->color = color;
  };
  using enum AnimalCrossingEventState;
  if (eventState == State_HornAction) look(hornBtn, translated("Press Horn"), hornBar);
  if (eventState == State_FlameAction) look(flameBtn, translated("Show Flame"), flameBar);
  if (eventState == State_CrackersAction) look(bombBtn, translated("Throw Crackers"), bombBar);
}

void BarFillSystem::FillImage() {
  stopSequences();
  fillImageRoutine = start(fill());
}

void BarFillSystem::OnClickBarFillButton() {
  if (!fillImageRoutine.running()) FillImage();
}

void BarFillSystem::StopAllBarFunction() {
  stopSequences();
  fillSystem = start(drain());
}

Sequence BarFillSystem::fill() {
  for (;; co_await nextFrame) show(std::min(maxPercentage, currentPercentage + increaseAmtRatio * framesPassed()));
}

Sequence BarFillSystem::drain() {
  for (; currentPercentage > 0; co_await nextFrame) show(currentPercentage - redueceAmtRatio * framesPassed());
}

void BarFillSystem::show(float percentage) {
  currentPercentage = percentage;
  fillImage->fill = percentage / 100;
}

void CallingBarFillFunction::onCreated() {
  Button& button = *object().find<Button>();
  button.pressed.add(this, [this] {
    BarFillSystem->IsAnimationPlay = true;
    BarFillSystem->OnClickBarFillButton();
  });
  button.released.add(this, [this] {
    BarFillSystem->IsAnimationPlay = false;
    BarFillSystem->StopAllBarFunction();
  });
}
