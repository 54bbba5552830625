// The overlay above every menu screen: the top bar with the counters, the shared buttons, and the cover while something
// loads.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Label.h"
#include "ui/ScreenType.h"
#include "ui/widgets/Rotate.h"

class RailNetworkData;

// stand-in: the counters, the shared buttons and the cover; notices, flying rewards and navigation come with the menus
class CommonPop : public ScreenType {
 public:
  static inline Ref<CommonPop> commonPopController;

  Ref<Label> gemValue, rupees;
  Ref<Button> nextB, backB;
  Ref<SceneObject> topBar, backParent;
  Ref<Canvas> commonPopCanvas;
  Ref<CanvasGroup> menuLoader, topBarCanvasGroup;
  Ref<Rotate> menuLoaderSpinner;

  void Init() override;
  void SetLoadStatus(bool state);
  void ShowGarageNotification(bool /*shown*/) {}
  void RailNetworkNotification(Ref<RailNetworkData> /*station*/) {}

  DESCRIBED(CommonPop)

 protected:
  void onStart() override;
};
