// The engine layer in one line, for the game's own code.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/basics/Random.h"
#include "platform/basics/Text.h"
#include "platform/scene/Scene.h"
#include "platform/services/Calendar.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "platform/sound/Speaker.h"

using namespace platform;
