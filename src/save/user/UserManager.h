#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/managers/FeatureManager.h"
#include "save/user/UserData.h"

class UserModel;
class UserReadOnlyModel;

class UserConfig {
 public:
  int premiumGameLogMinDelta = 0;  ///< the smallest change of the premium resource that is logged
  int maxPremiumGameLogs = 0;      ///< 0 keeps every line
  int maxAdGameLogs = 0;
  int maxWorkerGameLogs = 0;
  OrderedMap<std::string, std::string> rarityColors;
  float thoughtBubbleFirstShowWait = 0;  ///< seconds, like the next two
  float thoughtBubbleShowDuration = 0;
  float thoughtBubbleReappearWait = 0;

  BOOST_DESCRIBE_CLASS(UserConfig, (),
                       (premiumGameLogMinDelta, maxPremiumGameLogs, maxAdGameLogs, maxWorkerGameLogs,
                        rarityColors, thoughtBubbleFirstShowWait, thoughtBubbleShowDuration,
                        thoughtBubbleReappearWait),
                       (), ())
};

/// Holds the player save that the session has loaded, and keeps in it counters, flags, timers, tags and logs
/// under keys of the callers' choice. Setters queue a save unless told not to.
///
/// There is no save before the login and during a restart. Whatever needs it then warns; setters give false.
class UserManager : public FeatureManager<UserManager, UserConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load user config.";
  static constexpr const char* NO_CONFIG = "config is not set.";

  std::shared_ptr<UserModel> GetUser() const;
  bool HasUser() const { return bool(m_user); }  ///< asks without the warning
  void SetUser(std::shared_ptr<UserModel> user) { m_user = std::move(user); }

  std::shared_ptr<UserReadOnlyModel> GetUserReadOnly() const { return m_userReadOnly; }
  void SetUserReadOnly(std::shared_ptr<UserReadOnlyModel> userReadOnly);
  bool IsCheater() const;

  // --- the stores as a whole; null without a save
  OrderedMap<std::string, int>* GetCounters() const;
  OrderedMap<std::string, bool>* GetFlags() const;
  OrderedMap<std::string, int64_t>* GetTimers() const;
  OrderedMap<std::string, std::string>* GetTags() const;
  OrderedMap<std::string, GameLog>* GetGameLogs() const;

  // --- keyed values
  int GetCounter(const std::string& key, int defaultValue = 0) const;
  bool SetCounter(const std::string& key, int value, bool saveUser = true);
  bool IncrementCounter(const std::string& key, bool saveUser = true);

  bool GetFlag(const std::string& key, bool defaultValue = false) const;
  bool SetFlag(const std::string& key, bool value, bool saveUser = true);

  int64_t GetTimer(const std::string& key, int64_t defaultValue = 0) const;  ///< 0 without a save
  bool SetTimer(const std::string& key, int64_t value, bool saveUser = true);

  /// "" without a save.
  std::string GetTag(const std::string& key, const std::string& defaultValue = "") const;
  bool SetTag(const std::string& key, std::string value, bool saveUser = true);

  // --- logs
  GameLog* GetGameLogsByType(const std::string& logType) const;  ///< added when it is missing
  void AddGameLog(const std::string& logType, std::shared_ptr<GameLogModel> log, bool saveUser = true);
  /// Removes this very line, not one that says the same.
  void RemoveGameLog(const std::string& logType, const std::shared_ptr<GameLogModel>& log,
                     bool saveUser = true);
  /// Keeps the newest lines.
  void PruneGameLogs(const std::string& logType, int maxLogs, bool saveUser = true);
  /// Notes a change of the premium resource. A line that is added or dropped always queues a save.
  void AddPremiumGameLog(int delta, bool saveUser = true);

  // --- single fields
  std::string GetCoreCrossNotificationHintData() const;
  int GetAdHocAdsLootOddsIndex() const;
  void SetAdHocAdsLootOddsIndex(int value);  ///< queues no save

  // --- configuration
  float GetThoughtBubbleFirstShowWait() const { return m_config ? m_config->thoughtBubbleFirstShowWait : 0; }
  float GetThoughtBubbleShowDuration() const { return m_config ? m_config->thoughtBubbleShowDuration : 0; }
  float GetThoughtBubbleReappearWait() const { return m_config ? m_config->thoughtBubbleReappearWait : 0; }

  BOOST_DESCRIBE_CLASS(UserManager, (FeatureManager), (), (), ())

 private:
  void BuildState() override;

  template <class T>
  bool Store(OrderedMap<std::string, T>* store, const std::string& key, T value, bool saveUser);
  void OnChanged(bool saveUser);

  std::shared_ptr<UserModel> m_user;
  std::shared_ptr<UserReadOnlyModel> m_userReadOnly;
};
