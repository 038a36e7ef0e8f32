/*
 * Checks the configured achievements against their objectives and reports those that hold to the
 * platform's game service. The paced routine and the immediate sweep that follows a change of a
 * statistic both go through TryUnlockAchievement, which skips what the local settings mark as
 * done. These marks are kept under the platform's id, so a lookup by name first passes through
 * GetAchievementId and the config.
 */
#include "services/achievements/PlatformAchievementManager.h"

#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformBindings.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/device/SystemInfoHelper.h"
#include "plate/objectives/ObjectiveHelper.h"

REGISTER_TYPE(PlatformAchievement)
REGISTER_TYPE(PlatformConfig)
REGISTER_TYPE(PlatformAchievementManager)

static constexpr float SECONDS_BETWEEN_UNLOCKS = 0.5f;

void PlatformAchievementManager::OnCreate() {
  StatisticManager::statisticModifiedEvent.Add(*this, &PlatformAchievementManager::OnStatisticModified);
}

// The name of the statistic is ignored: nothing links it to the objectives that depend on it, so
// the whole list is checked again.
void PlatformAchievementManager::OnStatisticModified(const std::string&) {
  TryUnlockAchievements();
}

std::shared_ptr<PlatformConfig> PlatformAchievementManager::GetConfig() const {
  // A build may have none, and every change of a statistic asks.
  return ConfigManager::instance().GetConfig<PlatformConfig>("config", "PlatformConfig", true);
}

bool PlatformAchievementManager::IsEnabled() const {
  return Quorvane::PlatformUtil::isMobile();
}

Routine PlatformAchievementManager::UpdatePlatformAchievementStatus() {
  // The pointer held here keeps the config alive over the pauses. Only an unlock costs a pause:
  // with 2 of 10 achievements newly earned, the routine waits twice, about one second in all.
  if (const auto config = IsEnabled() ? GetConfig() : nullptr)
    for (const auto& achievement : config->achievements)
      if (TryUnlockAchievement(achievement.get())) co_await Seconds(SECONDS_BETWEEN_UNLOCKS);
  co_await NextFrame();
}

void PlatformAchievementManager::TryUnlockAchievements() {
  if (const auto config = IsEnabled() ? GetConfig() : nullptr)
    for (const auto& achievement : config->achievements) TryUnlockAchievement(achievement.get());
}

bool PlatformAchievementManager::TryUnlockAchievement(const PlatformAchievement* platformAchievement) {
  // The mark is looked up first, so a finished achievement costs no check of its objectives.
  if (!platformAchievement || IsAchievementCompleted(platformAchievement->name)) return false;
  if (!ObjectiveHelper::CheckObjectives(platformAchievement->objectives)) return false;
  UnlockPlatformAchievement(platformAchievement->name);
  return true;
}

bool PlatformAchievementManager::IsAchievementCompleted(const std::string& achievementName) const {
  const std::string id = GetAchievementId(achievementName);
  return !id.empty() && LocalPrefsHelper::GetBool(id);
}

void PlatformAchievementManager::UnlockPlatformAchievement(const std::string& achievementName) {
  const std::string id = GetAchievementId(achievementName);
  if (id.empty() || LocalPrefsHelper::GetBool(id)) return;
  Quorvane::PlatformBindings::UnlockGameCenterAchievement(id);
  // This mark is what keeps later sweeps from reporting the achievement again.
  LocalPrefsHelper::SetBool(id, true, true);
}

std::string PlatformAchievementManager::GetAchievementId(const std::string& achievementName) const {
  const auto config = GetConfig();
  if (!config) return "";
  for (const auto& achievement : config->achievements) {
    if (!achievement || achievement->name != achievementName) continue;
    const auto id = achievement->achievementIds.find(Quorvane::SystemInfoHelper::platform());
    // An entry of the right name without an id for this platform does not end the search, as a
    // later one of the same name may still have it.
    if (id != achievement->achievementIds.end()) return id->second;
  }
  return "";
}
