#include "freedrive/endscreens/ReportMenuSplash.h"

DESCRIPTION(ReportMenuSplash, Component, tiersCards)
