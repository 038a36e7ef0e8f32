#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

/// What the publisher's service is started with. The keys are secrets: they go nowhere else.
struct PublisherSettings {
  int64_t gameId = 0;
  std::string apiDomain, apiKey;
  bool debug = false;
  bool webMode = false;
  bool rendersNativeButton = true;
  std::string panelOrientation;  ///< "" leaves it to the service

  // Attribution of installs and sales.
  std::string adjustAppToken, adjustEnvironment;
  OrderedMap<std::string, std::string> adjustEventTokens;

  // Engagement analytics.
  int swrveAppId = 0;
  std::string swrveApiKey;
  ValueMap swrveOptions;

  // The analytics pipeline.
  std::string deltaEnvKey, deltaCollectURL, deltaEngageURL, harbiAnalyticsID, harbiAnalyticsKey;
};

/// Who plays, as the publisher knows them.
struct PublisherIdentity {
  bool isGuest = true;
  int64_t userId = 0;
  std::string username;
  std::string authToken;  ///< the ticket for the backend, a secret; it may arrive later than the rest
};

/// The names of what the service reports.
namespace PublisherEvent {
inline constexpr std::string_view READY = "HARBI_API_EVENT_READY";
inline constexpr std::string_view AUTH_CHANGED = "HARBI_API_EVENT_GAME_AUTH_TOKEN_CHANGED";
inline constexpr std::string_view RESOURCES_UPDATED = "HARBI_API_EVENT_SWRVE_RESOURCES_UPDATED";
inline constexpr std::string_view PANEL_CLOSED = "HARBI_API_EVENT_CLOSED_HARBINDA";
inline constexpr std::string_view PANEL_OPENING = "HARBI_API_EVENT_OPENING_HARBINDA";
inline constexpr std::string_view SERVICE_UNAVAILABLE = "HARBI_API_EVENT_SERVICE_UNAVAILABLE";
}  // namespace PublisherEvent

/// The publisher's service: player accounts and analytics. The game talks to it through HarbindaManager.
class Publisher {
 public:
  /// The one in use: LocalPublisher, unless another took its place.
  static Publisher& Current();
  static void Use(std::shared_ptr<Publisher> publisher);  ///< none goes back to the local one

  virtual ~Publisher() = default;

  /// How the service reaches the game.
  struct Listener {
    std::function<void(const std::string& eventName)> onEvent;  ///< on a later frame, never inside a call
    std::function<void(const ValueMap&)> onParameters;  ///< all that the pipeline has set for this player
    std::function<ValueMap()> getCommonProps;           ///< what goes with every analytics event
  };
  /// Every start-up of the game calls it; a service that runs already takes the new listener and stays ready.
  virtual void Start(const PublisherSettings& settings, Listener listener) = 0;
  virtual bool IsReady() const = 0;
  virtual void Pause() = 0;
  virtual void Resume() = 0;

  // --- the account
  virtual PublisherIdentity GetIdentity() const = 0;
  virtual void ShowAccountWindow() = 0;

  /// What the publisher has set for this player, such as the variant of an experiment.
  virtual std::optional<std::string> GetResource(const std::string& resourceId,
                                                 const std::string& attributeId) const = 0;

  // --- analytics
  virtual std::string GetSessionId() const = 0;
  virtual void AddEvent(const std::string& collection, const ValueMap& fields) = 0;
  virtual void SubmitStat(const std::string& name, int64_t value) = 0;
  virtual void UpdateUser(const ValueMap& properties) = 0;
  /// Marks all further events, so that reports can leave them out.
  virtual void AddFilterType(const std::string& filterType) = 0;
  virtual void ClearFilterTypes() = 0;
  virtual void StartPurchase(const std::string& productId, int quantity, const ValueMap& fields) = 0;
  virtual void FinishPurchase(const std::string& result, const std::string& transaction,
                              const ValueMap& fields, const std::string& dataSignature) = 0;
};
