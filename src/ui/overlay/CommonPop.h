// The overlay above every menu screen: the top bar with its counters, the shared next and back buttons, the loading
// cover, the unlock toast and the flying rewards.
#pragma once

#include <functional>

#include "platform/motion/Tween.h"
#include "ui/ScreenType.h"
#include "ui/overlay/ButtonAddListenerMechanism.h"
#include "ui/widgets/EditableButton.h"

class DownloadLoadingItem;
class FlyAnimation;
class MessageCard;
class RailNetworkData;
class RailNetworkScreenController;
class Rotate;
class StoreScreenController;

class CommonPop : public ScreenType {
 public:
  static inline Ref<CommonPop> _commonPopController;

  Ref<Canvas> commonPopCanvas;
  Ref<SceneObject> topBar, backParent;
  Ref<CanvasGroup> topBarCanvasGroup;
  Ref<Label> gemValue, rupees, ticket;
  Ref<SceneObject> gemValueTm, rupeesTm;  // where rewards fly to
  Ref<EditableButton> nextB, backB;
  List<Ref<ButtonAddListenerMechanism>> mechanism;  // all navigation buttons, these four among them:
  Ref<ButtonAddListenerMechanism> settingsBtn, homeBtn, _trainBuilder, _railNetwork;
  Ref<DownloadLoadingItem> downloadLoadingItem;
  Ref<CanvasGroup> menuLoader;
  Ref<Rotate> menuLoaderSpinner;
  Ref<CanvasGroup> itemUnlock;
  Ref<MessageCard> itemUnlockCard;
  Ref<::FlyAnimation> _flyAnimation;
  // Empty while the menu has no such screen.
  Ref<StoreScreenController> _storescreenController;
  Ref<RailNetworkScreenController> railNetworkScreenController;

  void Init() override;

  // Telling the player ------------------------------------------------------------------------------------------------
  void SetLoadStatus(bool state);
  void ShowUnlockMessage(const std::string& header, const std::string& body, float shownSeconds = 1.5f);
  void HideUnlockMessage();
  // 4 icons for a count of 1, up to 30 for 1000. The action runs after 3 s.
  void FlyAnimation(Asset<Texture> icon, int count, Vector3 spawnPos, Ref<SceneObject> transform,
                    std::function<void()> action);
  void GemsRequired();  // the game does not use it
  void CashRequired(int price);

  // The top bar -------------------------------------------------------------------------------------------------------
  void ButtonClickedTopBar(ScreenNames _screenNames, float _scrollValue);
  void ClosePremiumPackMenu();
  void showHomeButton(bool shown);                // in the place of the settings button
  void SelectionChanges(ButtonType _buttonType);  // highlights the button of that kind, and no other
  void SelectionStatus(bool isSelection, int index);
  void ShowGarageNotification(bool shown);
  // Shows the dot if the station has been reached before the player has ever looked at the network.
  void RailNetworkNotification(Ref<RailNetworkData> railNetworkData);
  static void Enable_Disable(Ref<EditableButton> _selectionbg, float range);  // an option's button; 1: chosen

  // The back key closes the dialog first, then the garage's blueprint panel, and only then reaches the screen.
  bool IsBackAvailable() const;
  void BackCalled();

  DESCRIBED(CommonPop)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence showTopBar();

  DelayedCall toastEnd;
};
