// Small values that this device remembers for the game, by key: whole numbers, real numbers and texts.
// Each change goes to the disk at once; no frame waits for it.
#pragma once

#include <string>

namespace platform::preferences {

bool has(const std::string& key);
// A number answers either question, a text only its own; what is not there answers the fallback.
int getInt(const std::string& key, int fallback = 0);
float getFloat(const std::string& key, float fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = "");

void set(const std::string& key, int value);
void set(const std::string& key, double value);  // kept in single precision
void set(const std::string& key, const std::string& value);

}  // namespace platform::preferences
