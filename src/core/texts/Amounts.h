// Amounts with their units, as players read them in their language: "120 km/h", "850 m", "1 hour 3 minutes".
#pragma once

#include <string>
#include <string_view>

namespace amounts {

std::string speed(double value, int decimals = 0, bool inMiles = false);
std::string metres(double value, int decimals = 0);
std::string kilometres(double value);  // two decimals at most
std::string miles(double value);       // the same
std::string seconds(int count);
std::string duration(int hours, int minutes);  // leaves out zero hours and, beside hours, zero minutes

// A number of things in the right number: counted("{0} stops", 1) is "1 stop". The key is one of texts/amounts.
std::string counted(const std::string& key, int number);

// The unit alone, for a number that has a label of its own.
std::string speedUnit(bool inMiles);

// Whether the player has chosen miles in the options. Stories are driven in km/h all the same.
bool areMilesChosen();
constexpr float milesPerKilometre = 0.6214f;

}  // namespace amounts
