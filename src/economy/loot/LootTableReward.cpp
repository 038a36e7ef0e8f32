/*
 * Applies a reward by drawing from the loot table it names. Apply checks the count, finds the
 * table, and leaves the drawing and applying to LootHelper before it concludes with the result.
 * The icon and texts describe the table itself, since what it will give is not known before the
 * draw.
 */
#include "economy/loot/LootTableReward.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/Amounts.h"
#include "economy/loot/LootHelper.h"
#include "economy/loot/LootTableConfig.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(LootTableReward)

Rewards LootTableReward::Apply(int applicationCount, bool displayMessage, SceneObject*) {
  if (!Require(count >= 1, "count")) return {};
  const auto table = GetLootTableConfig();
  if (!RequireTable(table)) return {};

  // The count is per application: a count of 3 applied twice makes 6 draws, the same number that
  // LocalizeAmount shows.
  const int draws = Amounts::Product(count, applicationCount);
  return Conclude(LootHelper::RollForRewards(table, draws, /*apply=*/true, combine, sort), displayMessage);
}

std::shared_ptr<LootTableConfig> LootTableReward::GetLootTableConfig() const {
  // An empty name ends as a null table, which Apply answers with no rewards.
  return Require(!name.empty(), "name") ? LootHelper::GetLootTableConfig(name) : nullptr;
}

std::shared_ptr<Sprite> LootTableReward::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("LootTableIcon_", name);
}

std::string LootTableReward::LocalizeAmount(int applicationCount) const {
  return Quorvane::StringUtil::FormatInt(Amounts::Product(count, applicationCount));
}

std::string LootTableReward::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText("LootTableName_", name);
}

auto LootTableReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{"name", LocalizeName()}, {"amount", LocalizeAmount(applicationCount)}};
}
