#include "platform/basics/Text.h"

#include <charconv>
#include <cmath>

namespace platform {

namespace {

template <class T, class... Form>
std::string written(T value, Form... form) {
  char buffer[400];  // the longest double without an exponent has some 330 digits
  auto end = std::to_chars(buffer, buffer + sizeof buffer, value, form...).ptr;
  return {buffer, end};
}

template <class T>
std::string shortest(T value) {
  if (value == 0) return "0";  // also for -0
  // An exponent only where the plain digits would be unreadable.
  bool plain = std::abs(value) < 1e15 && std::abs(value) >= 1e-5;
  return plain ? written(value, std::chars_format::fixed) : written(value);
}

template <class T>
bool readWhole(std::string_view text, T& value) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

std::string text(float value) { return shortest(value); }
std::string text(double value) { return shortest(value); }
std::string text(int value) { return written(value); }
std::string text(long long value) { return written(value); }

std::string fixed(double value, int decimals) { return written(value, std::chars_format::fixed, decimals); }

std::string padded(int value, int digits) {
  std::string number = written(std::abs(static_cast<long long>(value)));
  if (static_cast<int>(number.size()) < digits) number.insert(0, digits - number.size(), '0');
  return value < 0 ? "-" + number : number;
}

std::string formatText(std::string_view pattern, const std::vector<std::string>& values) {
  std::string result;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    std::size_t end = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
    std::string_view inside = end == std::string_view::npos ? "" : pattern.substr(i + 1, end - i - 1);
    std::size_t colon = inside.find(':');
    int index = -1;
    if (!readWhole(inside.substr(0, colon), index) || index < 0 || index >= static_cast<int>(values.size())) {
      result += pattern[i];
      continue;
    }
    std::string value = values[index];
    int digits = 0, number = 0;
    if (colon != std::string_view::npos && inside.size() > colon + 2 && inside[colon + 1] == 'D' &&
        readWhole(inside.substr(colon + 2), digits) && readWhole(value, number))
      value = padded(number, digits);
    result += value;
    i = end;
  }
  return result;
}

std::string replaced(std::string_view text, std::string_view what, std::string_view with) {
  std::string result;
  std::size_t from = 0;
  while (!what.empty()) {
    std::size_t at = text.find(what, from);
    if (at == std::string_view::npos) break;
    result.append(text.substr(from, at - from)).append(with);
    from = at + what.size();
  }
  return result.append(text.substr(from));
}

std::vector<std::string> split(std::string_view text, char at) {
  std::vector<std::string> parts;
  while (true) {
    std::size_t end = text.find(at);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  std::size_t from = text.find_first_not_of(blanks);
  return from == std::string_view::npos ? "" : std::string(text.substr(from, text.find_last_not_of(blanks) - from + 1));
}

bool readNumber(std::string_view text, double& value) { return readWhole(text, value); }
bool readNumber(std::string_view text, int& value) { return readWhole(text, value); }

}  // namespace platform
