#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

/// What a class consists of, at run time. A class says it once, in its header:
///
///   class TimeConfig : public BaseModel {
///    public:
///     TimeSpan studioTimeOffset;
///
///     BOOST_DESCRIBE_CLASS(TimeConfig, (BaseModel), (studioTimeOffset), (), ())
///   };
///
/// with its bases and its public, protected and private members and methods (those that are called by name,
/// with at most one argument), and registers in its source file:
///
///   #include "engine/core/Describe.h"
///   REGISTER_TYPE(TimeConfig)
///
/// Interfaces need both lines as well. Give a template base a name first: the macro splits at commas.

class Component;
class JsonView;
class JsonWriter;
class Type;

/// How values of one C++ type are read, written, compared with "nothing" and copied.
struct Codec {
  const std::type_info* cpp;
  void (*read)(const JsonView& json, void* value);  ///< throws JsonError
  void (*write)(JsonWriter& json, const void* value);
  bool (*isDefault)(const void* value);  ///< 0, false or none: left out when written
  void (*copy)(const void* from, void* to);
  void (*relink)(void* value);                                ///< null for values without references
  bool (*isOpen)(const JsonWriter& json, const void* value);  ///< of shared objects: already being written
  bool (*isEmpty)(const void* value) = nullptr;               ///< of texts, lists and maps
};

/// Specialise for a type with a text form of its own: Read, Write, IsDefault and, for references, Relink.
/// Plain values, lists, maps and described classes have theirs in Describe.h.
template <class T>
struct CodecFor;

struct Member {
  std::string name;
  std::ptrdiff_t offset;
  const Codec* codec;
  bool alwaysWritten;

  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

struct Method {
  std::string name;
  std::ptrdiff_t offset;                    ///< of the class that declares it within the object
  const Codec* argument;                    ///< null when it takes none, or one that has no text form
  const std::type_info* argumentType;       ///< null when it takes none
  const std::type_info* resultType;         ///< void's when it gives none
  std::shared_ptr<void> (*makeArgument)();  ///< null when it has no text form
  void (*call)(void* object, const void* argument, void* result);

  /// Leaves what it gives in `result`, a value of that type, unless that is null.
  void Call(void* object, const void* argument = nullptr, void* result = nullptr) const {
    call(static_cast<char*>(object) + offset, argument, result);
  }
};

class Type {
 public:
  struct Base {
    const Type* type;
    std::ptrdiff_t offset;
  };

  std::string name;  ///< without namespaces, also those of template arguments
  const std::type_info* cpp;
  std::vector<Base> bases;
  std::vector<Member> members;                ///< the bases' first, then its own, in the order of declaration
  std::vector<Method> methods;                ///< its own first
  std::shared_ptr<void> (*make)() = nullptr;  ///< null for an abstract class and for components
  std::shared_ptr<void> (*load)(std::string_view) = nullptr;  ///< for assets, which documents name instead
  void* (*exactObject)(void*) = nullptr;                      ///< the whole object of which this is a base
  const std::type_info& (*exactClass)(const void*) = nullptr;
  std::shared_ptr<Component> (*makeComponent)() = nullptr;  ///< null for all other classes
  Component& (*instance)() = nullptr;  ///< of classes with a static `instance()`: the one that lives
  unsigned hooks = 0;                  ///< of components: what they override

  /// By its name without namespaces; null when no such class is registered.
  static const Type* Find(std::string_view name);
  static const Type* Find(const std::type_info& cpp);

  bool Is(const Type& base) const;
  /// The part of an object of this class that is a `base`; null when it has none.
  void* Cast(void* object, const Type& base) const;
  /// After a copy of a tree: leads the references in an object of this class to the copy's own parts.
  void Relink(void* object) const;
  const Member* FindMember(std::string_view name) const;
  const Method* FindMethod(std::string_view name) const;
};

namespace detail {
template <class T>
constexpr std::string_view PrettyName() {
  constexpr std::string_view text = __PRETTY_FUNCTION__;
  constexpr size_t start = text.find("T = ") + 4;
  return text.substr(start, text.rfind(']') - start);
}
const Type& RequireType(std::string_view prettyName);
std::string WithoutNamespaces(std::string_view prettyName);
}  // namespace detail

/// The class's name without namespaces; the class may be incomplete and unregistered.
template <class T>
const std::string& NameOf() {
  static const std::string name = detail::WithoutNamespaces(detail::PrettyName<T>());
  return name;
}

/// The registered description of a class, which may be incomplete here.
template <class T>
const Type& TypeOf() {
  static const Type& type = detail::RequireType(detail::PrettyName<std::remove_const_t<T>>());
  return type;
}

/// The exact class of an object, which may be a subclass of T.
template <class T>
const Type& ExactType(const T& object) {
  const Type* type = Type::Find(typeid(object));
  return type ? *type : TypeOf<T>();
}

/// The name of an object's exact class without namespaces, registered or not.
std::string ClassName(const std::type_info& cpp);
template <class T>
std::string ClassName(const T& object) {
  return ClassName(typeid(object));
}
