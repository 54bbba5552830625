// The most used parts of the engine layer. This is the game's precompiled header.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/basics/Random.h"
#include "platform/basics/Text.h"
#include "platform/interface/DropDown.h"
#include "platform/interface/Effects.h"
#include "platform/interface/Layout.h"
#include "platform/interface/ScrollView.h"
#include "platform/interface/TextInput.h"
#include "platform/interface/Toggle.h"
#include "platform/scene/Scene.h"
#include "platform/services/Calendar.h"
#include "platform/services/Device.h"
#include "platform/services/Files.h"
#include "platform/services/Preferences.h"
#include "platform/sound/SoundSource.h"

using namespace platform;
