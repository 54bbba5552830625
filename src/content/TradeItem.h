// The goods that trade levels deliver.
#pragma once

#include "platform/platform.h"

ENUM(TradeItem, None, Wood, Paper, Rubber, Cement, Tiles, Salt, Textile, Petroleum, Solar_Panels, Film_Props, Machinery)
