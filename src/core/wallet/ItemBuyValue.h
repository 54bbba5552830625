// How an item is paid for or granted.
#pragma once

#include "platform/platform.h"

ENUM(ItemBuyValue, Gems, InMoney, Ticket, BluePrint, Ads, Rp, Free)
