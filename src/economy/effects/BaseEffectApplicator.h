#pragma once

#include <memory>
#include <optional>
#include <string>

#include "economy/effects/BaseApplicator.h"
#include "economy/effects/IEffect.h"

/// Base of all effects in force.
class BaseEffectApplicator : public BaseApplicator<IEffectApplicator> {
 public:
  BaseEffectApplicator(std::shared_ptr<IEffect> effect, std::string id, int applicationCount)
      : m_effect(std::move(effect)), m_id(std::move(id)), m_applicationCount(applicationCount) {}

  std::shared_ptr<IEffect> effect() const final { return m_effect; }
  const std::string& id() const final { return m_id; }
  int applicationCount() const final { return m_applicationCount; }

  std::optional<double> GetValue() const final;
  std::string GetFormattedValue() const final;
  std::string GetLocalizedDescription() const final;  ///< looked up once
  bool IsAppliedToInvestment(const std::string& investmentName) const override { return false; }

 protected:
  void CheckFields() const override;
  void WarnOutOfTurn(const char*) const override {}  ///< items and abilities renew their effects at any time

  /// Passes `isValid` on, and warns of the field when it is false.
  bool Require(bool isValid, const char* field) const;

 private:
  bool HasEffect(const char* wanted) const;

  std::shared_ptr<IEffect> m_effect;
  std::string m_id;
  int m_applicationCount;
  mutable std::optional<std::string> m_localizedDescription;
};
