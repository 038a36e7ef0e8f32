#pragma once

#include <string>

#include "engine/core/Type.h"

/// Tells which members a document has left unset, so that common values can fill them.
namespace TypeUtil {

/// Zero, or none for what can be none.
template <class T>
T GetDefaultValue() {
  return T();
}

/// The same question at run time, about a described member of an object. An empty text counts as none.
inline bool HasDefaultValue(const Member& member, const void* object) {
  const void* value = member.In(object);
  if (*member.codec->cpp == typeid(std::string)) return static_cast<const std::string*>(value)->empty();
  return member.codec->isDefault(value);
}

}  // namespace TypeUtil
