// Numbers and names as text, the same in every language and region.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform {

// The shortest text that reads back as the same number: "12.5", "3".
std::string text(float value);
std::string text(double value);
std::string text(int value);
std::string text(long long value);
// A fixed number of decimals, halves to even: "0.70".
std::string fixed(double value, int decimals);
// A whole number with leading zeros: "07".
std::string padded(int value, int digits);
// Puts values in place of {0}, {1} ... and {0:D2} (at least two digits).
std::string filled(std::string_view pattern, const std::vector<std::string>& values);

std::string replaced(std::string_view text, std::string_view what, std::string_view with);
std::vector<std::string> split(std::string_view text, char at);
std::string trimmed(std::string_view text);

// Reads a number that is the whole text; false otherwise.
bool readNumber(std::string_view text, double& value);
bool readNumber(std::string_view text, int& value);

}  // namespace platform
