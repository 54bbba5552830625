// The state of the file behind Preferences.h.
#pragma once

namespace platform::preferences {

// False while an I/O or permission error keeps the file from being read; each call tries again. Until it succeeds the
// stored values count as absent, and changes are kept in memory only.
bool isFileReadable();

}  // namespace platform::preferences
