// The props tab: chooses the small thing that stands on the engine's desk. All engines share one catalogue.
#pragma once

#include "platform/platform.h"

class CustomizeOptionCard;

class PropsCustomizationScreen : public Component {
 public:
  Ref<CustomizeOptionCard> propsCard;
  Ref<Image> cabinIcon, propsIcon;
  Ref<CanvasGroup> propsCanvas;

  // Makes a card for every prop, so that a card's index is the catalogue's; only those that fit on the desk are shown.
  void PropsAssignment(int selection);
  void PropsSelectionSubOption(int prop);  // shows one prop
  void Equip();                            // places the selected one
  static Asset<Texture> GetCabinIcon();    // null for a train without a cab

  DESCRIBED(PropsCustomizationScreen)
};
