// Reflection. Each type describes its fields and operations once; that description is used to load assets, copy
// objects, save records and call operations by name.
//
//   class Lamp : public Component {
//    public:
//     Ref<SceneObject> bulb;
//     Color colour;
//     void SwitchOn(bool on);
//     DESCRIBED(Lamp)
//   };
//   DESCRIPTION(Lamp, Component, bulb, colour, SwitchOn)  // in Lamp.cpp
//
//   struct Stop {                      // a plain record
//     std::string station;
//     float hour = 0;
//     DESCRIBED_RECORD
//   };
//   RECORD_DESCRIPTION(Stop, station, hour)
//
//   ENUM(SignalState, Red, Yellow, Green)
//
// Members that are not listed are not loaded, copied or saved. In assets, private members are named without their
// trailing underscore.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/AssetFiles.h"
#include "platform/basics/List.h"
#include "platform/basics/Maths.h"
#include "platform/basics/Shared.h"
#include "platform/basics/Text.h"
#include "platform/scene/Ref.h"

namespace platform {

class Component;
class SceneObject;
class Sequence;

// How a kind of value is read, written and copied. `at` and `from` point to the value.
struct ValueType {
  std::string name;                               // for messages: "a number", "one of Red, Yellow, Green"
  void (*read)(void* at, const AssetNode& node);  // throws an Error that names the location
  void (*write)(const void* from, AssetWriter& writer);
  void (*copy)(void* to, const void* from);  // remaps references into a tree being copied
};
template <class T>
const ValueType& valueType();

struct Field {
  const char* name;
  void* (*in)(void* owner);
  const ValueType* type;
};

// An argument of a call by name: a text, converted to the parameter's type, or an object.
struct Argument {
  std::string text;
  Ref<SceneObject> object;
};

struct Operation {
  const char* name;
  int parameters;
  void (*call)(Component& on, const List<Argument>& arguments);
};

struct Member {
  std::optional<Field> field;
  std::optional<Operation> operation;
};

class Type {
 public:
  std::string name;
  const Type* base = nullptr;
  List<Field> fields;  // without those of the base
  List<Operation> operations;
  Component* (*create)() = nullptr;  // none for records and abstract components
  // Which update callbacks the component overrides.
  bool steps = false, physicsSteps = false, lateSteps = false, cameraSteps = false;

  bool isA(const Type& other) const {
    for (const Type* type = this; type; type = type->base)
      if (type == &other) return true;
    return false;
  }
  const Operation* operation(std::string_view name) const;  // searches the bases too; null if not found

  void copyFields(void* to, const void* from) const;
  // Fields that the node doesn't name stay as they are.
  void readFields(void* at, const AssetNode& node) const;
  void writeFields(const void* from, AssetWriter& writer) const;

  static const Type* named(std::string_view name);
  static List<const Type*> all();  // in the order of their names
  static bool add(const Type& type);
};

// Serialise a record for saves. It must be read back as the same type.
template <class T>
std::string writeRecord(const T& record);
template <class T>
Shared<T> readRecord(std::string_view text, const std::string& name);

// An enumeration's names and values, in declaration order.
struct EnumNames {
  std::vector<std::pair<std::string, int>> members;
  EnumNames(std::string_view list, std::initializer_list<int> values);
};

template <class E>
concept DescribedEnum = std::is_enum_v<E> && requires(E e) {
  enumNames(e);
};

template <DescribedEnum E>
std::string nameOf(E value) {
  for (const auto& [name, number] : enumNames(value).members)
    if (number == static_cast<int>(value)) return name;
  return text(static_cast<int>(value));
}
template <DescribedEnum E>
std::optional<E> valueOf(std::string_view name) {
  for (const auto& [member, number] : enumNames(E{}).members)
    if (member == name) return static_cast<E>(number);
  return {};
}
template <DescribedEnum E>
List<E> allOf() {
  List<E> all;
  for (const auto& member : enumNames(E{}).members) all.add(static_cast<E>(member.second));
  return all;
}

}  // namespace platform

#include "platform/scene/DescriptionDetail.h"

// DESCRIBED goes at the end of the class and DESCRIPTION in its source file, so that headers stay cheap and classes can
// refer to one another.
#define DESCRIBED(SELF)                        \
 public:                                       \
  static const ::platform::Type& staticType(); \
  const ::platform::Type& type() const override { return staticType(); }
#define DESCRIPTION(SELF, BASE, ...)                                                       \
  const ::platform::Type& SELF::staticType() {                                             \
    static const ::platform::Type type = PLATFORM_COMPONENT_TYPE(SELF, BASE, __VA_ARGS__); \
    return type;                                                                           \
  }                                                                                        \
  [[maybe_unused]] static const bool PLATFORM_JOIN(described, __COUNTER__) = ::platform::Type::add(SELF::staticType());
#define DESCRIBED_RECORD static const ::platform::Type& staticType();
#define RECORD_DESCRIPTION(SELF, ...)                                                      \
  const ::platform::Type& SELF::staticType() {                                             \
    static const ::platform::Type type = PLATFORM_RECORD_TYPE(SELF, nullptr, __VA_ARGS__); \
    return type;                                                                           \
  }

// Defines an enumeration whose members are known by name. Members may have values: ENUM(Layer, ground, cab = 8).
#define ENUM(NAME, ...)                  \
  enum class NAME : int { __VA_ARGS__ }; \
  PLATFORM_ENUM_NAMES(inline, NAME, __VA_ARGS__)
// The same inside a class.
#define INNER_ENUM(NAME, ...)            \
  enum class NAME : int { __VA_ARGS__ }; \
  PLATFORM_ENUM_NAMES(friend, NAME, __VA_ARGS__)
