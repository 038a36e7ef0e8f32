#include "engine/core/Value.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

bool Value::IsNumber() const {
  return std::visit(
      [](const auto& data) {
        // To C++ a bool is arithmetic too, so it has to be excluded by name.
        return std::is_arithmetic_v<std::decay_t<decltype(data)>> &&
               !std::is_same_v<std::decay_t<decltype(data)>, bool>;
      },
      m_data);
}

const ValueList* Value::List() const {
  const auto* list = std::get_if<std::shared_ptr<ValueList>>(&m_data);
  return list ? list->get() : nullptr;
}

const ValueMap* Value::Map() const {
  // The other overload only looks into m_data, so casting const away here changes nothing.
  return const_cast<Value*>(this)->Map();
}

ValueMap* Value::Map() {
  const auto* map = std::get_if<std::shared_ptr<ValueMap>>(&m_data);
  return map ? map->get() : nullptr;
}

// Numbers read as false, even 1.
bool Value::ToBool() const {
  if (const bool* value = std::get_if<bool>(&m_data)) return *value;
  const auto* text = std::get_if<std::string>(&m_data);
  return text && (*text == "true" || *text == "True");
}

int Value::ToInt() const {
  return int(
      std::clamp<int64_t>(ToInt64(), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

int64_t Value::ToInt64() const {
  if (const auto* value = std::get_if<int32_t>(&m_data)) return *value;
  if (const auto* value = std::get_if<int64_t>(&m_data)) return *value;
  if (const auto* text = std::get_if<std::string>(&m_data)) {
    // Not by way of a double, which would change the last digits of a long id.
    int64_t whole = 0;
    const char* end = text->data() + text->size();
    if (const auto read = std::from_chars(text->data(), end, whole);
        read.ec == std::errc() && read.ptr == end)
      return whole;
  }
  const double number = ToDouble();
  if (std::isnan(number)) return 0;
  // Converting a double beyond the range of int64_t is undefined, so the limits lie a little
  // inside 2^63, which is about 9.223e18.
  if (number >= 9.2e18) return std::numeric_limits<int64_t>::max();
  if (number <= -9.2e18) return std::numeric_limits<int64_t>::min();
  return int64_t(number);
}

double Value::ToDouble() const {
  return std::visit(
      [](const auto& data) -> double {
        using T = std::decay_t<decltype(data)>;
        if constexpr (std::is_arithmetic_v<T>) {
          return double(data);
        } else if constexpr (std::is_same_v<T, std::string>) {
          double number = 0;
          // Reads as far as it can: "3.5 px" gives 3.5. A text that does not begin with a number
          // leaves the 0.
          std::from_chars(data.data(), data.data() + data.size(), number);
          return number;
        } else {
          return 0;
        }
      },
      m_data);
}

std::string Value::ToText() const {
  return std::visit(
      [](const auto& data) -> std::string {
        using T = std::decay_t<decltype(data)>;
        if constexpr (std::is_arithmetic_v<T>)
          return fmt::format("{}", data);
        else if constexpr (std::is_same_v<T, std::string>)
          return data;
        else
          return {};
      },
      m_data);
}

static const Value NOTHING;

const Value& Value::operator[](std::string_view key) const {
  const ValueMap* map = Map();
  // The null value has no map either, so value["a"]["b"] ends here when "a" is missing.
  if (!map) return NOTHING;
  const auto it = map->find(std::string(key));
  return it == map->end() ? NOTHING : it->second;
}

const Value& Value::operator[](size_t index) const {
  const ValueList* list = List();
  return list && index < list->size() ? (*list)[index] : NOTHING;
}
