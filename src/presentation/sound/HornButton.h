// Sounds one of the player's horns for as long as the Button on the same object is held.
#pragma once

#include "garage/TrainBuilderRequirements.h"

class HornButton : public Component {
 public:
  HornType hornType = HornType::Single;

  void OnPointerDown();  // ignored while this horn sounds
  void OnPointerUp();

  DESCRIBED(HornButton)

 protected:
  void onCreated() override;
  void onFrame() override;
  void onDisabled() override;

 private:
  void showOnCabPanel(bool on) const;

  bool sounding_ = false;
};
