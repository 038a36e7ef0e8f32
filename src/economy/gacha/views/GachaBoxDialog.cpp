/*
 * Shows one gacha box with its items, completion progress, pull button and video button, and
 * passes clicks on to GachaBoxManager. Populate sets the box and builds the cells; Refresh then
 * updates everything that can change. Refresh computes m_pullCount first, because the pull
 * button's price and state, and later the click, rely on it. Without a box, refreshes and clicks
 * do nothing.
 */
#include "economy/gacha/views/GachaBoxDialog.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "economy/Entries.h"
#include "economy/costs/CostHelper.h"
#include "economy/gacha/GachaBoxConfig.h"
#include "economy/gacha/GachaBoxManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/text/StringUtil.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(GachaBoxDialog)

using Quorvane::StringUtil::FormatInt;

void GachaBoxDialog::OnStart() {
  // A new choice of amount and a finished pull both alter how many pulls are possible, so both
  // have to lead to a refresh.
  GachaBoxManager::pullAmountUpdatedCallbacks.Add(*this, &GachaBoxDialog::ForceRefreshOnNextUpdate);
  GachaBoxManager::gachaBoxPulledCallbacks.Add(*this, &GachaBoxDialog::ForceRefreshOnNextUpdate);
}

void GachaBoxDialog::Populate(std::shared_ptr<GachaBoxConfig> gachaBoxConfig, const std::string&) {
  m_box = std::move(gachaBoxConfig);
  if (!m_box) return;

  SetTitleText(LocalizationManager::instance().GetPrefixedText("GachaBoxName_", m_box->name));
  if (completionGachaBoxItemCell)
    completionGachaBoxItemCell->Populate(
        std::make_shared<GachaBoxItemCellData>(m_box, m_box->completionItem));
  // Populating again for another box must not leave the old box's cells behind.
  ClearCells();
  for (const auto& item : m_box->boxItems)
    if (item) AddCell(std::make_shared<GachaBoxItemCellData>(m_box, item));
  Refresh();
}

void GachaBoxDialog::OnFrame() {
  // Repeated over time because the video's cooldown runs down without an event.
  if (m_pace.IsDue()) Refresh();
}

void GachaBoxDialog::Refresh() {
  if (!m_box) return;
  const auto& boxes = GachaBoxManager::instance();
  // Never more than the copies left: if CountFor gives 10 and 3 are left, the button offers,
  // prices and requests 3.
  m_pullCount = std::min(boxes.pullAmount().CountFor(m_box->costs), boxes.GetPullsLeft(m_box->name));
  const bool isCompleted = boxes.IsGachaBoxCompleted(m_box->name);
  // A completed box has nothing left to buy, so the choice of amount and the buttons disappear.
  SetActive(pullAmountButton, !isCompleted);
  SetActive(buttonPanel, !isCompleted);

  RefreshHeader();
  RefreshCompletionPanel();
  RefreshCells();
  RefreshPullButton();
  RefreshViewAdButton();
}

void GachaBoxDialog::RefreshHeader() {
  const int amount = GachaBoxManager::instance().pullAmount().Get();
  // PULL_MAX stands for as many as possible, so that step has its own text.
  const char* key = amount == GachaBoxManager::PULL_MAX ? "PullMaxText" : "PullAmountText";
  SetText(pullAmountLabel, OwnText(*this, key, {{"amount", FormatInt(amount)}}));
}

void GachaBoxDialog::RefreshCompletionPanel() {
  if (completionGachaBoxItemCell) completionGachaBoxItemCell->Refresh();
  if (!completionProgressBar) return;
  const auto& boxes = GachaBoxManager::instance();
  const int totalPulls = boxes.GetTotalPulls(m_box->name);
  completionProgressBar->SetMaxValue(float(totalPulls));
  // With 20 copies in a full box and 5 left, the bar stands at 15 of 20.
  completionProgressBar->SetCurrentValue(float(totalPulls - boxes.GetPullsLeft(m_box->name)));
}

void GachaBoxDialog::RefreshPullButton() {
  // An empty box gives a count of 0, which disables the button before any price is checked.
  SetInteractable(pullButton, m_pullCount >= 1 && CostHelper::CheckCosts(m_box->costs, m_pullCount));
  // Only the first cost is displayed, while the check above covers the whole list.
  const auto cost = Entries::At(m_box->costs, 0);
  if (!cost) return;
  SetSprite(pullCostIcon, cost->GetIcon());
  SetText(pullCostLabel,
          OwnText(*this, "PullCostText",
                  {{"count", FormatInt(m_pullCount)}, {"cost", cost->LocalizeAmount(m_pullCount)}}));
}

void GachaBoxDialog::RefreshViewAdButton() {
  const auto& boxes = GachaBoxManager::instance();
  SetActive(viewAdButton, boxes.IsNonCommonPullAdEnabled());
  SetInteractable(viewAdButton, boxes.CanTriggerNonCommonPullAd(m_box));

  const auto& texts = LocalizationManager::instance();
  // Can be negative once the wait is over; the limit of 1 matches CanTriggerNonCommonPullAd. The
  // button can still be disabled under the ready text, for want of the price or of a video.
  const int64_t cooldown = boxes.GetNonCommonPullAdCooldownLeft(m_box->name);
  SetText(viewAdLabel,
          cooldown < 1 ? texts.GetText("GachaBox_ViewAdReady")
                       : texts.GetText("GachaBox_ViewAdWait",
                                       {{"duration", texts.FormatTime(cooldown, 2, /*showDays=*/false)}}));
}

void GachaBoxDialog::OnChangePullAmountClick() {
  if (m_box) GachaBoxManager::instance().IncrementPullAmount();
}

void GachaBoxDialog::OnPullClick() {
  // Uses the count from the latest refresh, the one whose price is on the button. PullGachaBox
  // checks and caps it again, so a change since then is caught.
  if (m_box)
    GachaBoxManager::instance().PullGachaBox(m_box, m_pullCount, /*isFree=*/false, /*nonCommonPull=*/false);
}

void GachaBoxDialog::OnViewAdClick() {
  if (!m_box) return;
  // Asked again at the click, as a video may have become unavailable since the last refresh; the
  // player then gets an alert instead.
  if (AdPlatformManager::instance().IsRewardVideoAvailable())
    return GachaBoxManager::instance().TriggerNonCommonPullAdFlow(m_box);
  DialogHelper::DisplayNarratorAlertDialog(
      LocalizationManager::instance().GetText("AlertMessage_AdsUnavailable"), nullptr, {},
      /*hideCurrentDialog=*/false);
}
