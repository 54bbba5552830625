#include "platform/assets/Templates.h"

#include <map>

#include "platform/basics/Log.h"

namespace platform {

namespace {

constexpr int deepest = 100;

// Whatever is wrong inside is logged and costs only itself.
template <class Step>
void forgiving(Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    logError(error.what());
  }
}

std::string baseName(std::string_view path) {
  std::string_view name = path.substr(path.find_last_of("/:") + 1);
  return std::string(name.substr(0, name.rfind('.')));
}

}  // namespace

// Building ------------------------------------------------------------------------------------------------------------

SceneObject* TemplateBuilder::build(const AssetNode& node, std::string name) {
  if (!node.isObject()) node.fail("an object");
  forgiving([&] {
    if (AssetNode own = node["name"]; !own.isNull()) name = own.text();
  });
  SceneObject* object = nullptr;
  forgiving([&] {
    AssetNode base = node["base"];
    if (base.isNull()) return;
    Ref<SceneObject> original = findTemplate(file_->pathFrom(base.text()));
    if (!original) base.failWith("there is no template " + base.text());
    object = original->copyAsTemplate(name);
  });
  if (!object) object = SceneObject::makeTemplate(name, nullptr);
  file_->roots.add(object);
  buildInto(*object, node, 0);
  return object;
}

void TemplateBuilder::buildInto(SceneObject& object, const AssetNode& node, int depth) {
  if (depth > deepest) node.failWith("objects hang more than " + text(deepest) + " deep");
  std::vector<SceneObject*> taken;
  for (std::size_t i = 0; i < node.size(); ++i) {
    std::string_view key = node.keyAt(i);
    AssetNode value = node.item(i);
    forgiving([&] {
      if (key == "name" || key == "base") {
      } else if (key == "active") {
        object.setActive(value.boolean());
      } else if (key == "layer") {
        object.setLayer(static_cast<int>(value.whole(0, 31)));
      } else if (key == "tag") {
        object.setTag(value.text());
      } else if (key == "position") {
        auto [x, y, z] = value.numbers<3>();
        object.setLocalPosition({x, y, z});
      } else if (key == "angles") {
        auto [x, y, z] = value.numbers<3>();
        object.setAngles({x, y, z});
      } else if (key == "scale") {
        if (value.isNumber()) return object.setScale(value.measure());
        auto [x, y, z] = value.numbers<3>();
        object.setScale({x, y, z});
      } else if (key == "components") {
        if (!value.isObject()) value.fail("components by type");
        for (std::size_t c = 0; c < value.size(); ++c)
          forgiving([&] { addComponent(object, value.keyAt(c), value.item(c)); });
      } else if (key == "children") {
        if (!value.isList()) value.fail("a list of objects");
        for (std::size_t c = 0; c < value.size(); ++c)
          forgiving([&] { addChild(object, value.item(c), depth, taken); });
      } else {
        value.failWith("an object has no such field");
      }
    });
  }
}

void TemplateBuilder::addComponent(SceneObject& object, std::string_view key, const AssetNode& node) {
  std::size_t hash = key.find('#');
  int number = 1;
  if (hash != std::string_view::npos && !readNumber(key.substr(hash + 1), number))
    node.failWith("expected a number after #");
  const Type* type = Type::named(key.substr(0, hash));
  if (!type || !type->create) node.failWith("there is no component type " + std::string(key.substr(0, hash)));
  if (!node.isObject()) node.fail("the component's fields");
  // A base may have brought it already.
  Component* component = nullptr;
  for (Component* present : object.components())
    if (&present->type() == type && --number == 0) component = present;
  if (!component) component = &object.attachComponent(*type);
  fields_.push_back({component, node});
}

void TemplateBuilder::addChild(SceneObject& object, const AssetNode& node, int depth,
                               std::vector<SceneObject*>& taken) {
  if (!node.isObject()) node.fail("an object");
  std::string name = node["name"].isNull() ? "" : node["name"].text();
  AssetNode base = node["base"];
  SceneObject* child = nullptr;
  if (base.isNull() && name.find('/') != std::string::npos) {
    child = object.child(name).get();
    if (!child) node["name"].failWith("there is no part " + name);
  } else if (base.isNull()) {
    for (const Ref<SceneObject>& present : object.children())
      if (!child && present->name() == name && std::find(taken.begin(), taken.end(), present.get()) == taken.end())
        child = present.get();
  } else {
    Ref<SceneObject> original = findTemplate(file_->pathFrom(base.text()));
    if (original) {
      child = original->copyAsTemplate(name.empty() ? original->name() : name);
      child->setParent(object, Keep::local);
    } else {
      forgiving([&] { base.failWith("there is no template " + base.text()); });
    }
  }
  if (!child) child = SceneObject::makeTemplate(name, &object);
  taken.push_back(child);
  buildInto(*child, node, depth + 1);
}

bool TemplateBuilder::fillFields(int most) {
  for (; filled_ < fields_.size() && most > 0; ++filled_, --most) {
    const Waiting& next = fields_[filled_];
    forgiving([&] {
      next.component->type().readFields(next.component, next.node);
      if (AssetNode on = next.node["enabled"]; !on.isNull()) next.component->setEnabled(on.boolean());
    });
  }
  return filled_ == fields_.size();
}

// Finding -------------------------------------------------------------------------------------------------------------

namespace {

struct Templates {
  std::map<std::string, std::optional<Ref<SceneObject>>, std::less<>> byPath;  // nothing for those that can't be read
  std::map<std::string, TemplateReader, std::less<>> readers;
};
Templates& templates() {
  static Templates all;
  return all;
}

SceneObject* readTemplate(const std::string& path) {
  if (std::size_t dot = path.rfind('.'); dot != std::string::npos) {
    auto reader = templates().readers.find(path.substr(dot));
    if (reader != templates().readers.end()) {
      auto bytes = readAssetBytes(path);
      return bytes ? reader->second(*bytes, path) : nullptr;
    }
  }
  auto bytes = readAssetBytes(path + ".json");
  if (!bytes) return nullptr;
  auto file = AssetFile::parse(path + ".json", *bytes);
  TemplateBuilder builder(file);
  SceneObject* object = builder.build(file->content(), baseName(path));
  builder.fillFields();
  return object;
}

}  // namespace

Ref<SceneObject> findTemplate(std::string_view path) {
  auto& all = templates();
  if (auto known = all.byPath.find(path); known != all.byPath.end()) {
    if (!known->second) return nullptr;
    if (*known->second) return *known->second;  // otherwise somebody destroyed it meanwhile
  }
  std::string key(path);
  // While it is being read it counts as missing, so that templates that build on themselves end.
  all.byPath[key] = std::nullopt;
  SceneObject* found = nullptr;
  forgiving([&] {
    found = readTemplate(key);
    if (!found) logWarning("there is no template " + key);
  });
  if (found) all.byPath[key] = found;
  return found;
}

Ref<SceneObject> place(std::string_view path, Ref<SceneObject> parent) {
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
    if (endThem && entry->second && *entry->second) (*entry->second)->destroy();
    entry = templates().byPath.erase(entry);
  }
}

// References ----------------------------------------------------------------------------------------------------------

namespace {

SceneObject* objectAt(const AssetNode& node, std::string_view way) {
  const List<SceneObject*>& roots = node.file().roots;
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

Mortal* detail::resolve(const AssetNode& node, const Type* type, bool (*fits)(Mortal&), const std::string& wanted) {
  std::string_view way = node.text();
  SceneObject* object = nullptr;
  int number = 1;
  if (way.starts_with('@')) {
    way.remove_prefix(1);
    if (std::size_t hash = way.rfind('#'); hash != std::string_view::npos && readNumber(way.substr(hash + 1), number))
      way = way.substr(0, hash);
    object = objectAt(node, way);
    if (!object) node.failWith("there is no object " + std::string(way) + " in this file");
  } else {
    object = findTemplate(node.file().pathFrom(way)).get();
    if (!object) node.failWith("there is no template " + std::string(way));
  }
  if (fits(*object)) return object;
  for (Component* component : object->components())
    if ((type ? component->type().isA(*type) : fits(*component)) && --number == 0) return component;
  node.failWith("there is no " + wanted + " on " + object->path());
}

void detail::writeReference(const Mortal* target, AssetWriter& writer) {
  if (auto* object = dynamic_cast<const SceneObject*>(target))
    writer.text("@" + object->path());
  else if (auto* component = dynamic_cast<const Component*>(target))
    writer.text("@" + component->object().path());
  else
    writer.null();
}

}  // namespace platform
