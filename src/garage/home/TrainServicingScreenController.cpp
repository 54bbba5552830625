/*
 * Shows an engine's condition, prices its servicing and carries it out. Initialized fills the
 * condition display, the item rows and the card on the shared panel. ServicingItem asks the
 * player, and a yes leads to ServicingDetals, which pays and resets every item in one save and
 * then refills the panel. Toast, sound, game save and analytics wait until the wallet signals that
 * its update is finished; until then the purchase is held in serviced and paid.
 */
#include "garage/home/TrainServicingScreenController.h"

#include "content/CoachInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/RDataTVQ.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/home/TrainBuilderCommon.h"
#include "services/account/PlatformServicesManager.h"
#include "services/analytics/GameplayAnalyticsService.h"
#include "ui/Menu.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"
#include "ui/overlay/CommonPop.h"

using namespace garage;
using namespace screens;

DESCRIPTION(TrainServicingScreenController, ScreenType, servicingParent, servicingCondition, itemList, itemRows)

namespace {

constexpr int fullCondition = 100;

bool canAfford(const Train& train) {
  return MainController::playerDetails->CreditGems_CoinBasedOnTypeSystem(ItemBuyValue::InMoney) >=
         static_cast<float>(TrainServicingScreenController::priceFor(conditionOf(train)));
}

std::string percent(float value) { return text(truncated(value)) + "%"; }

void reportSpending(const Train& train, int coins) {
  // Anything without an EngineClass is taken to be a coach, so the record's object must carry one
  // of the two.
  const Ref<EngineClass> engine = train->object().find<EngineClass>();
  GameplayAnalyticsService::ResourceEvent(ResourceFlow::Sink, "Cash", coins,
                                          engine ? "EngineServicing" : "CoachServicing",
                                          engine ? engine->nameValue : train->object().find<CoachClass>()->nameValue);
}

}  // namespace

int TrainServicingScreenController::priceFor(float condition) {
  // One credit per missing percent, with the condition truncated first: 72.6 becomes 72, so 28
  // credits are converted to coins. The result is cut to whole coins as well.
  const int credits = fullCondition - truncated(condition);
  return truncated(MainController::rDataTVQ->ReturnSpendInGMSRequirement(static_cast<float>(credits)));
}

bool TrainServicingScreenController::IServicingAvailable(Train record) {
  // Truncation counts here too: 99.9 becomes 99 and can still be serviced.
  return truncated(conditionOf(record)) < fullCondition;
}

void TrainServicingScreenController::Initialized(Train record) {
  builderRequirements = record;
  servicingCondition->text = percent(conditionOf(record));
  show(servicingParent, isEngine(record));
  listItems();

  TrainBuilderCommon& panel = *screen().trainBuilderCommon;
  // Coaches get neither the condition display nor the card, even if their condition is below 100.
  const bool hasCard = isEngine(record) && IServicingAvailable(record);
  panel.makeRoomForServicing(hasCard);
  show(panel.servicingCanvas, hasCard);
  if (hasCard) panel.servicing->label->text = text(priceFor(conditionOf(record)));
}

void TrainServicingScreenController::listItems() {
  const List<ServicingRequirement>& items = builderRequirements->servicingData;
  for (int i = 0; i < itemRows.count(); ++i) {
    EditableButton& row = *itemRows[i];
    row.object().setActive(i < items.count());
    // There is a fixed set of rows. Unused ones are hidden, and items beyond the last row are not
    // listed.
    if (i >= items.count()) continue;
    const ServicingRequirementData* saved =
        MainController::builderData->ReturnServicingData(items[i].serviceDetails, builderRequirements->id);
    row.buttonText->text = translated(items[i].naming);
    row.label->text = translated(items[i].description);
    // An item with no saved value counts as unworn.
    row.value->text = percent(saved ? saved->servicingValue : fullCondition);
  }
}

void TrainServicingScreenController::ServicingItem(Train record) {
  if (isWalletBusy()) return;
  if (!canAfford(record)) return overlay().CashRequired(priceFor(conditionOf(record)));
  const Ref<AlertWindow> dialog = AlertWindow::_instance;
  const std::string question = translated("Are you sure you want to unlock this Item?");
  dialog->SetDetails(translated("SERVICING"), formatText(question, {text(priceFor(conditionOf(record)))}), nullptr,
                     translated("Yes"), translated("Cancel"), true);
  // The handler keeps the record it asked about, so a later change of selection can't redirect the
  // payment to another train.
  onTap(dialog->confirm->mainButton, this, [this, record, dialog] {
    ServicingDetals(record);
    dialog->CloseDialogueBox(true);
  });
}

void TrainServicingScreenController::ServicingDetals(Train record) {
  // Checked again because the wallet or the condition may have changed while the dialog was open.
  if (isWalletBusy() || !IServicingAvailable(record) || !canAfford(record)) return;
  PlayerDetails& wallet = *MainController::playerDetails;
  // serviced and paid hold a single purchase, so a pending one is announced now, before the next
  // overwrites it.
  if (serviced) AfterBuyingSucessFull();  // the wallet reports half a second after its counter has stopped
  serviced = record;
  // Fixed before the save below: once the items are back at 100 the price would come out lower.
  paid = priceFor(conditionOf(record));
  wallet.inGameSourceUpdateFinished.add(this, &TrainServicingScreenController::AfterBuyingSucessFull);
  saveTogether([&] {
    wallet.pay(paid);
    for (const ServicingRequirement& item : record->servicingData)
      MainController::builderData->SetAfterServicingData(record->id, fullCondition, item);
  });
  // Before the panel is filled, or its bars would go on showing the worn engine.
  if (const Ref<EngineClass> engine = record->object().find<EngineClass>()) engine->FeedCurrentConditions();
  screen().trainBuilderCommon->Init(record);
}

void TrainServicingScreenController::AfterBuyingSucessFull() {
  // Unsubscribed first, so that later wallet updates don't announce this purchase again.
  MainController::playerDetails->inGameSourceUpdateFinished.remove(
      this, &TrainServicingScreenController::AfterBuyingSucessFull);
  playSound(soundType::serviceComplete);
  toast(translated("SERVICED SUCCESSFULLY"),
        formatText(translated("<b>{0}</b> IS FULLY SERVICED"), {nameInCapitals(serviced)}));
  MainController::platformServicesManager->SaveGame(false);
  // Clearing serviced marks that nothing is pending. It comes last because the toast above still
  // needs the name.
  reportSpending(std::exchange(serviced, nullptr), paid);
}
