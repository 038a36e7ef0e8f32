/*
 * Reads JSON into described objects, untyped values and geometry, and writes them back. On the way
 * in, RapidJSON parses a document into a tree, JsonView looks at its nodes, and the reading
 * functions walk it and hand each known member to its codec. Errors start at the innermost value
 * and gain a step of their path at each member they leave. On the way out, Object walks a type's
 * members and keeps a stack of open objects, by which cycles are recognised. The nesting depth and
 * the collector of unknown members are global state.
 */
#include "engine/core/Json.h"

#define RAPIDJSON_HAS_STDSTRING 1
#include <fmt/core.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/UnknownMembers.h"

namespace {

constexpr int DEEPEST = 200;  // levels that a document may nest
int g_depth = 0;

// Counts one level for as long as it lives. The constructor throws before it counts, and a throw
// there skips the destructor, so the count stays balanced: the 200th level passes, the 201st
// throws.
struct Level {
  Level() {
    if (g_depth == DEEPEST) throw JsonError("nested too deeply");
    ++g_depth;
  }
  ~Level() { --g_depth; }
};

const rapidjson::Value& Node(const void* node) {
  return *static_cast<const rapidjson::Value*>(node);
}
// A null value that stands for whatever isn't there. Has compares against its address, so a member
// that is written as null still counts as there.
const rapidjson::Value NOTHING;

std::string Where(const std::string& text, size_t offset) {
  offset = std::min(offset, text.size());
  const auto begin = text.begin(), end = begin + offset;
  const size_t lineStart = offset ? text.rfind('\n', offset - 1) + 1 : 0;
  return fmt::format("line {}, column {}", std::count(begin, end, '\n') + 1, offset - lineStart + 1);
}

/// Documents written by hand may hold raw tabs inside their texts.
std::string EscapeTabsInTexts(const std::string& text) {
  std::string escaped;
  bool inText = false;
  for (size_t i = 0; i < text.size(); ++i) {
    // Copies the backslash here and the character after it below, so that an escaped quote doesn't
    // end the text.
    if (inText && text[i] == '\\' && i + 1 < text.size()) {
      escaped += text[i++];
    } else if (text[i] == '"') {
      inText = !inText;
    } else if (inText && text[i] == '\t') {
      escaped += "\\t";
      continue;
    }
    escaped += text[i];
  }
  return escaped;
}

}  // namespace

JsonError::JsonError(std::string reason) : JsonError("", std::move(reason)) {}
// The base class is built before the members, so where and why are still whole when the message is
// put together, and are moved from only afterwards.
JsonError::JsonError(std::string where, std::string why)
    : std::runtime_error(where.empty() ? why : where + ": " + why),
      place(std::move(where)),
      reason(std::move(why)) {}

JsonError JsonError::In(std::string_view member) const {
  std::string outer(member);
  // An index follows its list without a dot: "items" around "[2].x" gives "items[2].x", while "a"
  // around "b" gives "a.b".
  if (!place.empty() && place[0] != '[') outer += '.';
  return {outer + place, reason};
}
JsonError JsonError::In(size_t index) const {
  return In(fmt::format("[{}]", index));
}

// --- reading

JsonView::Kind JsonView::GetKind() const {
  switch (Node(m_node).GetType()) {
    case rapidjson::kNullType:
      return Kind::Null;
    case rapidjson::kFalseType:
    case rapidjson::kTrueType:
      return Kind::Bool;
    case rapidjson::kNumberType:
      return Kind::Number;
    case rapidjson::kStringType:
      return Kind::Text;
    case rapidjson::kArrayType:
      return Kind::List;
    default:
      return Kind::Object;
  }
}

bool JsonView::IsInteger() const {
  return Node(m_node).IsInt64();
}

bool JsonView::Bool() const {
  const auto& node = Node(m_node);
  if (node.IsBool()) return node.GetBool();
  if (node.IsString() && (Text() == "true" || Text() == "True")) return true;
  if (node.IsString() && (Text() == "false" || Text() == "False")) return false;
  throw JsonError("expected true or false");
}

// Takes an integer, a floating-point number without a fraction, such as 3.0 or 1e3, or a text that
// is a whole number from end to end. The range is checked last, for all three.
int64_t JsonView::Integer(int64_t minimum, int64_t maximum) const {
  const auto& node = Node(m_node);
  int64_t value = 0;
  if (node.IsInt64()) {
    value = node.GetInt64();
  } else if (node.IsDouble() && std::trunc(node.GetDouble()) == node.GetDouble() &&
             std::abs(node.GetDouble()) < 9e18) {
    // The bound of 9e18 lies below the largest int64_t, about 9.22e18, so this conversion can't
    // overflow.
    value = int64_t(node.GetDouble());
  } else if (node.IsString()) {
    const std::string_view text = Text();
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) throw JsonError("expected a whole number");
  } else {
    throw JsonError("expected a whole number");
  }
  if (value < minimum || value > maximum) throw JsonError(fmt::format("{} is out of range", value));
  return value;
}

double JsonView::Number() const {
  const auto& node = Node(m_node);
  if (node.IsNumber()) return node.GetDouble();
  double value = 0;
  const std::string_view text = node.IsString() ? Text() : "";
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // from_chars also reads "inf" and "nan", hence the check for a finite value. A value that is
  // neither number nor text arrives here as an empty text.
  if (text.empty() || error != std::errc() || end != text.data() + text.size() || !std::isfinite(value))
    throw JsonError("expected a number");
  return value;
}

std::string_view JsonView::Text() const {
  const auto& node = Node(m_node);
  if (!node.IsString()) throw JsonError("expected a text");
  return {node.GetString(), node.GetStringLength()};
}

size_t JsonView::Size() const {
  const auto& node = Node(m_node);
  return node.IsArray() ? node.Size() : node.IsObject() ? node.MemberCount() : 0;
}

JsonView JsonView::operator[](size_t index) const {
  const auto& node = Node(m_node);
  if (node.IsArray() && index < node.Size()) return JsonView(&node[rapidjson::SizeType(index)]);
  if (node.IsObject() && index < node.MemberCount()) return JsonView(&(node.MemberBegin() + index)->value);
  return JsonView(&NOTHING);
}

// Checks nothing: the value must be an object and the index below Size().
std::string_view JsonView::Key(size_t index) const {
  const auto& name = (Node(m_node).MemberBegin() + index)->name;
  return {name.GetString(), name.GetStringLength()};
}

bool JsonView::Has(std::string_view key) const {
  return (*this)[key].m_node != &NOTHING;
}

JsonView JsonView::operator[](std::string_view key) const {
  const auto& node = Node(m_node);
  if (!node.IsObject()) return JsonView(&NOTHING);
  const auto it = node.FindMember(rapidjson::Value(rapidjson::StringRef(key.data(), key.size())));
  return JsonView(it == node.MemberEnd() ? &NOTHING : &it->value);
}

// Lives behind a pointer so that its address survives a move of the JsonDocument: a short
// std::string may keep its characters within itself, and the parsed nodes point at them.
struct JsonDocument::Data {
  std::string text;  // the texts of the document point into it
  rapidjson::Document document;
};

JsonDocument::JsonDocument(std::string text) : m_data(std::make_unique<Data>()) {
  // The iterative parser doesn't recurse, so deeply nested input can't exhaust the stack here;
  // Level limits the depth later, when values are read.
  constexpr unsigned FLAGS =
      rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag | rapidjson::kParseIterativeFlag;
  if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
  // Parsing in place overwrites the text, so each attempt works on a copy of its own.
  const auto parse = [&](std::string source) {
    m_data->text = std::move(source);
    return !m_data->document.ParseInsitu<FLAGS>(m_data->text.data()).HasParseError();
  };
  if (parse(text)) return;
  if (text.find('\t') != std::string::npos && parse(EscapeTabsInTexts(text))) return;
  // Known to fail again, but now the offset of the error refers to the text as given and not to
  // the longer one with escaped tabs.
  parse(text);
  throw JsonError(Where(text, m_data->document.GetErrorOffset()),
                  rapidjson::GetParseError_En(m_data->document.GetParseError()));
}
JsonDocument::~JsonDocument() = default;
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;

JsonView JsonDocument::Root() const {
  return JsonView(&m_data->document);
}

static UnknownMembers* g_unknownMembers = nullptr;

UnknownMembers::UnknownMembers() {
  g_unknownMembers = this;
}
UnknownMembers::~UnknownMembers() {
  g_unknownMembers = nullptr;
}

// Walks the document and not the type, so a member that the document lacks keeps its value; null
// and unknown ones are passed over too. If a member occurs twice, both are read, the later one
// last.
void ReadMembers(const JsonView& json, void* object, const Type& type) {
  if (!json.IsObject()) throw JsonError("expected an object");
  const Level level;
  for (size_t i = 0, count = json.Size(); i < count; ++i) {
    const Member* member = type.FindMember(json.Key(i));
    if (!member && g_unknownMembers && json.Key(i) != "$type")
      g_unknownMembers->names.insert(fmt::format("{}.{}", type.name, json.Key(i)));
    if (!member || json[i].IsNull()) continue;
    try {
      member->codec->read(json[i], member->In(object));
    } catch (const JsonError& error) {
      throw error.In(json.Key(i));
    }
  }
}

/// The class that "$type" names; null without the member.
static const Type* NamedType(const JsonView& json) {
  const JsonView tag = json["$type"];
  if (!tag.IsText()) return nullptr;
  std::string_view name = tag.Text();
  // Cuts off the module: "Name, Module" gives "Name". Without a comma, find gives npos and the
  // name stays whole.
  name = name.substr(0, name.find(','));
  const Type* type = Type::Find(name);
  if (!type) throw JsonError("$type", "unknown class " + std::string(name));
  return type;
}

std::shared_ptr<void> ReadObject(const JsonView& json, const Type& declared) {
  if (json.IsNull()) return nullptr;
  // A type with a loader is given as a text, which the loader turns into the object; an object
  // written in place is an error here.
  if (declared.load) return declared.load(json.Text());
  if (!json.IsObject()) throw JsonError("expected an object");
  const Type* named = NamedType(json);
  const Type& type = named ? *named : declared;
  if (!type.Is(declared)) throw JsonError("$type", type.name + " is no " + declared.name);
  if (!type.make) throw JsonError("$type", "names no class that can be made for " + declared.name);
  const auto object = type.make();
  ReadMembers(json, object.get(), type);
  // Shares ownership of the whole object while pointing at its declared part, so the whole lives
  // as long as this pointer, even if the two addresses differ.
  return {object, type.Cast(object.get(), declared)};
}

// With makesObjects, a map whose "$type" is a text becomes an object of the named class; otherwise
// it stays a map with "$type" as an ordinary entry.
static Value ToValue(const JsonView& json, bool makesObjects) {
  // A described object within an untyped value counts twice towards the limit, here and in
  // ReadMembers.
  const Level level;
  switch (json.GetKind()) {
    case JsonView::Kind::Null:
      return {};
    case JsonView::Kind::Bool:
      return json.Bool();
    case JsonView::Kind::Text:
      return json.Text();
    case JsonView::Kind::Number: {
      if (!json.IsInteger()) return json.Number();
      const int64_t number = json.Integer();
      // The smaller type wins if it fits: 5 becomes an int32_t, 3000000000 an int64_t. Fractions
      // and integers beyond int64_t have already left as double.
      return number >= INT32_MIN && number <= INT32_MAX ? Value(int32_t(number)) : Value(number);
    }
    case JsonView::Kind::List: {
      ValueList list;
      for (size_t i = 0; i < json.Size(); ++i) list.push_back(ToValue(json[i], makesObjects));
      return list;
    }
    case JsonView::Kind::Object:
      break;
  }
  const Type* type = makesObjects ? NamedType(json) : nullptr;
  if (type) return AnyObject{ReadObject(json, *type), type};
  ValueMap map;
  for (size_t i = 0; i < json.Size(); ++i)
    map.insert_or_assign(std::string(json.Key(i)), ToValue(json[i], makesObjects));
  return map;
}

Value ReadValue(const JsonView& json) {
  return ToValue(json, /*makesObjects=*/true);
}

std::shared_ptr<void> ReadJson(std::string text, const Type& type) {
  const JsonDocument document(std::move(text));
  return ReadObject(document.Root(), type);
}

Value ReadJsonValue(std::string text) {
  const JsonDocument document(std::move(text));
  return ToValue(document.Root(), /*makesObjects=*/false);
}

// --- writing

struct JsonWriter::Data {
  // Both writers fill the same buffer, but each keeps its own nesting state, so the choice between
  // them must not change within a document.
  rapidjson::StringBuffer buffer;
  rapidjson::PrettyWriter<rapidjson::StringBuffer> pretty{buffer};
  rapidjson::Writer<rapidjson::StringBuffer> plain{buffer};
  bool indented;
  // The objects being written, outermost first. A first member has its object's address, but not its class.
  std::vector<std::pair<const void*, const Type*>> open;

  template <class Write>
  void With(Write write) {
    indented ? write(pretty) : write(plain);
  }
};

JsonWriter::JsonWriter(bool indented) : m_data(std::make_unique<Data>()) {
  m_data->indented = indented;
  m_data->pretty.SetIndent(' ', 2);
}
JsonWriter::~JsonWriter() = default;

void JsonWriter::Null() {
  m_data->With([](auto& out) { out.Null(); });
}
void JsonWriter::Bool(bool value) {
  m_data->With([&](auto& out) { out.Bool(value); });
}
void JsonWriter::Integer(int64_t value) {
  m_data->With([&](auto& out) { out.Int64(value); });
}
void JsonWriter::Text(std::string_view value) {
  m_data->With([&](auto& out) { out.String(value.data(), rapidjson::SizeType(value.size())); });
}
void JsonWriter::Key(std::string_view key) {
  m_data->With([&](auto& out) { out.Key(key.data(), rapidjson::SizeType(key.size())); });
}
void JsonWriter::BeginObject() {
  m_data->With([](auto& out) { out.StartObject(); });
}
void JsonWriter::EndObject() {
  m_data->With([](auto& out) { out.EndObject(); });
}
void JsonWriter::BeginList() {
  m_data->With([](auto& out) { out.StartArray(); });
}
void JsonWriter::EndList() {
  m_data->With([](auto& out) { out.EndArray(); });
}

/// The shortest text that reads back as the same number, and as a number with a fraction.
template <class Number, class Data>
static void WriteFraction(Data& data, Number value) {
  if (!std::isfinite(value)) {
    Log::Error("Cannot write an infinite or undefined number; 0 is written.");
    value = 0;
  }
  char text[40];
  char* end = std::to_chars(text, text + sizeof text - 2, value).ptr;
  // 1 comes out as "1" and becomes "1.0", so that reading it gives a floating-point number and not
  // an integer; "0.5" and "1e+20" stay.
  if (std::string_view(text, end).find_first_of(".e") == std::string_view::npos) *end++ = '.', *end++ = '0';
  data.With([&](auto& out) { out.RawValue(text, end - text, rapidjson::kNumberType); });
}
// Kept apart from double because the shortest text depends on the type: 0.1f gives 0.1, but
// widened to double 0.10000000149011612.
void JsonWriter::Number(float value) {
  WriteFraction(*m_data, value);
}
void JsonWriter::Number(double value) {
  WriteFraction(*m_data, value);
}

// Goes by the address alone, whereas Object also compares the class.
bool JsonWriter::IsOpen(const void* object) const {
  return std::any_of(m_data->open.begin(), m_data->open.end(),
                     [&](const auto& open) { return open.first == object; });
}

bool JsonWriter::Object(const void* object, const Type& type, const Type* declared) {
  auto& open = m_data->open;
  if (std::find(open.begin(), open.end(), std::pair(object, &type)) != open.end()) return false;
  open.emplace_back(object, &type);
  BeginObject();
  // A null `declared` differs from every type, so the class is then written in any case, as for
  // the objects in WriteValue.
  if (&type != declared) {
    Key("$type");
    Text(fmt::format("{}, {}", type.name, TYPE_MODULE));
  }
  for (const Member& member : type.members) {
    const void* value = member.In(object);
    // Reading leaves absent members as the constructor set them. Where that is 5, a 0 left out
    // here would come back as 5, unless alwaysWritten is set.
    if (!member.alwaysWritten && member.codec->isDefault(value)) continue;
    if (member.codec->isOpen && member.codec->isOpen(*this, value))
      continue;  // leads back to where it came from
    Key(member.name);
    member.codec->write(*this, value);
  }
  EndObject();
  open.pop_back();
  return true;
}

void WriteValue(JsonWriter& json, const Value& value) {
  std::visit(
      [&](const auto& data) {
        using T = std::decay_t<decltype(data)>;
        if constexpr (std::is_same_v<T, std::monostate>) {
          json.Null();
        } else if constexpr (std::is_same_v<T, AnyObject>) {
          // Object writes nothing when it returns false, so a null takes the place; otherwise a
          // key could be left without a value.
          if (!data.object || !json.Object(data.object.get(), *data.type, nullptr)) json.Null();
        } else if constexpr (std::is_same_v<T, std::shared_ptr<ValueList>>) {
          if (!data) return json.Null();
          json.BeginList();
          for (const Value& entry : *data) WriteValue(json, entry);
          json.EndList();
        } else if constexpr (std::is_same_v<T, std::shared_ptr<ValueMap>>) {
          if (!data) return json.Null();
          json.BeginObject();
          for (const auto& [key, entry] : *data) {
            json.Key(key);
            WriteValue(json, entry);
          }
          json.EndObject();
        } else {
          CodecFor<T>::Write(json, data);
        }
      },
      value.GetData());
}

std::string JsonWriter::Take() {
  return {m_data->buffer.GetString(), m_data->buffer.GetSize()};
}

const Type& TypeToWrite(const void* object, const Type& declared) {
  if (!declared.exactClass) return declared;
  const std::type_info& cpp = declared.exactClass(object);
  if (const Type* exact = Type::Find(cpp)) return *exact;
  Log::Error(ClassName(cpp) + " lacks REGISTER_TYPE, and is written as " + declared.name + '.');
  return declared;
}

std::string WriteJson(const void* object, const Type& type, bool indented) {
  JsonWriter writer(indented);
  const Type& exact = TypeToWrite(object, type);
  // The members of the exact class are found from the start of the whole object, which can lie
  // elsewhere than the part that was handed in.
  void* whole = type.exactObject ? type.exactObject(const_cast<void*>(object)) : const_cast<void*>(object);
  // With the exact class passed as the declared one, the root gets no "$type"; whoever reads the
  // text has to know the class.
  writer.Object(whole, exact, &exact);
  return writer.Take();
}

std::string WriteJson(const Value& value, bool indented) {
  JsonWriter writer(indented);
  WriteValue(writer, value);
  return writer.Take();
}

// --- geometry

namespace {

// Names one float of a geometry value and points at it, so that reading and writing share one
// table per type. The pointer is valid only as long as that value.
struct Part {
  const char* name;
  float* value;
};
std::vector<Part> Parts(Vector2& v) {
  return {{"x", &v.x}, {"y", &v.y}};
}
std::vector<Part> Parts(Vector3& v) {
  return {{"x", &v.x}, {"y", &v.y}, {"z", &v.z}};
}
// The order counts for lists: w comes first, so [1, 0, 0, 0] sets w to 1.
std::vector<Part> Parts(Vector4& v) {
  return {{"w", &v.w}, {"x", &v.x}, {"y", &v.y}, {"z", &v.z}};
}
std::vector<Part> Parts(Rect& v) {
  return {{"x", &v.x}, {"y", &v.y}, {"width", &v.width}, {"height", &v.height}};
}
std::vector<Part> Parts(Sides& v) {
  return {{"left", &v.left}, {"bottom", &v.bottom}, {"right", &v.right}, {"top", &v.top}};
}
std::vector<Part> Parts(Color& v) {
  return {{"r", &v.r}, {"g", &v.g}, {"b", &v.b}, {"a", &v.a}};
}

// A list must have as many entries as there are parts, in the order of the table; an object may
// leave some out. A part that is missing or null keeps its value.
void ReadParts(const JsonView& json, const std::vector<Part>& parts) {
  if (json.IsList() && json.Size() != parts.size())
    throw JsonError(fmt::format("expected {} numbers", parts.size()));
  if (!json.IsList() && !json.IsObject()) throw JsonError("expected a list or an object");
  for (size_t i = 0; i < parts.size(); ++i) {
    const JsonView part = json.IsList() ? json[i] : json[std::string_view(parts[i].name)];
    if (!part.IsNull()) *parts[i].value = float(part.Number());
  }
}

}  // namespace

template <class T>
void GeometryCodec<T>::Read(const JsonView& json, T& value) {
  if constexpr (std::same_as<T, Bounds>) {
    CodecFor<Vector3>::Read(json["center"], value.center);
    CodecFor<Vector3>::Read(json["extents"], value.extents);
  } else if constexpr (std::same_as<T, Color32>) {
    if (json.IsText()) {
      Color color;
      CodecFor<Color>::Read(json, color);
      value = color;
      return;
    }
    uint8_t* const parts[] = {&value.r, &value.g, &value.b, &value.a};
    const char* const names[] = {"r", "g", "b", "a"};
    for (int i = 0; i < 4; ++i)
      if (json.Has(names[i])) *parts[i] = uint8_t(json[std::string_view(names[i])].Integer(0, 255));
  } else if constexpr (std::same_as<T, Color>) {
    if (!json.IsText()) return ReadParts(json, Parts(value));
    const auto color = ParseColor(json.Text());
    if (!color) throw JsonError("unknown colour \"" + std::string(json.Text()) + '"');
    value = *color;
  } else {
    ReadParts(json, Parts(value));
  }
}

template <class T>
void GeometryCodec<T>::Write(JsonWriter& json, const T& value) {
  json.BeginObject();
  if constexpr (std::same_as<T, Bounds>) {
    json.Key("center");
    CodecFor<Vector3>::Write(json, value.center);
    json.Key("extents");
    CodecFor<Vector3>::Write(json, value.extents);
  } else if constexpr (std::same_as<T, Color32>) {
    const std::pair<const char*, int> parts[] = {
        {"r", value.r}, {"g", value.g}, {"b", value.b}, {"a", value.a}};
    for (const auto& [name, part] : parts) json.Key(name), json.Integer(part);
  } else {
    // Parts wants a mutable value because ReadParts writes through its pointers; here they are
    // only read, so the cast changes nothing.
    for (const Part& part : Parts(const_cast<T&>(value))) json.Key(part.name), json.Number(*part.value);
  }
  json.EndObject();
}

// The bodies of Read and Write are visible only here, so each type that uses this codec has to be
// instantiated here too.
template struct GeometryCodec<Vector2>;
template struct GeometryCodec<Vector3>;
template struct GeometryCodec<Vector4>;
template struct GeometryCodec<Rect>;
template struct GeometryCodec<Bounds>;
template struct GeometryCodec<Sides>;
template struct GeometryCodec<Color>;
template struct GeometryCodec<Color32>;
