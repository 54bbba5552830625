// Records what a player would hear, at the game's own pace, however fast the game runs.
#pragma once

#include <string>

namespace recorder {

// Takes the place of the sound card until the program ends. Records only clips with `clip` in their names.
void start(const std::string& clip);

// Writes all that was heard since the last call into a wave file (48 kHz, stereo, 32-bit floats), and the names of the
// clips that gave most to it into a text file beside it, each with its decibels below the first.
void save(const std::string& path);

}  // namespace recorder
