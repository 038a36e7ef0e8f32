#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/Type.h"
#include "engine/core/Value.h"

/// JSON both ways on top of described types.
///
///   auto config = ReadJson<TimeConfig>(text, "config/TimeConfig");   // throws JsonError
///   std::string save = WriteJson(*user);
///
/// A "$type" member names the class of an object whose class differs from the declared one, as "Name" or
/// "Name, Module". Comments and trailing commas are read. Members that are 0, false or none are not written,
/// absent ones keep the constructor's value.

/// Says where in which document, and why.
class JsonError : public std::runtime_error {
 public:
  explicit JsonError(std::string reason);
  JsonError(std::string place, std::string reason);
  /// The same error, seen from one level further out: "components" + "Image" -> "components.Image".
  JsonError In(std::string_view member) const;
  JsonError In(size_t index) const;

  std::string place, reason;
};

/// One value of a parsed document; lives as long as the document.
class JsonView {
 public:
  enum class Kind { Null, Bool, Number, Text, List, Object };

  explicit JsonView(const void* node) : m_node(node) {}

  Kind GetKind() const;
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsObject() const { return GetKind() == Kind::Object; }
  bool IsInteger() const;  ///< a number written without a fraction that fits 64 bits

  /// These throw a JsonError when the value is of another kind or out of range. Numbers and truth values are
  /// also read from their texts.
  bool Bool() const;
  int64_t Integer(int64_t minimum = INT64_MIN, int64_t maximum = INT64_MAX) const;
  double Number() const;
  std::string_view Text() const;

  size_t Size() const;                      ///< of a list or an object, else 0
  JsonView operator[](size_t index) const;  ///< an entry of a list, or the value of an object's member
  std::string_view Key(size_t index) const;
  bool Has(std::string_view key) const;
  /// A member; a null value when there is none.
  JsonView operator[](std::string_view key) const;

 private:
  const void* m_node;
};

/// Calls `read(key, value)` for each member of an object, or `read(value)` for each entry of a list; an error
/// says in which one it is. Anything else throws.
template <class Read>
void ForEachMember(const JsonView& json, Read read) {
  if (!json.IsObject()) throw JsonError("expected an object");
  for (size_t i = 0; i < json.Size(); ++i) try {
      read(json.Key(i), json[i]);
    } catch (const JsonError& error) {
      throw error.In(json.Key(i));
    }
}
template <class Read>
void ForEachEntry(const JsonView& json, Read read) {
  if (!json.IsList()) throw JsonError("expected a list");
  for (size_t i = 0; i < json.Size(); ++i) try {
      read(json[i]);
    } catch (const JsonError& error) {
      throw error.In(i);
    }
}

class JsonDocument {
 public:
  /// Throws a JsonError that gives line and column.
  explicit JsonDocument(std::string text);
  ~JsonDocument();
  JsonDocument(JsonDocument&&) noexcept;
  JsonView Root() const;

 private:
  struct Data;
  std::unique_ptr<Data> m_data;
};

class JsonWriter {
 public:
  explicit JsonWriter(bool indented = false);  ///< two blanks a level
  ~JsonWriter();

  void Null();
  void Bool(bool value);
  void Integer(int64_t value);
  void Number(float value);  ///< infinite and undefined numbers become 0, with an error in the log
  void Number(double value);
  void Text(std::string_view value);
  void Key(std::string_view key);
  void BeginObject();
  void EndObject();
  void BeginList();
  void EndList();

  /// Writes a described object, with its class when that is not the declared one.
  /// False, and nothing written, when the object is already being written further out.
  bool Object(const void* object, const Type& type, const Type* declared);
  bool IsOpen(const void* object) const;  ///< whether the object is being written further out

  std::string Take();

 private:
  struct Data;
  std::unique_ptr<Data> m_data;
};

/// The module that "$type" names after the class.
inline constexpr std::string_view TYPE_MODULE = "Ringspell";

/// Reads the members of an existing object.
void ReadMembers(const JsonView& json, void* object, const Type& type);
/// Makes an object of the declared class or of the subclass that "$type" names; none for null.
/// The result points to the part that is a `declared`.
std::shared_ptr<void> ReadObject(const JsonView& json, const Type& declared);
/// Members with a "$type" become objects.
Value ReadValue(const JsonView& json);
void WriteValue(JsonWriter& json, const Value& value);

std::shared_ptr<void> ReadJson(std::string text, const Type& type);
template <class T>
std::shared_ptr<T> ReadJson(std::string text) {
  auto object = ReadJson(std::move(text), TypeOf<T>());
  return {object, static_cast<T*>(object.get())};
}

/// The exact class of an object. One that is not registered loses its own members: that is an error in the
/// log.
const Type& TypeToWrite(const void* object, const Type& declared);
std::string WriteJson(const void* object, const Type& type, bool indented);
template <class T>
std::string WriteJson(const T& object, bool indented = false) {
  return WriteJson(&object, TypeOf<T>(), indented);
}
std::string WriteJson(const Value& value, bool indented = false);
/// A document as it is written: in it, "$type" is a text like any other.
Value ReadJsonValue(std::string text);
