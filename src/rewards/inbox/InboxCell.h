/*
 * Declares the row that shows one inbox item and the layout that finds a row by its item. The row
 * keeps the item as its cell data, so whether it can be claimed is asked of the item each time and
 * never stored.
 */
#pragma once

#include <memory>

#include "rewards/inbox/InboxItemModel.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class Button;

/// A row of the inbox.
class InboxCell : public BaseCell<InboxItemModel> {
 public:
  Ref<Image> iconImage;
  Ref<Label> nameText, descriptionText, amountText;
  Ref<Button> claimButton;

  const std::shared_ptr<InboxItemModel>& inboxItem() const { return data; }
  // False for a row without an item, so callers need no null check of the data.
  bool CanBeClaimed() const { return data && data->CanBeClaimed(); }

  void Populate(std::shared_ptr<InboxItemModel> item) override;
  void Refresh() override;
  void OnClaimClick();

  BOOST_DESCRIBE_CLASS(InboxCell, (BaseCell),
                       (iconImage, nameText, descriptionText, amountText, claimButton, OnClaimClick), (), ())
};

class InboxCellLayout : public BaseCellLayout<InboxCell, InboxItemModel> {
 public:
  using BaseCellLayout::GetCell;
  InboxCell* GetCell(const std::shared_ptr<InboxItemModel>& inboxItem) const;  ///< items have no ids

  BOOST_DESCRIBE_CLASS(InboxCellLayout, (BaseCellLayout), (), (), ())
};
