/*
 * Gives the menu screens one way to wire buttons and toggles, play sounds, translate texts and
 * show pictures.
 */
#include "ui/ScreenTools.h"

#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"
#include "core/utilities/Panels.h"

namespace screens {

std::string translated(const std::string& key) { return LocalizationManager::TextWritten(key); }

void playSound(soundType sound) {
  // Without a sound manager the call stays silent.
  if (MainController::soundManager) MainController::soundManager->PlaySound(sound, true);
}

void onTap(const Ref<Button>& button, Component* owner, std::function<void()> action) {
  // Screens wire their buttons at every opening; without the removal one tap would run the action
  // several times.
  button->clicked.removeAll();
  button->clicked.add(owner, [action] {
    action();
    playSound(soundType::click);
  });
}

void onChange(const Ref<Toggle>& toggle, Component* owner, std::function<void()> action) {
  toggle->changed.removeAll();
  toggle->changed.add(owner, [action](bool) {
    action();
    playSound(soundType::click);
  });
}

void showPicture(const Ref<Image>& image, Asset<Texture> picture) {
  image->texture = picture;
  // An empty picture switches the image off, so that no blank area covers the placeholder.
  image->setEnabled(static_cast<bool>(picture));
  if (Ref<SceneObject> placeholder = image->object().child("placeholder")) placeholder->setActive(!picture);
}

}  // namespace screens
