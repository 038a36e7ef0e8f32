#pragma once

#include <string>

#include "economy/traits/Trait.h"

/// How much of a resource its generator makes at a time.
class ResourceGeneratorBonusTrait : public Trait {
 public:
  const std::string resourceName;

  ResourceGeneratorBonusTrait(std::string resourceName, std::string traitName, double baseValue)
      : Trait(std::move(traitName), baseValue), resourceName(std::move(resourceName)) {}

  /// Lets the generator run for these seconds; gives what it made.
  int ApplyResourceGeneratorBonus(float deltaTime);
  int CalculateResourceGeneratorBonus(float deltaTime) const;  ///< what it would make

 private:
  int CountTicks(float deltaTime) const;
};

/// The seconds that a resource's generator needs each time.
class ResourceGeneratorIntervalTrait : public Trait {
 public:
  const std::string resourceName;

  ResourceGeneratorIntervalTrait(std::string resourceName, std::string traitName, double baseValue)
      : Trait(std::move(traitName), baseValue), resourceName(std::move(resourceName)) {}
};
