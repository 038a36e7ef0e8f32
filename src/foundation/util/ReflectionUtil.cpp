/*
 * Looks up a described member of an object by its exact name and carries its value through JSON in
 * both directions. The getters and the setter first go through FindMember, which handles a null
 * object and an unknown name, so the code after it can rely on both. GetGenericArgument works
 * apart from them, on the text of the type's name alone.
 */
#include "foundation/util/ReflectionUtil.h"

#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace ReflectionUtil {

static const Member* FindMember(Subject obj, std::string_view name, const char* action, bool suppressDebug) {
  const Member* member = obj.object ? obj.type->FindMember(name) : nullptr;
  if (member || suppressDebug) return member;

  if (obj.object)
    Log::Warning(fmt::format("Cannot {}; {} does not have a field or property named \"{}\".", action,
                             obj.type->name, name));
  else
    Log::Warning(fmt::format("Cannot {}; obj is null.", action));
  return nullptr;
}

const Codec* GetFieldOrPropertyType(Subject obj, std::string_view fieldOrPropertyName, bool suppressDebug) {
  const Member* member = FindMember(obj, fieldOrPropertyName, "get field or property type", suppressDebug);
  return member ? member->codec : nullptr;
}

Value GetFieldOrPropertyValue(Subject obj, std::string_view fieldOrPropertyName, bool suppressDebug) {
  const Member* member = FindMember(obj, fieldOrPropertyName, "get field or property value", suppressDebug);
  if (!member) return {};
  JsonWriter json;
  member->codec->write(json, member->In(obj.object));
  return ReadJsonValue(json.Take());
}

void SetFieldOrPropertyValue(Subject obj, std::string_view fieldOrPropertyName, const Value& value,
                             bool suppressDebug) {
  if (!FindMember(obj, fieldOrPropertyName, "set field or property value", suppressDebug)) return;
  // The value is wrapped as a document with this one member, so the ordinary member reader
  // converts it.
  const JsonDocument json(WriteJson(Value(ValueMap{{std::string(fieldOrPropertyName), value}})));
  ReadMembers(json.Root(), obj.object, *obj.type);
}

/// "Layout<Cell, Tuple<int, int>>" has "Cell" and "Tuple<int, int>".
static std::vector<std::string> ArgumentsOf(std::string_view className) {
  std::vector<std::string> arguments;
  int depth = 0;
  for (const char c : className) {
    // A closing bracket counts before the character is handled and an opening one after it. So the
    // outermost pair is dropped, while the inner pair of "Tuple<int, int>" sits at depth 1 or more
    // and is kept, as is its comma at depth 2.
    if (c == '>') --depth;
    if ((c == '<' && depth == 0) || (c == ',' && depth == 1))
      arguments.emplace_back();
    else if (depth > 0 && (c != ' ' || !arguments.back().empty()))
      arguments.back() += c;
    if (c == '<') ++depth;
  }
  return arguments;
}

std::string GetGenericArgument(const Type* type, int index, bool suppressDebug) {
  const auto arguments = ArgumentsOf(type ? type->name : "");
  if (index >= 0 && index < int(arguments.size())) return arguments[index];
  if (!suppressDebug)
    Log::Warning(type ? "Cannot get generic argument; index is out of range."
                      : "Cannot get generic argument; type is null.");
  return "";
}

}  // namespace ReflectionUtil
