// The player: balances as last saved, driver level, timers of packs and advertisements, and the reward wheel.
#pragma once

#include "career/CareerVocabulary.h"
#include "core/saves/SavedRecord.h"
#include "platform/services/Calendar.h"

ENUM(ShowAds, FirstTime, Nothing, RewardAds, GemsNeed, InterstialAds)
ENUM(SpinnerRewardItem, Gems, Cash, JackPot, None)

// One field of the reward wheel.
struct SpinnerReward {
  float rewardValue = 0;
  SpinnerRewardItem types = SpinnerRewardItem::Gems;
  DESCRIBED_RECORD
};

struct PlayerDetailsData {
  std::string name, city;
  int thumbnail = 0;
  bool editFinished = false;
  DESCRIBED_RECORD
};

class PlayerData : public SerializationKestrova {
 public:
  bool privacyPolicyAsked = false;
  // Copies of the wallet's balances, taken at each save.
  int availableCredits = 500, availableGems = 10, availableTicket = 2, availableRp = 10;
  int driverLevel = 1, driverEnergy = 5;
  int playerLevel = 0;  // of the season pass
  int levelCompletionForAds = 0;
  int designationValue = 0;
  int stationStopped = 0;
  int playerXp = 0;
  bool isMiniReward = true;
  bool isPlayerDataSaved = false, isPlayerSaved = false;
  DateTime driverEnergyTimer = DateTime::of(1970, 1, 1);
  int WildCard = 0;
  DateTime cardPackTime = DateTime::of(1970, 1, 1);
  bool timelyPackTimer = false;
  DateTime adPackTime = DateTime::of(1970, 1, 1);
  bool adPackTimer = false;
  float gameTiming = 0;
  int playerCurrentStation = 1;  // the city where the career stands
  DaysEnum playerPreviousDays = DaysEnum::Sunday, playerCurrentDays = DaysEnum::Sunday;
  int playerCurrentStageDays = 0;
  DateTime gemChallengeTimer = DateTime::of(1970, 1, 1);
  DateTime currentDays = DateTime::of(2021, 1, 1);
  DateTime spinnerTimerGp = DateTime::of(1970, 1, 1), spinnerResetTimer = DateTime::of(1970, 1, 1);
  DateTime ticketTimer;
  PlayerDetailsData playerDetailsData;
  int mtsValue = 0, mpsValue = 0, mrsvalue = 0, mssvalue = 0;
  DateTime adsTimer = DateTime::of(1970, 1, 1), seasonPlayAbleTimer = DateTime::of(1970, 1, 1);
  ShowAds _showAdsType = ShowAds::FirstTime;
  bool isFirstTime = false;  // never saved
  int gemCount = 0, jackPotCount = 0;
  int spinnerCount = 0;
  int totalJackPotspinnerCount = 0, totalgemPotspinnerCount = 0;
  DateTime spinnerTime;
  List<SpinnerReward> _rewardSpinner;

  // Takes the wallet's balances and saves.
  void SerializedPlayerData();
  // Loads, and gives the wallet its balances. A new player gets the first ones here.
  void DeSerializedPlayerData();
  // Resets the advertisement counters on a new day.
  void AdsDisplayStatus();
  void InitializeCoin_Money();

  // The reward wheel's daily count, and its rewards, which are valid for 24 hours.
  void SetResetTimer();
  // Counts one spin. Returns true if a new period began instead.
  bool SetSpinnerTime(int spinCount, SpinnerRewardItem spinnerRewardItem);
  void SetRewardSystem();
  void SetRewardValue(SpinnerRewardItem rewardType, int min, int max);
  int GetRewardValue(int rewardValue, int max, int min);

  // The game does not use these.

  // Once per install: tops the player's gems up to 100.
  void CheckCurrencyStatus();
  // Whether a season level can be played without a ticket now.
  bool SeasonFreeToPlay();
  void ChangeRewardVale(int rewardType, float min, float max);

  DESCRIBED_RECORD
};
