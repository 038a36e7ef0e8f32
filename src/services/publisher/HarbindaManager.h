#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"

class HarbindaConfig;
struct PublisherSettings;

/// The game's side of the publisher's service: starts it, holds the player's identity there, and passes
/// analytics on. It is in no start-up list: the session drives it.
class HarbindaManager : public BaseManager<HarbindaManager> {
 public:
  static constexpr float DEFAULT_TIMEOUT_PERIOD = 10;

  Event<> GameAuthChangedListeners;  ///< the identity below has changed
  Event<> PanelClosedListeners;
  Event<> PanelOpeningListeners;
  inline static Event<> ResourcesUpdatedEvent;

  std::shared_ptr<HarbindaConfig> config;
  Value environment;
  bool initializing = false;
  float timeoutPeriod = DEFAULT_TIMEOUT_PERIOD;  ///< real seconds, for the service and the ticket together
  bool timedOut = false;
  int64_t gameId = 0;

  bool isGuest = false;
  int64_t userId = 0;
  std::string authToken;  ///< a secret: it goes to the backend's login and link, and nowhere else
  std::string username;

  /// The events that tell attribution of an opened offer wall and a started video; "" without attribution.
  std::string adjustOfferwall, adjustRewardVideo;
  Value cpe;  ///< milestone name to token

  Routine PreInitialize();
  /// Ends `initialized` also when the service did not answer in time: IsReady tells.
  Routine Initialize();
  /// Back to before Initialize; the configuration stays.
  void Reset();
  void OnFrame() override;

  bool IsReady() const;
  std::shared_ptr<HarbindaConfig> GetConfig() const;
  void Pause();
  void Resume();

  // --- the account
  bool IsHButtonVisible() const;
  void ShowRegistrationBox();
  void OnEvent(const std::string& eventName);
  void OnGameAuthChanged();

  // --- what the publisher has set for this player
  std::string GetResourceAsString(const std::string& resourceId, const std::string& attributeId, const std::string& defValue) const;

  // --- analytics: before `initialized` all but the user's properties are dropped
  void AddAnalyticsEvent(const std::string& collection, const ValueMap& fields);
  void AddAnalyticsEvent(const std::string& collection, const std::string& jsonMap = "");
  void SubmitStat(const std::string& name, int64_t value);
  void AddFilterType(const std::string& filterType);
  void GameUserUpdate(const ValueMap& props);
  void SetUserProp(const std::string& name, const Value& value);  ///< sent as text
  std::string GetSessionId() const;
  /// "" for a milestone that has no token.
  std::string GetCPETokenForEvent(const std::string& eventName) const;

  BOOST_DESCRIBE_CLASS(HarbindaManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void StartPublisher();
  void ReadAttribution(PublisherSettings& settings);
  void UseTestUser();
  Routine WaitForIdentity();
  void ReadIdentity();
  void SetCrashKeys() const;

  std::optional<double> timeOutStartTime;  // real time
};
