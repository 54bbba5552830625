/*
 * Runs the shared dialog: SetDetails fills and shows it, CloseDialogueBox hides it and strips the
 * confirm button. Whether it is open is read from the canvas group's alpha, not from a flag of its
 * own. While it is closed, onFrame feeds it waiting player notices one at a time. With the time
 * scale at 0, opening and closing skip their fades.
 */
#include "ui/overlay/AlertWindow.h"

#include "career/seasons/SeasonInGameAds.h"
#include "career/seasons/SeasonUnlockedScreenController.h"
#include "core/loading/DynamicLoad.h"
#include "core/saves/PlayerNotices.h"
#include "core/start/LanguageSelection.h"
#include "core/start/MenuInstantiator.h"
#include "core/utilities/Panels.h"
#include "platform/interface/Tweens.h"
#include "ui/ScreenTools.h"

using namespace screens;

RECORD_DESCRIPTION(MessagePrompt, title, body, actionText, cancelText, sprite)
DESCRIPTION(MessageClass, Component, messageTypes)
DESCRIPTION(AlertWindow, Component, bg, bgIcons, confirm, cancel, title, description, icon, messageClass, canvasGroup,
            seasonInGameAds, seasonUnlockedScreenController)

namespace {

constexpr float dimmed = 0.5f;

void setCaption(const Ref<EditableButton>& button, const std::string& caption) {
  button->buttonText->text = caption;
  button->object().setActive(!caption.empty());
}

}  // namespace

// The first window to start becomes the shared one. A later one hides itself as well, and its
// onFrame returns early, so it takes no notices.
void AlertWindow::onStart() {
  if (!_instance) _instance = this;
  bg->setActive(false);
  CanvasUpdate(0);
}

// What the game had to tell while no screen was there comes one after the other, once the player can read it.
void AlertWindow::onFrame() {
  if (isOpen() || _instance != this) return;
  if (DynamicLoad::instance->container->isActive() || MenuInstantiator::language->isAsking()) return;
  // Asked for only after all the checks above, so a notice is not fetched while the dialog, the
  // loading cover or the language question is in its way.
  std::optional<PlayerNotice> notice = takePlayerNotice();
  if (!notice) return;
  std::string about;
  // Each key is translated by itself and then joined, so two keys give "first, second" in the
  // place of {0}.
  for (const std::string& key : notice->about) about += (about.empty() ? "" : ", ") + translated(key);
  SetDetails(translated(notice->title), replaced(translated(notice->text), "{0}", about), nullptr, "",
             translated("okay"), true);
}

void AlertWindow::SetDetails(const std::string& _ttile, const std::string& _descriptoin, Asset<Texture> _icon,
                             const std::string& actionText, const std::string& cancelText, bool cancelStatus) {
  // Callers add their confirm action after this call. The cancel handler is replaced here, because
  // each opening captures its own cancelStatus and handlers would otherwise pile up.
  playSound(soundType::popUpPositive);
  if (seasonUnlockedScreenController) seasonUnlockedScreenController->giveWayToDialog();
  OnTimeColorChange();
  bg->setActive(true);
  if (timeScale() != 0) {
    start(DisplayBg());
    CanvasUpdate(1);
  } else {
    // Without the fade the backdrop goes straight to full alpha, not to the 0.5 at which DisplayBg
    // stops.
    bgIcons->color.a = 1;
    showAtOnce(1);
  }
  title->text = _ttile;
  description->text = _descriptoin;
  icon->texture = _icon;
  IconStatus();
  setCaption(confirm, actionText);
  setCaption(cancel, cancelText);
  cancel->mainButton->clicked.removeAll();
  cancel->mainButton->clicked.add(this, [this, cancelStatus] { CloseDialogueBox(cancelStatus); });
}

void AlertWindow::CloseDialogueBox(bool cancelStatus) {
  playSound(soundType::popupClose);
  // Ends a DisplayBg still under way before the backdrop is reset to 0; otherwise it would go on
  // raising the alpha.
  stopSequences();
  OnTimeColorChange();
  bg->setActive(false);
  confirm->mainButton->clicked.removeAll();
  if (seasonUnlockedScreenController) seasonUnlockedScreenController->hide();
  if (seasonInGameAds) seasonInGameAds->hide();
  if (cancelStatus && timeScale() != 0)
    CanvasUpdate(0);
  else
    showAtOnce(0);
}

void AlertWindow::CanvasUpdate(float canvasValue) { panels::fadeTo(canvasGroup, canvasValue); }

bool AlertWindow::isOpen() const { return isShown(canvasGroup); }

void AlertWindow::showAtOnce(float alpha) { panels::showAtOnce(canvasGroup, alpha != 0); }

// Counts in frames, not seconds: at 0.05 a frame, 0 to 0.5 takes about ten. The cap makes the last
// step land exactly on the limit, which ends the loop.
Sequence AlertWindow::DisplayBg() {
  co_await nextFrame;
  while (bgIcons->color.a < dimmed) {
    bgIcons->color.a = std::min(bgIcons->color.a + 0.05f, dimmed);
    co_await nextFrame;
  }
}
