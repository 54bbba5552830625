// The most used parts of the engine layer. This is the game's precompiled header.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/basics/Random.h"
#include "platform/basics/Text.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/interface/Slider.h"
#include "platform/scene/Scene.h"
#include "platform/services/Calendar.h"
#include "platform/services/Device.h"
#include "platform/services/Preferences.h"
#include "platform/sound/SoundSource.h"

using namespace platform;
