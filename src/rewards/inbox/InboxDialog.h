/*
 * Declares the dialog that lists the unclaimed items and can claim them all in a timed run. m_pace
 * spaces out its refreshes.
 */
#pragma once

#include <memory>

#include "foundation/time/Pace.h"
#include "rewards/inbox/InboxCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

/// Every unclaimed item of both inboxes.
class InboxDialog : public BaseCellLayoutDialog<InboxCellLayout, InboxCell, InboxItemModel> {
 public:
  static constexpr float REFRESH_INTERVAL = 1;  ///< seconds, like the next two
  static constexpr float CLAIM_ALL_INTERVAL = 0.3f;
  // Bounds the sum of the pauses: 30 rows get 3 / 30 = 0.1 s each instead of 0.3 s.
  static constexpr float MAX_CLAIM_ALL_TIME = 3;  ///< however many there are

  Ref<Label> emptyText;
  Ref<Button> claimAllButton;

  void Populate();
  void Refresh();
  void OnClaimAllClick();

  void OnCreate() override;
  void OnFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(InboxDialog, (BaseCellLayoutDialog), (emptyText, claimAllButton, OnClaimAllClick), (),
                       ())

 private:
  using Item = std::shared_ptr<InboxItemModel>;

  Routine ClaimAll();
  void EndClaimAll();
  void OnInboxItemAdded(Item item);
  void OnInboxItemRemoved(Item item);
  void OnInboxItemClaimed(Item item);

  Pace m_pace{REFRESH_INTERVAL};
  // Set by OnClaimAllClick and cleared by EndClaimAll; Refresh does nothing while it is true.
  bool m_isClaimingAll = false;
};
