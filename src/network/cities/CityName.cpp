/*
 * Turns a city's object name into the name for the screen: plainCityName strips the marks, then
 * LocalizationManager supplies the text.
 */
#include "network/cities/CityName.h"

#include "core/texts/LocalizationManager.h"
#include "network/cities/CityClass.h"

std::string cityName(const CityClass& city) {
  return LocalizationManager::TextWritten(plainCityName(city.object().name()));
}

std::string plainCityName(std::string_view id) {
  // Each mark is tried once, in this order.
  for (std::string_view mark : {"S_", "W_", "MM_"})
    if (id.starts_with(mark)) id.remove_prefix(mark.size());
  if (id.ends_with("jn")) id.remove_suffix(2);
  return replaced(id, "_", " ");
}
