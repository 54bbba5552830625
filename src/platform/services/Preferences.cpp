/*
 * Keeps the preferences as one JSON object in memory and queues the whole file for writing after
 * each real change. All access goes through store(), which loads the file on first use and again
 * when the data folder changes. While the file can't be read, new values collect in memory, and a
 * later successful load merges them over the stored ones.
 */
#include "platform/services/Preferences.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/basics/Log.h"
#include "platform/basics/Maths.h"
#include "platform/basics/Text.h"
#include "platform/services/Files.h"
#include "platform/services/PreferencesFile.h"
#include "platform/services/SafeFiles.h"

namespace platform::preferences {

namespace {

using Json = nlohmann::json;

struct Store {
  std::string file;
  Json values = Json::object();
  bool loaded = false, isNew = false;

  // Invalid UTF-8 is replaced, so that one odd name doesn't cost all values.
  void save() const { writeFileSoon(file, values.dump(1, ' ', false, Json::error_handler_t::replace)); }
  void load();
};

// Values that were set while the file was unreadable replace the stored ones.
void Store::load() {
  std::optional<std::string> bytes;
  try {
    bytes = readFileIfPresent(file);
  } catch (const UnreadableFile& error) {
    return warnOnce(error.what());
  }
  loaded = true;
  // Parsing runs without exceptions: malformed text yields a discarded value, which is not an
  // object and so counts as damaged. A missing file gives an empty object, so `damaged` implies
  // that `bytes` has content.
  Json stored = bytes ? Json::parse(*bytes, nullptr, false) : Json::object();
  const bool damaged = !stored.is_object(), changed = !values.empty();
  isNew = !bytes || damaged;
  if (damaged) {
    keepDamagedCopy(file, *bytes);
    logWarning(file + " is damaged: the preferences start anew, and a copy of the file is kept");
  } else {
    stored.update(values);
    values = std::move(stored);
  }
  if (damaged || changed) save();
}

Store& store() {
  static Store store;
  std::string file = dataFolder() + "/preferences.json";
  if (store.file != file) {
    // Replaces the whole store, including values that belonged to the previous folder.
    store = {file};
    store.load();
  }
  return store;
}

// The pointer leads into the store and is valid until the values change.
const Json* find(const std::string& key) {
  const Json& values = store().values;
  auto at = values.find(key);
  return at == values.end() ? nullptr : &*at;
}

double getNumber(const std::string& key, double fallback) {
  const Json* value = find(key);
  return value && value->is_number() ? value->get<double>() : fallback;
}

void write(const std::string& key, Json value) {
  Store& all = store();
  const Json* old = find(key);
  // The type is compared too, because JSON treats 1 and 1.0 as equal.
  if (old && *old == value && old->type() == value.type()) return;
  all.values[key] = std::move(value);
  // Without a loaded file, saving could overwrite stored values. load() tries again and saves the
  // merged result itself.
  all.loaded ? all.save() : all.load();
}

}  // namespace

bool isFileReadable() {
  Store& all = store();
  if (!all.loaded) all.load();
  return all.loaded;
}

bool startedAnew() { return store().isNew; }

bool has(const std::string& key) { return find(key); }
int getInt(const std::string& key, int fallback) { return truncated(getNumber(key, fallback)); }
float getFloat(const std::string& key, float fallback) { return static_cast<float>(getNumber(key, fallback)); }
std::string getText(const std::string& key, const std::string& fallback) {
  const Json* value = find(key);
  return value && value->is_string() ? value->get<std::string>() : fallback;
}

void set(const std::string& key, int value) { write(key, value); }
// NaN and infinity have no JSON form and are stored as null: has() then returns true, but getFloat
// gives its fallback.
void set(const std::string& key, double value) {
  // Converted through text, so that the file says 0.7 and not 0.699999988.
  write(key, std::isfinite(value) ? Json::parse(text(static_cast<float>(value))) : Json());
}
void set(const std::string& key, const std::string& value) { write(key, value); }

}  // namespace platform::preferences
