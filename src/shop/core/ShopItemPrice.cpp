// What an item costs in a resource, and the discount for who buys it again.
#include <fmt/format.h>

#include <algorithm>

#include "economy/costs/ResourceCost.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitManager.h"
#include "engine/core/Log.h"
#include "shop/core/ShopItemConfig.h"

bool ShopItemConfig::HasCost(const char* action) const {
  // `action` completes the sentence in the log, so callers pass a phrase such as "check resource
  // cost for". They use the result to skip the cost's pointer when it is null, and then answer
  // null, false or an empty text.
  if (!resourceCost) Log::Warning(fmt::format(R"(Cannot {} "{}"; resourceCost is null.)", action, name));
  return bool(resourceCost);
}

std::shared_ptr<Sprite> ShopItemConfig::GetResourceCostIcon() const {
  return HasCost("get resource cost icon for") ? resourceCost->GetIcon() : nullptr;
}

bool ShopItemConfig::CheckResourceCost() const {
  return HasCost("check resource cost for") && resourceCost->Check(1);
}

std::shared_ptr<ICost> ShopItemConfig::TryDeductResourceCost(bool skipCheck) {
  return HasCost("deduct resource cost for") ? resourceCost->TryDeduct(1, skipCheck) : nullptr;
}

std::string ShopItemConfig::LocalizeResourceCostName() const {
  return HasCost("localize resource cost type") ? resourceCost->LocalizeName() : "";
}

std::string ShopItemConfig::LocalizeResourceCostAmount() const {
  return HasCost("localize resource cost amount") ? resourceCost->LocalizeAmount(1) : "";
}

void ShopItemConfig::SetResourceCostMultiplierTrait(double value) {
  // Without a cost or a named trait the tier is still remembered, but no multiplier changes.
  if (!resourceCost || resourceCost->costMultiplierTrait.empty()) return;
  auto& traits = TraitManager::instance();
  // The trait is found by name in the one TraitManager, so items whose costs name the same trait
  // share the multiplier, and the last tier set for one of them counts for all.
  if (const auto trait = traits.GetTrait(resourceCost->costMultiplierTrait))
    trait->SetBaseValue(value);
  else
    traits.AddTrait(std::make_shared<Trait>(resourceCost->costMultiplierTrait, value));
}

void ShopItemConfig::SetRebuyDiscountTier(int tier) {
  m_rebuyDiscountTier = std::clamp(tier, 0, int(rebuyDiscountTiers.size()));
  // Tier 1 is the first entry of the list. With tiers 0.1 and 0.25, tier 2 sets the multiplier to
  // 0.75, tier 5 is clamped to 2, and tier 0 sets it back to 1.
  SetResourceCostMultiplierTrait(m_rebuyDiscountTier == 0 ? 1
                                                          : 1 - rebuyDiscountTiers[m_rebuyDiscountTier - 1]);
}
