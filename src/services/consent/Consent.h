// The player's answer to the privacy question. It belongs to this device and is kept in the preferences.
#pragma once

#include "platform/services/Preferences.h"

namespace consent {

inline constexpr const char* preferenceKey = "privacyConsent";

inline bool isAnswered() { return platform::preferences::has(preferenceKey); }
// Whether advertising and analytics may run. False until the player has accepted.
inline bool isGiven() { return platform::preferences::getInt(preferenceKey) == 1; }
inline void keepAnswer(bool accepted) { platform::preferences::set(preferenceKey, accepted ? 1 : 0); }

}  // namespace consent
