/*
 * Registers named views that bring the stage to one ad or offer each, and leave it there to be
 * looked at. Those with a button, a parcel or a banner first go home at level 30; the plain ads
 * are asked of their managers directly.
 */
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "services/ads/OfferWallManager.h"
#include "stage/Script.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/Home.h"

namespace {

// The level and the locks are set before the home screen is loaded, so that it opens with both in
// place.
void ComeHomeAtLevel30(Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToLevel(30);
  for (const auto& lock : FeatureLockHelper::GetFeatureLockConfigs())  // or toasts would tell of them
    FeatureLockHelper::SetFeatureLockState(lock, FeatureLockHelper::LockState::Unlocked);
  Home::Load(stage);
  stage.Wait(1.5f);
}

void LookAtParcel(Stage& stage) {
  ComeHomeAtLevel30(stage);
  stage.Tap("VideoButton").Wait(1);
}

const StageView g_video("StandInVideo", [](Stage& stage) {
  AdPlatformManager::instance().PlayRewardVideo("Any", "", "");
  stage.Wait(1.2f);
});

// The ad is loaded first, as playing it needs one that is ready.
const StageView g_interstitial("StandInInterstitial", [](Stage& stage) {
  AdPlatformManager::instance().LoadInterstitialAd();
  AdPlatformManager::instance().PlayInterstitialAd("Any");
  stage.Wait(0.5f);
});

const StageView g_offerWall("StandInOfferWall", [](Stage& stage) {
  OfferWallManager::instance().DisplayOfferWall("Any");
  stage.Wait(1);
  stage.Tap("Apples/Take").Wait(0.5f);
});

const StageView g_banner("StandInBanner", [](Stage& stage) {
  ComeHomeAtLevel30(stage);
  Ads::ShowBanner(stage);
});

// The banner is shown at home first and has to follow to the crossword, which is opened last.
const StageView g_levelBanner("StandInBanner_Level", [](Stage& stage) {
  ComeHomeAtLevel30(stage);
  Ads::ShowBanner(stage);
  Crossword::Play(stage);
});

const StageView g_promo("OfferWallPromoFeatureButton", [](Stage& stage) {
  ComeHomeAtLevel30(stage);
  Ads::PromoteOfferWall(stage);
});

const StageView g_promoOffer("OfferWallPromoFeatureButton_Offer", [](Stage& stage) {
  StageView::Open("OfferWallPromoFeatureButton", stage);
  stage.Tap("PromoButton").Wait(1);
});

const StageView g_parcelOffer("AdHocVideoRewardFeatureButton_Offer", LookAtParcel);

// Declining the offer leaves the button alone on the screen, as it looks once the offer was seen.
const StageView g_parcel("AdHocVideoRewardFeatureButton", [](Stage& stage) {
  LookAtParcel(stage);
  stage.Tap("CancelButton").Wait(1.5f);
});

const StageView g_parcelGrant("AdHocVideoRewardFeatureButton_Grant", [](Stage& stage) {
  LookAtParcel(stage);
  stage.Tap("AcceptButton");
  Ads::WatchVideo(stage);
  stage.Wait(1);
});

}  // namespace
