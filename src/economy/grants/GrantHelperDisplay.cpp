/*
 * Builds the narrator alert for a grant, apart from the logic that gives it.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/grants/GrantHelper.h"
#include "economy/rewards/RewardHelper.h"
#include "ui/dialogs/DialogHelper.h"

void GrantHelper::DisplayGrantAlert(const GrantConfig& grant, std::function<void()> onAccept) {
  NarratorConfirmDialog::Options options;
  // The text is looked up by the grant's name, with the localized rewards filled in, so each grant
  // needs its own message.
  options.messageText = LocalizationManager::instance().GetPrefixedText(
      "GrantMessage_", grant.name, {{"rewards", RewardHelper::LocalizeRewards(grant.rewards)}});
  options.narratorOptions = grant.narrator;
  options.forceClose = true;
  options.acceptButtonCallback = std::move(onAccept);
  DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
}
