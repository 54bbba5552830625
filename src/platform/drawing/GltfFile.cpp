/*
 * The constructor splits the bytes into a parsed JSON description and a view of the binary chunk.
 * Reading numbers then leads from an accessor over its buffer view to a stretch of that chunk:
 * numbers() checks the whole stretch once, and floats() and wholes() read from it without checking
 * places again. The chunk isn't copied, so the bytes given to the constructor must outlive the
 * object. Whatever doesn't fit ends in fail(), which throws. Reading adds to a running total even
 * though the methods are const, so two threads must not read from one object at once.
 */
#include "platform/drawing/GltfFileInternal.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>

#include "platform/basics/Error.h"

namespace platform {
namespace {

// These are the values that glTF itself uses for componentType, so a number from the file can be
// compared with them directly.
enum Number { int8 = 5120, uint8 = 5121, int16 = 5122, uint16 = 5123, uint32 = 5125, float32 = 5126 };

// Bytes of one component. The 0 for an unknown type makes numbers() fail, before floatAt() could
// take such a type for a float.
std::size_t sizeOf(int type) {
  switch (type) {
    case int8:
    case uint8:
      return 1;
    case int16:
    case uint16:
      return 2;
    case uint32:
    case float32:
      return 4;
    default:
      return 0;
  }
}

// Copies the bytes because a place in the file needn't be aligned for T, and reading through a
// cast pointer would be undefined then.
template <class T>
T at(const std::uint8_t* place) {
  T value;
  std::memcpy(&value, place, sizeof value);
  return value;
}

// Normalized whole numbers become fractions: a uint8 of 255 gives 1. Signed types have one step
// more below zero, so an int8 of -128 would give -1.008 and is raised to -1. For uint32 and float
// the flag has no effect.
float floatAt(const std::uint8_t* place, int type, bool normalized) {
  switch (type) {
    case int8:
      return normalized ? std::max(at<std::int8_t>(place) / 127.0f, -1.0f) : at<std::int8_t>(place);
    case uint8:
      return normalized ? *place / 255.0f : *place;
    case int16:
      return normalized ? std::max(at<std::int16_t>(place) / 32767.0f, -1.0f) : at<std::int16_t>(place);
    case uint16:
      return normalized ? at<std::uint16_t>(place) / 65535.0f : at<std::uint16_t>(place);
    case uint32:
      return float(at<std::uint32_t>(place));
    default:
      return at<float>(place);
  }
}

}  // namespace

GltfFile::GltfFile(std::span<const std::uint8_t> bytes, std::string name) : name_(std::move(name)) {
  constexpr std::uint32_t magic = 0x46546C67, jsonChunk = 0x4E4F534A, dataChunk = 0x004E4942;
  constexpr std::size_t headerSize = 12, chunkHeaderSize = 8;
  // The size is tested first, since reading the magic number, and the version below, needs those
  // bytes to exist.
  if (bytes.size() < headerSize || at<std::uint32_t>(bytes.data()) != magic) fail("it is no binary glTF file");
  if (at<std::uint32_t>(&bytes[4]) != 2) fail("it has another version than 2");

  for (std::size_t place = headerSize; place + chunkHeaderSize <= bytes.size();) {
    const std::size_t size = at<std::uint32_t>(&bytes[place]);
    const std::uint32_t kind = at<std::uint32_t>(&bytes[place + 4]);
    place += chunkHeaderSize;
    // Compares with what is left instead of adding to place, so a huge size can't overflow. The
    // loop's condition guarantees that place is still inside here.
    if (size > bytes.size() - place) fail("it ends too early");
    const std::span<const std::uint8_t> chunk = bytes.subspan(place, size);
    // The first description counts. Broken JSON doesn't throw here: it gives a discarded value,
    // which is no object and so fails after the loop.
    if (kind == jsonChunk && description_.is_null())
      description_ = Json::parse(chunk.begin(), chunk.end(), nullptr, false);
    else if (kind == dataChunk && data_.empty())
      data_ = chunk;
    place += size;
  }
  if (!description_.is_object()) fail("its description is damaged");
}

void GltfFile::fail(const std::string& what) const { throw Error("Model " + name_ + " can't be read: " + what); }

const GltfFile::Json& GltfFile::list(const char* name) const {
  // Static, because the method returns a reference and needs something lasting to refer to when
  // the list is missing.
  static const Json none = Json::array();
  const auto found = description_.find(name);
  if (found == description_.end()) return none;
  if (!found->is_array()) fail(std::string("its ") + name + " are no list");
  // Callers look for members in the items right away, which only works on objects.
  for (const Json& item : *found)
    if (!item.is_object()) fail(std::string("one of its ") + name + " is damaged");
  return *found;
}

// A member of another type counts as missing too.
std::string GltfFile::text(const Json& from, const char* member) const {
  const auto found = from.find(member);
  return found != from.end() && found->is_string() ? found->get<std::string>() : "";
}

std::size_t GltfFile::whole(const Json& from, const char* member, std::size_t otherwise) const {
  const auto found = from.find(member);
  if (found == from.end()) return otherwise;
  // The parser marks only whole numbers without a sign as unsigned, so -1 and 2.0 both fail here.
  if (!found->is_number_unsigned()) fail(std::string(member) + " is no whole number");
  return found->get<std::size_t>();
}

// The index must lie below the list's length: in a list of 3, 2 is the last that passes.
int GltfFile::reference(const Json& from, const char* member, const char* list) const {
  if (!from.contains(member)) return -1;
  const std::size_t index = whole(from, member, 0);
  const auto found = description_.find(list);
  if (found == description_.end() || !found->is_array() || index >= found->size())
    fail(std::string(member) + " points to nothing");
  return int(index);
}

// The index should come from reference(); for one outside the list, at() throws the JSON library's
// exception instead of an Error.
std::size_t GltfFile::widthOf(int accessor) const {
  static const std::map<std::string, std::size_t> widths{
      {"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}};
  const auto found = widths.find(text(list("accessors").at(std::size_t(accessor)), "type"));
  if (found == widths.end()) fail("it has numbers of an unknown kind");
  return found->second;
}

GltfFile::Numbers GltfFile::numbers(int accessor, std::size_t width) const {
  if (accessor < 0) fail("numbers are missing");
  const Json& description = list("accessors").at(std::size_t(accessor));
  if (widthOf(accessor) != width) fail("it has numbers of an unexpected kind");
  if (description.contains("sparse")) fail("it has sparse numbers");
  const int view = reference(description, "bufferView", "bufferViews");
  if (view < 0) fail("numbers are missing");
  const Json& viewDescription = list("bufferViews").at(std::size_t(view));
  // Buffer 0 is the binary chunk, and also what a view without this member gets.
  if (whole(viewDescription, "buffer", 0) != 0) fail("its numbers stand in another file");

  // Cuts huge values down to 65536, which sizeOf() doesn't know. Without that, 4294972422 would
  // shrink to 5126 in an int and pass as float32.
  const int type = int(std::min<std::size_t>(whole(description, "componentType", 0), 1 << 16));
  const std::size_t size = width * sizeOf(type);
  if (size == 0) fail("it has numbers of an unknown kind");
  const std::size_t viewStart = whole(viewDescription, "byteOffset", 0);
  const std::size_t viewSize = whole(viewDescription, "byteLength", 0);
  if (viewStart > data_.size() || viewSize > data_.size() - viewStart) fail("numbers lie outside the file");

  const std::size_t start = whole(description, "byteOffset", 0), count = whole(description, "count", 0);
  // A view without a stride has its elements packed one right after the other.
  const std::size_t stride = whole(viewDescription, "byteStride", size);
  if (stride < size || stride > 255 + size) fail("its numbers overlap");
  // Only the last element's end matters, and dividing avoids an overflow of count * stride. With a
  // view of 100 bytes, start 4, size 12 and stride 16, (100 - 4 - 12) / 16 is 5, so 6 elements
  // fit; the last one ends at 96.
  if (count > 0 && (start > viewSize || size > viewSize - start || count - 1 > (viewSize - start - size) / stride))
    fail("numbers lie outside the file");
  // Many meshes can point to the same numbers, and a small file would fill the memory.
  constexpr std::size_t most = 50'000'000;
  // The total runs over all calls for this file and is tested before the callers reserve memory.
  // The check above has bounded count, so the product can't overflow.
  unfolded_ += count * width;
  if (unfolded_ > most) fail("it is too large");
  const auto normalized = description.find("normalized");
  // With a count of 0 the start was never checked, so it is left out of the pointer.
  return {data_.data() + viewStart + (count > 0 ? start : 0), count, stride, type,
          normalized != description.end() && *normalized == true};
}

std::vector<float> GltfFile::floats(int accessor, std::size_t width) const {
  const Numbers from = numbers(accessor, width);
  std::vector<float> result;
  result.reserve(from.count * width);
  for (std::size_t i = 0; i < from.count; ++i)
    for (std::size_t j = 0; j < width; ++j) {
      const float value = floatAt(from.start + i * from.stride + j * sizeOf(from.type), from.type, from.normalized);
      // Catches NaN and infinity, which a file can hold as float32.
      if (!std::isfinite(value)) fail("it has a number that is none");
      result.push_back(value);
    }
  return result;
}

std::vector<std::uint32_t> GltfFile::wholes(int accessor, std::size_t width) const {
  const Numbers from = numbers(accessor, width);
  // Signed and float components are refused instead of converted. The normalized flag plays no
  // part in this method.
  if (from.type != uint8 && from.type != uint16 && from.type != uint32) fail("it has broken numbers for whole ones");
  std::vector<std::uint32_t> result;
  result.reserve(from.count * width);
  for (std::size_t i = 0; i < from.count; ++i)
    for (std::size_t j = 0; j < width; ++j) {
      const std::uint8_t* place = from.start + i * from.stride + j * sizeOf(from.type);
      result.push_back(from.type == uint8    ? *place
                       : from.type == uint16 ? at<std::uint16_t>(place)
                                             : at<std::uint32_t>(place));
    }
  return result;
}

}  // namespace platform
