#pragma once

#include <charconv>

#include "engine/core/Geometry.h"
#include "engine/widgets/TextInput.h"
#include "foundation/text/StringUtil.h"

/// What the tools' forms have in common.
namespace ToolControls {

/// Of a status.
inline constexpr Color WHITE{1, 1, 1}, RED{1, 0.45f, 0.4f}, GREEN{0.45f, 0.9f, 0.6f};

/// 0 unless the field holds a number and nothing else.
template <class Number>
Number ReadNumber(const Ref<TextInput>& field) {
  if (!field) return 0;
  const std::string_view text = Quorvane::StringUtil::Trim(field->GetText());
  Number value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? value : 0;
}

}  // namespace ToolControls
