// The ways to play, and the state of the player's engine.
#pragma once

#include "platform/platform.h"

ENUM(GameMode, playnow, custom_mode, express_mode, career_mode, multi_player, seasonChapter)
ENUM(EngineState, Off, On)
