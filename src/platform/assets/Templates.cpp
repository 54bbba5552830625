/*
 * Keeps the templates read so far in a map by path, and resolves references to objects and
 * components. findTemplate() answers from the map or reads the file: builderOf() gives a builder
 * for JSON text, and paths with a registered ending go to their reader. Building can call
 * findTemplate() again, for bases and for references without @, so it has to cope with nesting and
 * circles. spawn() copies what was found, and the forget functions remove entries so that the next
 * use reads again. The map has no lock, so it is for one thread at a time.
 */
#include "platform/assets/Templates.h"

#include <map>

#include "platform/assets/TemplateBuilder.h"
#include "platform/assets/TemplateCache.h"
#include "platform/basics/Log.h"

namespace platform {

// Finding -------------------------------------------------------------------------------------------------------------

namespace {

// A path that isn't in the map hasn't been read or was forgotten; an empty Ref marks a template
// that was destroyed since.
struct Templates {
  std::map<std::string, std::optional<Ref<SceneObject>>, std::less<>> byPath;  // nullopt: unreadable
  std::map<std::string, TemplateReader, std::less<>> readers;
};
// Built on the first call, so readers can register during the start-up of other source files, in
// whatever order that runs.
Templates& templates() {
  static Templates all;
  return all;
}

// For example, models/station/lamp.glb gives lamp. Without a slash or colon, npos + 1 wraps to 0
// and the whole path is used.
std::string baseName(std::string_view path) {
  std::string_view name = path.substr(path.find_last_of("/:") + 1);
  return std::string(name.substr(0, name.rfind('.')));
}

// Returns null for text assets.
TemplateReader readerOf(const std::string& path) {
  std::size_t dot = path.rfind('.');
  auto reader = templates().readers.find(dot == std::string::npos ? "" : path.substr(dot));
  return reader == templates().readers.end() ? nullptr : reader->second;
}

SceneObject* finished(TemplateBuilder& builder) {
  builder.finish();
  return builder.take()[0];
}

SceneObject* readTemplate(const std::string& path) {
  if (std::unique_ptr<TemplateBuilder> builder = builderOf(path)) return finished(*builder);
  TemplateReader reader = readerOf(path);
  auto bytes = reader ? readAssetBytes(path) : std::nullopt;
  return bytes ? reader(*bytes, path) : nullptr;
}

}  // namespace

std::unique_ptr<TemplateBuilder> builderOf(const std::string& path) {
  if (readerOf(path)) return nullptr;
  for (const std::string& file : {"templates/" + path + ".json", path + ".json"})
    if (auto bytes = readAssetBytes(file))
      return std::make_unique<TemplateBuilder>(AssetFile::parse(file, *bytes), baseName(path));
  return nullptr;
}

SceneObject* buildTemplate(std::shared_ptr<AssetFile> file, std::string name) {
  TemplateBuilder builder(std::move(file), std::move(name));
  return finished(builder);
}

bool knowsTemplate(std::string_view path) {
  auto known = templates().byPath.find(path);
  // Unreadable counts as known, so a bad file isn't read and logged on each use.
  return known != templates().byPath.end() && (!known->second || *known->second);  // re-read if it was destroyed
}

void keepTemplate(const std::string& path, SceneObject* object) { templates().byPath[path] = object; }

Ref<SceneObject> findTemplate(std::string_view path) {
  constexpr int longestChain = 100;
  static int chain = 0;  // nesting depth of templates being read
  auto& all = templates().byPath;
  if (knowsTemplate(path)) return all.find(path)->second.value_or(nullptr);
  std::string key(path);
  // Marked as missing while it is read, so that circular bases terminate.
  all[key] = std::nullopt;
  SceneObject* found = nullptr;
  ++chain;
  try {
    if (chain > longestChain) throw Error(key + ": more than " + text(longestChain) + " templates need one another");
    // If A needs B and B needs A, the inner lookup of A gets null, B is finished without it, and
    // then A.
    found = readTemplate(key);
    if (!found) logWarning("there is no template " + key);
  } catch (const std::exception& error) {
    logError(error.what());
  }
  --chain;
  // Otherwise the nullopt from above stays, and later calls return null without a new log entry.
  if (found) keepTemplate(key, found);
  return found;
}

Ref<SceneObject> spawn(std::string_view path, Ref<SceneObject> parent) {
  Ref<SceneObject> original = findTemplate(path);
  return original ? original->copy(parent) : nullptr;
}

bool readTemplatesWith(std::string ending, TemplateReader reader) {
  templates().readers[std::move(ending)] = reader;
  return true;
}

void forgetTemplates(std::string_view beginning, bool endThem) {
  for (auto entry = templates().byPath.begin(); entry != templates().byPath.end();) {
    if (!entry->first.starts_with(beginning)) {
      ++entry;
      continue;
    }
    // Unreadable entries have nothing to destroy but are dropped too, so a file added since is
    // found.
    if (endThem && entry->second && *entry->second) (*entry->second)->destroy();
    entry = templates().byPath.erase(entry);
  }
}

void forgetTemplatesIf(const std::function<bool(const std::string&, const SceneObject&)>& condition) {
  std::erase_if(templates().byPath, [&](const auto& entry) {
    const Ref<SceneObject> object = entry.second.value_or(nullptr);
    // Unlike in forgetTemplates(), unreadable entries stay.
    if (!object || !condition(entry.first, *object)) return false;
    object->destroyNow();
    return true;
  });
}

// References ----------------------------------------------------------------------------------------------------------

namespace {

SceneObject* objectAt(const AssetNode& node, std::string_view way) {
  const List<SceneObject*>& roots = node.file().roots;
  // With a single root the way starts below it. If that finds nothing, the first part is tried as
  // a root's name: lamp/bulb is bulb under the root lamp.
  if (roots.count() == 1) {
    if (way.empty()) return roots[0];
    if (Ref<SceneObject> child = roots[0]->child(way)) return child.get();
  }
  std::string_view first = way.substr(0, way.find('/'));
  for (SceneObject* root : roots) {
    if (root->name() != first) continue;
    return first.size() == way.size() ? root : root->child(way.substr(first.size() + 1)).get();
  }
  return nullptr;
}

}  // namespace

RefTarget* detail::resolve(const AssetNode& node, const Type* type, bool (*fits)(RefTarget&),
                           const std::string& wanted) {
  std::string_view way = node.text();
  SceneObject* object = nullptr;
  int number = 1;
  if (way.starts_with('@')) {
    way.remove_prefix(1);
    // Here door#2 becomes door with number 2. If no number follows the #, it stays part of the
    // name.
    if (std::size_t hash = way.rfind('#'); hash != std::string_view::npos && readNumber(way.substr(hash + 1), number))
      way = way.substr(0, hash);
    object = objectAt(node, way);
    if (!object) node.failWith("there is no object " + std::string(way) + " in this file");
  } else {
    object = findTemplate(node.file().pathFrom(way)).get();
    if (!object) node.failWith("there is no template " + std::string(way));
  }
  // An object that itself fits wins, and the number is then ignored; otherwise it counts down over
  // the fitting components.
  if (fits(*object)) return object;
  for (Component* component : object->components())
    if ((type ? component->type().isA(*type) : fits(*component)) && --number == 0) return component;
  node.failWith("there is no " + wanted + " on " + object->path());
}

void detail::writeReference(const RefTarget* target, AssetWriter& writer) {
  // Casting a null target gives null both times, so an empty reference is written as null.
  if (auto* object = dynamic_cast<const SceneObject*>(target))
    writer.text("@" + object->path());
  else if (auto* component = dynamic_cast<const Component*>(target))
    writer.text("@" + component->object().path());
  else
    writer.null();
}

}  // namespace platform
