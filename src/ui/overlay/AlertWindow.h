// The one dialog for everything that the player must answer. Whoever opens it adds its own action to the confirm button
// afterwards; closing takes that away again.
#pragma once

#include "ui/widgets/EditableButton.h"

class SeasonInGameAds;
class SeasonUnlockedScreenController;

struct MessagePrompt {
  std::string title, body, actionText, cancelText;
  Asset<Texture> sprite;
  DESCRIBED_RECORD
};

class MessageClass : public Component {
 public:
  List<MessagePrompt> messageTypes;

  DESCRIBED(MessageClass)
};

class AlertWindow : public Component {
 public:
  static inline Ref<AlertWindow> _instance;

  Ref<SceneObject> bg;
  Ref<Image> bgIcons;  // the dimmed backdrop
  Ref<EditableButton> confirm, cancel;
  Ref<Label> title, description;
  Ref<Image> icon;
  Ref<MessageClass> messageClass;
  Ref<CanvasGroup> canvasGroup;          // its alpha tells whether the dialog is open
  Ref<SeasonInGameAds> seasonInGameAds;  // season prompts that are shown on the dialog's layer
  Ref<SeasonUnlockedScreenController> seasonUnlockedScreenController;

  // An empty caption hides its button. `cancelStatus`: the cancel button closes softly.
  void SetDetails(const std::string& _ttile, const std::string& _descriptoin, Asset<Texture> _icon,
                  const std::string& actionText, const std::string& cancelText, bool cancelStatus);
  void CloseDialogueBox(bool cancelStatus);
  void CanvasUpdate(float canvasValue);
  bool isOpen() const;  // false from the moment it begins to fade out
  // The game does not use it.
  std::string ReturnBodyMessage(int messageIndex) const { return messageClass->messageTypes[messageIndex].body; }

  DESCRIBED(AlertWindow)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence DisplayBg();
  void showAtOnce(float alpha);
  void IconStatus() { icon->object().setActive(static_cast<bool>(icon->texture)); }
  void OnTimeColorChange() { bgIcons->color.a = 0; }
};
