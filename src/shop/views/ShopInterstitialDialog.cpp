/*
 * Presents a single offer with a cell that buys it, and reports to analytics how the player
 * responds. Populate stores the offer and its origin, on which the cell, the timer text and the
 * tracking depend. From then on OnFrame reveals the close button after a delay, renews the timer
 * and closes the dialog once the offer is no longer active. The start of a purchase closes it as
 * well.
 */
#include "shop/views/ShopInterstitialDialog.h"

#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/startup/GameManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/core/ShopInterstitialManager.h"

REGISTER_TYPE(ShopInterstitialDialog)

using namespace Quorvane::AnalyticsNavActionResult;

void ShopInterstitialDialog::Populate(std::shared_ptr<ShopInterstitialConfig> offer, std::string origin) {
  m_interstitialConfig = std::move(offer);
  m_origin = std::move(origin);
  // Stopping here leaves the dialog without an offer, and OnFrame then does nothing.
  if (!m_interstitialConfig) return Log::Warning("Shop item config is null.", this);

  SetTitleText(m_interstitialConfig->LocalizeName());
  if (interstitialText) interstitialText->SetText(m_interstitialConfig->LocalizeDescription());
  if (buyButtonContainer) SceneObjectUtil::DestroyChildren(buyButtonContainer);
  UpdateTimerText();
  PopulateItem();
  Track(IMPRESSION);
}

void ShopInterstitialDialog::PopulateItem() {
  auto item = m_interstitialConfig->GetShopItemConfig();
  if (!item) return;

  const auto cellData = std::make_shared<ShopItemCell::CellData>(
      std::move(item), ValueMap{{"origin", m_origin}, {"dialogName", ClassName(*this)}});
  // The start listener is bound to this dialog, which it closes. The completion listener is a
  // static function and needs no dialog, since it runs after that.
  cellData->purchaseStartListener = Bound(*this, [this](ShopItemCell& cell) { OnPurchaseItemStart(cell); });
  cellData->purchaseCompleteListener = OnPurchaseItemComplete;
  PopulateCells({cellData});
}

void ShopInterstitialDialog::UpdateTimerText() {
  if (!timeRemainingText) return;
  const int64_t seconds = m_interstitialConfig ? m_interstitialConfig->GetSecondsUntilExpiration() : -1;
  // A missing offer counts as -1 and hides the label, as does any negative time; at 0 seconds it
  // still shows.
  SetActive(timeRemainingText, seconds >= 0);
  if (seconds < 0) return;

  const auto& texts = LocalizationManager::instance();
  const std::string time = texts.FormatTime(seconds, /*numSignificantUnits=*/2);  // as in the shop
  timeRemainingText->SetText(texts.GetText("ShopInterstitialDialog_TimerText", {{"time", time}}));
}

// --- time

void ShopInterstitialDialog::OnStart() {
  BaseDialog::OnStart();
  m_startTime = Clock::RealTime();
  SetCloseButtonActive(false);
}

void ShopInterstitialDialog::OnFrame() {
  if (!GameManager::IsReady() || !m_interstitialConfig) return;
  // This is checked before the refresh clock, so the button appears as soon as the delay is over
  // and not at the next refresh.
  if (MayClose()) SetCloseButtonActive(true);
  if (!m_refreshClock.IsDue()) return;

  if (ShopInterstitialManager::instance().IsInterstitialConfigActive(m_interstitialConfig))
    UpdateTimerText();
  else
    Close(/*skipTween=*/false);
}

bool ShopInterstitialDialog::MayClose() const {
  // The delay must be exceeded: a dialog started at 10.0 may not close at 12.0, but may just
  // after.
  return Clock::RealTime() > m_startTime + CLOSE_DELAY;
}

// --- answers

void ShopInterstitialDialog::OnCloseButtonClick() {
  if (MayClose()) BaseDialog::OnCloseButtonClick();
  Track(DISMISSED);
}

void ShopInterstitialDialog::OnPurchaseItemStart(ShopItemCell&) {
  Track(CLICKED);
  Close(/*skipTween=*/false);
}

void ShopInterstitialDialog::OnPurchaseItemComplete(ShopItemCell&) {
  AudioManager::instance().PlayEffect("Purchase_Upgrade");
}

void ShopInterstitialDialog::Track(const char* result) const {
  Quorvane::AnalyticsHelper::TrackNavActionEvent(m_origin, ClassName(*this), "", result,
                                                 m_interstitialConfig ? m_interstitialConfig->name : "");
}
