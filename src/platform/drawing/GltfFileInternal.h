// The container of a binary glTF file: its description, and the numbers that it points to. Every offset and count is
// checked against the file's real size. Internal to this folder.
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

  // A list of the description, empty when it has none: nodes, meshes ...
  const Json& list(const char* name) const;
  // A member that counts in such a list: -1 when it isn't there, an Error when it points outside.
  int reference(const Json& from, const char* member, const char* list) const;

  // A member that is a text; an empty one when it isn't there.
  std::string text(const Json& from, const char* member) const;

  // Numbers of an accessor, `width` for each element.
  std::vector<float> floats(int accessor, std::size_t width) const;
  std::vector<std::uint32_t> wholes(int accessor, std::size_t width) const;
  // How many numbers an element has: 1 to 4, 16 for matrices.
  std::size_t widthOf(int accessor) const;

  [[noreturn]] void fail(const std::string& what) const;

 private:
  struct Numbers {
    const std::uint8_t* start;
    std::size_t count, stride;
    int type;
    bool normalized;
  };
  Numbers numbers(int accessor, std::size_t width) const;
  std::size_t whole(const Json& from, const char* member, std::size_t otherwise) const;

  std::string name_;
  Json description_;
  std::span<const std::uint8_t> data_;
  mutable std::size_t unfolded_ = 0;  // numbers handed out so far
};

}  // namespace platform
