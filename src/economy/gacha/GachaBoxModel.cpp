/*
 * Draws copies from a box and records what is gone. Draw chooses between PickNonCommon and
 * PickAny, then books the copy with TakeOut, which also keeps the streak of common draws. What is
 * left is worked out from the config and pulledItems, not stored.
 */
#include "economy/gacha/GachaBoxModel.h"

#include "economy/Entries.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"

REGISTER_TYPE(GachaBoxModel)

using Item = GachaBoxConfig::Item;

int GachaBoxModel::CountCopiesLeft(const GachaBoxItemConfig& item) const {
  return Amounts::Room(Entries::Find(pulledItems, item.name), item.count);
}

int GachaBoxModel::CountCopiesLeft(const GachaBoxConfig& box) const {
  int copies = 0;
  for (const Item& item : box.boxItems)
    if (item) copies = Amounts::Sum(copies, CountCopiesLeft(*item));
  return copies;
}

Item GachaBoxModel::Draw(const GachaBoxConfig& box, bool nonCommonPull) {
  // With forceNonCommonPull at 3, three common draws in a row make the fourth a non-common one.
  const bool isLuckDue = box.forceNonCommonPull >= 1 && consecutiveCommonPulls >= box.forceNonCommonPull;
  Item item = nonCommonPull || isLuckDue ? PickNonCommon(box) : nullptr;
  // Also the fallback when a non-common draw was wanted but only common copies are left.
  if (!item) item = PickAny(box);
  if (item) TakeOut(*item, 1);
  return item;
}

void GachaBoxModel::TakeOut(const GachaBoxItemConfig& item, int copies) {
  pulledItems[item.name] = Amounts::Sum(pulledItems[item.name], copies);
  // Counts calls, not copies: a common item adds 1 to the streak even when copies is 0 or 5, and
  // another rarity resets it.
  consecutiveCommonPulls = item.IsCommon() ? Amounts::Sum(consecutiveCommonPulls, 1) : 0;
}

Item GachaBoxModel::PickNonCommon(const GachaBoxConfig& box) const {
  std::vector<Item> items = box.boxItems;
  // Each remaining item stays in the list once, so here the number of its copies has no influence
  // on the pick.
  std::erase_if(items,
                [this](const Item& item) { return !item || item->IsCommon() || CountCopiesLeft(*item) < 1; });
  return items.empty() ? nullptr : Random::Pick(items);
}

Item GachaBoxModel::PickAny(const GachaBoxConfig& box) const {
  // Picks a copy by number and walks to its item. With 2, 0 and 3 copies left, 0 and 1 fall on the
  // first item and 2 to 4 on the third; the one with none is passed over.
  int copy = Random::Range(0, CountCopiesLeft(box));
  for (const Item& item : box.boxItems) {
    if (item) copy -= CountCopiesLeft(*item);
    if (copy < 0) return item;
  }
  return nullptr;
}
