#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/OrderedMap.h"

class Value;
class Type;
using ValueList = std::vector<Value>;
using ValueMap = OrderedMap<std::string, Value>;

/// An object of a described class, held without naming the class.
struct AnyObject {
  std::shared_ptr<void> object;
  const Type* type = nullptr;
  bool operator==(const AnyObject& other) const { return object == other.object; }
};

/// A free value: what player events, analytics rows and open-ended JSON documents are made of.
/// Lists and maps are shared: a copy sees later changes.
class Value {
 public:
  Value() = default;
  Value(std::nullptr_t) {}
  Value(bool value) : m_data(value) {}
  Value(int32_t value) : m_data(value) {}
  Value(uint32_t value) : m_data(int64_t(value)) {}
  Value(int64_t value) : m_data(value) {}
  Value(long long value) : m_data(int64_t(value)) {}
  Value(float value) : m_data(value) {}
  Value(double value) : m_data(value) {}
  Value(const char* text) : m_data(std::string(text)) {}
  Value(std::string_view text) : m_data(std::string(text)) {}
  Value(std::string text) : m_data(std::move(text)) {}
  Value(ValueList list) : m_data(std::make_shared<ValueList>(std::move(list))) {}
  Value(ValueMap map) : m_data(std::make_shared<ValueMap>(std::move(map))) {}
  Value(std::shared_ptr<ValueList> list) : m_data(std::move(list)) {}
  Value(std::shared_ptr<ValueMap> map) : m_data(std::move(map)) {}
  Value(AnyObject object) : m_data(std::move(object)) {}

  bool IsNull() const { return std::holds_alternative<std::monostate>(m_data); }
  bool IsText() const { return std::holds_alternative<std::string>(m_data); }
  bool IsNumber() const;
  const ValueList* List() const;  ///< null when it is no list
  const ValueMap* Map() const;    ///< null when it is no map
  ValueMap* Map();

  /// Lenient readings: what cannot be read as asked gives the neutral value.
  bool ToBool() const;  ///< also of the text "true"
  int ToInt() const;    ///< clamped to its range
  int64_t ToInt64() const;
  double ToDouble() const;
  std::string ToText() const;  ///< numbers as JSON writes them; "" for nothing, lists and maps

  /// A member of a map, an entry of a list; nothing when there is none, so that readings can be chained.
  const Value& operator[](std::string_view key) const;
  const Value& operator[](size_t index) const;

  using Data = std::variant<std::monostate, bool, int32_t, int64_t, float, double, std::string,
                            std::shared_ptr<ValueList>, std::shared_ptr<ValueMap>, AnyObject>;
  const Data& GetData() const { return m_data; }
  bool operator==(const Value& other) const = default;

 private:
  Data m_data;
};
