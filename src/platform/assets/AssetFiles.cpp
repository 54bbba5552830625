/*
 * Finds and reads asset files, parses text assets into a JSON tree, and gives checked access to
 * its values. A plain path is tried in the asset folder and then in the added sources; a path with
 * a colon goes only to the source named before it. An AssetFile owns the tree, and its nodes are
 * pointers into it, so a file must outlive its nodes. A getter that meets the wrong type throws an
 * error whose place is searched at that moment, by walking the tree from its top. The writer
 * builds compact JSON in one string.
 */
#include "platform/assets/AssetFiles.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <nlohmann/json.hpp>

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"

namespace platform {

using Json = nlohmann::ordered_json;

// Nodes keep the addresses of values inside this tree, so it must not change after parsing.
struct AssetText {
  Json content;
};

// Files ---------------------------------------------------------------------------------------------------------------

namespace {

namespace fs = std::filesystem;

// Climbs from the program's folder to the root, then does the same from the current folder; the
// first "assets" folder wins. For a program in /opt/game/bin it tries /opt/game/bin/assets, then
// /opt/game/assets.
std::string findFolder() {
  std::error_code error;
  for (fs::path start : {fs::read_symlink("/proc/self/exe", error).parent_path(), fs::current_path(error)})
    for (fs::path folder = start; !folder.empty(); folder = folder.parent_path()) {
      if (fs::is_directory(folder / "assets", error)) return (folder / "assets").string();
      // The root is its own parent, so without this the loop would not end.
      if (folder == folder.root_path()) break;
    }
  return "assets";
}

// This and the sources are never destroyed: worker threads may still read assets while the program ends.
std::string& folder() {
  static auto& path = *new std::string(findFolder());
  return path;
}

struct Sources {
  std::mutex mutex;
  // The transparent std::less<> lets find() take a string_view without building a string.
  std::map<std::string, std::function<std::optional<std::string>(std::string_view)>, std::less<>> byName;
};
Sources& sources() {
  static auto& all = *new Sources;
  return all;
}

// Rejects paths that would escape the asset folder.
bool staysInside(std::string_view path) {
  // A zero byte would end the path early once it reaches the system as a C string.
  if (path.empty() || path[0] == '/' || path.find('\0') != std::string_view::npos) return false;
  // Compares whole parts, so "a..b/c" passes and "a/../c" does not.
  for (const std::string& part : split(path, '/'))
    if (part == "..") return false;
  return true;
}

std::optional<std::string> readFile(const fs::path& path) {
  std::error_code error;
  const std::uintmax_t size = fs::file_size(path, error);  // an error for all but regular files
  if (error) return {};
  std::ifstream file(path, std::ios::binary);
  std::string bytes(size, '\0');
  if (!file.read(bytes.data(), static_cast<std::streamsize>(size))) return {};
  return bytes;
}

// Asks the sources in the order of their names until one has the file. The mutex stays locked
// during the reads, so a source must not add, remove or look up sources itself.
std::optional<std::string> readFromAnySource(std::string_view path) {
  std::lock_guard lock(sources().mutex);
  for (const auto& [name, read] : sources().byName)
    if (std::optional<std::string> bytes = read(path)) return bytes;
  return {};
}

}  // namespace

const std::string& assetFolder() { return folder(); }
void setAssetFolder(std::string path) { folder() = std::move(path); }

// Splits at the first colon: "wap7:models/a.glb" asks the source "wap7" for "models/a.glb". An
// unknown source gives nothing, with no fallback to the folder.
std::optional<std::string> readAssetBytes(std::string_view path) {
  std::size_t colon = path.find(':');
  if (colon == std::string_view::npos) {
    if (!staysInside(path)) return {};
    std::optional<std::string> bytes = readFile(fs::path(folder()) / path);
    if (!bytes) bytes = readFromAnySource(path);
    return bytes;
  }
  std::function<std::optional<std::string>(std::string_view)> read;
  {
    std::lock_guard lock(sources().mutex);
    auto source = sources().byName.find(path.substr(0, colon));
    if (source == sources().byName.end()) return {};
    // Copied so that the read runs without the lock: a slow source doesn't hold up the others, and
    // the function survives if its source is removed meanwhile.
    read = source->second;
  }
  return read(path.substr(colon + 1));
}

void addAssetSource(std::string name, std::function<std::optional<std::string>(std::string_view)> read) {
  std::lock_guard lock(sources().mutex);
  // A source added under a name that is in use replaces the earlier one.
  sources().byName[std::move(name)] = std::move(read);
}

void removeAssetSource(std::string_view name) {
  std::lock_guard lock(sources().mutex);
  if (auto source = sources().byName.find(name); source != sources().byName.end()) sources().byName.erase(source);
}

// Defined here because the unique_ptr can delete AssetText only where that type is complete.
AssetFile::~AssetFile() = default;

std::shared_ptr<AssetFile> AssetFile::parse(std::string name, std::string_view text) {
  // The constructor is private, so make_shared can't call it.
  std::shared_ptr<AssetFile> file(new AssetFile);
  file->name_ = std::move(name);
  file->text_ = std::make_unique<AssetText>();
  try {
    file->text_->content = Json::parse(text, nullptr, true, true);
  } catch (const Json::parse_error& error) {
    std::size_t at = std::min(error.byte ? error.byte - 1 : 0, text.size());
    auto line = 1 + std::count(text.begin(), text.begin() + static_cast<long>(at), '\n');
    // Searches before the error, so that a line break which is itself the error belongs to the
    // line it ends.
    std::size_t lineStart = at ? text.rfind('\n', at - 1) : std::string_view::npos;
    std::size_t column = at - (lineStart == std::string_view::npos ? 0 : lineStart + 1) + 1;
    throw Error(file->name_ + ", line " + std::to_string(line) + ", column " + std::to_string(column) +
                ": this is no readable text asset");
  } catch (const Json::exception& error) {
    throw Error(file->name_ + ": this is no readable text asset: " + error.what());
  }
  return file;
}

AssetNode AssetFile::content() const { return {*this, &text_->content}; }

// Tries the package first only if this file came from one and the path names none. In
// "wap7:engine.json", "coach" is tried as "wap7:coach" and "wap7:templates/coach", each also with
// ".json". The ending only serves the test and is left off the result.
std::string AssetFile::pathFrom(std::string_view path) const {
  std::size_t colon = name_.find(':');
  if (colon != std::string::npos && path.find(':') == std::string_view::npos) {
    for (const char* folder : {"", "templates/"}) {
      std::string own = name_.substr(0, colon + 1) + folder + std::string(path);
      for (const char* ending : {"", ".json"})
        if (readAssetBytes(own + ending)) return own;
    }
  }
  return std::string(path);
}

// The type is kept beside the pointer because shared_ptr<void> no longer tells it. A second record
// with the same id replaces the first.
void AssetFile::keepSharedRecord(const AssetNode& number, std::shared_ptr<void> record, std::type_index type) const {
  shared_.insert_or_assign(number.integer(0, INT32_MAX), std::pair(std::move(record), type));
}

std::shared_ptr<void> AssetFile::sharedRecord(const AssetNode& number, std::type_index type) const {
  auto record = shared_.find(number.integer(0, INT32_MAX));
  // A record must be kept before it is referenced, and under the same type, since the caller gets
  // an untyped pointer.
  if (record == shared_.end() || record->second.second != type) number.failWith("there is no such record before this");
  return record->second.first;
}

// Nodes ---------------------------------------------------------------------------------------------------------------

namespace {

// Makes a missing member read as JSON null, so the type checks need no test for a null pointer.
const Json& json(const void* value) {
  static const Json nothing;
  return value ? *static_cast<const Json*>(value) : nothing;
}

// Builds the readable path from `from` to `target` for messages: object names, then the component and its field.
bool findPath(const Json& from, const void* target, std::string& objects, std::string& fields, int depth = 0) {
  // Compares addresses, not values, so that an equal value elsewhere in the file isn't mistaken
  // for the target.
  if (&from == target) return true;
  // The depth limit keeps a deeply nested file from exhausting the stack; a deeper target is just
  // not found.
  if (depth > 200 || !from.is_structured()) return false;
  std::size_t objectsSize = objects.size(), fieldsSize = fields.size();
  std::size_t index = 0;
  for (auto item = from.begin(); item != from.end(); ++item, ++index) {
    if (from.is_array()) {
      if (item->is_object() && item->contains("name") && (*item)["name"].is_string())
        objects += (objects.empty() ? "" : "/") + (*item)["name"].get<std::string>();
      else
        fields += "[" + std::to_string(index) + "]";
    } else if (item.key() != "children" && item.key() != "components" && item.key() != "objects") {
      // The three keys excluded above add nothing, because the names or indices of their items
      // follow in the path.
      fields += (fields.empty() ? "" : ".") + item.key();
    }
    if (findPath(*item, target, objects, fields, depth + 1)) return true;
    // Takes back what this item added before the next one is tried.
    objects.resize(objectsSize);
    fields.resize(fieldsSize);
  }
  return false;
}

// An ordered_json object stores its entries in a vector, in file order, so an index leads straight
// to one.
const Json::object_t::value_type& entry(const Json& object, std::size_t i) {
  const auto& entries = object.get_ref<const Json::object_t&>();
  if (i >= entries.size()) failIndex(static_cast<long long>(i), entries.size());
  return *(entries.begin() + static_cast<long>(i));
}

std::string shortText(const Json& value) {
  if (value.is_null()) return "nothing";
  // Replaces invalid UTF-8, since dump() would otherwise throw here and hide the message being
  // built.
  std::string text = value.dump(-1, ' ', false, Json::error_handler_t::replace);
  if (text.size() > 60) text = text.substr(0, 57) + "...";
  return text;
}

}  // namespace

bool AssetNode::isNull() const { return json(value_).is_null(); }
bool AssetNode::isText() const { return json(value_).is_string(); }
bool AssetNode::isNumber() const { return json(value_).is_number(); }
bool AssetNode::isBoolean() const { return json(value_).is_boolean(); }
bool AssetNode::isList() const { return json(value_).is_array(); }
bool AssetNode::isObject() const { return json(value_).is_object(); }

// For a speed in the first, unnamed component of Coach, a child of Train, this gives the file's
// name, then "Train/Coach", then "[0].speed".
std::string AssetNode::place() const {
  const Json& top = json(&file_->text_->content);
  std::string objects, fields;
  if (top.is_object() && top.contains("name") && top["name"].is_string()) objects = top["name"].get<std::string>();
  // A missing member has no address to find, so the search goes to its parent and the key is added
  // afterwards.
  findPath(top, value_ ? value_ : parent_, objects, fields);
  if (!value_) fields += (fields.empty() ? "" : ".") + key_;
  std::string place = file_->name_;
  if (!objects.empty()) place += ", " + objects;
  if (!fields.empty()) place += ", " + fields;
  return place;
}

void AssetNode::fail(std::string_view expected) const {
  failWith("expected " + std::string(expected) + ", found " + shortText(json(value_)));
}

void AssetNode::failWith(std::string_view message) const { throw Error(place() + ": " + std::string(message)); }

bool AssetNode::boolean() const {
  if (!isBoolean()) fail("true or false");
  return json(value_).get<bool>();
}

// Only a null that is present can count as 0; a missing member has no value_ and fails below.
double AssetNode::number() const {
  // A save stores infinity and NaN as null. One such number must not cost the whole record.
  if (value_ && isNull() && file_->ignoresUnknownFields()) return 0;
  if (!isNumber()) fail("a number");
  return json(value_).get<double>();
}

float AssetNode::measure() const {
  constexpr double max = 1e15;
  double value = number();
  // A save's number is clamped instead of rejected: 1e20 becomes 1e15.
  if (std::abs(value) > max && !file_->ignoresUnknownFields()) fail("a number up to 1e15");
  return static_cast<float>(std::clamp(value, -max, max));
}

std::int64_t AssetNode::integer(std::int64_t min, std::uint64_t max) const {
  const Json& value = json(value_);
  if (!value.is_number_integer()) fail("a whole number");
  // The parser stores numbers from 0 up as unsigned and negative ones as signed, so one bound is
  // enough for each. This relies on min being at most 0.
  bool fits = value.is_number_unsigned() ? value.get<std::uint64_t>() <= max : value.get<std::int64_t>() >= min;
  if (!fits) fail("a number from " + std::to_string(min) + " to " + std::to_string(max));
  return value.get<std::int64_t>();
}

const std::string& AssetNode::text() const {
  if (!isText()) fail("a text");
  return json(value_).get_ref<const std::string&>();
}

void AssetNode::readNumbers(float* to, std::size_t count) const {
  const Json& value = json(value_);
  std::string wanted = "a list of " + std::to_string(count) + " numbers";
  if (!value.is_array() || value.size() != count) fail(wanted);
  for (std::size_t i = 0; i < count; ++i) *to++ = item(i).measure();
}

// Three numbers get an alpha of 1. A list of any other length is read as four numbers and fails
// there unless it has four.
Color AssetNode::color() const {
  const Json& value = json(value_);
  if (value.is_array() && value.size() == 3) {
    auto n = numbers<3>();
    return {n[0], n[1], n[2], 1};
  }
  if (value.is_array()) {
    auto n = numbers<4>();
    return {n[0], n[1], n[2], n[3]};
  }
  const char* wanted = "a colour: \"#RRGGBB\", \"#RRGGBBAA\" or a list of numbers from 0 to 1";
  if (!isText()) fail(wanted);
  const std::string& code = text();
  if ((code.size() != 7 && code.size() != 9) || code[0] != '#' ||
      code.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos)
    fail(wanted);
  // Reads the two digits of channel i: in "#FF8000", part(1) reads "80", which is 128 / 255, about
  // 0.5. The digits were checked above, so stoi can't throw.
  auto part = [&](int i) { return static_cast<float>(std::stoi(code.substr(1 + 2 * i, 2), nullptr, 16)) / 255; };
  return {part(0), part(1), part(2), code.size() == 9 ? part(3) : 1};
}

// A number is taken as it is, without a check that one of the names has it.
int AssetNode::member(const std::vector<std::pair<std::string, int>>& names) const {
  if (isNumber()) return static_cast<int>(integer(INT32_MIN, INT32_MAX));
  std::string all;
  for (const auto& [name, number] : names) {
    if (isText() && text() == name) return number;
    all += (all.empty() ? "" : ", ") + name;
  }
  // A save may name a member that only another version of the game has. That must not cost the whole record.
  if (isText() && file_->ignoresUnknownFields()) return names.front().second;
  fail("one of " + all);
}

std::size_t AssetNode::size() const {
  if (!isList() && !isObject()) fail("a list");
  return json(value_).size();
}

AssetNode AssetNode::item(std::size_t i) const {
  const Json& value = json(value_);
  // An object's values can be read by index too, matching keyAt().
  if (value.is_object()) return {*file_, &entry(value, i).second};
  if (!value.is_array()) fail("a list");
  return {*file_, &value.at(i)};
}

std::string_view AssetNode::keyAt(std::size_t i) const { return entry(json(value_), i).first; }

AssetNode AssetNode::operator[](std::string_view key) const {
  const Json& value = json(value_);
  AssetNode found(*file_, nullptr);
  // The parent and key are kept so that an error about a missing member can still say where it
  // belongs.
  found.parent_ = value_;
  found.key_ = key;
  if (!value.is_object()) return found;
  for (const auto& [name, item] : value.get_ref<const Json::object_t&>())
    if (name == key) found.value_ = &item;
  return found;
}

// Writing -------------------------------------------------------------------------------------------------------------

void AssetWriter::separate() {
  // The last character tells whether a value or a closing bracket came before, and only then is a
  // comma due. Texts end with a quote, so their content can't be mistaken for a bracket or colon.
  if (!text_.empty() && text_.back() != '{' && text_.back() != '[' && text_.back() != ':') text_ += ',';
}

void AssetWriter::beginObject() {
  separate();
  text_ += '{';
}
// Writing the name as a text puts the comma between members, and the colon then keeps the value
// from getting one: {"a":1,"b":2}.
void AssetWriter::key(std::string_view name) {
  text(name);
  text_ += ':';
}
void AssetWriter::endObject() { text_ += '}'; }
void AssetWriter::beginList() {
  separate();
  text_ += '[';
}
void AssetWriter::endList() { text_ += ']'; }
void AssetWriter::null() {
  separate();
  text_ += "null";
}
void AssetWriter::boolean(bool value) {
  separate();
  text_ += value ? "true" : "false";
}
void AssetWriter::integer(std::int64_t value) {
  separate();
  text_ += std::to_string(value);
}
// JSON can't represent infinity and NaN.
void AssetWriter::number(double value) {
  separate();
  // The qualifier is needed because the member text() hides the free function.
  text_ += std::isfinite(value) ? platform::text(value) : "null";
}
void AssetWriter::number(float value) {
  separate();
  text_ += std::isfinite(value) ? platform::text(value) : "null";
}
void AssetWriter::text(std::string_view value) {
  separate();
  // Dumping through Json adds the quotes and escapes, and replaces invalid UTF-8 instead of
  // throwing.
  text_ += Json(value).dump(-1, ' ', false, Json::error_handler_t::replace);
}
void AssetWriter::numbers(std::initializer_list<float> values) {
  beginList();
  for (float value : values) number(value);
  endList();
}

}  // namespace platform
