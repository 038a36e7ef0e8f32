#pragma once

#include <memory>
#include <string>
#include <vector>

class TraitModifier;

/// A number that effects can change: its base, times (1 + each multiplier), plus each additive. Changes made
/// here, past the TraitManager, raise no event.
class Trait {
 public:
  using Modifiers = std::vector<std::shared_ptr<TraitModifier>>;

  const std::string name;

  Trait(std::string name, double baseValue) : name(std::move(name)), m_baseValue(baseValue) {}
  virtual ~Trait() = default;

  double traitValue() const;  ///< worked out at most once a frame, unless something changes
  double baseValue() const { return m_baseValue; }
  const Modifiers& multipliers() const { return m_multipliers; }
  const Modifiers& additives() const { return m_additives; }

  void SetBaseValue(double value);
  void ModifyBase(double delta) { SetBaseValue(m_baseValue + delta); }
  void AddMultiplier(std::shared_ptr<TraitModifier> modifier) { Add(m_multipliers, std::move(modifier)); }
  void RemoveMultipliers(const std::string& id) { Remove(m_multipliers, id); }
  void AddAdditive(std::shared_ptr<TraitModifier> modifier) { Add(m_additives, std::move(modifier)); }
  void RemoveAdditives(const std::string& id) { Remove(m_additives, id); }

 private:
  static constexpr int STALE = -1;

  double CalculateTraitValue() const;
  void Add(Modifiers& modifiers, std::shared_ptr<TraitModifier> modifier);
  void Remove(Modifiers& modifiers, const std::string& id);

  double m_baseValue;
  Modifiers m_multipliers, m_additives;
  mutable double m_traitValue = 0;
  mutable int m_lastFrameCalculation = STALE;
};
