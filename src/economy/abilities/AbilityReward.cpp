#include "economy/abilities/AbilityReward.h"

#include <fmt/format.h>

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/Amounts.h"
#include "economy/abilities/AbilityManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(AbilityReward)

Rewards AbilityReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  if (!Require(!abilityName.empty(), "abilityName") || !Require(duration > 0, "duration")) return {};
  const int seconds = Amounts::Product(duration, applicationCount);
  if (seconds < 1 || !AbilityManager::instance().ActivateAbility(abilityName, seconds)) return {};

  if (displayMessage) DisplayMessage();
  if (applicationCount == 1) return {shared_from_this()};
  return {std::make_shared<AbilityReward>(abilityName, seconds)};
}

std::shared_ptr<Sprite> AbilityReward::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("AbilityIcon_", abilityName);
}

std::string AbilityReward::LocalizeAmount(int applicationCount) const {
  return Quorvane::StringUtil::FormatInt(Amounts::Product(duration, applicationCount));
}

std::string AbilityReward::LocalizeName() const {
  return LocalizationManager::instance().GetItemName(abilityName);
}

auto AbilityReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"abilityName", LocalizeName()}, {"duration", LocalizeAmount(applicationCount)}};
}

std::string AbilityReward::Summarize() const {
  return fmt::format("+{} {}", duration, abilityName);
}

int AbilityReward::GetLimit() const {
  return abilityName.empty() ? Amounts::UNLIMITED : AbilityManager::instance().GetMaxDuration(abilityName);
}

bool AbilityReward::IsWithinLimit(int applicationCount) const {
  const auto& abilities = AbilityManager::instance();
  if (abilities.GetCooldownRemaining(abilityName) > 0) return false;
  const int limit = GetLimit();
  return limit == Amounts::UNLIMITED ||
         abilities.GetDurationRemaining(abilityName) + int64_t(duration) * applicationCount <= limit;
}
