// The machinery behind the macros of Description.h.
#pragma once

// A macro can't call itself, so the list is walked by deferral: PLATFORM_EACH_AGAIN is separated
// from its parentheses by PLATFORM_PARENS, stays unexpanded in the current scan, and turns into
// the next PLATFORM_EACH_STEP when the text is scanned again. PLATFORM_EXPAND exists to force
// those scans.
#define PLATFORM_PARENS ()
// Three levels of four nested calls make 4 x 4 x 4 = 64 uses of PLATFORM_EXPAND1, and each adds a
// scan. That bounds the length of a list: past the limit an unexpanded PLATFORM_EACH_AGAIN is left
// in the code and fails to compile. Another level would raise the limit.
#define PLATFORM_EXPAND(...) PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(PLATFORM_EXPAND3(__VA_ARGS__))))
#define PLATFORM_EXPAND3(...) PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(PLATFORM_EXPAND2(__VA_ARGS__))))
#define PLATFORM_EXPAND2(...) PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(PLATFORM_EXPAND1(__VA_ARGS__))))
#define PLATFORM_EXPAND1(...) __VA_ARGS__
#define PLATFORM_EACH(MACRO, X, ...) __VA_OPT__(PLATFORM_EXPAND(PLATFORM_EACH_STEP(MACRO, X, __VA_ARGS__)))
// For the items a, b this gives MACRO(X, a) and then, after another scan, MACRO(X, b). __VA_OPT__
// ends the walk, as it drops the continuation once no items are left.
#define PLATFORM_EACH_STEP(MACRO, X, ITEM, ...) \
  MACRO(X, ITEM) __VA_OPT__(PLATFORM_EACH_AGAIN PLATFORM_PARENS(MACRO, X, __VA_ARGS__))
#define PLATFORM_EACH_AGAIN() PLATFORM_EACH_STEP

// The comma at the end is part of the expansion, because PLATFORM_EACH puts nothing between items;
// a braced list accepts it after the last one.
#define PLATFORM_MEMBER(SELF, NAME) ::platform::detail::member<SELF, &SELF::NAME>(#NAME),
#define PLATFORM_MEMBERS(SELF, ...) PLATFORM_EACH(PLATFORM_MEMBER, SELF, __VA_ARGS__)

// The extra step lets arguments that are macros themselves expand first, since ## pastes its
// operands as they are written.
#define PLATFORM_JOIN(A, B) PLATFORM_JOIN_EXPANDED(A, B)
#define PLATFORM_JOIN_EXPANDED(A, B) A##B

// The four overrides() results fill UpdateFlags by position, so their order has to match its
// fields.
#define PLATFORM_COMPONENT_TYPE(SELF, BASE, ...)                                                           \
  ::platform::detail::componentType<SELF, BASE>(                                                           \
      #SELF, {PLATFORM_MEMBERS(SELF, __VA_ARGS__)},                                                        \
      {::platform::detail::overrides(&SELF::onFrame), ::platform::detail::overrides(&SELF::onPhysicsStep), \
       ::platform::detail::overrides(&SELF::onLateFrame), ::platform::detail::overrides(&SELF::onCameraFrame)})
// BASE is a value here, a pointer to the base's Type or null, whereas PLATFORM_COMPONENT_TYPE
// takes the base class itself.
#define PLATFORM_RECORD_TYPE(SELF, BASE, ...) \
  ::platform::detail::recordType(#SELF, BASE, {PLATFORM_MEMBERS(SELF, __VA_ARGS__)})

// "cab = 8" after "(EnumValue)NAME::" reads as an assignment that changes nothing and keeps the member's own value.
#define PLATFORM_ENUM_VALUE(NAME, MEMBER) ((::platform::detail::EnumValue)NAME::MEMBER).value,
// The member list is used twice: as text, which still contains any "= 8", and as the numbers
// computed by the compiler, in the same order. SCOPE goes in front of the return type, for
// specifiers. The names are built on the first call and then kept.
#define PLATFORM_ENUM_NAMES(SCOPE, NAME, ...)                                                                        \
  SCOPE const ::platform::EnumNames& enumNames(NAME) {                                                               \
    static const ::platform::EnumNames names(#__VA_ARGS__, {PLATFORM_EACH(PLATFORM_ENUM_VALUE, NAME, __VA_ARGS__)}); \
    return names;                                                                                                    \
  }

namespace platform::detail {

// The explicit constructor makes the cast in PLATFORM_ENUM_VALUE work for any enum. The cast binds
// tighter than "=", so it's an EnumValue that gets assigned to, not the enumerator.
struct EnumValue {
  int value;
  template <class E>
  explicit constexpr EnumValue(E e) : value(static_cast<int>(e)) {}
  constexpr EnumValue operator=(int) const { return *this; }
};

// These traits match the exact template only; a class derived from List<T>, or a const one, counts
// as no list. readValue, writeValue and copyValue choose their branches by them.
template <class T>
inline constexpr bool isList = false;
template <class T>
inline constexpr bool isList<List<T>> = true;
template <class T>
inline constexpr bool isList<std::vector<T>> = true;
template <class T>
inline constexpr bool isArray = false;
template <class T, std::size_t n>
inline constexpr bool isArray<std::array<T, n>> = true;
template <class T>
inline constexpr bool isShared = false;
template <class T>
inline constexpr bool isShared<Shared<T>> = true;
template <class T>
inline constexpr bool isRef = false;
template <class T>
inline constexpr bool isRef<Ref<T>> = true;
// An inherited staticType() satisfies this too, so a derived class without its own description is
// handled with the fields of its base.
template <class T>
concept Record = requires {
  { T::staticType() } -> std::convertible_to<const Type&>;
};
// Types with custom serialisation provide static ValueType valueType().
template <class T>
concept OwnValueType = requires {
  { T::valueType() } -> std::convertible_to<ValueType>;
};

RefTarget* resolve(const AssetNode& node, const Type* component, bool (*fits)(RefTarget&), const std::string& wanted);
void writeReference(const RefTarget* target, AssetWriter& writer);

// T is known only here, so resolve() gets it in three forms: the component's Type, a test whether
// a candidate can be cast to T, and a readable name.
template <class T>
void readRef(Ref<T>& ref, const AssetNode& node) {
  if (node.isNull()) {
    ref = nullptr;
    return;
  }
  const Type* type = nullptr;
  // Stays null for targets that aren't components; then just the cast test tells whether a
  // candidate fits.
  if constexpr (std::is_base_of_v<Component, T>) type = &T::staticType();
  RefTarget* target = resolve(
      node, type, [](RefTarget& mortal) { return dynamic_cast<T*>(&mortal) != nullptr; },
      readableName(typeid(T).name()));
  ref = dynamic_cast<T*>(target);
}

// A shared record is written once, with an id; later occurrences refer to that id.
template <class T>
void readShared(Shared<T>& value, const AssetNode& node) {
  if (node.isNull()) {
    value = nullptr;
  } else if (AssetNode same = node["same"]; !same.isNull()) {
    // The cast checks nothing itself, which is why typeid(T) accompanies the id both here and when
    // the record is kept.
    value = std::static_pointer_cast<T>(node.file().sharedRecord(same, typeid(T)));
  } else {
    value = Shared<T>::make();
    // The record is registered before its fields are read, so that a field inside it can already
    // refer to its id.
    if (AssetNode number = node["#"]; !number.isNull())
      node.file().keepSharedRecord(number, value.pointer(), typeid(T));
    valueType<T>().read(value.get(), node);
  }
}

template <class T>
void writeShared(const Shared<T>& value, AssetWriter& writer) {
  if (!value) return writer.null();
  // With the number 4, the first occurrence becomes an object with "#": 4 and the fields, and a
  // later one just "same": 4. readShared relies on these two keys.
  auto [number, isNew] = writer.numberOf(value.get());
  writer.beginObject();
  writer.key(isNew ? "#" : "same");
  writer.integer(number);
  // Writes the fields straight into the object that is already open; going through writeValue
  // would nest a second one.
  if (isNew) T::staticType().writeFields(value.get(), writer);
  writer.endObject();
}

// The order of the branches matters: bool is also integral and float is also floating point, so
// the narrower case has to come first. A new kind of value needs a matching branch in writeValue,
// or what is written can't be read back.
template <class T>
void readValue(void* at, const AssetNode& node) {
  T& value = *static_cast<T*>(at);
  if constexpr (std::is_same_v<T, bool>) {
    value = node.boolean();
  } else if constexpr (std::is_integral_v<T>) {
    // The limits of T go along as the accepted range, for example 0 to 255 for an unsigned char,
    // so that the cast doesn't change the number.
    value = static_cast<T>(node.integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  } else if constexpr (std::is_same_v<T, float>) {
    value = node.measure();
  } else if constexpr (std::is_floating_point_v<T>) {
    value = node.number();
  } else if constexpr (std::is_same_v<T, std::string>) {
    value = node.text();
  } else if constexpr (std::is_enum_v<T>) {
    // T{} merely selects the enumNames overload for this enum; its value doesn't matter.
    value = static_cast<T>(node.member(enumNames(T{}).members));
  } else if constexpr (std::is_same_v<T, Vector2>) {
    auto n = node.numbers<2>();
    value = {n[0], n[1]};
  } else if constexpr (std::is_same_v<T, Vector3>) {
    auto n = node.numbers<3>();
    value = {n[0], n[1], n[2]};
  } else if constexpr (std::is_same_v<T, Color>) {
    value = node.color();
  } else if constexpr (isList<T>) {
    // Old items are not reused: each new one starts from its defaults, and fields that the node
    // lacks keep those.
    value.clear();
    value.resize(node.size());
    for (std::size_t i = 0; i < node.size(); ++i) {
      typename T::value_type item{};  // a temporary, because vector<bool> has no addressable items
      platform::valueType<typename T::value_type>().read(&item, node.item(i));
      value[i] = std::move(item);
    }
  } else if constexpr (isArray<T>) {
    // An array can't grow, so the node needs exactly as many items, 3 for a std::array<T, 3>.
    // Unlike those of a list, the items are read in place, on top of what they held.
    if (node.size() != value.size()) node.fail("a list of " + text(static_cast<int>(value.size())));
    for (std::size_t i = 0; i < value.size(); ++i)
      platform::valueType<typename T::value_type>().read(&value[i], node.item(i));
  } else if constexpr (isRef<T>) {
    readRef(value, node);
  } else if constexpr (isShared<T>) {
    readShared(value, node);
  } else {
    static_assert(Record<T>, "this type needs DESCRIBED_RECORD");
    T::staticType().readFields(at, node);
  }
}

template <class T>
void writeValue(const void* from, AssetWriter& writer) {
  const T& value = *static_cast<const T*>(from);
  if constexpr (std::is_same_v<T, bool>) {
    writer.boolean(value);
  } else if constexpr (std::is_integral_v<T>) {
    writer.integer(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    writer.number(value);
  } else if constexpr (std::is_same_v<T, std::string>) {
    writer.text(value);
  } else if constexpr (std::is_enum_v<T>) {
    writer.text(nameOf(value));
  } else if constexpr (std::is_same_v<T, Vector2>) {
    writer.numbers({value.x, value.y});
  } else if constexpr (std::is_same_v<T, Vector3>) {
    writer.numbers({value.x, value.y, value.z});
  } else if constexpr (std::is_same_v<T, Color>) {
    writer.numbers({value.r, value.g, value.b, value.a});
  } else if constexpr (isList<T> || isArray<T>) {
    writer.beginList();
    // For vector<bool> the reference binds to a temporary bool that lives for one round of the
    // loop, so its address is valid during the write.
    for (const typename T::value_type& item : value) platform::valueType<typename T::value_type>().write(&item, writer);
    writer.endList();
  } else if constexpr (isRef<T>) {
    // An empty reference stays null through the cast, and writeReference receives that null.
    writeReference(dynamic_cast<const RefTarget*>(value.get()), writer);
  } else if constexpr (isShared<T>) {
    writeShared(value, writer);
  } else {
    writer.beginObject();
    T::staticType().writeFields(from, writer);
    writer.endObject();
  }
}

}  // namespace platform::detail

namespace platform {

// Looks up copies while a tree is copied.
struct Copying {
  // A reference to something inside the copied tree is redirected to its copy, while one to
  // something outside has no copy_ and keeps its target. If a lamp refers to its own switch and to
  // a distant door, the copied lamp gets the copied switch and the same door.
  template <class T>
  static Ref<T> follow(const Ref<T>& ref) {
    T* target = ref.get();
    if (!target) return nullptr;
    RefTarget* copy = Ref<T>::mortalOf(*target).copy_;
    return copy ? Ref<T>(dynamic_cast<T*>(copy)) : ref;
  }
  // Has to be called for all originals before the fields are copied; otherwise references to those
  // not yet marked would still lead to the originals. end() must follow for each, or later copies
  // would be redirected to this one.
  static void begin(RefTarget& original, RefTarget& copy) { original.copy_ = &copy; }
  static void end(RefTarget& original) { original.copy_ = nullptr; }
  static RefTarget* copyOf(const RefTarget& original) { return original.copy_; }
};

}  // namespace platform

namespace platform::detail {

template <class T>
void copyValue(void* to, const void* from) {
  T& target = *static_cast<T*>(to);
  const T& source = *static_cast<const T*>(from);
  if constexpr (isRef<T>) {
    target = Copying::follow(source);
  } else if constexpr (isList<T> || isArray<T>) {
    using Item = typename T::value_type;
    // Items that are or may contain references, or that bring their own copy function, are copied
    // one by one so that Copying::follow gets its turn. The others are assigned as a whole, which
    // also keeps vector<bool> away from &target[i], where it has no addressable item.
    if constexpr (isRef<Item> || Record<Item> || isList<Item> || OwnValueType<Item>) {
      if constexpr (isList<T>) target.resize(source.size());
      for (std::size_t i = 0; i < source.size(); ++i) platform::valueType<Item>().copy(&target[i], &source[i]);
    } else {
      target = source;
    }
  } else if constexpr (Record<T>) {
    T::staticType().copyFields(to, from);
  } else {
    // A Shared<T> ends up here as well: the pointer is assigned, and original and copy go on
    // sharing one record.
    target = source;
  }
}

template <class T>
std::string valueName() {
  // bool is arithmetic too, so it has to be tested before the numbers.
  if constexpr (std::is_same_v<T, bool>) return "true or false";
  if constexpr (std::is_arithmetic_v<T>) return "a number";
  if constexpr (std::is_same_v<T, std::string>) return "a text";
  return readableName(typeid(T).name());
}

// Defined in SceneObject.h.
template <class T>
T componentOf(const Ref<SceneObject>& object);

// Converts an argument to the parameter's type.
template <class T>
T argumentAs(const Argument& argument) {
  if constexpr (isRef<T>) {
    if constexpr (std::is_same_v<T, Ref<SceneObject>>)
      return argument.object;
    else
      return componentOf<T>(argument.object);
  } else if constexpr (std::is_same_v<T, std::string>) {
    return argument.text;
  } else if constexpr (std::is_same_v<T, bool>) {
    // Other spellings, such as "True" or an empty text, count as false.
    return argument.text == "true" || argument.text == "1";
  } else if constexpr (std::is_enum_v<T>) {
    // The name of a member takes precedence; a text that is none is read as the member's number.
    if (auto value = valueOf<T>(argument.text)) return *value;
    int number = 0;
    readNumber(argument.text, number);
    return static_cast<T>(number);
  } else {
    double number = 0;
    if (!readNumber(argument.text, number)) throw Error("\"" + argument.text + "\" is no number");
    // Numbers are parsed as double whatever the parameter is, so 2.7 reaches an int parameter as
    // 2.
    return static_cast<T>(number);
  }
}

void startCalled(Component& on, Sequence sequence);

// The last parameter is there to deduce Parameters; the call itself uses the template argument
// operation. Argument i is converted to the type of parameter i, with const and references
// stripped. The caller must pass at least countParameters() arguments and a component that really
// is a Self, since neither is checked here.
template <class Self, auto operation, class Result, class Class, class... Parameters>
void callOperation(Component& on, const List<Argument>& arguments, Result (Class::*)(Parameters...)) {
  [&]<std::size_t... i>(std::index_sequence<i...>) {
    Self& self = static_cast<Self&>(on);
    // A Sequence is handed to startCalled together with its component; any other result is
    // dropped.
    if constexpr (std::is_same_v<Result, Sequence>)
      startCalled(on, (self.*operation)(argumentAs<std::remove_cvref_t<Parameters>>(arguments[i])...));
    else
      (self.*operation)(argumentAs<std::remove_cvref_t<Parameters>>(arguments[i])...);
  }
  (std::index_sequence_for<Parameters...>());
}

// Matches member functions that aren't const, as callOperation does, so a const one can't be
// listed as an operation.
template <class Result, class Class, class... Parameters>
constexpr int countParameters(Result (Class::*)(Parameters...)) {
  return sizeof...(Parameters);
}

// Private members can be authored too: "value_" is called "value" there.
std::string authoredName(const char* member);

template <class Self, auto pointer>
Member member(const char* memberName) {
  // One string exists per member, because each pointer has its own instantiation. Being static, it
  // keeps the name pointer valid after the return.
  static const std::string plainName = authoredName(memberName);
  const char* name = plainName.c_str();
  Member result;
  if constexpr (std::is_member_object_pointer_v<decltype(pointer)>) {
    using Value = std::remove_cvref_t<decltype(std::declval<Self&>().*pointer)>;
    // The accessor casts straight from void*, so owner must be the address of a Self. For
    // components this depends on the offset check in componentType.
    result.field =
        Field{name, [](void* owner) -> void* { return &(static_cast<Self*>(owner)->*pointer); }, &valueType<Value>()};
  } else {
    result.operation = Operation{name, countParameters(pointer), [](Component& on, const List<Argument>& arguments) {
                                   callOperation<Self, pointer>(on, arguments, pointer);
                                 }};
  }
  return result;
}

// The type of &SELF::onFrame names the class that declares the method. If Door or a base between
// it and Component declares onFrame, Class is that one and the result is true; if neither does, it
// is Component and the result is false.
template <class Class>
constexpr bool overrides(void (Class::*)()) {
  return !std::is_same_v<Class, Component>;
}

// Filled by position in PLATFORM_COMPONENT_TYPE. As all are bool, a changed order would still
// compile and give components the wrong turns.
struct UpdateFlags {
  bool steps, physicsSteps, lateSteps, cameraSteps;
};

Type recordType(const char* name, const Type* base, std::vector<Member> members);

template <class Self, class Base>
Type componentType(const char* name, std::vector<Member> members, UpdateFlags updates) {
  const Type* base = nullptr;
  // Component itself is not described as a base, so the chain of types ends with a null below it.
  if constexpr (!std::is_same_v<Base, Component>) base = &Base::staticType();
  Type type = recordType(name, base, std::move(members));
  // An abstract class can't be instantiated, but still gets a Type so that derived ones can use it
  // as their base.
  if constexpr (!std::is_abstract_v<Self>)
    type.create = [] {
      Self* self = new Self;
      // Fields are accessed through a Component pointer, so that base must be at offset 0.
      if (static_cast<void*>(self) != static_cast<Component*>(self))
        throw Error(readableName(typeid(Self).name()) + " has to name its component class first among its bases");
      // The caller receives a raw pointer to a new object and has to take ownership of it.
      return static_cast<Component*>(self);
    };
  type.steps = updates.steps;
  type.physicsSteps = updates.physicsSteps;
  type.lateSteps = updates.lateSteps;
  type.cameraSteps = updates.cameraSteps;
  return type;
}

}  // namespace platform::detail

namespace platform {

// The fields are wrapped in an object under the type's name, like {"Progress": {...}}. readRecord
// looks for that same name, so renaming a record type makes texts written earlier unreadable.
template <class T>
std::string writeRecord(const T& record) {
  AssetWriter writer;
  writer.beginObject();
  writer.key(T::staticType().name);
  writer.beginObject();
  T::staticType().writeFields(&record, writer);
  writer.endObject();
  writer.endObject();
  return writer.take();
}

// Missing fields keep their defaults and unknown ones are ignored, so that saves survive changes to the game.
template <class T>
Shared<T> readRecord(std::string_view text, const std::string& name) {
  auto file = AssetFile::parse(name, text);
  AssetNode content = file->content()[T::staticType().name];
  if (!content.isObject()) file->content().failWith("this is no " + T::staticType().name);
  auto record = Shared<T>::make();
  // Has to precede readFields, which would otherwise meet the unknown fields under the file's
  // ordinary rules.
  file->ignoreUnknownFields();
  T::staticType().readFields(record.get(), content);
  return record;
}

// There is one ValueType per T, built on first use and never moved, so a Field can keep its
// address. A type's own valueType() wins over the generic functions, even if it is a record as
// well. The generic case stores just function pointers, so a record that contains a list of itself
// causes no endless construction.
template <class T>
const ValueType& valueType() {
  if constexpr (detail::OwnValueType<T>) {
    static const ValueType type = T::valueType();
    return type;
  } else {
    static const ValueType type{detail::valueName<T>(), &detail::readValue<T>, &detail::writeValue<T>,
                                &detail::copyValue<T>};
    return type;
  }
}

}  // namespace platform
