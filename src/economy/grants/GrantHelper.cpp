/*
 * Gives the player configured grants one at a time, each followed by an alert. TryGrantUser starts
 * the chain with an empty list; accepting an alert searches again with the list of grants already
 * given. Rewards are applied before the alert opens, so the alert only reports them.
 */
#include "economy/grants/GrantHelper.h"

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/time/TimeManager.h"
#include "foundation/util/Lists.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/user/UserManager.h"

REGISTER_TYPE(GrantConfig)
REGISTER_TYPE(GrantsConfig)

namespace GrantHelper {

namespace {

using namespace Quorvane;
using Grants = std::vector<std::shared_ptr<GrantConfig>>;

void TrackAlert(const GrantConfig& grant, const char* result) {
  AnalyticsHelper::TrackNavActionEvent("GrantConfirmDialog", grant.name, "", result);
}

// Starts from the top of the config each time and checks conditions afresh, so one grant can open
// or close the way for another.
std::shared_ptr<GrantConfig> FindEligibleGrant(const Grants& given) {
  for (const auto& grant : GetGrantConfigs()) {
    if (!grant || grant->rewards.empty() || Contains(given, grant)) continue;
    if (PrerequisiteHelper::CheckPrerequisites(grant->prereqs)) return grant;
  }
  return nullptr;
}

bool TryGrantNext(Grants given) {
  const auto grant = IsEnabled() ? FindEligibleGrant(given) : nullptr;
  if (!grant) return false;

  EconomyAnalyticsEvent row;
  row.type = "Grant";
  row.context = ValueMap{{"grantName", grant->name}};
  // The row records what ApplyRewards returns, not what the config lists.
  row.AddRewards(RewardHelper::ApplyRewards(grant->rewards, 1, /*displayMessages=*/true));
  // Set before the next search, so conditions that ask about this timer already see it.
  UserManager::instance().SetTimer(grant->name, TimeManager::instance().GetServerTime(), /*saveUser=*/true);

  // Must come before the lambda copies the list: the callback finds its own grant at the back, and
  // the copy keeps that grant alive while the alert is open.
  given.push_back(grant);
  DisplayGrantAlert(*grant, [given] {
    TrackAlert(*given.back(), AnalyticsNavActionResult::CLICKED);
    TryGrantNext(given);
  });
  TrackAlert(*grant, AnalyticsNavActionResult::IMPRESSION);
  AnalyticsHelper::TrackEvent(row);
  return true;
}

}  // namespace

std::shared_ptr<GrantsConfig> GetConfig() {
  return ConfigManager::instance().GetConfig<GrantsConfig>("config", "GrantsConfig");
}

// Without a config there are no conditions, but GetGrantConfigs is then empty too, so nothing is
// given.
Prerequisites GetPrerequisites() {
  const auto config = GetConfig();
  return config ? config->prereqs : Prerequisites();
}

bool IsEnabled() {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}

Grants GetGrantConfigs() {
  const auto config = GetConfig();
  return config ? config->grants : Grants();
}

// The result tells whether a first grant was given; later ones depend on the player accepting.
bool TryGrantUser() {
  return TryGrantNext({});
}

}  // namespace GrantHelper
