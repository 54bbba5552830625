// How places are called on the screen.
#pragma once

#include <string>

class CityClass;

std::string cityName(const CityClass& city);  // in the player's language

// Without the marks that tell stations, story places and map places apart: "Vadodara" for Vadodarajn, "Hiller Shahbad"
// for S_Hiller_Shahbad.
std::string plainCityName(std::string_view id);
