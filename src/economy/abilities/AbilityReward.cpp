/*
 * Grants seconds of an ability by activating it through AbilityManager, and reports what was
 * really added. The manager owns the window, its maximum and its cooldown; the reward asks it for
 * the room left both when applying and when checking limits.
 */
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
  auto& abilities = AbilityManager::instance();
  const int wanted = Amounts::Product(duration, applicationCount);
  // Read before the activation, which uses up the room. With 900 wanted and room for 600, 600 is
  // what gets reported.
  const int seconds = std::min(wanted, abilities.GetDurationRoom(abilityName));
  // A count of 0 stops at the first test and opens no window. A window that is already full yields
  // no reward.
  if (wanted < 1 || !abilities.ActivateAbility(abilityName, wanted) || seconds < 1) return {};

  if (displayMessage) DisplayMessage();
  // Returns itself only when the seconds match one application. A duration of 600 applied twice
  // with enough room gives a new reward of 1200.
  if (seconds == duration) return {shared_from_this()};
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
  if (abilityName.empty()) return true;
  const auto& abilities = AbilityManager::instance();
  // With room for 600 and a duration of 300, a count of 2 fits and 3 doesn't.
  return abilities.GetCooldownRemaining(abilityName) == 0 &&
         Amounts::Product(duration, applicationCount) <= abilities.GetDurationRoom(abilityName);
}
