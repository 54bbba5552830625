/*
 * Saves and loads the player's record in step with the wallet, and fills and counts the reward
 * wheel. Saving first brings the wallet's balances into the record; loading goes the other way,
 * giving the wallet the stored balances, and then saves. For the wheel, SetSpinnerTime counts
 * spins and, when a period of 24 hours is over, has SetRewardSystem draw new rewards. Loading may
 * replace the record in MainController, so the object called and the shared one can differ.
 */
#include "core/records/PlayerData.h"

#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "core/wallet/bdtCLS.h"
#include "platform/services/Preferences.h"
#include "services/analytics/GameplayAnalyticsService.h"

RECORD_DESCRIPTION(SpinnerReward, rewardValue, types)
RECORD_DESCRIPTION(PlayerDetailsData, name, city, thumbnail, editFinished)
RECORD_DESCRIPTION(PlayerData, privacyPolicyAsked, availableCredits, availableGems, availableTicket, availableRp,
                   driverLevel, driverEnergy, playerLevel, levelCompletionForAds, designationValue, stationStopped,
                   playerXp, isMiniReward, isPlayerDataSaved, isPlayerSaved, driverEnergyTimer, WildCard, cardPackTime,
                   timelyPackTimer, adPackTime, adPackTimer, gameTiming, playerCurrentStation, playerPreviousDays,
                   playerCurrentDays, playerCurrentStageDays, gemChallengeTimer, currentDays, spinnerTimerGp,
                   spinnerResetTimer, ticketTimer, playerDetailsData, mtsValue, mpsValue, mrsvalue, mssvalue, adsTimer,
                   seasonPlayAbleTimer, _showAdsType, gemCount, jackPotCount, spinnerCount, totalJackPotspinnerCount,
                   totalgemPotspinnerCount, spinnerTime, _rewardSpinner)

namespace {

constexpr SaveGameEnum saveName = SaveGameEnum::PlayerDataTVQ_New;

// The distance counts in both directions: a date 30 hours ahead, as after the clock was set back,
// gives 30 just like one 30 hours ago.
double hoursSince(DateTime date) { return std::abs((DateTime::now() - date).hours()); }

// For 130, 130 / 50 is 2.6, which rounds to 3 and gives 150; 120 gives 100.
int nearestFifty(float value) { return rounded(value / 50) * 50; }

}  // namespace

// Saving and loading --------------------------------------------------------------------------------------------------

void PlayerData::SerializedPlayerData() {
  Shared<PlayerData>& saved = MainController::playerdata;
  if (!saved) return;
  // This must come before the write, or the file would hold the balances of an earlier save.
  MainController::bdt->SetMt(saved->availableGems, saved->availableCredits, saved->availableTicket, saved->availableRp);
  saveRecord(saved, saveName);
}

void PlayerData::DeSerializedPlayerData() {
  Shared<PlayerData> before = MainController::playerdata;  // keeps this record alive if loading replaces it
  // With no save, the values already in this object are the new player's first balances. They are
  // reported to analytics as start currency, 10 gems and 500 credits by default.
  if (loadRecord(MainController::playerdata, saveName) == Found::nothing) {
    isPlayerSaved = true;
    GameplayAnalyticsService::ResourceEvent(ResourceFlow::Source, "Gems", availableGems, "StartCurrency", "Initial");
    GameplayAnalyticsService::ResourceEvent(ResourceFlow::Source, "Cash", availableCredits, "StartCurrency", "Initial");
  }
  AdsDisplayStatus();
  InitializeCoin_Money();
  // Taken only after loading, since the record may be another object from here on.
  PlayerData& loaded = *MainController::playerdata;
  loaded.isFirstTime = true;
  // The wallet needs the loaded balances before the save below. That save copies the wallet back
  // into the record, and would otherwise replace what was just loaded.
  PlayerDetails::setBalances(loaded.availableCredits, loaded.availableGems, loaded.availableTicket, loaded.availableRp);
  SerializedPlayerData();
}

void PlayerData::InitializeCoin_Money() {
  if (MainController::_appAnalyticsService && isPlayerSaved) isPlayerSaved = false;
}

// Advertisements and gifts --------------------------------------------------------------------------------------------

void PlayerData::AdsDisplayStatus() {
  double hours = hoursSince(adsTimer);
  // A period lasts 24 hours from the last reset and does not follow the calendar day.
  if (hours <= 24 && hours != 0) return;
  _showAdsType = ShowAds::FirstTime;
  MainController::playerdata->adsTimer = DateTime::now();
}

void PlayerData::CheckCurrencyStatus() {
  constexpr const char* key = "GemsAdded";
  if (preferences::has(key)) return;
  saveTogether([&] {
    const int missing = 100 - MainController::bdt->GetGt();
    if (availableGems < 100 && missing > 0 && MainController::playerDetails)
      MainController::playerDetails->Credit_System(0, missing, 0, 0, true);
    preferences::set(key, 1);
  });
}

bool PlayerData::SeasonFreeToPlay() {
  if (isFirstTime && MainController::bdt->GetTt() <= 0) {
    double hours = hoursSince(seasonPlayAbleTimer);
    if (hours > 2 || hours == 0) {
      MainController::playerdata->seasonPlayAbleTimer = DateTime::now();
      return true;
    }
  }
  isFirstTime = false;
  return false;
}

// The reward wheel ----------------------------------------------------------------------------------------------------

void PlayerData::SetResetTimer() {
  DateTime now = PlayerDetails::GetTime();
  // The count stays while the reset time is ahead by less than 24 hours. A time further ahead, as
  // after the clock was set back, starts a new count too.
  if (spinnerResetTimer > now && spinnerResetTimer - now < TimeSpan::ofHours(24)) return;
  PlayerData& saved = *MainController::playerdata;
  saved.spinnerCount = 0;
  // This is 23:59:59 of the current day. A reset at 15:00 therefore lasts for the remaining nine
  // hours, not for a full day.
  saved.spinnerResetTimer = now.midnight() + TimeSpan::ofSeconds(24 * 3600 - 1);
}

bool PlayerData::SetSpinnerTime(int spinCount, SpinnerRewardItem spinnerRewardItem) {
  const TimeSpan since = DateTime::now() - spinnerTime;
  // A negative span means that the clock now stands before the period's start, and it begins a new
  // period as well. The spin passed in is not counted then, and the new wheel is saved by
  // SetRewardSystem.
  if (since > TimeSpan::ofHours(24) || since < TimeSpan{}) {
    spinnerCount = 0;
    spinnerTime = DateTime::now();
    SetRewardSystem();
    return true;
  }
  if (spinnerRewardItem == SpinnerRewardItem::JackPot) ++jackPotCount;
  if (spinnerRewardItem == SpinnerRewardItem::Gems) ++gemCount;
  // The totals grow by one per call, whatever spinCount is. This one reaches 201 and returns to 0
  // on the next call; the one for gems does so after 51.
  totalJackPotspinnerCount = totalJackPotspinnerCount > 200 ? 0 : totalJackPotspinnerCount + 1;
  totalgemPotspinnerCount = totalgemPotspinnerCount > 50 ? 0 : totalgemPotspinnerCount + 1;
  // When a total returns to 0, its prize count starts again with it, so these lines must follow
  // the updates above.
  if (totalJackPotspinnerCount == 0) jackPotCount = 0;
  if (totalgemPotspinnerCount == 0) gemCount = 0;
  spinnerCount += spinCount;
  return false;
}

void PlayerData::SetRewardSystem() {
  // The old fields must go first, because new values are compared with those on the wheel.
  _rewardSpinner.clear();
  SetRewardValue(SpinnerRewardItem::Gems, 1, 2);
  SetRewardValue(SpinnerRewardItem::JackPot, 0, 0);
  SetRewardValue(SpinnerRewardItem::Cash, 50, 51);
  SetRewardValue(SpinnerRewardItem::Cash, 100, 250);
  SetRewardValue(SpinnerRewardItem::Cash, 250, 500);
  SetRewardValue(SpinnerRewardItem::Cash, 500, 1001);
  SerializedPlayerData();
}

void PlayerData::SetRewardValue(SpinnerRewardItem rewardType, int min, int max) {
  _rewardSpinner.add({static_cast<float>(rng().integer(min, max)), rewardType});
  float value = _rewardSpinner.back().rewardValue;
  // Only values above 50 are rounded, so one gem or the jackpot's 0 stays as drawn. A draw of 130
  // between 100 and 250 becomes 150, and remains so if no field holds 150.
  if (value > 50) _rewardSpinner.back().rewardValue = static_cast<float>(GetRewardValue(nearestFifty(value), min, max));
}

// Draws once more where another field of the wheel has that value; the new one may be taken, too.
int PlayerData::GetRewardValue(int rewardValue, int max, int min) {
  // The fields hold small whole numbers, which a float represents exactly, so the comparison needs
  // no tolerance.
  for (const SpinnerReward& reward : _rewardSpinner)
    if (reward.rewardValue == static_cast<float>(rewardValue)) return rng().integer(max, min);
  return rewardValue;
}

void PlayerData::ChangeRewardVale(int rewardType, float min, float max) {
  int value = truncated(rng().real(min, max));
  _rewardSpinner[rewardType].rewardValue = static_cast<float>(value > 50 ? nearestFifty(value) : value);
}
