// The prompt that offers the first locked season for gems while the player is still in the first one. It lies on the
// menu dialog's layer.
#pragma once

#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

class SeasonInGameAds : public Component {
 public:
  Ref<CanvasGroup> inGameAds;  // the panel
  Ref<SceneObject> dialogBox;  // the dialog's own box, hidden while the prompt takes its place
  Ref<CanvasGroup> popUp;      // says that the player has too few gems
  Ref<Image> titleIcon, seasonImage;
  Ref<Label> seasonNumber, seasonName, price;
  Ref<Button> seasonUnlock, closeButton;

  void Initialize();
  void BuyingSeason();
  void close();
  void hide();  // only the panel

  DESCRIBED(SeasonInGameAds)

 protected:
  void onStart() override;

 private:
  void unlock(int season);
};
