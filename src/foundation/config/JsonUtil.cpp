/*
 * Converts between JSON text and described objects, and reshapes JSON text. Reading goes through
 * detail::Read, which turns exceptions into a log entry and a false result. Writing goes through a
 * member's or type's codec, and Pack chains the text steps that give a document its handwritten
 * look.
 */
#include "foundation/config/JsonUtil.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

#include "engine/core/Log.h"
#include "foundation/text/StringUtil.h"

namespace JsonUtil {

using Quorvane::StringUtil::ReplaceAll;

namespace {

/// Takes a sign, and the blanks before it, off the front of a text.
bool TakeSign(std::string_view& text, char sign) {
  const size_t first = text.find_first_not_of(" \t\r\n");
  // On a mismatch the text stays whole, its leading blanks included.
  if (first == text.npos || text[first] != sign) return false;
  text.remove_prefix(first + 1);
  return true;
}

/// For what follows a "$type" key: where its value ends when that is one bare word, else 0.
size_t EndOfBareName(std::string_view afterKey) {
  std::string_view value = afterKey;
  if (!TakeSign(value, ':') || !TakeSign(value, '"')) return 0;
  // The unsigned parameter matters: isalnum is undefined for the negative values a plain char can
  // have.
  const auto end = std::ranges::find_if(value, [](unsigned char c) { return !std::isalnum(c) && c != '_'; });
  // The closing quote must follow the word directly. "Foo, Bar" stops at the comma and counts as
  // not bare, so a name that already has a suffix is left alone.
  const bool isBare = end != value.begin() && end != value.end() && *end == '"';
  // Counted from the end of the key, with colon and opening quote included: for `: "Foo"` the
  // result is 6.
  return isBare ? size_t(end - afterKey.begin()) : 0;
}

std::string OnOneLine(std::string_view text) {
  // Pairs are reduced first, so that no carriage return stays behind when the line feed becomes a
  // blank.
  std::string line = ReplaceAll(text, "\r\n", "\n");
  std::ranges::replace(line, '\n', ' ');
  std::erase(line, '\t');
  return line;
}

}  // namespace

// --- reading

bool detail::Read(std::string_view typeName, std::string_view text,
                  const std::function<void(const JsonView&)>& read) {
  if (text.empty()) return false;
  try {
    const JsonDocument document{std::string(text)};
    // A document that is just null counts as "nothing there", not as an error.
    if (document.Root().IsNull()) return false;
    read(document.Root());
    return true;
  } catch (const std::exception& error) {
    Log::Error(fmt::format("Failed to deserialize {0}! {1}", typeName, error.what()));
    return false;
  }
}

std::shared_ptr<void> DeserializeObject(const Type* type, std::string_view text) {
  if (!type) {
    Log::Warning("Cannot deserialize; type is null.");
    return nullptr;
  }
  std::shared_ptr<void> object;
  // Assigned only when ReadObject returns, so a failure leaves the result null.
  detail::Read(type->name, text, [&](const JsonView& json) { object = ReadObject(json, *type); });
  return object;
}

bool DeserializeMember(void* object, const Type& type, const Member& member, std::string_view text) {
  return detail::Read(type.name + '.' + member.name, text, [&](const JsonView& json) {
    // A list that fails halfway would be left half read: a spare object finds that out first.
    if (type.make) member.codec->read(json, member.In(type.make().get()));
    member.codec->read(json, member.In(object));
  });
}

// --- writing

std::string detail::Write(const Codec& codec, const void* value, Formatting formatting) {
  JsonWriter writer(formatting == Formatting::Indented);
  codec.write(writer, value);
  return writer.Take();
}

std::string detail::Pack(std::string indented) {
  // Tabs have to come before packing: OnOneLine erases tabs but keeps blanks, so indentation made
  // of blanks would end up inside the packed line.
  return PackObjects(StripAssemblySuffixes(ReplaceAll(indented, "  ", "\t")));
}

std::string SerializeMember(const void* object, const Member& member) {
  return detail::Write(*member.codec, member.In(object), Formatting::None);
}

// --- steps on the text

std::string InjectAssemblySuffixes(std::string_view text) {
  constexpr std::string_view KEY = "\"$type\"";
  std::string injected;
  for (size_t key; (key = text.find(KEY)) != text.npos;) {
    const size_t afterKey = key + KEY.size();
    const size_t name = EndOfBareName(text.substr(afterKey));
    // Copies up to the end of the name, so the suffix lands before the closing quote. When the
    // name isn't bare, `name` is 0 and only the text through the key is copied.
    injected += text.substr(0, afterKey + name);
    if (name) injected += ASSEMBLY_SUFFIX;
    text.remove_prefix(afterKey + name);
  }
  return injected.append(text);
}

std::string StripAssemblySuffixes(std::string text) {
  return ReplaceAll(text, ASSEMBLY_SUFFIX, "");
}

std::string PackObjects(std::string_view text) {
  std::string packed;
  for (size_t open; (open = text.find('{')) != text.npos;) {
    // The next bracket decides: a closing brace means that the object holds no other object or
    // list.
    const size_t next = text.find_first_of("{}[]", open + 1);
    if (next == text.npos) break;
    const std::string_view inside = text.substr(open, next - open);
    packed += text.substr(0, open);
    packed += text[next] == '}' ? OnOneLine(inside) : std::string(inside);
    // The bracket itself stays in the text, so a nested object is examined in the next round. In
    // `{"a":{"b":1}}` the outer start is copied unchanged, then `{"b":1` is packed.
    text.remove_prefix(next);
  }
  return packed.append(text);
}

}  // namespace JsonUtil
