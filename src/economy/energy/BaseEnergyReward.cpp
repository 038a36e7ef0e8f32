/*
 * Answers what a reward is asked about its icon, texts, limit and count by passing energyName to
 * the energy manager. Nothing is cached here, so the answers follow the manager's current state.
 */
#include "economy/energy/BaseEnergyReward.h"

#include "economy/Reporting.h"
#include "economy/energy/EnergyManager.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseEnergyReward)

std::shared_ptr<Sprite> BaseEnergyReward::GetIcon() const {
  return EnergyManager::instance().LoadEnergyIcon(energyName);
}

std::string BaseEnergyReward::LocalizeName() const {
  return EnergyManager::instance().LocalizeEnergyName(energyName);
}

std::string BaseEnergyReward::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this, EnergyManager::instance().HasLocalizedEnergyIcon(energyName));
}

auto BaseEnergyReward::GetLocalizationReplacements(int) const -> Replacements {
  return EnergyManager::instance().GetReplacements(energyName);
}

int BaseEnergyReward::GetLimit() const {
  // An empty name gives 0 here and as the current count, without the warnings of a lookup, and a
  // count of 0 is not below a limit of 0.
  return energyName.empty() ? 0 : EnergyManager::instance().GetMaxAmount(energyName);
}

int BaseEnergyReward::GetCurrentCount() const {
  return energyName.empty() ? 0 : EnergyManager::instance().GetAmount(energyName);
}
