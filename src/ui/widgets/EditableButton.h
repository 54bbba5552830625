// The parts of a button or card, for screens that fill and drive them. A layout sets only those that its screen uses.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/Toggle.h"

class TweenScale;
namespace platform {
class GraphicEffect;
class Toggle;
}  // namespace platform

class EditableButton : public Component {
 public:
  Ref<Image> icon, btnIcon;
  Ref<CanvasGroup> lockIcon;
  Ref<Label> value, label, valueFeed, buttonText, reasonText;
  Ref<Button> mainButton;
  List<Ref<Button>> subBtn;
  List<Ref<GraphicEffect>> imageEffects;
  List<Asset<Texture>> lock_Download;
  Ref<TweenScale> tweenScale;
  Ref<SceneObject> reason;  // says why the button can't be used
  Ref<CanvasGroup> reasonCanvasGroup, canvasGroup, iconCanvas;
  Ref<SceneObject> start_target_pos, start_pos, end_pos;
  Ref<Rectangle> anchorPos;

  DESCRIBED(EditableButton)
};

// An option, with a toggle or a button.
class HeadingSampleCard : public Component {
 public:
  Ref<Toggle> toggle;
  int permitid = 0;
  Ref<Image> statusLock;
  Ref<Button> button;
  Ref<CanvasGroup> _canvasGroup;

  DESCRIBED(HeadingSampleCard)
};

// A button with a price.
class SampleButtonCommon : public Component {
 public:
  Ref<Image> clickableImage;
  Ref<Button> clickableButton;
  Ref<Label> currentValue;
  Ref<SceneObject> currencyTranform;
  List<Asset<Texture>> selectionImages;
  Ref<CanvasGroup> canvasGroup;

  DESCRIBED(SampleButtonCommon)
};
