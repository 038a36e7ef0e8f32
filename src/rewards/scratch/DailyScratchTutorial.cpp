/*
 * Starts a narrator's remark only when the scratch dialog is the active one, and counts as
 * finished once the base tutorial does or the active card has a revealed cell.
 */
#include "rewards/scratch/DailyScratchTutorial.h"

#include "engine/core/Describe.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/scratch/DailyScratchModel.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(DailyScratchTutorial)

bool DailyScratchTutorial::CheckCanInitialize() {
  return ViewManager::instance().IsActiveDialog<DailyScratchDialog>();
}

void DailyScratchTutorial::PreInitialize() {
  // The cast is unchecked and relies on CheckCanInitialize having found this very dialog active.
  const auto& dialog = static_cast<DailyScratchDialog&>(*ViewManager::instance().activeDialog());
  dialog.remark->Owner().SetActive(true);
  Say(*dialog.remark);
}

bool DailyScratchTutorial::CheckIsFinished() {
  const auto& cards = DailyScratchManager::instance();
  const auto card = cards.GetDailyScratch(cards.GetActiveDailyScratcherName());
  return RemarkTutorial::CheckIsFinished() || (card && !card->revealedLoots.empty());
}
