// What the code of every menu screen does to its widgets.
#pragma once

#include <functional>

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Toggle.h"
#include "presentation/SoundManager.h"

namespace screens {

inline constexpr float fadeTime = 0.25f;

std::string translated(const std::string& key);  // in the player's language
void playSound(soundType sound);

// Replaces the control's listeners with the action, followed by the click sound.
void onTap(const Ref<Button>& button, Component* owner, std::function<void()> action);
void onChange(const Ref<Toggle>& toggle, Component* owner, std::function<void()> action);

// Fades a panel in or out; it takes touches exactly while it is shown. Accepts an empty reference.
void show(const Ref<CanvasGroup>& panel, bool shown);
bool isShown(const Ref<CanvasGroup>& panel);  // a fading panel counts as where it is heading

// Without a picture the image is switched off, and its child "placeholder" shows instead.
void showPicture(const Ref<Image>& image, Asset<Texture> picture);

}  // namespace screens
