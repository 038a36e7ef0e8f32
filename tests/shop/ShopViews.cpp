/*
 * Registers named views, each with a function that brings a fresh stage to the state in which that
 * view is to be seen, and a script command that pays in the store's sheet. The functions work with
 * the game's own catalogue, so the items they name must exist there. They go through the screens
 * where that is short, and call a manager or dialog helper directly where the usual way would need
 * more preparation.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "engine/widgets/ScrollView.h"
#include "services/experiments/Experiments.h"
#include "shop/Shop.h"
#include "shop/core/ShopChannelConfig.h"
#include "shop/core/ShopInterstitialManager.h"
#include "shop/core/ShopManager.h"
#include "shop/views/ShopCarouselPanel.h"
#include "shop/views/ShopChannelItemButton.h"
#include "shop/views/ShopChannelPanel.h"
#include "shop/views/ShopHomeScreenPanel.h"
#include "shop/views/ShopPurchaseConfirmNarratorDialog.h"
#include "stage/Script.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

namespace {

ShopManager::Item Item(const std::string& name) {
  return ShopManager::instance().GetShopItemConfig(name);
}

ShopHomeScreenPanel& OpenPage(Stage& stage) {
  return Home::Open<ShopHomeScreenPanel>(Home::SkipOpening(stage));
}

// Level 21 is the first at which the starter offer is active; at 20 the game still offers nothing.
void ReachFirstOffer(Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToLevel(21);
}

// Pay itself waits for the sheet, so a script can give this command right after the tap that
// starts a purchase.
const ScriptCommand g_pay("pay", "agrees in the test store's sheet",
                          [](Stage& stage, Arguments) { Shop::Pay(stage); });

const StageView g_page("ShopHomeScreenPanel", OpenPage);

// Collecting the gift first puts its cell into the countdown state. The purchase of Duo has to be
// confirmed, hence the pause for the dialog before the tap.
const StageView g_hints("ShopHomeScreenPanel_Hints", [](Stage& stage) {
  auto& page = OpenPage(stage);
  page.GetShopItemCell("DailyGift")->OnBuyButtonClick();
  page.GetShopItemCell("Duo")->OnBuyButtonClick();
  stage.Wait(0.5f);
  stage.Tap("AcceptButton").Wait(1);
  page.ScrollToCategory("Gifts");
});

const StageView g_gems("ShopHomeScreenPanel_Gems",
                       [](Stage& stage) { OpenPage(stage).ScrollToCategory("Premium"); });

const StageView g_ads("ShopHomeScreenPanel_Ads", [](Stage& stage) {
  ReachFirstOffer(stage);
  AssignVariant("Ads", "All");
  // The restart lets the game come up with the variant already assigned. The page is opened after
  // it, because a reference from before would belong to the run that was quit.
  stage.Quit().Start();
  auto& page = OpenPage(stage);
  stage.Wait(2);
  page.ScrollToCategory("Extras");
});

const StageView g_starter("ShopCarouselPanel", [](Stage& stage) {
  ReachFirstOffer(stage);
  OpenPage(stage);
  // A little over a second, the time the tests too allow for a changed condition to show on the
  // page.
  stage.Wait(1.1f);
});

const StageView g_dialog("ShopDialog", [](Stage& stage) {
  Home::Load(Home::SkipOpening(stage));
  DialogHelper::DisplayShopDialog(ShopManager::instance().GetShopDialogCategories(), "Stage",
                                  /*hideCurrentDialog=*/false, /*closeAfterSuccessfulPurchase=*/false);
});

const StageView g_info("ShopItemInfoDialog",
                       [](Stage& stage) { OpenPage(stage).GetShopItemCell("Satchel")->OnInfoClick(); });

// The click only asks for confirmation. Leaving the question unanswered keeps the dialog on
// screen.
const StageView g_confirm("NarratorConfirmDialog_Purchase",
                          [](Stage& stage) { OpenPage(stage).GetShopItemCell("Hints")->OnBuyButtonClick(); });

const StageView g_short("NarratorConfirmDialog_NotEnoughGems", [](Stage& stage) {
  OpenPage(stage);
  // The dialog is requested by name of the item, with no purchase attempted, so nothing has to be
  // spent first.
  ShopManager::instance().DisplayNotEnoughResources(Item("Kit"), "Stage");
});

const StageView g_sheet("LocalStoreSheet",
                        [](Stage& stage) { OpenPage(stage).GetShopItemCell("GemJar")->OnBuyButtonClick(); });

const StageView g_paid("RewardsNarratorDialog_Purchase", [](Stage& stage) {
  OpenPage(stage).GetShopItemCell("Satchel")->OnBuyButtonClick();
  // Returns once the sheet has gone, which leaves the view to the rewards that follow the payment.
  Shop::Pay(stage);
});

const StageView g_offerButton("ShopInterstitialFeatureButton", [](Stage& stage) {
  ReachFirstOffer(stage);
  Home::Open<MainHomeScreenPanel>(stage);
  stage.Wait(2.2f);
});

const StageView g_offer("ShopInterstitialDialog", [](Stage& stage) {
  ReachFirstOffer(stage);
  Home::Open<MainHomeScreenPanel>(stage);
  DialogHelper::DisplayInterstitialDialog(
      ShopInterstitialManager::instance().GetShopInterstitialConfigByName("Starter"), "Stage");
  // The offer's close button stays hidden for the first two seconds, so a shorter wait would show
  // the dialog without it.
  stage.Wait(2.2f);
});

const StageView g_details("ShopPurchaseConfirmNarratorDialog", [](Stage& stage) {
  OpenPage(stage);
  // The dialog takes its texts from these options and not from the item alone. Message, price and
  // icon all come from Duo, the item passed to Populate, so that they agree with each other.
  NarratorConfirmDialog::Options options;
  options.messageText = Item("Duo")->LocalizeInfo();
  options.cancelButtonVisible = options.closeButtonVisible = true;
  options.acceptButtonPurpose = LocalizationManager::instance().GetText("Shop_Buy");
  options.acceptButtonText = Item("Duo")->LocalizeResourceCostAmount();
  options.acceptButtonIconSprite = Item("Duo")->GetResourceCostIcon();
  options.acceptButtonBackgroundSprite = SpriteManager::instance().LoadSprite("ButtonOrange");
  ViewManager::instance()
      .StackDialog<ShopPurchaseConfirmNarratorDialog>(/*hideCurrentDialog=*/true)
      ->Populate(options, Item("Duo"), {{"origin", "Stage"}});
});

/// No screen has the panel, and it hides its buttons at each refresh: so it is stopped for the picture.
const StageView g_channels("ShopChannelPanel", [](Stage& stage) {
  auto& page = Home::Open<MainHomeScreenPanel>(Home::SkipOpening(stage));
  auto& shop = ShopManager::instance();
  // Without an active channel item Populate would leave the button with no offer to show, so this
  // comes first.
  shop.TryActivateNextChannelItem(*shop.GetShopChannelConfig("Helpers"));
  auto& panel = Template<ShopChannelPanel>("ShopChannelPanel").Copy(&page.Owner());
  // Populate takes the flag by reference and writes to it, so it needs a variable and not a
  // literal.
  bool isInterstitial = false;
  panel.Populate(isInterstitial);
  panel.shopChannelItemButtons.front()->TryAnimateIn();
  // Last, since the button must be filled and shown before the panel stops. The qualified name
  // picks Component's own SetEnabled, whatever the panel declares under that name.
  panel.Component::SetEnabled(false);
});

}  // namespace
