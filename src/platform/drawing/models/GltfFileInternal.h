// A binary glTF file's JSON and accessors. Every offset and count is checked against the file's size. Internal to this
// folder.
#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <span>
#include <string>
#include <vector>

namespace platform {

class GltfFile {
 public:
  using Json = nlohmann::json;

  GltfFile(std::span<const std::uint8_t> bytes, std::string name);

  // A top-level array, such as "nodes"; empty if it is missing.
  const Json& list(const char* name) const;
  // A member that is an index into such an array. Returns -1 if it is missing, and throws an Error if it is out of
  // range.
  int reference(const Json& from, const char* member, const char* list) const;

  // A string member; "" if it is missing.
  std::string text(const Json& from, const char* member) const;

  // An accessor's data, which must have `width` components per element.
  std::vector<float> floats(int accessor, std::size_t width) const;
  std::vector<std::uint32_t> integers(int accessor, std::size_t width) const;
  // Components per element: 1 to 4, or 16 for matrices.
  std::size_t widthOf(int accessor) const;

  [[noreturn]] void fail(const std::string& what) const;

 private:
  struct Accessor {
    const std::uint8_t* start;
    std::size_t count, stride;
    int type;
    bool normalized;
  };
  Accessor locate(int accessor, std::size_t width) const;
  std::size_t integer(const Json& from, const char* member, std::size_t byDefault) const;

  std::string name_;
  Json json_;
  std::span<const std::uint8_t> binary_;
  mutable std::size_t decoded_ = 0;  // components decoded so far
};

}  // namespace platform
