/*
 * Gives tests, views and scripts their handles on ads: it opens videos, banners and the offer wall
 * by clearing their conditions in the loaded configuration, and plays videos to an end. WatchVideo
 * and SkipVideo share EndVideo, which returns only once the game has reported the end. Two script
 * commands at the bottom offer the banner and the service's mishaps by name.
 */
#include "services/ads/Ads.h"

#include <map>

#include "economy/Economy.h"
#include "foundation/time/TimeHelper.h"
#include "platform/StandInAd.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/BannerAdsManager.h"
#include "services/ads/OfferWallManager.h"
#include "services/ads/RewardVideoManager.h"
#include "stage/Script.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/ViewManager.h"

namespace Ads {

LocalAdMediation& Service() {
  return LocalAdMediation::instance();
}

// The conditions common to all videos go first, then those of this one. A video without an entry
// gets one with nothing but a name, and PreInitialize runs again to take it in.
void OfferVideo(const std::string& name) {
  auto& videos = RewardVideoManager::instance();
  videos.config()->prereqs.clear();
  Service().hasVideos = true;
  if (const auto offer = videos.GetRewardVideoConfig(name)) return offer->prereqs.clear();
  videos.config()->rewardVideos.push_back(
      std::make_shared<RewardVideoConfig>(RewardVideoConfig{.name = name}));
  videos.StartRoutine(videos.PreInitialize());
}

static void EndVideo(Stage& stage, bool closesEarly) {
  stage.WaitFor("StandInVideo");
  const auto listener = std::make_shared<Component>();
  bool hasEnded = false;
  // The listener is added while the video is still open, before the tap that may close it, so the
  // end cannot be missed.
  AdPlatformManager::rewardVideoViewCompleteEvent.Add(*listener,
                                                      [&](const std::string&, bool) { hasEnded = true; });
  stage.Wait(0.5f);
  if (closesEarly) stage.Tap("StandInVideo/CloseButton");
  stage.WaitUntil([&] { return hasEnded; }, "the end of the video");
}

void WatchVideo(Stage& stage) {
  EndVideo(stage, /*closesEarly=*/false);
}

void SkipVideo(Stage& stage) {
  EndVideo(stage, /*closesEarly=*/true);
}

void ShowBanner(Stage& stage) {
  BannerAdsManager::instance().config()->prereqs.clear();
  // The open screen was loaded before the conditions were cleared, so its loading is announced
  // once more.
  ViewManager::screenLoadedEvent(*ViewManager::instance().activeScreen());
  stage.Wait(0.2f);
}

bool IsBannerInSight() {
  // The banner's root may exist while its card is hidden, so the card decides.
  for (const auto& root : World::Roots())
    if (root->name == "StandInBanner") return root->GetComponent<StandInAd>()->card->IsActive();
  return false;
}

void PromoteOfferWall(Stage& stage) {
  const std::string end = TimeHelper::GetStudioDateTime().AddDays(2).ToString();
  OfferWallConfig& config = *OfferWallManager::instance().config();
  config.enablePrereqs.clear();
  config.promoPrereqs = {ReadCondition(R"(EndPrerequisite "date": ")" + end + '"')};
  config.promoBonus = 50;
  stage.Wait(1.1f);
}

}  // namespace Ads

namespace {

const ScriptCommand g_banner("banner", "shows a banner ad from now on",
                             [](Stage& stage, Arguments) { Ads::ShowBanner(stage); });

const ScriptCommand g_mishap(
    "ads refuse",
    "the ad service will refuse, stall, answer late, twice or well, break ads off or end them unheard",
    [](Stage&, Arguments arguments) {
      using enum LocalAdMediation::Mishap;
      const std::map<std::string, LocalAdMediation::Mishap> mishaps{
          {"well", None},         {"refuse", Refuse},  {"stall", Stall},       {"late", AnswerLate},
          {"twice", AnswerTwice}, {"break", BreakOff}, {"unheard", EndUnheard}};
      // An unknown word throws before the mishap is touched; a known one holds until the next
      // command, and "well" ends it.
      const auto mishap = mishaps.find(arguments.Text());
      if (mishap == mishaps.end()) throw StageError("say refuse, stall, late, twice, break, unheard or well");
      Ads::Service().mishap = mishap->second;
    });

}  // namespace
