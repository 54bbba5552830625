// Facts about the device that the game runs on, and what it can ask of it.
#pragma once

#include <optional>
#include <string>

namespace platform::device {

enum class Kind { desktop, android, iphone };
Kind kind();

// The same for the life of an install, and no other install's. Saves are locked with it.
std::string identifier();
std::string model();      // "ThinkPad X220"
std::string system();     // "Debian GNU/Linux 12 (bookworm)"
std::string processor();  // "Intel(R) Core(TM) i5-2520M CPU @ 2.50GHz"
int memory();             // in megabytes
int freeMemory();         // in megabytes

std::string graphicsName();
int graphicsMemory();  // in megabytes, 0 when unknown
// Whoever draws tells both.
void setGraphics(std::string name, int memory);

// Whether there is any way out of this device. Cheap enough to ask in every frame.
bool online();
// Decides it instead of the device, so that a test can play with or without a network.
void pretendOnline(std::optional<bool> online);

// Keeps the screen lit while nobody touches it, as on a long journey.
void keepAwake(bool on);

}  // namespace platform::device
