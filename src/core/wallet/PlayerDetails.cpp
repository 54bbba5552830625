#include "core/wallet/PlayerDetails.h"

#include "core/records/PlayerData.h"
#include "core/start/MainController.h"
#include "core/wallet/bdtCLS.h"
#include "platform/motion/Tween.h"
#include "platform/services/WebRequest.h"
#include "presentation/SoundManager.h"
#include "ui/overlay/CommonPop.h"

DESCRIPTION(PlayerDetails, Component, stationDistance, totalTimer)
DESCRIPTION(PlayerHistory, Component)

namespace {

constexpr int coinCap = 200501, gemCap = 1521, ticketCap = 3, rpCap = 10521;

bool fits(int balance, int amount, int cap) { return amount <= 0 || static_cast<long long>(balance) + amount <= cap; }

// Returns true if the amount was applied.
bool credit(int balance, int amount, int cap, void (bdt::bdtCLS::*set)(int)) {
  if (!fits(balance, amount, cap)) return false;
  (*MainController::bdt.*set)(static_cast<int>(std::max(static_cast<long long>(balance) + amount, 0LL)));
  return true;
}

bool creditCoins(int amount) { return credit(MainController::bdt->GetCT(), amount, coinCap, &bdt::bdtCLS::InitSetCt); }
bool creditGems(int amount) { return credit(MainController::bdt->GetGt(), amount, gemCap, &bdt::bdtCLS::InitSetGt); }

void savePlayer() { MainController::playerdata->SerializedPlayerData(); }

void show(const Ref<Label>& label, int value) {
  if (label) label->text = text(value);
}

int slot(ItemBuyValue currency) { return static_cast<int>(currency); }

}  // namespace

// Credits and payments ------------------------------------------------------------------------------------------------

void PlayerDetails::setBalances(int coins, int gems, int tickets, int rp) {
  bdt::bdtCLS& wallet = *MainController::bdt;
  wallet.InitSetCt(std::clamp(coins, 0, coinCap));
  wallet.InitSetGt(std::clamp(gems, 0, gemCap));
  wallet.InitSetTt(std::clamp(tickets, 0, ticketCap));
  wallet.InitSetRp(std::clamp(rp, 0, rpCap));
}

void PlayerDetails::Credit_System(int coin, int gems, int ticket, int rp, bool isDisplay) {
  const bdt::bdtCLS& wallet = *MainController::bdt;
  creditCoins(coin);
  creditGems(gems);
  credit(wallet.GetTt(), ticket, ticketCap, &bdt::bdtCLS::InitSetTt);
  credit(wallet.GetRp(), rp, rpCap, &bdt::bdtCLS::InitSetRp);
  if (isDisplay) {
    if (Ref<CommonPop> overlay = CommonPop::_commonPopController) {
      show(overlay->gemValue, wallet.GetGt());
      show(overlay->rupees, wallet.GetCT());
    }
    SourceUpdateCallBack();
  }
  savePlayer();
}

void PlayerDetails::CreditCoinSystem(int coin, bool isDisplay, bool isInit, bool isAddedAuto) {
  Ref<CommonPop> overlay = CommonPop::_commonPopController;
  if (isDisplay && !isInit && overlay)
    countUp(MainController::bdt->GetCT(), coin, ItemBuyValue::InMoney, overlay->rupees);
  if (isAddedAuto && creditCoins(coin)) savePlayer();
  SourceUpdateCallBack();
}

void PlayerDetails::CreditGemsSystem(int gems, bool isDisplay, bool isInit, bool isAddedAuto) {
  Ref<CommonPop> overlay = CommonPop::_commonPopController;
  if (isDisplay && !isInit && overlay)
    countUp(MainController::bdt->GetGt(), gems, ItemBuyValue::Gems, overlay->gemValue);
  if (isAddedAuto) creditGems(gems);
  savePlayer();
  SourceUpdateCallBack();
}

void PlayerDetails::CreditGems_CoinBasedOnTypeSystem(int amount, bool isDisplay, ItemBuyValue itemBuyValue) {
  if (itemBuyValue == ItemBuyValue::InMoney) CreditCoinSystem(amount, isDisplay, false, true);
  if (itemBuyValue == ItemBuyValue::Gems) CreditGemsSystem(amount, isDisplay, false, true);
}

float PlayerDetails::CreditGems_CoinBasedOnTypeSystem(ItemBuyValue itemBuyValue) const {
  const bdt::bdtCLS& wallet = *MainController::bdt;
  switch (itemBuyValue) {
    case ItemBuyValue::Gems:
      return static_cast<float>(wallet.GetGt());
    case ItemBuyValue::InMoney:
      return static_cast<float>(wallet.GetCT());
    case ItemBuyValue::Rp:
      return static_cast<float>(wallet.GetRp());
    default:
      return 0;
  }
}

void PlayerDetails::BuilderResource(int inGameMoney) {
  MainController::playerDetails->CreditCoinSystem(inGameMoney, true, false, true);
  savePlayer();
}

bool PlayerDetails::hasRoomFor(int coins, int gems) {
  return fits(MainController::bdt->GetCT(), coins, coinCap) && fits(MainController::bdt->GetGt(), gems, gemCap);
}

// Counters ------------------------------------------------------------------------------------------------------------

void PlayerDetails::showCredited(int amount, ItemBuyValue currency) {
  Ref<CommonPop> overlay = CommonPop::_commonPopController;
  const int balance = truncated(CreditGems_CoinBasedOnTypeSystem(currency));
  if (overlay)
    countUp(balance - amount, amount, currency, currency == ItemBuyValue::Gems ? overlay->gemValue : overlay->rupees);
  SourceUpdateCallBack();
}

void PlayerDetails::countUp(int balance, int amount, ItemBuyValue currency, Ref<Label> counter) {
  if (!counter) return;
  creditSystemCoreroutine[slot(currency)] = start(TotalScoreForPlayerBehaviour(balance, amount, currency, counter));
}

Sequence PlayerDetails::TotalScoreForPlayerBehaviour(int previous, int amount, ItemBuyValue currency,
                                                     Ref<Label> counter) {
  float duration = std::abs(amount) >= 50 ? 8 : 4;
  PlayCreditSound(currency);
  for (float timer = 0; timer < duration;) {
    timer += frameTime() * 30;
    float share = clamp01(timer / duration);
    if (counter) counter->text = text(roundedUp(static_cast<float>(previous) + static_cast<float>(amount) * share));
    co_await nextFrame;
  }
  finishAnimation(currency, counter);
}

Sequence PlayerDetails::CreditsFlyRoutine(float current, float additional, ItemBuyValue currency, Ref<SceneObject> from,
                                          Ref<SceneObject> to, Ref<Label> valueText, Ref<SceneObject> flyObj) {
  constexpr float duration = 2;
  float pieces = std::min(std::abs(additional), 10.0f);
  PlayCreditSound(currency);
  for (int i = 0; static_cast<float>(i) < pieces; ++i) {
    float next = current + additional / pieces;
    Ref<SceneObject> piece;
    if (current <= next && flyObj) {
      piece = flyObj->copy(flyObj->parent());
      piece->resetTransform();
      piece->setPosition(from->position());
    }
    for (float timer = 0; timer < duration;) {
      timer += frameTime() * 30;
      float share = clamp01(timer / duration);
      if (piece) piece->setPosition(blend(from->position(), to->position(), share));
      if (valueText) valueText->text = text(roundedUp(current + (next - current) * share));
      co_await nextFrame;
    }
    current = next;
    if (piece) piece->destroy();
  }
  finishAnimation(currency, valueText);
}

void PlayerDetails::finishAnimation(ItemBuyValue currency, Ref<Label> counter) {
  after(0.5f, this, &PlayerDetails::SourceUpdateFinishedCallBack);
  start(StopCreditSound(currency, counter));
  for (auto* running : {&creditsCoroutine, &creditSystemCoreroutine}) {
    SequenceHandle ended = std::exchange((*running)[slot(currency)], nullptr);
    ended.stop();
  }
}

void PlayerDetails::PlayCreditSound(ItemBuyValue itemBuyValue) {
  if (!MainController::soundManager) return;
  if (itemBuyValue == ItemBuyValue::Gems) MainController::soundManager->PlayLoopSound(soundType::gems, true);
  if (itemBuyValue == ItemBuyValue::InMoney) MainController::soundManager->PlayLoopSound(soundType::money, true);
  if (itemBuyValue == ItemBuyValue::Ticket) MainController::soundManager->PlayLoopSound(soundType::ticket, true);
}

// The counter ends on the real balance, even if the credit was dropped.
Sequence PlayerDetails::StopCreditSound(ItemBuyValue itemBuyValue, Ref<Label> counter) {
  Ref<SoundManager> sounds = MainController::soundManager;
  const bdt::bdtCLS& wallet = *MainController::bdt;
  if (itemBuyValue == ItemBuyValue::Gems) {
    if (sounds) sounds->PlayLoopStopSound(soundType::gems, true);
    show(counter, wallet.GetGt());
  } else if (itemBuyValue == ItemBuyValue::Ticket) {
    if (sounds) sounds->PlayLoopStopSound(soundType::ticket, true);
    show(counter, wallet.GetTt());
  } else if (itemBuyValue == ItemBuyValue::InMoney) {
    if (sounds) sounds->PlayLoopStopSound(soundType::money, true);
    co_await nextFrame;
    if (sounds) sounds->PlaySound(soundType::moneyEnd, true);
    show(counter, wallet.GetCT());
  }
}

bool PlayerDetails::IsCoreRoutineRunning() const {
  auto isSet = [](const SequenceHandle& handle) { return static_cast<bool>(handle); };
  return std::ranges::any_of(creditsCoroutine, isSet) || std::ranges::any_of(creditSystemCoreroutine, isSet);
}

void PlayerDetails::StopAllCoreRoutine() {
  if (IsCoreRoutineRunning() && MainController::soundManager)
    MainController::soundManager->PlayLoopStopSound(soundType::money, true);  // otherwise the loop would never stop
  for (auto* running : {&creditsCoroutine, &creditSystemCoreroutine})
    for (SequenceHandle& handle : *running) {
      handle.stop();
      handle = nullptr;
    }
}

// Time and distance ---------------------------------------------------------------------------------------------------

TimeSpan PlayerDetails::timeLeft(DateTime beginning, TimeSpan wait) {
  const TimeSpan left = beginning + wait - GetTime();
  return left > wait ? TimeSpan{} : std::max(left, TimeSpan{});
}

Sequence PlayerDetails::GetNetTime(std::function<void(DateTime)> then, std::string server) {
  WebRequest request(server, {.timeLimit = 3, .headersOnly = true});
  while (!request.done()) co_await nextFrame;
  DateTime time;
  try {
    time = fromWebDate(request.header("date")).toLocal();
  } catch (const Error&) {
    time = GetTime();
  }
  then(time);
}

void PlayerDetails::DistanceCovered(float metres) { stationDistance += metres / 1000; }

void PlayerHistory::StationStopped() { ++MainController::playerdata->stationStopped; }
