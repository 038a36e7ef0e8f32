/*
 * Shows a row for each unclaimed inbox item and can claim them all in one run. Manager events add
 * and remove rows, while the paced refresh in OnFrame catches what sends no event, such as new
 * room for a limited reward. During a run m_isClaimingAll holds refreshes off, and EndClaimAll
 * lifts that again.
 */
#include "rewards/inbox/InboxDialog.h"

#include <algorithm>
#include <utility>

#include "content/audio/AudioManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rewards/inbox/InboxManager.h"

REGISTER_TYPE(InboxDialog)

static bool IsClaimable(const Ref<InboxCell>& cell) {
  return cell && cell->CanBeClaimed();
}

void InboxDialog::OnCreate() {
  BaseCellLayoutDialog::OnCreate();
  InboxManager::inboxItemAddedEvent.Add(*this, &InboxDialog::OnInboxItemAdded);
  InboxManager::inboxItemRemovedEvent.Add(*this, &InboxDialog::OnInboxItemRemoved);
  InboxManager::inboxItemClaimedEvent.Add(*this, &InboxDialog::OnInboxItemClaimed);
}

void InboxDialog::Populate() {
  SetDefaultTitleText();
  PopulateCells(InboxManager::instance().unclaimedInboxItems());
  Refresh();
}

void InboxDialog::OnFrame() {
  if (m_pace.IsDue()) Refresh();
}

void InboxDialog::Refresh() {
  if (m_isClaimingAll) return;
  m_pace.Restart();
  SetActive(emptyText, GetCellCount() == 0, /*suppressDebugLog=*/true);
  RefreshCells();
  if (!claimAllButton) return;
  claimAllButton->Owner().SetActive(GetCellCount() > 0);
  claimAllButton->SetInteractable(std::ranges::any_of(GetCells(), IsClaimable));
}

// --- claiming all

void InboxDialog::OnClaimAllClick() {
  // The exchange sets the flag and gives its old value, so a second click during a run does
  // nothing.
  if (std::exchange(m_isClaimingAll, true)) return;
  DisableSelectableComponents(/*keepsCloseButton=*/true, /*showSpinner=*/false);
  StartRoutine(ClaimAll());
}

Routine InboxDialog::ClaimAll() {
  // A copy, since the event of a claimed item removes its row while the loop still goes over the
  // rows.
  const Cells rows = GetCells();
  // Up to 10 rows wait 0.3 s each; 20 rows wait 3 / 20 = 0.15 s. Without rows the division gives
  // infinity, and min picks 0.3.
  const float pause = std::min(CLAIM_ALL_INTERVAL, MAX_CLAIM_ALL_TIME / float(rows.size()));
  for (const Ref<InboxCell>& row : rows) {
    // Asked at each turn, as an earlier claim can use up the room for this reward. A skipped row
    // costs no pause.
    if (!IsClaimable(row) || IsClosing()) continue;
    row->OnClaimClick();
    co_await Seconds(pause);
  }
  EndClaimAll();
  Refresh();  // in this frame, or the button would light up once more before it goes
}

/// A reward may open a dialog that hides this one, which stops the routine.
void InboxDialog::OnDeactivated() {
  BaseCellLayoutDialog::OnDeactivated();
  EndClaimAll();
}

void InboxDialog::EndClaimAll() {
  // Both the routine's end and OnDeactivated come here, and only the first after a run has
  // anything to undo.
  if (!std::exchange(m_isClaimingAll, false)) return;
  ReenableSelectableComponents();
  m_pace.ForceNext();
}

// --- following the inbox

void InboxDialog::OnInboxItemAdded(Item item) {
  AddCell(std::move(item));
  Refresh();
}

void InboxDialog::OnInboxItemRemoved(Item item) {
  if (Can("get cell")) RemoveCell(cellLayout->GetCell(item), /*animate=*/false);
  Refresh();
}

void InboxDialog::OnInboxItemClaimed(Item item) {
  OnInboxItemRemoved(std::move(item));
  AudioManager::instance().PlayEffect("Collect_Inbox");
}
