/*
 * Advertises the offer wall's promotion with a button, a countdown and a dialog that leads to the
 * wall. OfferWallManager supplies visibility, remaining time and bonus, so the button keeps no
 * promotion state itself. Refresh looks up the shop item for the wall, and OnAcceptPromo opens the
 * wall only if one was found.
 */
#include "services/ads/OfferWallPromoFeatureButton.h"

#include "content/texts/LocalizationManager.h"
#include "economy/Entries.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "services/ads/OfferWallManager.h"
#include "shop/core/ShopManager.h"
#include "ui/dialogs/DialogHelper.h"

REGISTER_TYPE(OfferWallPromoFeatureButton)

void OfferWallPromoFeatureButton::OnActivated() {
  // Forgotten at each activation, so that the next Refresh asks the shop again instead of keeping
  // an item from an earlier showing.
  m_offerWallShopItemConfig = nullptr;
}

void OfferWallPromoFeatureButton::Refresh() {
  BaseTimerFeatureButton::Refresh();
  // The shop is searched only while the button is active and no item is known; until one turns up,
  // each Refresh tries again.
  if (m_offerWallShopItemConfig || !IsActive()) return;
  m_offerWallShopItemConfig = Entries::At(
      ShopManager::instance().GetShopItemConfigsByPurchaseType(ShopItemPurchaseType::OfferWall), 0);
}

bool OfferWallPromoFeatureButton::IsVisible() const {
  return OfferWallManager::instance().IsPromoActive();
}

int64_t OfferWallPromoFeatureButton::GetTimer() const {
  return OfferWallManager::instance().GetPromoTimeLeft();
}

void OfferWallPromoFeatureButton::OnFeatureButtonClick() {
  const auto& texts = LocalizationManager::instance();
  // The text takes the bare number: a promoBonus of 50 is passed as "50".
  const std::string bonus = std::to_string(OfferWallManager::instance().GetPromoBonus());
  NarratorConfirmDialog::Options options;
  options.messageText = texts.GetText("ConfirmMessage_OfferWallPromo", {{"bonus", bonus}});
  options.acceptButtonText = texts.GetText("ConfirmButton_OfferWallPromo");
  options.acceptButtonIconSprite = ResourceManager::instance().LoadResourceIcon(ResourceName::PREMIUM);
  options.acceptButtonCallback = Bound(*this, [this] { OnAcceptPromo(); });
  options.cancelButtonText = texts.GetText("Close");
  options.forceClose = true;
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
}

void OfferWallPromoFeatureButton::OnAcceptPromo() {
  // Without a shop item, accepting does nothing more. The type name of the button goes along as
  // the tracking origin.
  if (m_offerWallShopItemConfig) OfferWallManager::instance().DisplayOfferWall(GetType().name);
}
