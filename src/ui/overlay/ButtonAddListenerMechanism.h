// The navigation buttons of the top bar.
#pragma once

#include "platform/interface/Image.h"
#include "ui/ScreenType.h"

class PopUpTimer;

ENUM(ButtonType, None, TrainBuilder, RailNetwork, GameShop, WildCard, Gems, Energy, Setting, Home, NoSelection, Cash)
ENUM(TopBarElements, profile, back, dailyGoals, settings, store, gem, iron, rubber,
     silicon)  // the game does not use it

// Opens a screen. The tiles of the main menu can carry one too.
class ButtonAddListenerMechanism : public Component {
 public:
  ButtonType buttonType = ButtonType::None;
  Ref<Button> MenuScreenButton;
  ScreenNames screenNames = ScreenNames::None;  // None: it opens nothing
  float _scrollValue = 0;                       // where that screen's scroll view begins
  Ref<PopUpTimer> rechargeTime;                 // of the energy button
  Ref<SceneObject> _notificationDot;
  bool isSelectionOn = false;     // it is highlighted while its screen is open
  Ref<SceneObject> mask, shadow;  // hidden while it is highlighted
  Ref<Image> selectionItem;
  Asset<Texture> selection, unselection;

  // Ignored for the counters, for the current screen, and while the wallet counts or packages are downloaded.
  void ButtonClickedTopBar(ScreenNames _screenNames, ButtonType _buttonType);
  void ClosePremiumPackMenu();

  DESCRIBED(ButtonAddListenerMechanism)

 protected:
  void onStart() override;
};
