/*
 * Builds the dialogs around paying with a resource: one asks for confirmation before a purchase,
 * the other tells the player that the resource is short. Both fill an options object and hand it
 * to DialogHelper, and what follows hangs on the accept button's callback. Accepting the first
 * leads to OnPurchaseWithResourceConfirm, accepting the second to GoShoppingFor. Sells decides
 * whether the second has a way to the shop at all.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/core/ShopManager.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/narrator/CommonNarrator.h"

void ShopManager::DisplayPurchaseConfirmationDialog(const Order& order) {
  const ShopItemConfig& item = *order.item;
  NarratorConfirmDialog::Options options;
  options.acceptButtonPurpose = LocalizationManager::instance().GetText("Shop_Buy");
  options.acceptButtonText = item.LocalizeResourceCostAmount();
  // The price is taken from the button's text set above, so message and button can't show
  // different amounts.
  options.messageText = LocalizationManager::instance().GetText(
      "ConfirmMessage_PurchaseWithResource", {{"shopItemName", item.LocalizeName()},
                                              {"resourceName", item.LocalizeResourceCostName()},
                                              {"resourceCost", options.acceptButtonText},
                                              {"details", ""}});
  options.acceptButtonBackgroundSprite = SpriteManager::instance().LoadSprite("ButtonOrange");
  options.acceptButtonIconSprite = item.GetResourceCostIcon();
  // The order is captured by value, because the player answers after this method has returned and
  // its reference may be gone.
  options.acceptButtonCallback = Bound(*this, [this, order] { OnPurchaseWithResourceConfirm(order); });
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
}

// --- when the player can't pay

void ShopManager::DisplayNotEnoughResources(const Item& item, const std::string& origin) {
  // Only an item bought with a resource has a shortage to explain; others are logged and show no
  // dialog. The item's name goes on as the content for analytics.
  if (!item || item->purchaseType != ShopItemPurchaseType::Resource || !item->resourceCost)
    return Log::Warning("Invalid item", this);
  DisplayNotEnoughResources(*item->resourceCost, origin, item->name);
}

void ShopManager::DisplayNotEnoughResources(const ResourceCost& resourceCost, const std::string& origin,
                                            const std::string& content) {
  const std::string& resourceName = resourceCost.resourceName;
  // Asked once, so that message, button and kind of dialog agree: a resource on sale gets a
  // question with a way to the shop, another one a plain alert that leaves the current dialog
  // open.
  const bool isSold = Sells(resourceName);

  NarratorConfirmDialog::Options options;
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  options.messageText = LocalizationManager::instance().GetPrefixedText(
      isSold ? "ConfirmMessage_" : "AlertMessage_", "NotEnoughResource",
      {{"resourceIcon", ResourceManager::instance().LocalizeResourceIcon(resourceName)},
       {"resourceName", resourceCost.LocalizeName()},
       {"resourceCost", resourceCost.LocalizeAmount(1)}});
  if (isSold) {
    options.acceptButtonText = LocalizationManager::instance().GetText("Shop_Visit");
    // Capturing with = copies the two strings, although resourceName and origin are references
    // here, so the callback doesn't depend on the cost or the caller's text.
    options.acceptButtonCallback = Bound(*this, [=, this] { GoShoppingFor(resourceName, origin); });
    DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
  } else {
    DialogHelper::DisplayNarratorAlertDialog(std::move(options), /*hideCurrentDialog=*/false);
  }
  // Counted for both kinds of dialog, when it is displayed and not when it is answered.
  Quorvane::AnalyticsHelper::TrackNavActionEvent(origin, "NotEnoughResourcesDialog", "", "impression",
                                                 content);
}

void ShopManager::GoShoppingFor(const std::string& resourceName, const std::string& origin) const {
  if (HomeScreen* home = HomeScreen::GetActive()) {
    // The panel is shown first and then asked for; if the home screen has none to give, the
    // scrolling is skipped. The resource's name doubles as the name of the shop category.
    home->ShowPanel(&TypeOf<ShopHomeScreenPanel>(), /*animate=*/true);
    // Away from the home screen a dialog with just this category opens instead. Whether it is sold
    // is asked again, since this runs only when the player accepts, some time after the first
    // check.
    if (auto* page = home->GetPanel<ShopHomeScreenPanel>()) page->ScrollToCategory(resourceName);
  } else if (Sells(resourceName)) {
    DialogHelper::DisplayShopDialog({resourceName}, origin, /*hideCurrentDialog=*/true,
                                    /*closeAfterSuccessfulPurchase=*/true);
  } else {
    Log::Warning(
        "Cannot display ShopDialog, " + resourceName + " is not configured as a category for the ShopDialog.",
        this);
  }
}
