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

/// The same question at run time, about a described member of an object. An empty text, list or map counts as
/// none.
inline bool HasDefaultValue(const Member& member, const void* object) {
  const void* value = member.In(object);
  return member.codec->isEmpty ? member.codec->isEmpty(value) : member.codec->isDefault(value);
}

/// Gives `object` the member's value in `common` unless it has one of its own; says whether it did. What the
/// value points to is shared.
inline bool FillFrom(const Member& member, void* object, const void* common) {
  if (HasDefaultValue(member, common) || !HasDefaultValue(member, object)) return false;
  member.codec->copy(member.In(common), member.In(object));
  return true;
}

}  // namespace TypeUtil
