#include "economy/energy/EnergyReward.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Amounts.h"
#include "economy/energy/EnergyManager.h"
#include "economy/rewards/IReward.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "foundation/text/StringUtil.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(EnergyReward)

EnergyReward::EnergyReward(std::string name, int amount) : amount(amount) {
  energyName = std::move(name);
}

Rewards EnergyReward::Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) {
  if (!Require(!energyName.empty(), "energyName") || !Require(amount > 0, "amount")) return {};
  const int total = std::min(Amounts::Product(amount, applicationCount),
                             Amounts::Room(GetCurrentCount(), Amounts::UNLIMITED));
  if (total < 1) return {};

  EnergyManager::instance().ModifyAmount(energyName, total, dooberOrigin);
  if (displayMessage) DisplayMessage();
  if (total == amount) return {shared_from_this()};
  return {std::make_shared<EnergyReward>(energyName, total)};
}

std::string EnergyReward::LocalizeAmount(int applicationCount) const {
  return Quorvane::StringUtil::FormatInt(Amounts::Product(amount, applicationCount));
}

auto EnergyReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  Replacements replacements = BaseEnergyReward::GetLocalizationReplacements(applicationCount);
  replacements["amount"] = LocalizeAmount(applicationCount);
  return replacements;
}

std::string EnergyReward::Summarize() const {
  return fmt::format("+{} {}", amount, energyName);
}

std::optional<Quorvane::ResourceAnalyticsEntry> EnergyReward::GetResourceAnalyticsEntry() const {
  return {{"Energy", energyName, amount, GetCurrentCount()}};
}

int EnergyReward::CompareTo(const IReward& other) const {
  const auto* energy = dynamic_cast<const EnergyReward*>(&other);
  return energy ? LargerFirst(amount, energy->amount) : 0;
}

std::string EnergyReward::GetCombinableKey() const {
  return "EnergyReward " + energyName;
}

std::shared_ptr<IReward> EnergyReward::TryCombine(const IReward& reward) const {
  const auto* energy = dynamic_cast<const EnergyReward*>(&reward);
  if (!energy || energy->energyName != energyName) return nullptr;
  return std::make_shared<EnergyReward>(energyName, Amounts::Sum(amount, energy->amount));
}

bool EnergyReward::IsWithinLimit(int applicationCount) const {
  return GetCurrentCount() + int64_t(amount) * applicationCount < GetLimit();
}
