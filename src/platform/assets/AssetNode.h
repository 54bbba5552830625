// A value in a parsed text asset. Asking for the wrong type throws an Error that names the file, the path to the value
// and what was expected.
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
  // A float that is safe to calculate with: values large enough to overflow in sums are rejected.
  float measure() const;
  // An integer within these inclusive bounds.
  std::int64_t integer(std::int64_t min, std::uint64_t max) const;
  const std::string& text() const;
  template <std::size_t count>
  std::array<float, count> numbers() const {
    std::array<float, count> result;
    readNumbers(result.data(), count);
    return result;
  }
  // "#RRGGBB", "#RRGGBBAA", or three or four numbers from 0 to 1.
  Color color() const;
  // An enumerator, given by name or as an integer.
  int member(const std::vector<std::pair<std::string, int>>& names) const;

  std::size_t size() const;  // of a list or an object
  AssetNode item(std::size_t i) const;
  std::string_view keyAt(std::size_t i) const;  // of an object's item i
  // A member of an object; null when it is not there.
  AssetNode operator[](std::string_view key) const;

  // Throws an Error: "<file>: <path>: expected <what>, found <value>".
  [[noreturn]] void fail(std::string_view expected) const;
  [[noreturn]] void failWith(std::string_view message) const;
  std::string place() const;
  // The file that contains it; resolves references and paths.
  const AssetFile& file() const { return *file_; }

  AssetNode(const AssetFile& file, const void* value) : file_(&file), value_(value) {}

 private:
  void readNumbers(float* to, std::size_t count) const;

  const AssetFile* file_;
  const void* value_;  // null for a missing member
  const void* parent_ = nullptr;
  std::string key_;  // the missing member's name, for messages
};

// Writes compact JSON.
class AssetWriter {
 public:
  void beginObject();
  void key(std::string_view name);
  void endObject();
  void beginList();
  void endList();
  void null();
  void boolean(bool value);
  void integer(std::int64_t value);
  void number(double value);
  void number(float value);
  void text(std::string_view value);
  void numbers(std::initializer_list<float> values);
  // Returns the record's id in this file, and whether this is its first occurrence.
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
