#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "economy/rewards/IReward.h"
#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/BaseManager.h"
#include "platform/Publisher.h"

class HarbindaConfig;

/// The game's side of the publisher's service: starts it, holds the player's identity there, and passes
/// analytics on. It is in no start-up list: the session drives it.
class HarbindaManager : public BaseManager<HarbindaManager> {
 public:
  static constexpr float DEFAULT_TIMEOUT_PERIOD = 10;
  static constexpr const char* LOGIN_REWARDS_GRANTED_KEY = "HarbindaLoginRewardsGranted";

  Event<> GameAuthChangedListeners;  ///< somebody else plays, or has a new ticket
  Event<> PanelClosedListeners;
  Event<> PanelOpeningListeners;
  inline static Event<> ResourcesUpdatedEvent;

  std::shared_ptr<HarbindaConfig> config;

  Routine PreInitialize();
  /// Ends `initialized` also when the service did not answer in time: IsReady tells.
  Routine Initialize();
  /// Back to before Initialize; the configuration stays.
  void Reset();
  void OnFrame() override;

  bool initializing() const { return m_initializing; }
  bool timedOut() const { return m_timedOut; }
  bool IsReady() const;
  std::shared_ptr<HarbindaConfig> GetConfig() const;
  void Pause();
  void Resume();

  // --- the account
  int64_t gameId() const { return m_gameId; }
  bool isGuest() const { return m_identity.isGuest; }
  int64_t userId() const { return m_identity.userId; }
  const std::string& username() const { return m_identity.username; }
  /// A secret: it goes to the backend's login and link, and nowhere else.
  const std::string& authToken() const { return m_identity.authToken; }
  bool IsHButtonVisible() const;
  void ShowRegistrationBox();
  void OnEvent(const std::string& eventName);
  void OnGameAuthChanged();

  // --- the invitation to sign in (HarbindaInvitation.cpp)
  Prerequisites GetLoginBadgePrerequisites() const;
  std::optional<Rewards> GetLoginRewards() const;
  bool ShouldShowLoginBadge() const;
  /// Once for each player, as soon as they are signed in and the game is ready.
  bool TryGrantLoginRewards();
  bool GetLoginRewardsGrantedFlag() const;
  bool SetLoginRewardsGrantedFlag(bool value, bool saveUser);

  // --- what the publisher has set for this player (HarbindaAnalytics.cpp): a parameter of the pipeline goes
  // before the resource
  int GetResourceAsInt(const std::string& resourceId, const std::string& attributeId, int defValue) const;
  std::string GetResourceAsString(const std::string& resourceId, const std::string& attributeId,
                                  const std::string& defValue) const;
  void OnDeltaParameterUpdate(const ValueMap& fields) { m_deltaParams = fields; }
  void OnSwrveAction(const std::string& action);  ///< no action has a meaning so far

  // --- analytics (HarbindaAnalytics.cpp): before `initialized` all but the user's properties are dropped
  /// The events that tell attribution of an opened offer wall and a started video; "" without attribution.
  std::string adjustOfferwall() const;
  std::string adjustRewardVideo() const;
  void AddAnalyticsEvent(const std::string& collection, const ValueMap& fields);
  void AddAnalyticsEvent(const std::string& collection, const std::string& jsonMap = "");
  void SubmitStat(const std::string& name, int64_t value);
  void AddFilterType(const std::string& filterType);
  void GameUserUpdate(const ValueMap& props);
  void SetUserProp(const std::string& name, const Value& value);  ///< sent as text
  std::string GetSessionId() const;
  /// "" for a milestone that has no token.
  std::string GetCPETokenForEvent(const std::string& eventName) const;

  BOOST_DESCRIBE_CLASS(HarbindaManager, (BaseManager),
                       (PreInitialize, Initialize, Reset, OnEvent, OnSwrveAction), (), ())

 private:
  static inline const PublisherIdentity NOBODY{.isGuest = false};  ///< until the service says who plays

  void StartPublisher();
  void UseTestUser();
  Routine WaitForIdentity();
  void SetCrashKeys() const;
  void OnReady();
  Value FindResource(const std::string& resourceId, const std::string& attributeId) const;

  Value m_environment;  // with the service's keys
  int64_t m_gameId = 0;
  Value m_adjust;              // the settings of attribution; none without it
  bool m_hasPipeline = false;  // then the service's own resources do not count
  ValueMap m_deltaParams;
  PublisherIdentity m_identity = NOBODY;

  bool m_initializing = false, m_timedOut = false;
  float m_timeoutPeriod = DEFAULT_TIMEOUT_PERIOD;  // seconds, for the service and the ticket together
  std::optional<double> m_timeOutStartTime;        // by the frames: a phone that sleeps has not waited
};
