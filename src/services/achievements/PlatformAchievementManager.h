#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseManager.h"
#include "plate/objectives/IObjective.h"

struct PlatformAchievement {
  std::string name;
  Objectives objectives;                                ///< all have to hold; with none it is earned at once
  OrderedMap<std::string, std::string> achievementIds;  ///< by the platform's name, like "Android"

  BOOST_DESCRIBE_CLASS(PlatformAchievement, (), (name, objectives, achievementIds), (), ())
};

struct PlatformConfig {
  std::vector<std::shared_ptr<PlatformAchievement>> achievements;  ///< in the order in which they are checked

  BOOST_DESCRIBE_CLASS(PlatformConfig, (), (achievements), (), ())
};

/// Reports earned achievements to the phone's game services: after start-up, and whenever a statistic
/// changes. Each is reported once a device; the local settings remember it under its id.
class PlatformAchievementManager : public BaseManager<PlatformAchievementManager> {
 public:
  void OnCreate() override;

  std::shared_ptr<PlatformConfig> GetConfig() const;
  bool IsEnabled() const;  ///< on phones

  /// Reports what was earned while the game was closed, with a pause for each one's banner.
  Routine UpdatePlatformAchievementStatus();
  /// The same without the pauses.
  void TryUnlockAchievements();
  /// True when it is earned and had not been reported.
  bool TryUnlockAchievement(const PlatformAchievement* platformAchievement);

  bool IsAchievementCompleted(const std::string& achievementName) const;
  void UnlockPlatformAchievement(const std::string& achievementName);
  /// Its id on this platform; empty when it has none.
  std::string GetAchievementId(const std::string& achievementName) const;

  BOOST_DESCRIBE_CLASS(PlatformAchievementManager, (BaseManager), (), (), ())

 private:
  void OnStatisticModified(const std::string& statisticName);
};
