// Writes templates as text that stays readable: one object a line.
#pragma once

#include "platform/platform.h"

inline std::string number(float value) { return text(std::round(value * 1000.0) / 1000.0); }
// The name goes in unchanged, so a quote or backslash in it must be escaped beforehand.
inline std::string quoted(const std::string& name) { return "\"" + name + "\""; }
inline std::string pair(const std::string& a, const std::string& b) { return "[" + a + ", " + b + "]"; }
inline std::string list(Vector3 v) { return "[" + number(v.x) + ", " + number(v.y) + ", " + number(v.z) + "]"; }
inline std::string list(Vector2 v) { return pair(number(v.x), number(v.y)); }
template <class Items, class Write>
std::string listOf(const Items& items, Write write) {
  std::string all;
  for (const auto& item : items) all += (all.empty() ? "" : ", ") + write(item);
  return "[" + all + "]";
}
inline std::string truth(bool value) { return value ? "true" : "false"; }

// The text of one object after the other, with children below them.
class Lines {
 public:
  void object(const std::string& name, const std::string& rest) { line("{ \"name\": " + quoted(name) + rest + " }"); }
  // Leaves the list of children open: what is written until the matching end() lies within this
  // object.
  void begin(const std::string& name, const std::string& rest = "") {
    line("{ \"name\": " + quoted(name) + rest + ", \"children\": [");
    ++depth_;
    first_ = true;
  }
  void end() {
    // Each end() needs its begin(), as depth_ is unsigned and would wrap around below 0.
    --depth_;
    text_ += "\n" + std::string(2 * depth_, ' ') + "] }";
    // The object just closed is a child too, so a sibling after it needs a comma.
    first_ = false;
  }
  std::string take() { return std::move(text_) + "\n"; }

 private:
  void line(const std::string& line) {
    // Nothing goes before the very first line, a bare line break before a first child, and a comma
    // before further siblings.
    if (!text_.empty()) text_ += first_ ? "\n" : ",\n";
    text_ += std::string(2 * depth_, ' ') + line;
    first_ = false;
  }

  std::string text_;
  std::size_t depth_ = 0;
  bool first_ = true;
};
