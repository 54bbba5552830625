/*
 * Refuses rewards before they are granted if the wallet lacks room. The list version only adds up
 * totals and leaves the check and the alert to the other.
 */
#include "store/FullPurse.h"

#include "core/start/MainController.h"
#include "core/wallet/PlayerDetails.h"
#include "ui/ScreenTools.h"
#include "ui/overlay/AlertWindow.h"

using screens::translated;

bool refuseFullPurse(int coins, int gems) {
  if (MainController::playerDetails->hasRoomFor(coins, gems)) return false;
  screens::playSound(soundType::deny);
  AlertWindow::_instance->SetDetails(
      translated("YOUR PURSE IS FULL"),
      translated("Spend some coins or gems first, so that nothing you are given is lost."), nullptr, "",
      translated("OKAY"), true);
  return true;
}

bool refuseFullPurse(const List<AddRewards>& rewards, int gemsPaid) {
  // A payment makes room first: 80 gems given for 50 paid need room for 30.
  int coins = 0, gems = -gemsPaid;
  for (const AddRewards& reward : rewards) {
    if (reward.rewardType == RewardType::inGameMoney) coins += reward.itemCount;
    if (reward.rewardType == RewardType::gem) gems += reward.itemCount;
  }
  return refuseFullPurse(coins, gems);
}
