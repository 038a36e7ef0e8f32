#pragma once

#include <string>
#include <string_view>

#include "engine/core/Type.h"
#include "engine/core/Value.h"

/// The described members of an object by their exact names. Their values go in and out in their JSON form.
/// What is missing gives none and, unless `suppressDebug`, a warning.
namespace ReflectionUtil {

/// An object of any described class, seen as the class that it really has; or none.
struct Subject {
  void* object = nullptr;
  const Type* type = nullptr;

  Subject(std::nullptr_t) {}
  template <class T>
  Subject(T* pointer) {
    if (!pointer) return;
    type = &ExactType(*pointer);
    object = type == &TypeOf<T>() ? pointer : TypeOf<T>().exactObject(pointer);
  }
};

const Codec* GetFieldOrPropertyType(Subject obj, std::string_view fieldOrPropertyName,
                                    bool suppressDebug = false);
Value GetFieldOrPropertyValue(Subject obj, std::string_view fieldOrPropertyName, bool suppressDebug = false);
/// Throws a JsonError when the value does not fit the member. As in a document, none leaves it as it is.
void SetFieldOrPropertyValue(Subject obj, std::string_view fieldOrPropertyName, const Value& value,
                             bool suppressDebug = false);

/// The name of an argument of a class template; empty when there is none.
std::string GetGenericArgument(const Type* type, int index, bool suppressDebug = false);

}  // namespace ReflectionUtil
