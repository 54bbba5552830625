// The wallet drops a credit that would exceed its cap. So whoever gives rewards asks here first, and gives nothing that
// would be lost.
#pragma once

#include "store/reveal/AddRewards.h"

// Returns true, and tells the player to spend something first, if the purse has no room for that many.
bool refuseFullPurse(int coins, int gems);
// The same for all coins and gems among the rewards, after a payment in gems.
bool refuseFullPurse(const List<AddRewards>& rewards, int gemsPaid = 0);
