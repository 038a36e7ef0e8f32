/*
 * Turns elapsed seconds into resources, one bonus for each full interval, and keeps the remaining
 * time in the resource's saved model.
 */
#include "economy/resources/ResourceGeneratorTraits.h"

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceModel.h"
#include "foundation/text/Numbers.h"

int ResourceGeneratorBonusTrait::ApplyResourceGeneratorBonus(float deltaTime) {
  auto& resources = ResourceManager::instance();
  const auto resource = resources.GetResource(resourceName);
  if (deltaTime <= 0 || !resource) return 0;

  // Both are worked out before the stored time changes, because CountTicks reads it.
  const int ticks = CountTicks(deltaTime), gain = CalculateResourceGeneratorBonus(deltaTime);
  // Only full intervals are used up. With an interval of 60, 50 stored and 80 elapsed, 130 seconds
  // make 2 ticks, and 10 stay for next time.
  resource->generatorTime +=
      deltaTime - float(ticks) * float(resources.GetResourceGeneratorInterval(resourceName));
  resources.ModifyResourceAmount(resourceName, gain);
  return gain;
}

int ResourceGeneratorBonusTrait::CalculateResourceGeneratorBonus(float deltaTime) const {
  return Amounts::Product(ToInt(traitValue()), CountTicks(deltaTime));
}

int ResourceGeneratorBonusTrait::CountTicks(float deltaTime) const {
  const auto& resources = ResourceManager::instance();
  const int interval = resources.GetResourceGeneratorInterval(resourceName);
  if (deltaTime <= 0 || interval < 1) return 0;
  return std::max(0, ToInt(resources.GetResourceGeneratorTime(resourceName) + deltaTime) / interval);
}
