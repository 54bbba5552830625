// A persistent key-value store for small integers, floats and strings. Every change is written to disk in the
// background.
#pragma once

#include <string>

namespace platform::preferences {

bool has(const std::string& key);
// Numbers can be read as int or float. A missing key, or a value of the wrong type, returns the fallback.
int getInt(const std::string& key, int fallback = 0);
float getFloat(const std::string& key, float fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = "");

void set(const std::string& key, int value);
void set(const std::string& key, double value);  // kept in single precision
void set(const std::string& key, const std::string& value);

}  // namespace platform::preferences
