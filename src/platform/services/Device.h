// Facts about the device that the game runs on, and what it can ask of it.
#pragma once

#include <optional>
#include <string>

namespace platform::device {

enum class Kind { desktop, android, iphone };
Kind kind();

// Unique to this install and stable for its lifetime. The saves' key is derived from it.
std::string identifier();
std::string model();      // "ThinkPad X220"
std::string system();     // "Debian GNU/Linux 12 (bookworm)"
std::string processor();  // "Intel(R) Core(TM) i5-2520M CPU @ 2.50GHz"
int memory();             // in megabytes
int freeMemory();         // in megabytes
// Overrides freeMemory(), for tests; nullopt ends the override.
void pretendFreeMemory(std::optional<int> megabytes);

std::string graphicsName();
int graphicsMemory();  // in megabytes, 0 when unknown
// Called by the display when it opens.
void setGraphics(std::string name, int memory);

// Whether the device has a network connection. Cheap enough for every frame.
bool online();
// Overrides online(), for tests; nullopt ends the override.
void pretendOnline(std::optional<bool> online);

// Prevents the screen from sleeping.
void keepAwake(bool on);

}  // namespace platform::device
