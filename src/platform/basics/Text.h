// String helpers. Number formats do not depend on the locale.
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
// An integer with leading zeros: "07".
std::string padded(int value, int digits);
// Puts values in place of {0}, {1} ... and {0:D2} (at least two digits).
std::string formatText(std::string_view pattern, const std::vector<std::string>& values);

std::string replaced(std::string_view text, std::string_view what, std::string_view with);
std::vector<std::string> split(std::string_view text, char at);
std::string trimmed(std::string_view text);

// Parses the whole text as a number. Returns false if it isn't one.
bool readNumber(std::string_view text, double& value);
bool readNumber(std::string_view text, int& value);

}  // namespace platform
