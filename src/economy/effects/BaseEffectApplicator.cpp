/*
 * Answers questions about an effect in force by passing the stored count to the effect itself. A
 * missing effect leads to a warning and an empty result instead of a crash.
 */
#include "economy/effects/BaseEffectApplicator.h"

#include <fmt/format.h>

#include "engine/core/Log.h"

// Ignores what Require returns: a bad field is logged and Apply goes on.
void BaseEffectApplicator::CheckFields() const {
  Require(bool(m_effect), "effect");
  Require(!m_id.empty(), "id");
  Require(m_applicationCount >= 1, "applicationCount");
}

std::optional<double> BaseEffectApplicator::GetValue() const {
  return HasEffect("value") ? m_effect->GetValue(m_applicationCount) : std::nullopt;
}

std::string BaseEffectApplicator::GetFormattedValue() const {
  return HasEffect("formatted value") ? m_effect->GetFormattedValue(m_applicationCount) : "";
}

std::string BaseEffectApplicator::GetLocalizedDescription() const {
  // The optional tells "not looked up yet" from an empty text. Whatever came first is kept, the
  // empty text of a null effect included, so a later change of language does not show here.
  if (!m_localizedDescription)
    m_localizedDescription =
        HasEffect("localized description") ? m_effect->GetLocalizedDescription(m_applicationCount) : "";
  return *m_localizedDescription;
}

bool BaseEffectApplicator::Require(bool isValid, const char* field) const {
  if (!isValid)
    Log::Warning(
        fmt::format("Cannot apply {} ({}); \"{}\" field is invalid.", ClassName(*this), m_id, field));
  return isValid;
}

bool BaseEffectApplicator::HasEffect(const char* wanted) const {
  if (!m_effect) Log::Warning(fmt::format("Cannot get {} of {}; effect is null.", wanted, ClassName(*this)));
  return bool(m_effect);
}
