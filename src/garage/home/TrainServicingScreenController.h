// Servicing: restores a worn engine to 100 percent for coins. As a sub-screen it lists the condition of each item.
#pragma once

#include "ui/ScreenType.h"

class EditableButton;
class TrainBuilderRequirements;

class TrainServicingScreenController : public ScreenType {
 public:
  Ref<CanvasGroup> servicingParent;  // the condition display
  Ref<Label> servicingCondition;
  Ref<SceneObject> itemList;
  List<Ref<EditableButton>> itemRows;
  Ref<TrainBuilderRequirements> builderRequirements;  // the train last shown

  static int priceFor(float condition);  // in coins, for a condition in percent
  static bool IServicingAvailable(Ref<TrainBuilderRequirements> record);

  void Init() override { onClose(); }
  void onOpen() override { itemList->setActive(true); }
  void onClose() override { itemList->setActive(false); }

  void Initialized(Ref<TrainBuilderRequirements> record);    // the condition, and the card with the price
  void ServicingItem(Ref<TrainBuilderRequirements> record);  // asks the player
  // Saves payment and servicing as one. The announcement follows when the coin counter has come to rest.
  void ServicingDetals(Ref<TrainBuilderRequirements> record);

  DESCRIBED(TrainServicingScreenController)

 private:
  void listItems();
  void AfterBuyingSucessFull();

  Ref<TrainBuilderRequirements> serviced;  // the player may step on while the coins are counted
  int paid = 0;
};
