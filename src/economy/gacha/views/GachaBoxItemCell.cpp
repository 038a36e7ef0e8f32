/*
 * Fills the cell of one box item and keeps its progress current. Populate sets what stays fixed
 * for the item, the photo and description, then calls Refresh for what changes with each draw. The
 * numbers come from GachaBoxManager on every call, so the cell stores no count of its own.
 */
#include "economy/gacha/views/GachaBoxItemCell.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/gacha/views/GachaBoxPhoto.h"
#include "economy/resources/ResourceReward.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"

REGISTER_TYPE(GachaBoxItemCell)
REGISTER_TYPE(GachaBoxItemCellLayout)

void GachaBoxItemCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  // Everything below dereferences both configs, so a cell with incomplete data stops here.
  if (!HasItem()) return;
  if (photo) photo->Populate(*data->gachaBoxItemConfig);
  if (descriptionText) SetText(descriptionText, Describe());
  Refresh();
}

void GachaBoxItemCell::Refresh() {
  if (!HasItem()) return;
  const int drawn = CountDrawn(), copies = data->gachaBoxItemConfig->count;
  SetActive(checkmarkImage, drawn >= copies);
  // With 2 of 5 copies drawn this reads "2/5"; at 5 of 5 the text is emptied and the checkmark
  // takes its place.
  SetText(countText, drawn < copies ? fmt::format("{}/{}", drawn, copies) : "");
}

bool GachaBoxItemCell::IsCompletionItem() const {
  return GachaBoxManager::instance().IsCompletionItem(data->gachaBoxItemConfig, data->gachaBoxConfig->name);
}

int GachaBoxItemCell::CountDrawn() const {
  const auto& boxes = GachaBoxManager::instance();
  const std::string& boxName = data->gachaBoxConfig->name;
  const int copies = data->gachaBoxItemConfig->count;
  // The completion item is not counted in pulls: it is all or nothing, and jumps from 0 to its
  // full count when the box is completed.
  if (IsCompletionItem()) return boxes.IsGachaBoxCompleted(boxName) ? copies : 0;
  // The manager knows what is left, not what was drawn: 5 copies with 3 pulls left make 2 drawn.
  return copies - boxes.GetPullsLeftForBoxItem(data->gachaBoxItemConfig, boxName);
}

std::string GachaBoxItemCell::Describe() const {
  const auto reward = data->gachaBoxItemConfig->GetDisplayedReward();
  if (!reward) return "";
  const auto& texts = LocalizationManager::instance();
  const bool isResource = dynamic_cast<const ResourceReward*>(reward.get());
  // Other kinds of reward get an empty description here, which the completion text below then
  // wraps as it is.
  const std::string description =
      isResource ? texts.GetText("GachaBox_ResourceReward", {{"rewards", reward->Localize(1)}}) : "";
  return IsCompletionItem() ? texts.GetText("GachaBox_CompletionReward", {{"completionReward", description}})
                            : description;
}
