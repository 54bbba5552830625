// The state of the file behind Preferences.h.
#pragma once

namespace platform::preferences {

// False while an I/O or permission error keeps the file from being read; each call tries again. Until it succeeds the
// stored values count as absent, and changes are kept in memory only.
bool isFileReadable();
// True if there was no intact file when this run read it, as on a new install.
bool startedAnew();

}  // namespace platform::preferences
