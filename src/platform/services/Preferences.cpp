#include "platform/services/Preferences.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/basics/Log.h"
#include "platform/basics/Maths.h"
#include "platform/basics/Text.h"
#include "platform/services/Files.h"

namespace platform::preferences {

namespace {

using Json = nlohmann::json;

struct Store {
  std::string file;
  Json values;
};

// A file that can't be read costs its values, but stays beside for whoever wants to mend it.
Json readStore(const std::string& file) {
  if (!fileExists(file)) return Json::object();
  Json values = Json::parse(readFile(file), nullptr, false);
  if (values.is_object()) return values;
  std::error_code readOnly;
  std::filesystem::rename(file, file + ".damaged", readOnly);
  logWarning("the preferences were damaged and start anew; the old ones are in " + file + ".damaged");
  return Json::object();
}

Store& store() {
  static Store store;
  std::string file = dataFolder() + "/preferences.json";
  if (store.file != file) store = {file, readStore(file)};
  return store;
}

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
  if (old && *old == value && old->type() == value.type()) return;
  all.values[key] = std::move(value);
  // Letters that are no UTF-8 are replaced: a strange name must not cost the other values.
  writeFileSoon(all.file, all.values.dump(1, ' ', false, Json::error_handler_t::replace));
}

}  // namespace

bool has(const std::string& key) { return find(key); }
int getInt(const std::string& key, int fallback) { return truncated(getNumber(key, fallback)); }
float getFloat(const std::string& key, float fallback) { return static_cast<float>(getNumber(key, fallback)); }
std::string getText(const std::string& key, const std::string& fallback) {
  const Json* value = find(key);
  return value && value->is_string() ? value->get<std::string>() : fallback;
}

void set(const std::string& key, int value) { write(key, value); }
void set(const std::string& key, double value) {
  // By way of its text, so that the file says 0.7 and not 0.699999988.
  write(key, std::isfinite(value) ? Json::parse(text(static_cast<float>(value))) : Json());
}
void set(const std::string& key, const std::string& value) { write(key, value); }

}  // namespace platform::preferences
