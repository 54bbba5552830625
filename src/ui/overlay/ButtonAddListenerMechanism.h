// A navigation button of the top bar.
#pragma once

#include "platform/interface/Image.h"
#include "platform/platform.h"

ENUM(ButtonType, None, TrainBuilder, RailNetwork, GameShop, WildCard, Gems, Energy, Setting, Home, NoSelection, Cash)

// stand-in: the parts that the overlay highlights; the top bar's navigation will make it open its screen
class ButtonAddListenerMechanism : public Component {
 public:
  ButtonType buttonType = ButtonType::None;
  Ref<SceneObject> _notificationDot;
  bool isSelectionOn = false;     // it is highlighted while its screen is open
  Ref<SceneObject> mask, shadow;  // hidden while it is highlighted
  Ref<Image> selectionItem;
  Asset<Texture> selection, unselection;

  DESCRIBED(ButtonAddListenerMechanism)
};
