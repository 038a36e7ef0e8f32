#include "content/texts/LocalizationManager.h"
#include "economy/display/RewardsNarratorDialog.h"
#include "foundation/startup/GameManager.h"
#include "shop/core/IAPManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/root/ViewManager.h"

ConfirmDialog* IAPManager::DisplayAlert(const std::string& key,
                                        const OrderedMap<std::string, std::string>& replacements) {
  if (GameManager::instance().restarting) return nullptr;
  return DialogHelper::DisplayAlertDialog(key, replacements, nullptr);
}

/// What comes unasked waits for the end of a run against the clock, and of a restart.
static bool MayTell() {
  return GameManager::IsReady() && ViewManager::MayInterrupt();
}

Routine IAPManager::TellOfFailedConsumption(std::string reason) const {
  co_await Until(MayTell);
  DisplayAlert("PurchaseConsumptionFailed", {{"error", reason}});
}

Routine IAPManager::TellOfSilence() {
  co_await Until(MayTell);
  m_silenceAlert = DisplayAlert("PurchaseUnanswered");
}

void IAPManager::TakeBackSilence() {
  m_silence.Stop();
  if (m_silenceAlert) m_silenceAlert->Close(/*skipTween=*/true);
}

/// What the player has just bought comes at once, also between two halves of a run. But they may not have
/// waited for the store, and be in the middle of one.
Routine IAPManager::DisplayRewards(Rewards rewards, Arrival arrival) const {
  if (arrival == Arrival::FromQueue || !ViewManager::MayTakeTime()) co_await Until(MayTell);
  auto* dialog = ViewManager::instance().StackDialog<RewardsNarratorDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) co_return;
  const char* key = arrival == Arrival::FromStore ? "PurchaseComplete" : "PurchasesProcessed";
  dialog->Populate({.message = LocalizationManager::instance().GetPrefixedText("AlertMessage_", key),
                    .narratorOptions = CommonNarrator::DEFAULT_HAPPY},
                   rewards);
}
