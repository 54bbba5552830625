// What the code of every menu screen does to its widgets.
#pragma once

#include <functional>

#include "core/utilities/Panels.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Toggle.h"
#include "presentation/SoundManager.h"

namespace screens {

using panels::fadeTime, panels::isShown, panels::show;

std::string translated(const std::string& key);  // in the player's language
void playSound(soundType sound);

// Replaces the control's listeners with the action, followed by the click sound.
void onTap(const Ref<Button>& button, Component* owner, std::function<void()> action);
void onChange(const Ref<Toggle>& toggle, Component* owner, std::function<void()> action);

// Without a picture the image is switched off, and its child "placeholder" shows instead.
void showPicture(const Ref<Image>& image, Asset<Texture> picture);

}  // namespace screens
