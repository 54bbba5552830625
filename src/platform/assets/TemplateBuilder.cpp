/*
 * Turns a parsed text asset into objects through a small state machine: each step() advances a
 * base template under construction, else makes the next object, else reads one component's fields.
 * makeObject() gets an object from objectFor() and has describe() apply its fields, which pushes a
 * cursor for children and queues components. Cursors form a stack, so an object's descendants come
 * before its next sibling. Component fields wait until the objects exist, because they may refer
 * to them. Parentless objects collect in the file's roots until take() hands them over.
 */
#include "platform/assets/TemplateBuilder.h"

#include "platform/basics/Log.h"

namespace platform {

namespace {

constexpr int deepest = 100;

// Runs a step; an error in it is logged and skips only that step.
template <class Step>
void forgiving(Step step) {
  try {
    step();
  } catch (const std::exception& error) {
    logError(error.what());
  }
}

}  // namespace

TemplateBuilder::TemplateBuilder(std::shared_ptr<AssetFile> file, std::string name)
    : file_(std::move(file)), templateName_(std::move(name)) {
  if (!file_->content().isObject()) file_->content().fail("an object");
}

TemplateBuilder::TemplateBuilder(std::shared_ptr<AssetFile> file) : file_(std::move(file)) {
  AssetNode objects = file_->content()["objects"];
  if (!objects.isList()) objects.fail("a list of objects");
  cursors_.push_back({nullptr, objects});
}

TemplateBuilder::~TemplateBuilder() {
  for (SceneObject* object : take()) object->destroy();
}

// Steps ---------------------------------------------------------------------------------------------------------------

bool TemplateBuilder::step() {
  if (base_) {
    stepBase();
  } else if (std::optional<AssetNode> node = nextObject()) {
    // If a base has to be built first, the node isn't consumed: nextObject() returns it again once
    // the base is done.
    if (!beginBase(*node)) makeObject(*node);
  } else if (filled_ < unfilled_.size()) {
    // Counted before reading, so a failing component is logged once and not tried again.
    const auto& [component, fields] = unfilled_[filled_++];
    forgiving([&] {
      component->type().readFields(component, fields);
      if (AssetNode on = fields["enabled"]; !on.isNull()) component->setEnabled(on.boolean());
    });
  } else {
    return false;
  }
  return true;
}

void TemplateBuilder::finish() {
  // Makes beginBase() decline, so bases not yet begun are read whole by findTemplate() in
  // objectFor().
  basesLeft_ = 0;
  while (step()) {
  }
}

float TemplateBuilder::progress() const {
  auto share = [](std::size_t done, std::size_t all) { return static_cast<float>(done) / std::max<float>(all, 1); };
  if (templateName_) return 0;
  if (cursors_.empty()) return 0.8f + 0.2f * share(filled_, unfilled_.size());
  // With four children and the second begun, this gives 0.8 * 2 / 5 = 0.32. The extra one keeps
  // the value below 0.8 while the last child's descendants are made.
  return 0.8f * share(cursors_[0].next, cursors_[0].children.size() + 1);
}

std::optional<AssetNode> TemplateBuilder::nextObject() {
  if (templateName_) return file_->content();
  while (!cursors_.empty() && cursors_.back().next == cursors_.back().children.size()) cursors_.pop_back();
  if (cursors_.empty()) return {};
  return cursors_.back().children.item(cursors_.back().next);
}

// A base can be a whole station, so one that is not cached yet is built incrementally too.
bool TemplateBuilder::beginBase(const AssetNode& node) {
  // Each nested builder has one base fewer left. A file that is its own base therefore nests eight
  // builders at most, then findTemplate() ends the circle.
  if (basesLeft_ == 0 || !node.isObject() || !node["base"].isText()) return false;
  basePath_ = file_->pathFrom(node["base"].text());
  if (knowsTemplate(basePath_)) return false;
  try {
    base_ = builderOf(basePath_);
  } catch (const std::exception&) {
    return false;  // the error is logged when the object asks for its base
  }
  if (base_) base_->basesLeft_ = basesLeft_ - 1;
  return base_ != nullptr;
}

void TemplateBuilder::stepBase() {
  if (base_->step()) return;
  // The path may have been read by findTemplate() in the meantime; then that template stays and
  // this one is destroyed with its builder.
  if (!knowsTemplate(basePath_)) keepTemplate(basePath_, base_->take()[0]);
  base_ = nullptr;
}

// Objects -------------------------------------------------------------------------------------------------------------

void TemplateBuilder::makeObject(const AssetNode& node) {
  ChildCursor* cursor = templateName_ ? nullptr : &cursors_.back();
  // Advanced before anything can fail, or a bad node would come up forever. The pointer must not
  // be used after describe(), which can grow the vector.
  if (cursor) ++cursor->next;
  forgiving([&] {
    if (!node.isObject()) node.fail("an object");
    if (cursors_.size() > deepest) node.failWith("objects hang more than " + text(deepest) + " deep");
    describe(*objectFor(node, cursor), node);
  });
  templateName_.reset();
}

// Returns a copy of the node's base, the matching child inherited from the parent's base, or a new object.
SceneObject* TemplateBuilder::objectFor(const AssetNode& node, ChildCursor* cursor) {
  SceneObject* parent = cursor ? cursor->parent : nullptr;
  std::string name = templateName_.value_or("");
  forgiving([&] {
    if (AssetNode own = node["name"]; !own.isNull()) name = own.text();
  });
  AssetNode base = node["base"];
  if (parent && base.isNull()) {
    if (name.find('/') != std::string::npos) {
      Ref<SceneObject> part = parent->child(name);
      if (!part) node["name"].failWith("there is no part " + name);
      return part.get();
    }
    // Taking a match out of the list lets equal names pair up in order: with two inherited bulbs,
    // a third bulb entry makes a new object. The loop must end after the removal, which changes
    // the list it walks.
    for (Ref<SceneObject> part : cursor->inherited) {
      if (part->name() != name) continue;
      cursor->inherited.remove(part);
      return part.get();
    }
  }
  SceneObject* object = nullptr;
  // A base that fails leaves object null, and an empty object takes its place below, so children
  // and components are still made.
  forgiving([&] {
    if (base.isNull()) return;
    Ref<SceneObject> original = findTemplate(file_->pathFrom(base.text()));
    if (!original) base.failWith("there is no template " + base.text());
    object = original->copyAsTemplate(name.empty() ? original->name() : name);
    if (parent) object->setParent(parent, Keep::local);
  });
  if (!object) object = SceneObject::makeTemplate(name, parent);
  if (!parent) file_->roots.add(object);
  return object;
}

void TemplateBuilder::describe(SceneObject& object, const AssetNode& node) {
  for (std::size_t i = 0; i < node.size(); ++i) {
    std::string_view key = node.keyAt(i);
    AssetNode value = node.item(i);
    forgiving([&] {
      // Already used by objectFor(); the empty branch keeps them from being reported as unknown.
      if (key == "name" || key == "base") {
      } else if (key == "active") {
        object.setActive(value.boolean());
      } else if (key == "layer") {
        object.setLayer(static_cast<int>(value.integer(0, 31)));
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
        cursors_.push_back({&object, value, object.children()});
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
  // The base may already have this component.
  Component* component = nullptr;
  // For SoundSource#2 the count goes from 2 to 1 at the first such component and to 0 at the
  // second, which is reused. If there is only one, a new one is attached.
  for (Component* present : object.components())
    if (&present->type() == type && --number == 0) component = present;
  if (!component) component = &object.attachComponent(*type);
  unfilled_.push_back({component, node});
}

}  // namespace platform
