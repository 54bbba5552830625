#include "missions/passenger/Choose3MiniGame.h"

#include "platform/interface/Input.h"
#include "platform/interface/Tweens.h"

DESCRIPTION(Choose3MiniGame, Component, question, wrongButton1, wrongButton2, correctButton, miniGameCanvas)

using enum ChooseMiniGameOptions;

void Choose3MiniGame::Init() {
  const auto answer = [this](const Ref<Button>& button, ChooseMiniGameOptions option) {
    button->interactable = true;
    button->clicked.removeAll(this);
    button->clicked.add(this, [=, this] {
      optionState = option;
      start(option == Option_Correct ? ShowCorrectAnswerAnimation() : ShakeAndHide(button));
    });
  };
  answer(wrongButton1, Option_Wrong1);
  answer(wrongButton2, Option_Wrong2);
  answer(correctButton, Option_Correct);
}

void Choose3MiniGame::onFrame() {
  if (keyWentDown(Key::space)) Init();
}

Sequence Choose3MiniGame::ShakeAndHide(Ref<Button> button) {
  constexpr float width = 18, time = 0.7f;
  const Ref<Rectangle> place = button->object().find<Rectangle>();
  const float rest = place->anchoredPosition().x;
  for (float passed = 0; passed < time; passed += frameTime(), co_await nextFrame)
    place->setAnchoredX(rest + width * std::sin(passed * 50) * (1 - passed / time));
  place->setAnchoredX(rest);
  button->interactable = false;
}

Sequence Choose3MiniGame::ShowCorrectAnswerAnimation() {
  const Ref<SceneObject> button = correctButton->object();
  scaleTo(button, 1.08f, 0.15f);
  co_await seconds(1);
  button->setScale(1);
  miniGameCanvas->setActive(false);
}
