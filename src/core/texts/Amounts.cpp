/*
 * Puts numbers into translated patterns such as "{0} km", so that each language decides where the
 * number stands. The lookups go through LocalizationManager::TextWritten, which needs the
 * manager's instance to exist.
 */
#include "core/texts/Amounts.h"

#include "core/records/OptionsData.h"
#include "core/start/MainController.h"
#include "core/texts/LocalizationManager.h"

namespace amounts {

namespace {

std::string translated(const std::string& key) { return LocalizationManager::TextWritten(key); }
std::string with(const std::string& key, const std::string& number) { return formatText(translated(key), {number}); }
// 12.3456 becomes 1235 hundredths and so 12.35.
std::string twoDecimals(double value) { return text(static_cast<float>(std::round(value * 100) / 100)); }

}  // namespace

std::string speed(double value, int decimals, bool inMiles) {
  return with(inMiles ? "{0} mph" : "{0} km/h", fixed(value, decimals));
}
std::string metres(double value, int decimals) { return with("{0} m", fixed(value, decimals)); }
std::string kilometres(double value) { return with("{0} km", twoDecimals(value)); }
std::string miles(double value) { return with("{0} mi", twoDecimals(value)); }
std::string seconds(int count) { return with("{0} s", text(count)); }

std::string duration(int hours, int minutes) {
  // Zero hours are tested first, so that 0 hours and 0 minutes still give a text, the one for 0
  // minutes.
  if (hours == 0) return counted("{0} minutes", minutes);
  if (minutes == 0) return counted("{0} hours", hours);
  return counted("{0} hours", hours) + " " + counted("{0} minutes", minutes);
}

std::string counted(const std::string& key, int number) {
  // A key without a row comes back unchanged. So for "{0} stops" and 1, "1 stops" is looked up
  // first; if it comes back different, that is the wording for exactly 1, else the general pattern
  // is filled in.
  const std::string exact = formatText(key, {text(number)}), own = translated(exact);
  return own != exact ? own : with(key, text(number));
}

// The pattern is filled with nothing, and trimming takes off the space left beside the unit.
std::string speedUnit(bool inMiles) { return trimmed(with(inMiles ? "{0} mph" : "{0} km/h", "")); }

bool areMilesChosen() {
  constexpr int unitRow = 4;  // of the options' game play page
  const List<GamePlayData>& options = MainController::optionData->gamePlayData;
  // A page with fewer rows counts as kilometres.
  return unitRow < options.count() && options[unitRow].gamePlayButton != 0;
}

}  // namespace amounts
