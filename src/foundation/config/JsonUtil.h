#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Describe.h"

/// The game's one JSON form, for configuration, the player save, logs and tools (see engine/core/Json.h).
/// What can't be read is an error in the log and gives none. Only source files include this.
///
///   auto user = JsonUtil::DeserializeObject<UserModel>(text);
///   auto versions = JsonUtil::DeserializeObject<OrderedMap<std::string, int>>(text);
///   std::string save = JsonUtil::SerializeObject(user);
namespace JsonUtil {

enum class Formatting { None, Indented };

/// What follows the class's name in a written "$type".
inline const std::string ASSEMBLY_SUFFIX = ", " + std::string(TYPE_MODULE);

namespace detail {
template <class T>
concept Described = boost::describe::has_describe_members<T>::value;

/// False, with the error in the log, when the text or `read` fails; silently for an empty text and for null.
bool Read(std::string_view typeName, std::string_view text, const std::function<void(const JsonView&)>& read);
std::string Write(const Codec& codec, const void* value, Formatting formatting);
std::string Pack(std::string indented);
}  // namespace detail

// --- reading

/// None also for an empty text, silently. The result points to the part that is a `type`.
std::shared_ptr<void> DeserializeObject(const Type* type, std::string_view text);

/// T is a described class, a list, a map, a Value, or anything else that can be a described member.
template <class T>
std::shared_ptr<T> DeserializeObject(std::string_view text) {
  if constexpr (detail::Described<T>) {
    return std::static_pointer_cast<T>(DeserializeObject(&TypeOf<T>(), text));
  } else {
    auto value = std::make_shared<T>();
    const auto read = [&](const JsonView& json) { CodecFor<T>::Read(json, *value); };
    return detail::Read(NameOf<T>(), text, read) ? value : nullptr;
  }
}

/// Reads one member of an object from a text of its own. False, and the object as it was, when the text is
/// empty, null or unreadable.
bool DeserializeMember(void* object, const Type& type, const Member& member, std::string_view text);

// --- writing

template <class T>
std::string SerializeObject(const T& value, Formatting formatting = Formatting::None) {
  if constexpr (detail::Described<T>)
    return WriteJson(value, formatting == Formatting::Indented);
  else
    return detail::Write(CodecOf<T>(), &value, formatting);
}
template <class T>
std::string SerializeObject(const std::shared_ptr<T>& value, Formatting formatting = Formatting::None) {
  return value ? SerializeObject(*value, formatting) : "null";
}
template <class T>
std::string SerializeObjectIndented(const T& value) {
  return SerializeObject(value, Formatting::Indented);
}
/// As documents are written by hand: tabs, bare class names, each innermost object on one line.
template <class T>
std::string SerializeAndPackObject(const T& value) {
  return detail::Pack(SerializeObjectIndented(value));
}

/// For the body of a report.
template <class T>
Value ToValue(const T& value) {
  return ReadJsonValue(SerializeObject(value));
}

/// One member of an object as a text of its own, also when it is 0, false or none.
std::string SerializeMember(const void* object, const Member& member);

// --- steps on the text

/// Gives each bare class name in a "$type" the module's name. Reading needs none.
std::string InjectAssemblySuffixes(std::string_view text);
std::string StripAssemblySuffixes(std::string text);
/// Puts each object that holds neither an object nor a list on one line.
std::string PackObjects(std::string_view text);

}  // namespace JsonUtil
