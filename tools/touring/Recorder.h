// Records what a player would hear, at the game's own pace, however fast the game runs.
#pragma once

#include <string>

namespace recorder {

void start();  // takes the place of the sound card until the program ends

// Writes all that was heard since the last call into a wave file: 48 kHz, stereo, 32-bit floats.
void save(const std::string& path);

}  // namespace recorder
