/*
 * Writes a number and a name into one HUD slot through a text pattern in the player's language. It
 * keeps the last key and number, so callers can repeat themselves many times a second for the
 * price of a comparison, and the pattern is looked up again just when the key changes.
 */
#include "trip/hud/TextData.h"

#include "core/texts/Amounts.h"
#include "core/texts/LocalizationManager.h"
#include "ui/widgets/TweenScale.h"

DESCRIPTION(TextData, Component, type_, container, icon, label, value, unit, additionalText, indication, tween,
            hiddenItem, hoverItem)

void TextData::onCreated() {
  // References set by the author win; these are the fallbacks for those left empty.
  if (!container) container = &object();
  if (!hoverItem) hoverItem = object().find<CanvasGroup>();
}

bool TextData::Shows(std::string_view key, int number) const {
  return key == shownKey_ && currentValue == static_cast<float>(number);
}

void TextData::Show(std::string_view key, int number, const std::string& name) {
  // The name takes no part in the comparison, so a new name shows up only together with a new key
  // or number.
  if (Shows(key, number)) return;
  if (key != shownKey_) {
    shownKey_ = key;
    pattern_ = LocalizationManager::TextWritten(shownKey_);
  }
  currentValue = static_cast<float>(number);
  value->text = formatText(pattern_, {text(number), name, amounts::metres(number)});
}
