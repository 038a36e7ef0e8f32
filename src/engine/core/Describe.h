/*
 * Ties C++ types to JSON and to run-time descriptions. Each CodecFor specialization reads and
 * writes one kind of value, and those for lists, maps, optionals and pointers hand their contents
 * on to the codec of the inner type. CodecOf puts such a codec behind plain function pointers, so
 * that code which knows only a void pointer can use it. FillType then goes through the described
 * bases, members and methods of a class and stores offsets, codecs and callers in its Type.
 * REGISTER_TYPE hands over the name of a class with the function that describes it, and the
 * description is built when that function is first called.
 */
#pragma once

#include <boost/describe/bases.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <charconv>
#include <cstring>
#include <map>
#include <optional>
#include <set>
#include <type_traits>

#include "engine/core/DateTime.h"
#include "engine/core/Geometry.h"
#include "engine/core/Json.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

/// Builds the run-time Type of a class from its BOOST_DESCRIBE_CLASS line. Only source files include this.
/// A member of a type that has no text form is a compile error at CodecFor.

template <class T>
const Codec& CodecOf();

// --- plain values

template <class T>
  requires std::is_arithmetic_v<T>
struct CodecFor<T> {
  static void Read(const JsonView& json, T& value) {
    // bool and char are integral types too, so they have to be picked out before the general case.
    if constexpr (std::same_as<T, bool>) {
      value = json.Bool();
    } else if constexpr (std::same_as<T, char>) {  // a text of one letter
      if (json.Text().size() != 1) throw JsonError("expected one letter");
      value = json.Text()[0];
    } else if constexpr (std::is_integral_v<T>) {
      // The bounds are passed as int64_t, so an unsigned 64-bit member is read from 0 to INT64_MAX
      // only. Smaller types use their own range, such as 0 to 255 for uint8_t.
      constexpr int64_t maximum = sizeof(T) == 8 ? INT64_MAX : int64_t(std::numeric_limits<T>::max());
      value = T(json.Integer(int64_t(std::numeric_limits<T>::min()), maximum));
    } else {
      value = T(json.Number());
    }
  }
  static void Write(JsonWriter& json, const T& value) {
    if constexpr (std::same_as<T, bool>)
      json.Bool(value);
    else if constexpr (std::same_as<T, char>)
      json.Text({&value, 1});
    else if constexpr (std::is_integral_v<T>)
      json.Integer(int64_t(value));
    else
      json.Number(value);
  }
  static bool IsDefault(const T& value) { return value == T(); }
};

template <>
struct CodecFor<std::string> {
  static void Read(const JsonView& json, std::string& value) { value = json.Text(); }
  static void Write(JsonWriter& json, const std::string& value) { json.Text(value); }
  // Even an empty string does not count as the default.
  static bool IsDefault(const std::string&) { return false; }
};

/// Enumerations are written by name and read by name or number.
template <class T>
  requires std::is_enum_v<T>
struct CodecFor<T> {
  static void Read(const JsonView& json, T& value) {
    if (!json.IsText()) {
      value = T(json.Integer(INT32_MIN, INT32_MAX));
      return;
    }
    if (!FromText(json.Text(), value)) throw JsonError("unknown name \"" + std::string(json.Text()) + '"');
  }
  // Names are tried first, then a number that takes up the whole text. "7" becomes T(7) even if no
  // enumerator has that value, while "7x" is refused. On failure `value` stays as it was.
  static bool FromText(std::string_view text, T& value) {
    bool found = false;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto enumerator) {
      if (!found && text == enumerator.name) found = true, value = enumerator.value;
    });
    int number = 0;
    // For an empty text from_chars stops right at the end, which looks like success, so emptiness
    // is tested separately.
    if (!found &&
        std::from_chars(text.data(), text.data() + text.size(), number).ptr == text.data() + text.size() &&
        !text.empty())
      found = true, value = T(number);
    return found;
  }
  static std::string ToText(T value) {
    // The number stays as the text of a value without a name, and FromText can read it back. If
    // several names share one value, the last one described is written.
    std::string text = std::to_string(int64_t(value));
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto enumerator) {
      if (enumerator.value == value) text = enumerator.name;
    });
    return text;
  }
  static void Write(JsonWriter& json, const T& value) { json.Text(ToText(value)); }
  static bool IsDefault(const T& value) { return value == T(); }
};

/// Values that can be none.
template <class T>
struct CodecFor<std::optional<T>> {
  static void Read(const JsonView& json, std::optional<T>& value) {
    // Reading into a separate value keeps the old one when the codec throws.
    T read{};
    CodecFor<T>::Read(json, read);
    value = std::move(read);
  }
  static void Write(JsonWriter& json, const std::optional<T>& value) {
    value ? CodecFor<T>::Write(json, *value) : json.Null();
  }
  // Only none is the default: an optional that holds 0 is different from an empty one and has to
  // be told apart from it.
  static bool IsDefault(const std::optional<T>& value) { return !value; }
};

// For types with a static Parse that returns an optional and a ToString whose text Parse accepts.
// What is written can only be read again as long as these two agree.
template <class T>
struct TextCodec {
  static void Read(const JsonView& json, T& value) {
    auto parsed = T::Parse(json.Text());
    if (!parsed) throw JsonError("cannot read \"" + std::string(json.Text()) + '"');
    value = *parsed;
  }
  static void Write(JsonWriter& json, const T& value) { json.Text(value.ToString()); }
  static bool IsDefault(const T& value) { return value == T(); }
};
template <>
struct CodecFor<DateTime> : TextCodec<DateTime> {};
template <>
struct CodecFor<TimeSpan> : TextCodec<TimeSpan> {};

template <>
struct CodecFor<Value> {
  static void Read(const JsonView& json, Value& value) { value = ReadValue(json); }
  static void Write(JsonWriter& json, const Value& value) { WriteValue(json, value); }
  static bool IsDefault(const Value& value) { return value.IsNull(); }
};

// --- geometry: objects with named parts; also read from lists, and colours from texts like "#ff8f6b"

template <class T>
struct GeometryCodec {
  static void Read(const JsonView& json, T& value);
  static void Write(JsonWriter& json, const T& value);
  static bool IsDefault(const T& value) { return value == T(); }
};
template <>
struct CodecFor<Vector2> : GeometryCodec<Vector2> {};
template <>
struct CodecFor<Vector3> : GeometryCodec<Vector3> {};
template <>
struct CodecFor<Vector4> : GeometryCodec<Vector4> {};
template <>
struct CodecFor<Rect> : GeometryCodec<Rect> {};
template <>
struct CodecFor<Bounds> : GeometryCodec<Bounds> {};
template <>
struct CodecFor<Sides> : GeometryCodec<Sides> {};
template <>
struct CodecFor<Color> : GeometryCodec<Color> {
  // Hides the test of GeometryCodec, so a colour equal to Color() still counts as a value that was
  // set.
  static bool IsDefault(const Color&) { return false; }
};
template <>
struct CodecFor<Color32> : GeometryCodec<Color32> {
  static bool IsDefault(const Color32&) { return false; }
};

// --- lists and maps; their entries are always written

template <class T>
concept Relinked = requires(T& value) { CodecFor<T>::Relink(value); };

// Serves vectors and sets alike. The list is cleared once the JSON proves to be a list, so an
// entry that fails later leaves the list with only the entries before it.
template <class List>
struct ListCodec {
  using Entry = typename List::value_type;
  static void Read(const JsonView& json, List& list) {
    if (!json.IsList()) throw JsonError("expected a list");
    list.clear();
    for (size_t i = 0; i < json.Size(); ++i) {
      Entry entry{};
      try {
        // A null entry stays a default-made one instead of being skipped, so the later entries
        // keep their index: [1, null, 3] gives 1, 0, 3 in a vector of int.
        if (!json[i].IsNull()) CodecFor<Entry>::Read(json[i], entry);
      } catch (const JsonError& error) {
        // Each level of nesting passes its own index or key to the error on its way out.
        throw error.In(i);
      }
      // insert with a position works for both kinds, as a set has no push_back. A vector appends
      // here; a set takes the position as a hint only, sorts the entry in and drops duplicates.
      list.insert(list.end(), std::move(entry));
    }
  }
  static void Write(JsonWriter& json, const List& list) {
    json.BeginList();
    for (const Entry& entry : list) CodecFor<Entry>::Write(json, entry);
    json.EndList();
  }
  static bool IsDefault(const List&) { return false; }
  // Exists only if the entries can be relinked. A list of such entries therefore satisfies
  // Relinked itself, and the call reaches through nested lists and maps down to the described
  // classes.
  static void Relink(List& list)
    requires Relinked<Entry>
  {
    for (Entry& entry : list) CodecFor<Entry>::Relink(entry);
  }
};
template <class T>
struct CodecFor<std::vector<T>> : ListCodec<std::vector<T>> {};
template <class T>
struct CodecFor<std::set<T>> : ListCodec<std::set<T>> {};

// Works on JSON objects, whose keys are texts, so ReadKey and WriteKey turn each key type into a
// text and back. Both have to treat the same key types in the same way, or a written map could not
// be read again.
template <class Map>
struct MapCodec {
  using Key = typename Map::key_type;
  using Entry = typename Map::mapped_type;

  static Key ReadKey(std::string_view text) {
    if constexpr (std::same_as<Key, std::string>) {
      return Key(text);
    } else if constexpr (std::same_as<Key, char>) {
      if (text.size() != 1) throw JsonError("expected a key of one letter");
      return text[0];
    } else if constexpr (std::is_enum_v<Key>) {
      Key key{};
      if (!CodecFor<Key>::FromText(text, key)) throw JsonError("unknown key");
      return key;
    } else {
      Key key{};
      auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), key);
      // Both tests are needed: the error shows texts without a number and numbers too large for
      // Key, the end shows leftovers as in "12x".
      if (error != std::errc() || end != text.data() + text.size())
        throw JsonError("expected a whole number as key");
      return key;
    }
  }
  static std::string WriteKey(const Key& key) {
    if constexpr (std::same_as<Key, std::string>)
      return key;
    else if constexpr (std::same_as<Key, char>)
      return std::string(1, key);
    else if constexpr (std::is_enum_v<Key>)
      return CodecFor<Key>::ToText(key);
    else
      return std::to_string(key);
  }

  static void Read(const JsonView& json, Map& map) {
    if (!json.IsObject()) throw JsonError("expected an object");
    map.clear();
    // std::map has no reserve, so the call is compiled only for maps that do.
    if constexpr (requires { map.reserve(size_t()); }) map.reserve(json.Size());
    for (size_t i = 0; i < json.Size(); ++i) {
      const std::string_view text = json.Key(i);
      // This name is kept for the type of an object and never becomes an entry. It is skipped
      // before ReadKey, which would throw on it in a map with numbers as keys.
      if (text == "$type") continue;
      try {
        Entry entry{};
        if (!json[i].IsNull()) CodecFor<Entry>::Read(json[i], entry);
        // If two texts give the same key, the later entry wins. ReadKey runs inside the try, so an
        // error about a bad key carries its text too.
        map.insert_or_assign(ReadKey(text), std::move(entry));
      } catch (const JsonError& error) {
        throw error.In(text);
      }
    }
  }
  static void Write(JsonWriter& json, const Map& map) {
    json.BeginObject();
    for (const auto& [key, entry] : map) {
      json.Key(WriteKey(key));
      CodecFor<Entry>::Write(json, entry);
    }
    json.EndObject();
  }
  static bool IsDefault(const Map&) { return false; }
  static void Relink(Map& map)
    requires Relinked<Entry>
  {
    for (auto& [key, entry] : map) CodecFor<Entry>::Relink(entry);
  }
};
template <class K, class V>
struct CodecFor<OrderedMap<K, V>> : MapCodec<OrderedMap<K, V>> {};
template <class K, class V>
struct CodecFor<std::map<K, V>> : MapCodec<std::map<K, V>> {};

// --- shared values: lists and maps that can be none, described objects, assets by name

template <class T>
struct IsContainer : std::false_type {};
// A container missing from these specializations would be taken for a described class by the codec
// of shared_ptr and sent through TypeOf.
template <class T>
struct IsContainer<std::vector<T>> : std::true_type {};
template <class T>
struct IsContainer<std::set<T>> : std::true_type {};
template <class K, class V>
struct IsContainer<OrderedMap<K, V>> : std::true_type {};
template <class K, class V>
struct IsContainer<std::map<K, V>> : std::true_type {};

// Strings and containers are made and filled right here. Everything else goes through the Type of
// its class, so the object behind the pointer may be of a class derived from T. T may be const;
// Plain is the type without it, which can be filled.
template <class T>
struct CodecFor<std::shared_ptr<T>> {
  using Plain = std::remove_const_t<T>;

  static void Read(const JsonView& json, std::shared_ptr<T>& value) {
    if constexpr (IsContainer<Plain>::value || std::same_as<Plain, std::string>) {
      auto read = std::make_shared<Plain>();
      CodecFor<Plain>::Read(json, *read);
      value = std::move(read);
    } else {
      auto read = ReadObject(json, TypeOf<Plain>());
      // The new pointer shares the ownership of `read`, so the object is destroyed the way it was
      // made, whatever T is.
      value = std::shared_ptr<T>(read, static_cast<T*>(read.get()));
    }
  }
  static void Write(JsonWriter& json, const std::shared_ptr<T>& value) {
    if (!value) return json.Null();
    if constexpr (IsContainer<Plain>::value || std::same_as<Plain, std::string>) {
      CodecFor<Plain>::Write(json, *value);
    } else {
      const Type& declared = TypeOf<Plain>();
      // Both the declared type and the one chosen for writing are passed on, along with the
      // address of the whole object. If Object returns false, null takes the place of the value.
      if (!json.Object(WholeObject(*value), TypeToWrite(value.get(), declared), &declared)) json.Null();
    }
  }
  static bool IsDefault(const std::shared_ptr<T>& value) { return !value; }
  static bool IsOpen(const JsonWriter& json, const std::shared_ptr<T>& value) {
    if constexpr (IsContainer<Plain>::value || std::same_as<Plain, std::string>)
      return false;
    else
      return value && json.IsOpen(WholeObject(*value));
  }
  // Gives one address for an object no matter through which base it is seen. With a base that lies
  // 16 bytes into the object, the result is 16 bytes before `value`. Types without virtual
  // functions have no exactObject and keep their address.
  static void* WholeObject(const T& value) {
    const Type& declared = TypeOf<Plain>();
    // The const is removed only to fit the signature of exactObject, which just computes an
    // address.
    void* object = const_cast<Plain*>(&value);
    return declared.exactObject ? declared.exactObject(object) : object;
  }
};

// --- described classes held by value

template <class T>
  requires boost::describe::has_describe_members<T>::value
struct CodecFor<T> {
  static void Read(const JsonView& json, T& value) { ReadMembers(json, &value, TypeOf<T>()); }
  // A member held by value is exactly a T, so the actual and the declared type are the same.
  static void Write(JsonWriter& json, const T& value) { json.Object(&value, TypeOf<T>(), &TypeOf<T>()); }
  static bool IsDefault(const T&) { return false; }
  static void Relink(T& value) { TypeOf<T>().Relink(&value); }
};

// Returns the one codec of T, made at the first call and kept until the program ends, so its
// address may be stored. Making it only collects function pointers and needs no Type of any class.
template <class T>
const Codec& CodecOf() {
  using Traits = CodecFor<T>;
  static const Codec codec = [] {
    Codec made{
        &typeid(T),
        [](const JsonView& json, void* value) { Traits::Read(json, *static_cast<T*>(value)); },
        [](JsonWriter& json, const void* value) { Traits::Write(json, *static_cast<const T*>(value)); },
        [](const void* value) { return Traits::IsDefault(*static_cast<const T*>(value)); },
        nullptr,
        nullptr,
        nullptr};
    // The steps from here on fill in what T can do; what it cannot do stays a null pointer, so
    // callers have to test these before use.
    if constexpr (std::is_copy_assignable_v<T>)
      made.copy = [](const void* from, void* to) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (requires(const T& value) { value.empty(); })
      made.isEmpty = [](const void* value) { return static_cast<const T*>(value)->empty(); };
    // Only the codec of shared_ptr has IsOpen, as only shared objects can be met again while they
    // are being written.
    if constexpr (requires { &Traits::IsOpen; })
      made.isOpen = [](const JsonWriter& json, const void* value) {
        return Traits::IsOpen(json, *static_cast<const T*>(value));
      };
    if constexpr (Relinked<T>) made.relink = [](void* value) { Traits::Relink(*static_cast<T*>(value)); };
    return made;
  }();
  return codec;
}

// --- building the Type

namespace detail {

void AddType(std::string_view prettyName, const Type& (*describe)());

// What does not depend on the class stays out of line: it would be compiled again for each of them.
const Type& BuildType(std::string_view prettyName, const std::type_info& cpp, void (*fill)(Type& type));
void AddBase(Type& type, const Type& base, std::ptrdiff_t offset);
void AddMember(Type& type, const char* name, std::ptrdiff_t offset, const Codec& codec, bool alwaysWritten);
void AddMethod(Type& type, const char* name, Method method);

template <class T, class B>
std::ptrdiff_t BaseOffset() {
  // No object lives at this address; it serves for the arithmetic only. It must not be null,
  // because a null pointer stays null when cast to a base and the offset would be lost. If B lies
  // 8 bytes into T, the cast gives 0x10008 and the result is 8. A virtual base cannot be handled
  // this way, since its place is looked up in the object itself.
  T* object = reinterpret_cast<T*>(uintptr_t(0x10000));
  return reinterpret_cast<char*>(static_cast<B*>(object)) - reinterpret_cast<char*>(object);
}
template <class T, class M>
std::ptrdiff_t MemberOffset(M T::*member) {
  std::ptrdiff_t offset = 0;  // a pointer to a data member is its offset, in the platform's C++ ABI
  // Stops the build on platforms where a member pointer has another size and cannot be copied as
  // an offset.
  static_assert(sizeof member == sizeof offset);
  std::memcpy(&offset, &member, sizeof offset);
  return offset;
}

// Lets a method have an argument without a codec. Such a method is still described, with the type
// of its argument but without the means to make or read one.
template <class T>
concept HasTextForm = requires { &CodecFor<T>::Read; };

/// `method` with the class that declares it, its result and its arguments.
template <class T, auto method, class Result, class... Args>
Method DescribeMethod() {
  // The void appended to the arguments below keeps the list from being empty, so Argument is void
  // for a method that takes none.
  static_assert(sizeof...(Args) <= 1, "a method that is called by name takes at most one argument");
  using Argument = std::remove_cvref_t<boost::mp11::mp_front<boost::mp11::mp_list<Args..., void>>>;
  Method described{{}, 0, nullptr, nullptr, &typeid(Result), nullptr, nullptr};
  if constexpr (!std::is_void_v<Argument>) described.argumentType = &typeid(Argument);
  if constexpr (HasTextForm<Argument>) {
    described.argument = &CodecOf<Argument>();
    described.makeArgument = [] { return std::shared_ptr<void>(std::make_shared<Argument>()); };
  }
  // The caller vouches for the types behind the pointers. `object` must point to a T, `argument`
  // to an Argument if there is one, and `result` to a living object of the result type, which is
  // assigned to; a null `result` drops what the method returns. The argument is passed as const,
  // so a method that wants to change it through a reference does not compile.
  described.call = [](void* object, const void* argument, void* result) {
    const auto call = [&]() -> Result {
      T& self = *static_cast<T*>(object);
      if constexpr (std::is_void_v<Argument>)
        return (self.*method)();
      else
        return (self.*method)(*static_cast<const Argument*>(argument));
    };
    if constexpr (std::is_void_v<Result>)
      call();
    else if (result)
      *static_cast<std::remove_cvref_t<Result>*>(result) = call();
    else
      (void)call();
  };
  return described;
}
// Takes the method pointer a second time as a parameter, just to deduce the result and the
// arguments. T remains the described class, to which call casts the object.
template <class T, auto method, class Class, class Result, class... Args>
Method DescribeMethod(Result (Class::*)(Args...)) {
  return DescribeMethod<T, method, Result, Args...>();
}
template <class T, auto method, class Class, class Result, class... Args>
Method DescribeMethod(Result (Class::*)(Args...) const) {
  return DescribeMethod<T, method, Result, Args...>();
}

template <class T>
const Type& DescribeType();

/// A base is described by its own source file; only instances of templates have none.
template <class B>
const Type& DescribeBase() {
  if constexpr (PrettyName<B>().find('<') == std::string_view::npos)
    return TypeOf<B>();
  else
    return DescribeType<B>();
}

// Runs at compile time, so ALWAYS_WRITTEN has to be a constant. A class without it has no such
// members, and a name in it that fits no member has no effect.
template <class T>
consteval bool IsAlwaysWritten([[maybe_unused]] std::string_view member) {
  if constexpr (requires { T::ALWAYS_WRITTEN; })
    for (std::string_view name : T::ALWAYS_WRITTEN)
      if (name == member) return true;
  return false;
}

// Passed to BuildType as a function pointer, one for each class. A class without a description
// gets no bases, members or methods, but still the functions further down that make, find or load
// its objects.
template <class T>
void FillType(Type& type) {
  using namespace boost::describe;
  if constexpr (has_describe_members<T>::value) {
    boost::mp11::mp_for_each<describe_bases<T, mod_any_access>>([&](auto base) {
      using B = typename decltype(base)::type;
      // Only direct bases are listed, and inherited members are not repeated among those of T;
      // they come with the Type of the base, shifted by this offset.
      AddBase(type, DescribeBase<B>(), BaseOffset<T, B>());
    });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access>>([&](auto member) {
      using D = decltype(member);
      using M = std::remove_reference_t<decltype(std::declval<T&>().*D::pointer)>;
      // CodecOf does not call TypeOf, so a class may have a shared pointer to its own kind as a
      // member: its Type is asked for only when a value is read or written, not while it is still
      // being built.
      AddMember(type, D::name, MemberOffset(D::pointer), CodecOf<M>(), IsAlwaysWritten<T>(D::name));
    });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_function>>([&](auto method) {
      using D = decltype(method);
      AddMethod(type, D::name, DescribeMethod<T, D::pointer>(D::pointer));
    });
  }
  // dynamic_cast to void and typeid find the actual class only if there are virtual functions.
  if constexpr (std::is_polymorphic_v<T>) {
    type.exactObject = [](void* object) { return dynamic_cast<void*>(static_cast<T*>(object)); };
    type.exactClass = [](const void* object) -> const std::type_info& {
      return typeid(*static_cast<const T*>(object));
    };
  }
  constexpr bool canBeMade = std::is_default_constructible_v<T> && !std::is_abstract_v<T>;
  // A class with OverriddenHooks is made as a Component and leaves `make` unset; others that can
  // be made use `make`. A class that is abstract or has no default constructor gets neither.
  if constexpr (requires { T::template OverriddenHooks<T>(); }) {
    type.hooks = T::template OverriddenHooks<T>();
    if constexpr (canBeMade)
      type.makeComponent = [] { return std::shared_ptr<Component>(std::make_shared<T>()); };
  } else if constexpr (canBeMade) {
    type.make = [] { return std::shared_ptr<void>(std::make_shared<T>()); };
  }
  if constexpr (requires { T::instance(); }) type.instance = []() -> Component& { return T::instance(); };
  if constexpr (requires { T::Load(std::string_view()); })
    type.load = [](std::string_view name) {
      // Load may return a pointer to const, which shared_ptr<void> cannot take without the cast.
      return std::shared_ptr<void>(std::const_pointer_cast<T>(T::Load(name)));
    };
}

template <class T>
const Type& DescribeType() {
  // Built once, at the first call. The bases are described on the way, each through a static of
  // its own.
  static const Type& described = BuildType(PrettyName<T>(), typeid(T), &FillType<T>);
  return described;
}

// Its constructor is the whole purpose: a static object of this type registers a class before main
// begins, or when its library is loaded. The function is handed over without being called here.
struct TypeRegistration {
  TypeRegistration(std::string_view prettyName, const Type& (*describe)()) { AddType(prettyName, describe); }
};

}  // namespace detail

// Variable arguments let a type with commas through, such as OrderedMap<int, char>.
#define REGISTER_TYPE(...) REGISTER_TYPE_(__COUNTER__, __VA_ARGS__)
// This extra step expands __COUNTER__ to its number. Pasted directly, the name would contain the
// word __COUNTER__ itself, and a second registration in the same source file would clash with the
// first.
#define REGISTER_TYPE_(number, ...) REGISTER_TYPE__(number, __VA_ARGS__)
#define REGISTER_TYPE__(number, ...)                                                                \
  static const detail::TypeRegistration typeRegistration##number{detail::PrettyName<__VA_ARGS__>(), \
                                                                 &detail::DescribeType<__VA_ARGS__>};
