#pragma once

#include <memory>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

#include "economy/effects/IApplicator.h"
#include "engine/core/Type.h"

class IEffectApplicator;

/// What an item does while it is owned, or an ability while it lasts. `applicationCount` multiplies it.
class IEffect : public std::enable_shared_from_this<IEffect> {
 public:
  virtual ~IEffect() = default;
  virtual std::shared_ptr<IEffectApplicator> GetApplicator(const std::string& id, int applicationCount) = 0;
  virtual std::optional<double> GetValue(int applicationCount) const = 0;
  virtual std::string GetFormattedValue(int applicationCount) const = 0;
  virtual std::string GetLocalizedDescription(int applicationCount) const = 0;

  BOOST_DESCRIBE_CLASS(IEffect, (), (), (), ())
};

/// An effect that adds to other effects, which are therefore applied anew whenever it comes or goes.
class IAdditiveEffect {
 public:
  virtual ~IAdditiveEffect() = default;
  virtual std::vector<std::type_index> GetTargetTypes() const = 0;
};

/// An effect in force.
class IEffectApplicator : public IApplicator {
 public:
  virtual std::shared_ptr<IEffect> effect() const = 0;
  virtual const std::string& id() const = 0;
  virtual int applicationCount() const = 0;

  virtual std::optional<double> GetValue() const = 0;
  virtual std::string GetFormattedValue() const = 0;
  virtual std::string GetLocalizedDescription() const = 0;
  virtual bool IsAppliedToInvestment(const std::string& investmentName) const = 0;
};

using Effects = std::vector<std::shared_ptr<IEffect>>;
using EffectApplicators = std::vector<std::shared_ptr<IEffectApplicator>>;
