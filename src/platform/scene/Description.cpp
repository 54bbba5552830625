/*
 * Keeps the registry of component types by name and applies a type's description to objects in
 * memory. A type lists only its own fields and operations, so the methods also go through its
 * bases: copying and writing handle the base first, while reading and operation lookup start at
 * the most derived type. Types are built by recordType and registered during static
 * initialisation.
 */
#include "platform/scene/Description.h"

#include <cstdio>
#include <cstdlib>
#include <unordered_map>

#include "platform/basics/Log.h"

namespace platform {

namespace {

std::unordered_map<std::string_view, const Type*>& types() {
  // Created on first use, because the static initialisers of other source files add to it in no
  // fixed order. The keys point into Type::name, so a registered type must never be moved or
  // destroyed.
  static std::unordered_map<std::string_view, const Type*> all;
  return all;
}

}  // namespace

const Type* Type::named(std::string_view name) {
  auto type = types().find(name);
  return type == types().end() ? nullptr : type->second;
}

List<const Type*> Type::all() {
  List<const Type*> all;
  for (const auto& [name, type] : types()) all.add(type);
  // The map has no order of its own, so sorting keeps the result the same from run to run.
  std::sort(all.begin(), all.end(), [](const Type* a, const Type* b) { return a->name < b->name; });
  return all;
}

bool Type::add(const Type& type) {
  // Assets name types without their namespaces, so a second one would take the first one's place in them.
  if (!types().emplace(type.name, &type).second) {
    std::fprintf(stderr, "Two component types are called %s\n", type.name.c_str());
    std::abort();
  }
  // The result only lets DESCRIPTION make this call from the initialiser of a static.
  return true;
}

const Operation* Type::operation(std::string_view name) const {
  // The derived type comes first, so its operation hides one of the same name in a base.
  for (const Type* type = this; type; type = type->base)
    for (const Operation& operation : type->operations)
      if (operation.name == name) return &operation;
  return nullptr;
}

void Type::copyFields(void* to, const void* from) const {
  if (base) base->copyFields(to, from);
  for (const Field& field : fields) field.type->copy(field.in(to), field.in(const_cast<void*>(from)));
}

void Type::readFields(void* at, const AssetNode& node) const {
  if (!node.isObject()) node.fail("an object with the fields of " + name);
  for (std::size_t i = 0; i < node.size(); ++i) {
    std::string_view key = node.keyAt(i);
    const Field* field = nullptr;
    for (const Type* type = this; type && !field; type = type->base)
      for (const Field& candidate : type->fields)
        if (candidate.name == key) field = &candidate;
    // The try is inside the loop, so a bad value or an unknown name is logged and the remaining
    // fields are still read.
    try {
      if (field)
        field->type->read(field->in(at), node.item(i));
      else if (key != "enabled" && key != "#" && !node.file().ignoresUnknownFields())
        node.item(i).failWith(name + " has no such field");
    } catch (const std::exception& error) {
      logError(error.what());  // skip only this field
    }
  }
}

void Type::writeFields(const void* from, AssetWriter& writer) const {
  if (base) base->writeFields(from, writer);
  for (const Field& field : fields) {
    writer.key(field.name);
    field.type->write(field.in(const_cast<void*>(from)), writer);
  }
}

std::string detail::authoredName(const char* member) {
  std::string name = member;
  if (name.ends_with('_')) name.pop_back();
  return name;
}

// Sorts the members into fields and operations, keeping their order. `create` and the step flags
// keep their defaults here.
Type detail::recordType(const char* name, const Type* base, std::vector<Member> members) {
  Type type;
  type.name = name;
  type.base = base;
  for (Member& member : members) {
    if (member.field) type.fields.add(*member.field);
    if (member.operation) type.operations.add(*member.operation);
  }
  return type;
}

// Pairs the names in the text with the evaluated values: "ground, cab = 8" with 0 and 8 gives
// ground 0 and cab 8. What follows the equals sign is cut off, not parsed.
EnumNames::EnumNames(std::string_view list, std::initializer_list<int> values) {
  auto value = values.begin();
  for (const std::string& item : split(list, ',')) {
    if (value == values.end()) break;
    members.emplace_back(trimmed(item.substr(0, item.find('='))), *value++);
  }
}

}  // namespace platform
