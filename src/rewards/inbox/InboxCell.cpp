/*
 * Shows an inbox item as a row with a claim button, and finds the row of a given item. A click has
 * the inbox manager claim the item; if that succeeds, gems fly from the name label.
 */
#include "rewards/inbox/InboxCell.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rewards/RewardFlights.h"
#include "rewards/inbox/InboxManager.h"

REGISTER_TYPE(InboxCell)
REGISTER_TYPE(InboxCellLayout)

void InboxCell::Populate(std::shared_ptr<InboxItemModel> item) {
  BaseCell::Populate(std::move(item));
  if (data) {
    if (const auto icon = data->GetIcon(); icon && iconImage) iconImage->SetSprite(icon);
    if (nameText) nameText->SetText(data->LocalizeName());
    if (descriptionText) descriptionText->SetText(data->LocalizeDescription());
    if (amountText) amountText->SetText(data->reward ? data->reward->LocalizeAmount(1) : "");
  }
  Refresh();
}

void InboxCell::Refresh() {
  if (claimButton) claimButton->SetInteractable(CanBeClaimed());
}

/// The claim takes this row out of its list, but it stands until the end of the frame.
void InboxCell::OnClaimClick() {
  // The item may have become unclaimable since the last refresh; the button is then brought up to
  // date instead.
  if (!CanBeClaimed()) return Refresh();
  auto& inbox = InboxManager::instance();
  SceneObject* origin = nameText ? &nameText->Owner() : nullptr;
  // Without a name label the claim still goes ahead, but nothing flies.
  if (inbox.ClaimInboxItem(data, origin) && origin) RewardFlights::LaunchIfGems(data->reward, *origin);
}

InboxCell* InboxCellLayout::GetCell(const std::shared_ptr<InboxItemModel>& inboxItem) const {
  // Compares pointers, so an equal copy of the item isn't found.
  for (const Ref<InboxCell>& cell : GetCells())
    if (cell && cell->inboxItem() == inboxItem) return cell.get();
  return nullptr;
}
