/*
 * Turns calls authored as data into calls of component operations. Reading resolves the target,
 * finds a component with the named operation and checks the number of values, so mistakes show up
 * at loading rather than at a tap. Running looks the component up again by name and reports errors
 * through the guard.
 */
#include "platform/interface/Call.h"

namespace platform {

namespace {

// The first component in the object's order wins if several have an operation of that name. Null
// if none has.
Component* ownerOf(const SceneObject& object, std::string_view operation) {
  for (Component* component : object.components())
    if (component->type().operation(operation)) return component;
  return nullptr;
}

// Text that starts with '@' becomes an object reference; anything else is kept as text, so numbers
// and booleans need no quotes in a template.
Argument readArgument(const AssetNode& node) {
  Argument argument;
  if (node.isText() && node.text().starts_with('@'))
    valueType<Ref<SceneObject>>().read(&argument.object, node);
  else if (node.isNumber())
    argument.text = text(node.number());
  else if (node.isBoolean())
    argument.text = node.boolean() ? "true" : "false";
  else
    argument.text = node.text();
  return argument;
}

void readCall(void* at, const AssetNode& node) {
  // Clears the call first, so that a template without "with" leaves no former values behind.
  Call& call = *static_cast<Call*>(at) = {};
  valueType<Ref<SceneObject>>().read(&call.on, node["on"]);
  call.call = node["call"].text();
  if (AssetNode with = node["with"]; !with.isNull())
    for (std::size_t i = 0; i < with.size(); ++i) call.with.add(readArgument(with.item(i)));
  Component* owner = call.on ? ownerOf(*call.on, call.call) : nullptr;
  // Must not return when there is no owner, as the next line dereferences it.
  if (!owner) node["call"].failWith("nothing there has an operation " + call.call);
  int wanted = owner->type().operation(call.call)->parameters;
  if (wanted != call.with.count()) node.failWith(call.call + " takes " + text(wanted) + " values");
}

void writeCall(const void* from, AssetWriter& writer) {
  const Call& call = *static_cast<const Call*>(from);
  writer.beginObject();
  writer.key("on");
  valueType<Ref<SceneObject>>().write(&call.on, writer);
  writer.key("call");
  writer.text(call.call);
  writer.key("with");
  writer.beginList();
  // A number is written as its text, which readArgument accepts as the same value.
  for (const Argument& argument : call.with)
    argument.object ? valueType<Ref<SceneObject>>().write(&argument.object, writer) : writer.text(argument.text);
  writer.endList();
  writer.endObject();
}

void copyCall(void* to, const void* from) {
  Call& copy = *static_cast<Call*>(to) = *static_cast<const Call*>(from);
  copy.on = Copying::follow(copy.on);
  for (Argument& argument : copy.with) argument.object = Copying::follow(argument.object);
}

}  // namespace

ValueType Call::valueType() { return {"a call", &readCall, &writeCall, &copyCall}; }

void Call::run() const {
  if (!on) return;
  detail::guarded(call.c_str(), [&] {
    // Looked up on each run, as the object's components can have changed since reading, and a call
    // filled in by code was never checked.
    Component* owner = ownerOf(*on, call);
    if (!owner) throw Error(on->path() + " has no operation " + call);
    owner->call(call, with);
  });
}

void runAll(const List<Call>& calls) {
  // Runs a copy, because a call may change the list or destroy the component that holds it.
  for (const Call& call : List<Call>(calls)) call.run();
}

}  // namespace platform
