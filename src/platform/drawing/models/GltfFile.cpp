/*
 * Splits a binary glTF file into its JSON and its binary data, and copies accessors out of it as
 * plain vectors. The constructor checks the header and finds the chunks; list(), reference() and
 * integer() then read the JSON, and locate() turns an accessor into a checked position, stride and
 * type for floats() and integers(). What doesn't fit ends in fail(), which throws an Error with
 * the model's name. The binary data is a view of the caller's bytes, not a copy, so they must
 * outlive this object.
 */
#include "platform/drawing/models/GltfFileInternal.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>

#include "platform/basics/Error.h"

namespace platform {
namespace {

// glTF's own codes, so that a componentType from the JSON can be compared with them directly.
enum Number { int8 = 5120, uint8 = 5121, int16 = 5122, uint16 = 5123, uint32 = 5125, float32 = 5126 };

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
      // locate() takes a size of 0 for an unknown type and throws.
      return 0;
  }
}

template <class T>
T at(const std::uint8_t* offset) {
  T value;
  // The offset may not be aligned for T, so the bytes are copied instead of read through a cast
  // pointer. Their order is kept, which suits little-endian machines, as glTF is little-endian.
  std::memcpy(&value, offset, sizeof value);
  return value;
}

// Normalized signed values are cut off at -1, because the lowest one goes beyond it: -128 / 127 is
// -1.008. The default case is float32, since locate() has refused unknown types by then.
float floatAt(const std::uint8_t* offset, int type, bool normalized) {
  switch (type) {
    case int8:
      return normalized ? std::max(at<std::int8_t>(offset) / 127.0f, -1.0f) : at<std::int8_t>(offset);
    case uint8:
      return normalized ? *offset / 255.0f : *offset;
    case int16:
      return normalized ? std::max(at<std::int16_t>(offset) / 32767.0f, -1.0f) : at<std::int16_t>(offset);
    case uint16:
      return normalized ? at<std::uint16_t>(offset) / 65535.0f : at<std::uint16_t>(offset);
    case uint32:
      return float(at<std::uint32_t>(offset));
    default:
      return at<float>(offset);
  }
}

}  // namespace

GltfFile::GltfFile(std::span<const std::uint8_t> bytes, std::string name) : name_(std::move(name)) {
  constexpr std::uint32_t magic = 0x46546C67, jsonChunk = 0x4E4F534A, dataChunk = 0x004E4942;
  constexpr std::size_t headerSize = 12, chunkHeaderSize = 8;
  // The size is tested first, because at() checks nothing.
  if (bytes.size() < headerSize || at<std::uint32_t>(bytes.data()) != magic) fail("it is not a binary glTF file");
  if (at<std::uint32_t>(&bytes[4]) != 2) fail("it is not glTF version 2");

  for (std::size_t offset = headerSize; offset + chunkHeaderSize <= bytes.size();) {
    const std::size_t size = at<std::uint32_t>(&bytes[offset]);
    const std::uint32_t kind = at<std::uint32_t>(&bytes[offset + 4]);
    offset += chunkHeaderSize;
    // `offset` is at most the file's size here, so the subtraction can't wrap around, whereas
    // offset + size could where std::size_t has 32 bits.
    if (size > bytes.size() - offset) fail("it ends too early");
    const std::span<const std::uint8_t> chunk = bytes.subspan(offset, size);
    // Other kinds of chunk are skipped. With `false`, parse() doesn't throw on broken JSON but
    // returns a discarded value, which is no object and so fails the check after the loop.
    if (kind == jsonChunk && json_.is_null())
      json_ = Json::parse(chunk.begin(), chunk.end(), nullptr, false);
    else if (kind == dataChunk && binary_.empty())
      binary_ = chunk;
    offset += size;
  }
  if (!json_.is_object()) fail("its JSON is damaged");
}

void GltfFile::fail(const std::string& what) const { throw Error("Model " + name_ + " can't be read: " + what); }

// Each item is known to be an object afterwards, so callers can look up its members without a
// check of their own. The result refers into this object or to the static empty array.
const GltfFile::Json& GltfFile::list(const char* name) const {
  static const Json none = Json::array();
  const auto found = json_.find(name);
  if (found == json_.end()) return none;
  if (!found->is_array()) fail(std::string("its ") + name + " are not an array");
  for (const Json& item : *found)
    if (!item.is_object()) fail(std::string("one of its ") + name + " is damaged");
  return *found;
}

// A member of another type counts as missing, whereas integer() throws.
std::string GltfFile::text(const Json& from, const char* member) const {
  const auto found = from.find(member);
  return found != from.end() && found->is_string() ? found->get<std::string>() : "";
}

std::size_t GltfFile::integer(const Json& from, const char* member, std::size_t byDefault) const {
  const auto found = from.find(member);
  if (found == from.end()) return byDefault;
  // The parser stores whole numbers from 0 up as unsigned, so -1 and 1.0 are both refused.
  if (!found->is_number_unsigned()) fail(std::string(member) + " is not an unsigned integer");
  return found->get<std::size_t>();
}

// The index is checked against the list's size, so the result can be used with list() directly
// unless it is -1.
int GltfFile::reference(const Json& from, const char* member, const char* list) const {
  if (!from.contains(member)) return -1;
  const std::size_t index = integer(from, member, 0);
  const auto found = json_.find(list);
  if (found == json_.end() || !found->is_array() || index >= found->size())
    fail(std::string(member) + " is out of range");
  return int(index);
}

std::size_t GltfFile::widthOf(int accessor) const {
  static const std::map<std::string, std::size_t> widths{
      {"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}};
  const auto found = widths.find(text(list("accessors").at(std::size_t(accessor)), "type"));
  if (found == widths.end()) fail("an accessor has an unknown type");
  return found->second;
}

GltfFile::Accessor GltfFile::locate(int accessor, std::size_t width) const {
  // Callers can pass on a -1 from reference(): it becomes an Error here.
  if (accessor < 0) fail("an accessor is missing");
  const Json& description = list("accessors").at(std::size_t(accessor));
  if (widthOf(accessor) != width) fail("an accessor has the wrong type");
  if (description.contains("sparse")) fail("sparse accessors are not supported");
  const int view = reference(description, "bufferView", "bufferViews");
  if (view < 0) fail("an accessor is missing");
  const Json& viewDescription = list("bufferViews").at(std::size_t(view));
  if (integer(viewDescription, "buffer", 0) != 0) fail("external buffers are not supported");

  // Capped before it is narrowed to int, or a huge number could turn into a valid code: 4294972422
  // would become 5126.
  const int type = int(std::min<std::size_t>(integer(description, "componentType", 0), 1 << 16));
  const std::size_t size = width * sizeOf(type);
  if (size == 0) fail("an accessor has an unknown type");
  const std::size_t viewStart = integer(viewDescription, "byteOffset", 0);
  const std::size_t viewSize = integer(viewDescription, "byteLength", 0);
  if (viewStart > binary_.size() || viewSize > binary_.size() - viewStart) fail("an accessor reaches outside the file");

  const std::size_t start = integer(description, "byteOffset", 0), count = integer(description, "count", 0);
  const std::size_t stride = integer(viewDescription, "byteStride", size);
  if (stride < size || stride > 255 + size) fail("a buffer view has an invalid stride");
  // The last element needs only its own size, not a whole stride. In a view of 36 bytes with size
  // and stride 12, (36 - 0 - 12) / 12 = 2, so a count of 3 fits and 4 doesn't. The first two tests
  // keep the subtraction from wrapping around.
  if (count > 0 && (start > viewSize || size > viewSize - start || count - 1 > (viewSize - start - size) / stride))
    fail("an accessor reaches outside the file");
  // Many accessors can share one buffer view, so a small file could otherwise exhaust the memory.
  constexpr std::size_t limit = 50'000'000;
  // Adds up over all calls for this file. The count has been checked against the view by now, so
  // the product can't overflow.
  decoded_ += count * width;
  if (decoded_ > limit) fail("it is too large");
  const auto normalized = description.find("normalized");
  // The start of an empty accessor was not checked above, so it is ignored.
  return {binary_.data() + viewStart + (count > 0 ? start : 0), count, stride, type,
          normalized != description.end() && *normalized == true};
}

std::vector<float> GltfFile::floats(int accessor, std::size_t width) const {
  const Accessor from = locate(accessor, width);
  std::vector<float> result;
  result.reserve(from.count * width);
  for (std::size_t i = 0; i < from.count; ++i)
    for (std::size_t j = 0; j < width; ++j) {
      const float value = floatAt(from.start + i * from.stride + j * sizeOf(from.type), from.type, from.normalized);
      // Checked here so that no model gets positions or weights that spoil later sums, such as its
      // bounds.
      if (!std::isfinite(value)) fail("it contains infinity or NaN");
      result.push_back(value);
    }
  return result;
}

std::vector<std::uint32_t> GltfFile::integers(int accessor, std::size_t width) const {
  const Accessor from = locate(accessor, width);
  // Signed types are refused too, as a negative index would turn into a huge one.
  if (from.type != uint8 && from.type != uint16 && from.type != uint32)
    fail("an accessor has floats where integers are needed");
  std::vector<std::uint32_t> result;
  result.reserve(from.count * width);
  for (std::size_t i = 0; i < from.count; ++i)
    for (std::size_t j = 0; j < width; ++j) {
      const std::uint8_t* offset = from.start + i * from.stride + j * sizeOf(from.type);
      result.push_back(from.type == uint8    ? *offset
                       : from.type == uint16 ? at<std::uint16_t>(offset)
                                             : at<std::uint32_t>(offset));
    }
  return result;
}

}  // namespace platform
