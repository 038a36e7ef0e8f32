/*
 * Writes down, as data, which managers are driven through which method and in what order; nothing
 * is run here. `GameManager` takes the lists one at a time and awaits each step before the next,
 * so position in a list is a promise about what has already finished. Managers are named by text
 * and looked up when their step comes: a name that isn't found is logged and its step passed over,
 * so a misspelling doesn't stop the build.
 */
#include "foundation/startup/StartUpLists.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

namespace StartUpLists {

namespace {

using enum GameManager::ManagerMethodName;
using Batch = GameManager::Batch;

/// In the order of their steps: each may rely on those before it.
constexpr const char* FEATURES[] = {
    // clang-format off
    "UserManager", "UserEventManager", "UserEventRewardsManager", "LeaderboardManager",
    "AdPlatformManager", "InterstitialAdsManager", "BannerAdsManager", "RewardVideoManager", "OfferWallManager",
    "AdHocVideoRewardManager",
    "TraitManager", "ResourceManager", "EnergyManager", "ProgressionManager",
    "CampaignManager", "CampaignProgressManager", "CampaignAlphaPlateDifficultyManager",
    "CampaignLeaderboardManager",
    "StatisticManager", "ItemManager", "IAPManager", "ShopManager", "ShopInterstitialManager", "CraftingManager",
    "AlphaWordManager", "AlphaPlateManager", "CrossLevelManager", "MechanicManager",
    "BlitzManager", "BlitzLeaderboardManager", "EventLeaderboardManager",
    "DailyChallengeManager", "DailyChallengeLeaderboardManager", "DailyScratchManager",
    "AbilityManager", "OfflineManager", "TutorialManager", "RatingsManager", "TrophyManager",
    // clang-format on
};

/// All that know something of the save or of the day, and last the home screen, which shows it. Another
/// device may have played on while this one slept.
constexpr const char* KEEPERS_OF_STATE[] = {
    // clang-format off
    "InterstitialAdsManager", "RewardVideoManager", "OfferWallManager", "AdHocVideoRewardManager",
    "TraitManager", "ResourceManager", "EnergyManager", "ProgressionManager",
    "CampaignManager", "CampaignProgressManager", "StatisticManager", "CrossLevelManager",
    "BlitzManager", "BlitzLeaderboardManager", "EventLeaderboardManager",
    "DailyChallengeManager", "DailyScratchManager", "ItemManager", "CraftingManager",
    "AbilityManager", "OfflineManager", "TrophyManager", "ViewManager",
    // clang-format on
};

// Views compare the text itself; comparing the `const char*` entries directly would compare
// addresses.
bool IsAnyOf(std::string_view manager, std::initializer_list<std::string_view> managers) {
  return std::ranges::find(managers, manager) != managers.end();
}

}  // namespace

Batch BeforeInterface() {
  return {{"LocalizationManager", Initialize},
          {"SpriteManager", Initialize},
          {"TemplateManager", Initialize},
          {"ContentPackManager", PreInitialize},
          {"AssetManager", PreInitialize}};
}

Batch BeforeLogin() {
  return {{"PerformanceManager", PreInitialize}, {"NotificationManager", PreInitialize}};
}

Batch SessionAndFeatures() {
  Batch batch{{"SessionManager", PreInitialize},    {"SessionManager", Initialize},
              {"ContentPackManager", Initialize},   {"AssetManager", Initialize},
              {"ExperimentManager", PreInitialize}, {"ExperimentManager", Initialize}};
  // The features are gone through twice, so each `Initialize` can rely on the `PreInitialize` of
  // all the features, even later ones: `TrophyManager` is prepared before `UserManager`
  // initializes. With 6 steps before, 39 and 37 here and 6 after, the batch has 88.
  for (const char* manager : FEATURES) batch.push_back({manager, PreInitialize});
  // Ratings have no state to build, and trophies have their turn further on.
  for (const char* manager : FEATURES)
    if (!IsAnyOf(manager, {"RatingsManager", "TrophyManager"})) batch.push_back({manager, Initialize});
  for (const char* manager :
       {"GameNewsManager", "GameHelpManager", "InboxManager", "AudioManager", "TrophyManager", "ViewManager"})
    batch.push_back({manager, Initialize});

  // This runs once the batch is complete, so it also reaches steps added by the loops. The method
  // is tested too, since `SessionManager` appears twice and only its `Initialize` is tracked.
  for (auto& step : batch)
    step.trackStat =
        step.methodName == Initialize &&
        IsAnyOf(step.managerType, {"SessionManager", "UserManager", "IAPManager", "ViewManager"});
  return batch;
}

Batch SoftRestart(bool resetSession) {
  // The third value is the method's argument, not `trackStat`. It must be given exactly where the
  // manager's `Reset` takes a bool, otherwise the step is refused with a warning.
  Batch batch{{"LogManager", Reset},
              {"UserManager", Reset, true},
              {"InboxManager", Reset},
              {"UserEventManager", Reset, true},
              {"UserEventRewardsManager", Reset}};
  // The session goes to the very front, so that the user and all the state after it are reset on
  // top of the new session. The batch then has 29 steps instead of 28.
  if (resetSession) batch.insert(batch.begin(), {"SessionManager", Reset});
  for (const char* manager : KEEPERS_OF_STATE) batch.push_back({manager, Reset, true});
  return batch;
}

}  // namespace StartUpLists
