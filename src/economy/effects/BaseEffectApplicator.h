#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/effects/IEffect.h"

/// Base of all effects in force. Applying twice, or removing what is not applied, does nothing.
class BaseEffectApplicator : public IEffectApplicator {
 public:
  BaseEffectApplicator(std::shared_ptr<IEffect> effect, std::string id, int applicationCount)
      : m_effect(std::move(effect)), m_id(std::move(id)), m_applicationCount(applicationCount) {}

  bool applied() const final { return m_applied; }
  void Apply() final;
  void Remove() final;

  std::shared_ptr<IEffect> effect() const final { return m_effect; }
  const std::string& id() const final { return m_id; }
  int applicationCount() const final { return m_applicationCount; }

  std::optional<double> GetValue() const final;
  std::string GetFormattedValue() const final;
  std::string GetLocalizedDescription() const final;  ///< looked up once
  bool IsAppliedToInvestment(const std::string& investmentName) const override { return false; }

 protected:
  virtual void ApplyInternal() = 0;
  virtual void RemoveInternal() = 0;

  /// Passes `isValid` on, and warns of the field when it is false.
  bool Require(bool isValid, const char* field) const;

 private:
  bool HasEffect(const char* wanted) const;

  std::shared_ptr<IEffect> m_effect;
  std::string m_id;
  int m_applicationCount;
  bool m_applied = false;
  mutable std::optional<std::string> m_localizedDescription;
};
