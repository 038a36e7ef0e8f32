/*
 * Fills an energy up to its maximum by turning the refill into a plain energy reward for what is
 * missing at that moment. Applying it again while full does nothing but warn, so it fits at most
 * once.
 */
#include "economy/energy/EnergyRefillReward.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/energy/EnergyManager.h"
#include "economy/energy/EnergyReward.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(EnergyRefillReward)

Rewards EnergyRefillReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  // The count doesn't scale the refill, as one application already fills everything.
  WarnOfApplicationCount(applicationCount);
  if (!Require(!energyName.empty(), "energyName")) return {};
  const int missing = EnergyManager::instance().GetMissingAmount(energyName);
  if (missing < 1) {
    Log::Warning(
        fmt::format("Cannot apply {}; \"{}\" energy is already full.", ClassName(*this), energyName));
    return {};
  }

  Rewards applied =
      std::make_shared<EnergyReward>(energyName, missing)->Apply(1, /*displayMessage=*/true, nullptr);
  if (displayMessage) DisplayMessage();
  // Holds what the inner energy reward applied, so callers see the units and not the refill.
  return applied;
}

std::string EnergyRefillReward::Summarize() const {
  return "+1 " + energyName + " Refill";
}

bool EnergyRefillReward::IsWithinLimit(int) const {
  return GetCurrentCount() < GetLimit();
}

int EnergyRefillReward::CountApplicationsThatFit(int wanted) const {
  // With 2 of 5 and 3 wanted the answer is 1; at 5 of 5 it is 0.
  return std::min(wanted, IsWithinLimit(1) ? 1 : 0);
}
