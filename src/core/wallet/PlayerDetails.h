// The wallet: the only way in which the game gives and takes coins, gems, tickets and rp.
//
// A credit that would exceed the balance's cap is dropped entirely; a payment always applies, down to 0. To sell
// something, wait while IsCoreRoutineRunning(), listen to inGameSourceUpdateFinished, and call pay.
#pragma once

#include "core/Settings.h"
#include "core/wallet/ItemBuyValue.h"
#include "platform/interface/Label.h"
#include "platform/services/Calendar.h"

class PlayerDetails : public Component {
 public:
  std::string playerName;     // from the sign-in
  float stationDistance = 0;  // kilometres driven up to the last stop that no goal has counted yet
  // The running animations, by ItemBuyValue.
  std::array<SequenceHandle, 7> creditsCoroutine, creditSystemCoreroutine;
  float totalTimer = 2;  // seconds that screens wait after a credit

  Event<> inGameSourceUpdate, inGameSourceUpdateFinished;

  // Puts saved balances into the wallet. One outside 0 to its cap, as in a save that was edited, becomes the nearest
  // bound.
  static void setBalances(int coins, int gems, int tickets, int rp);
  // All four at once, without an animation. With zeros it refreshes the counters.
  void Credit_System(int coin, int gems, int ticket, int rp, bool isDisplay);
  // Animates the counter if isDisplay is set and isInit is not.
  void pay(int coins) { CreditCoinSystem(-coins, true, false, true); }
  void payGems(int gems) { CreditGemsSystem(-gems, true, false, true); }
  void CreditCoinSystem(int coin, bool isDisplay, bool isInit, bool isAddedAuto);
  void CreditGemsSystem(int gems, bool isDisplay, bool isInit, bool isAddedAuto);
  void CreditGems_CoinBasedOnTypeSystem(int amount, bool isDisplay, ItemBuyValue itemBuyValue);
  float CreditGems_CoinBasedOnTypeSystem(ItemBuyValue itemBuyValue) const;  // the balance; 0 for tickets
  void BuilderResource(int inGameMoney);
  static bool hasRoomFor(int coins, int gems);  // false if a credit of that many would be dropped
  // Counts the top bar's counter up to the balance, for an amount that was credited earlier without being shown.
  void showCredited(int amount, ItemBuyValue currency);

  // Animates a counter from one balance to another.
  Sequence TotalScoreForPlayerBehaviour(int previousCoins_Gems, int currentCoins_Gems, ItemBuyValue itemBuyValue,
                                        Ref<Label> coin_gems_display);
  // The same, with coins that fly across the screen. The game does not use it.
  Sequence CreditsFlyRoutine(float currentValue, float additionalValue, ItemBuyValue itemBuyValue,
                             Ref<SceneObject> startPos, Ref<SceneObject> finalPos, Ref<Label> valueText,
                             Ref<SceneObject> flyObj);
  void PlayCreditSound(ItemBuyValue itemBuyValue);
  Sequence StopCreditSound(ItemBuyValue itemBuyValue, Ref<Label> coin_gems_display);
  bool IsCoreRoutineRunning() const;
  void StopAllCoreRoutine();

  void SourceUpdateCallBack() { inGameSourceUpdate.raise(); }
  void SourceUpdateFinishedCallBack() { inGameSourceUpdateFinished.raise(); }

  static DateTime GetTime() { return DateTime::now(); }
  // What is left of a wait that began then; zero once it is over. Also zero if the clock has been set back to before
  // its beginning: a game started once with the clock a year ahead would otherwise stay locked for that year.
  static TimeSpan timeLeft(DateTime beginning, TimeSpan wait);
  // Asks a web server for the time and passes it to `then` as local time, within 3 s. On any failure, the device's.
  // The game does not use it.
  static Sequence GetNetTime(std::function<void(DateTime)> then, std::string server = settings().timeServer);
  void DistanceCovered(float metres);  // adds a leg's length, at its end

  DESCRIBED(PlayerDetails)

 private:
  void countUp(int balance, int amount, ItemBuyValue currency, Ref<Label> counter);
  void finishAnimation(ItemBuyValue currency, Ref<Label> counter);
};

class PlayerHistory : public Component {
 public:
  void StationStopped();  // saved with the player's next save

  DESCRIBED(PlayerHistory)
};
