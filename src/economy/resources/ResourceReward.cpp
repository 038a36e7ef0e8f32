/*
 * Gives or takes an amount of one resource, and describes it for texts, icons and analytics. The
 * balance itself stays with ResourceManager: Apply sends the change there and reports what really
 * arrived. Limit, count and name are asked for at each call, so the answers follow the current
 * balance.
 */
#include "economy/resources/ResourceReward.h"

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "economy/Reporting.h"
#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "save/analytics/ResourceAnalyticsEntry.h"

REGISTER_TYPE(ResourceReward)

Rewards ResourceReward::Apply(int applicationCount, bool displayMessage, SceneObject* dooberOrigin) {
  if (!Require(!resourceName.empty(), "resourceName") || !Require(amount != 0, "amount")) return {};
  const int arrived = ResourceManager::instance().ModifyResourceAmount(
      resourceName, Amounts::Product(amount, applicationCount), isInAppPurchase, dooberOrigin);
  // A full balance, or an empty one when the amount is negative, does not change: no message then,
  // and no reward to report.
  if (arrived == 0) return {};

  if (displayMessage) DisplayMessage();
  // The caller gets what arrived, not what was asked for: an amount of 5 applied 3 times with room
  // for 12 gives a new reward of 12, and this one keeps its 5.
  if (applicationCount <= 1 && arrived == amount) return {shared_from_this()};
  return {std::make_shared<ResourceReward>(resourceName, arrived)};
}

std::shared_ptr<Sprite> ResourceReward::GetIcon() const {
  auto& sprites = SpriteManager::instance();
  // An icon set on the reward wins over the resource's own, the key before the name.
  if (!iconKey.empty()) return sprites.LoadSprite(sprites.GetSpriteName(iconKey));
  if (!iconName.empty()) return sprites.LoadSprite(iconName);
  return ResourceManager::instance().LoadResourceIcon(resourceName);
}

std::string ResourceReward::LocalizeName() const {
  return ResourceManager::instance().LocalizeResourceName(resourceName);
}

std::string ResourceReward::GetLocalizationKey() const {
  return Reporting::GetDescriptionKey(*this,
                                      ResourceManager::instance().HasLocalizedResourceIcon(resourceName));
}

auto ResourceReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"resourceIcon", ResourceManager::instance().LocalizeResourceIcon(resourceName)},
          {"resourceName", LocalizeName()},
          {"amount", LocalizeAmount(applicationCount)}};
}

std::optional<Quorvane::ResourceAnalyticsEntry> ResourceReward::GetResourceAnalyticsEntry() const {
  return {{"Resource", resourceName, amount, GetCurrentCount()}};
}

int ResourceReward::GetLimit() const {
  return ResourceManager::instance().GetResourceLimit(resourceName);
}

int ResourceReward::GetCurrentCount() const {
  return ResourceManager::instance().GetResourceAmount(resourceName);
}

bool ResourceReward::IsWithinLimit(int) const {
  return GetCurrentCount() < GetLimit();
}

int ResourceReward::CountApplicationsThatFit(int wanted) const {
  // Counts whole applications: room for 12 and an amount of 5 give 2. An amount below 1 needs no
  // room and must not reach the division.
  return amount < 1 ? wanted : std::min(wanted, Amounts::Room(GetCurrentCount(), GetLimit()) / amount);
}
