#include "economy/rewards/BaseIndeterminateReward.h"

#include "content/texts/LocalizationManager.h"
#include "economy/display/RewardsNarratorDialog.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/narrator/CommonNarrator.h"
#include "ui/narrator/NarratorDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(BaseIndeterminateReward)

std::string BaseIndeterminateReward::Summarize() const {
  if (m_appliedRewards) return RewardHelper::SummarizeRewards(*m_appliedRewards, /*combine=*/true);
  Log::Warning("Cannot summarize; reward has not been applied yet.");
  return "";
}

void BaseIndeterminateReward::DisplayMessage() const {
  if (!m_appliedRewards) return Log::Warning("Cannot display message; reward has not been applied yet.");
  auto* dialog = ViewManager::instance().StackDialog<RewardsNarratorDialog>(/*hideCurrentDialog=*/false);
  if (!dialog) return;

  NarratorDialog::Options options;
  options.message = LocalizationManager::instance().GetText("AlertMessage_PurchaseComplete");
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  dialog->Populate(std::move(options), *m_appliedRewards);
}

void BaseIndeterminateReward::DisplayInfo() const {
  if (infoKey.empty()) return;
  const std::string info = LocalizationManager::instance().GetPrefixedText("RewardInfo_", infoKey);
  if (info.empty()) return;
  DialogHelper::DisplayNarratorAlertDialog(info, CommonNarrator::DEFAULT_HAPPY, {},
                                           /*hideCurrentDialog=*/false);
}

Rewards BaseIndeterminateReward::Conclude(Rewards appliedRewards, bool displayMessage) {
  m_appliedRewards = appliedRewards;
  if (displayMessage) DisplayMessage();
  return appliedRewards;
}
