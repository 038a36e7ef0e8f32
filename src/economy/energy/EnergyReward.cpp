/*
 * Gives a number of units of one energy for each application, and describes them for texts and
 * analytics. Apply checks the fields, caps the total, hands it to EnergyManager and returns the
 * reward that was really given.
 */
#include "economy/energy/EnergyReward.h"

#include <algorithm>

#include "economy/energy/EnergyManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(EnergyReward)

EnergyReward::EnergyReward(std::string name, int amount) : amount(amount) {
  energyName = std::move(name);
}

Rewards EnergyReward::Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) {
  if (!Require(!energyName.empty(), "energyName") || !Require(amount > 0, "amount")) return {};
  // The cap is the room below UNLIMITED, not the energy's own maximum, so the amount may go beyond
  // that maximum.
  const int total = std::min(Amounts::Product(amount, applicationCount),
                             Amounts::Room(GetCurrentCount(), Amounts::UNLIMITED));
  if (total < 1) return {};

  EnergyManager::instance().ModifyAmount(energyName, total, dooberOrigin);
  if (displayMessage) DisplayMessage();
  // Amount 5 applied 3 times gives a new reward of 15; only a total equal to amount can be
  // reported by this object itself.
  if (total == amount) return {shared_from_this()};
  return {std::make_shared<EnergyReward>(energyName, total)};
}

auto EnergyReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  Replacements replacements = BaseEnergyReward::GetLocalizationReplacements(applicationCount);
  replacements["amount"] = LocalizeAmount(applicationCount);
  return replacements;
}

std::optional<Quorvane::ResourceAnalyticsEntry> EnergyReward::GetResourceAnalyticsEntry() const {
  return {{"Energy", energyName, amount, GetCurrentCount()}};
}

bool EnergyReward::IsWithinLimit(int applicationCount) const {
  // The product is widened before multiplying, so it can't overflow int. Holding 3 with amount 2
  // and limit 5, one application is refused, as 5 < 5 is false.
  return GetCurrentCount() + int64_t(amount) * applicationCount < GetLimit();
}
