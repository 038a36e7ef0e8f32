/*
 * Shows one item in the inventory and clears its unseen state by doing so. Populate keeps the item
 * config, which OnInfoClick later uses for the text of the alert.
 */
#include "economy/items/views/ItemInventoryCell.h"

#include "content/texts/LocalizationManager.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/util/ICellData.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/features/Badge.h"
#include "ui/features/BadgeHelper.h"

REGISTER_TYPE(BaseInventoryCell)
REGISTER_TYPE(ItemInventoryCell)

constexpr char INFO_PREFIX[] = "ItemInfo_";

void ItemInventoryCell::Populate(std::shared_ptr<ICellData> cellData) {
  BaseInventoryCell::Populate(std::move(cellData));
  // Read from the base's field, because the parameter was moved away in the call above. Data of
  // another type leaves the config null, which also turns OnInfoClick into a no-op.
  m_itemConfig = std::dynamic_pointer_cast<ItemConfig>(data);
  if (!m_itemConfig) return;

  auto& items = ItemManager::instance();
  SetSprite(iconImage, m_itemConfig->LoadIcon());
  SetText(nameText, m_itemConfig->LocalizeName());
  SetText(descriptionText, m_itemConfig->LocalizeDescription());
  SetText(countText, "×" + std::to_string(items.GetItemCount(m_itemConfig)));
  SetActive(infoButton, LocalizationManager::instance().HasPrefixedText(INFO_PREFIX, m_itemConfig->name));

  // Read before the item is marked as seen, because the badge still has to show this number.
  const int unseen = items.GetUnseenCount(m_itemConfig);
  if (unseen > 0) items.MarkItemAsSeen(m_itemConfig);
  BadgeHelper::TryRefreshBadge(badgeCorner, unseen, m_badge);
  // The plain number would only repeat the count beside it.
  if (m_badge) SetText(m_badge->countText, "+" + BadgeHelper::FormatCount(unseen));
}

void ItemInventoryCell::OnInfoClick() {
  if (!m_itemConfig) return;
  const std::string info = LocalizationManager::instance().GetPrefixedText(INFO_PREFIX, m_itemConfig->name);
  DialogHelper::DisplayAlertDialog(m_itemConfig->LocalizeName(), info, {});
}
