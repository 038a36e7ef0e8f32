/*
 * Opens the dialogs of rewards: a narrator's line for a plain one, the list of what arrived for
 * one with unknown content, and a reveal for a reward set. The last two read m_appliedRewards, so
 * they belong after an application has stored it. DisplayInfo needs no application, since it tells
 * only what may be inside.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/display/RewardsNarratorDialog.h"
#include "economy/rewards/BaseIndeterminateReward.h"
#include "economy/rewards/BaseReward.h"
#include "economy/rewards/RewardSetReward.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/root/ViewManager.h"

void BaseReward::DisplayMessage() const {
  // The message is optional; a reward without a key says nothing.
  if (messageKey.empty()) return;
  DialogHelper::DisplayNarratorAlertDialog(LocalizationManager::instance().GetText(messageKey), nullptr, {},
                                           /*hideCurrentDialog=*/false);
}

void BaseIndeterminateReward::DisplayMessage() const {
  if (!m_appliedRewards) return Log::Warning("Cannot display message; reward has not been applied yet.");
  auto* dialog = ViewManager::instance().StackDialog<RewardsNarratorDialog>(/*hideCurrentDialog=*/false);
  // StackDialog can give null. The rewards are applied by then, so only their display is lost.
  if (!dialog) return;

  NarratorDialog::Options options;
  options.message = LocalizationManager::instance().GetText("AlertMessage_PurchaseComplete");
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  dialog->Populate(std::move(options), *m_appliedRewards);
}

void BaseIndeterminateReward::DisplayInfo() const {
  if (infoKey.empty()) return;
  const std::string info = LocalizationManager::instance().GetPrefixedText("RewardInfo_", infoKey);
  // A key without a text opens no empty dialog.
  if (info.empty()) return;
  DialogHelper::DisplayNarratorAlertDialog(info, CommonNarrator::DEFAULT_HAPPY, {},
                                           /*hideCurrentDialog=*/false);
}

void RewardSetReward::DisplayMessage() const {
  auto* dialog = ViewManager::instance().StackDialog<RewardSetRevealDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return;
  // Before any application this passes an empty list, where
  // BaseIndeterminateReward::DisplayMessage warns and returns.
  dialog->Populate({.revealTemplateNameKey = name,
                    .appliedRewards = m_appliedRewards.value_or(Rewards()),
                    .continueText = LocalizationManager::instance().GetText("RewardSetRevealDialog_Footer")});
}
