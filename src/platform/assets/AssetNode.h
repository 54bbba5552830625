// A place in a text asset, as the descriptions of types read it. Whatever is wrong there becomes an Error that names
// the file, the way to the place, and what was expected.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/basics/Maths.h"

namespace platform {

class AssetFile;

class AssetNode {
 public:
  bool isNull() const;
  bool isText() const;
  bool isNumber() const;
  bool isBoolean() const;
  bool isList() const;
  bool isObject() const;

  bool boolean() const;
  double number() const;
  // A number that things can be measured with: one so large that sums of it become infinite is refused.
  float measure() const;
  // A whole number within these bounds.
  std::int64_t whole(std::int64_t least, std::uint64_t most) const;
  const std::string& text() const;
  template <std::size_t count>
  std::array<float, count> numbers() const {
    std::array<float, count> result;
    readNumbers(result.data(), count);
    return result;
  }
  // "#RRGGBB", "#RRGGBBAA", or three or four numbers from 0 to 1.
  Color color() const;
  // The number of a named member, or a number as it stands.
  int member(const std::vector<std::pair<std::string, int>>& names) const;

  std::size_t size() const;  // of a list or an object
  AssetNode item(std::size_t i) const;
  std::string_view keyAt(std::size_t i) const;  // of an object's item i
  // A member of an object; null when it is not there.
  AssetNode operator[](std::string_view key) const;

  // Raises the Error: "<file>: <way>: expected <what>, found <this>".
  [[noreturn]] void fail(std::string_view expected) const;
  [[noreturn]] void failWith(std::string_view message) const;
  std::string place() const;
  // The file it stands in, where references and paths are looked up.
  const AssetFile& file() const { return *file_; }

  AssetNode(const AssetFile& file, const void* value) : file_(&file), value_(value) {}

 private:
  void readNumbers(float* to, std::size_t count) const;

  const AssetFile* file_;
  const void* value_;  // none for a member that isn't there
  const void* parent_ = nullptr;
  std::string key_;  // with the parent: which member isn't there
};

// Writes values as such a text, with a minimum of blanks.
class AssetWriter {
 public:
  void beginObject();
  void key(std::string_view name);
  void endObject();
  void beginList();
  void endList();
  void null();
  void boolean(bool value);
  void whole(std::int64_t value);
  void number(double value);
  void number(float value);
  void text(std::string_view value);
  void numbers(std::initializer_list<float> values);
  // A number for a record that may be written in several places, and whether this is the first time.
  std::pair<int, bool> numberOf(const void* record) {
    auto [at, isNew] = records_.try_emplace(record, static_cast<int>(records_.size()));
    return {at->second, isNew};
  }

  std::string take() { return std::move(text_); }

 private:
  void separate();
  std::string text_;
  std::map<const void*, int> records_;
};

}  // namespace platform
