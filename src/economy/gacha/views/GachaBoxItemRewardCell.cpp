/*
 * Fills the cell of a freshly drawn item with its photo and the amount received, and supplies the
 * rarity by which such cells are sorted.
 */
#include "economy/gacha/views/GachaBoxItemRewardCell.h"

#include "economy/gacha/views/GachaBoxPhoto.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"

REGISTER_TYPE(GachaBoxItemRewardCell)
REGISTER_TYPE(GachaBoxItemRewardCellLayout)

void GachaBoxItemRewardCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  const auto item = data ? data->gachaBoxItemConfig : nullptr;
  if (!item || item->rewards.empty()) return Log::Error("Config not found.", this);
  // Logged but not fatal: the photo can still show the rarity background, and the amount is still
  // set.
  if (!item->GetDisplayedReward()) Log::Error("Reward not found.", this);

  if (photo) photo->Populate(*item);
  SetText(receivedText, "+" + std::to_string(data->amount));
}

// Falls back to None, so that cells without data can be compared too.
GachaBoxItemRarity GachaBoxItemRewardCell::GetRarity() const {
  return data && data->gachaBoxItemConfig ? data->gachaBoxItemConfig->rarity : GachaBoxItemRarity::None;
}
