#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

struct OfferWallConfig {
  Prerequisites enablePrereqs;
  int maxFailedAlerts = 0;            ///< in one run, of both kinds together
  int pollingCheckInterval = 0;       ///< seconds
  int pollingEngagementInterval = 0;  ///< seconds after an opening during which credits are asked for
  Prerequisites promoPrereqs;         ///< an EndPrerequisite among them gives the countdown
  int promoBonus = 0;                 ///< per cent; without one there is no promotion

  BOOST_DESCRIBE_CLASS(OfferWallConfig, (),
                       (enablePrereqs, maxFailedAlerts, pollingCheckInterval, pollingEngagementInterval,
                        promoPrereqs, promoBonus),
                       (), ())
};

/// The ad service's list of errands. Each credit that the player earns there comes to the inbox as gems.
///
/// It comes exactly once, whenever the game stops: its id is noted in the save that holds the inbox item, and
/// the service reports it again until that save has been written.
class OfferWallManager : public FeatureManager<OfferWallManager, OfferWallConfig> {
 public:
  static constexpr const char* LAST_OFFERWALL_ENGAGEMENT_TIMESTAMP = "lastOfferwallEngagementTimestamp";
  /// Tags of the player: who this save is to the service; the ids of the latest credits.
  static constexpr const char* OFFERWALL_PLAYER = "OfferWallPlayer";
  static constexpr const char* OFFERWALL_GRANTED_CREDITS = "OfferWallGrantedCredits";
  static constexpr int MAX_CREDITS = 1'000'000;  ///< a record of more is refused

  void OnCreate() override;
  void OnFrame() override;

  bool IsEnabled() const override;
  bool IsOfferWallAvailable() const;
  void DisplayOfferWall(const std::string& trackingOrigin);  ///< ask IsOfferWallAvailable first

  bool IsPromoActive() const;
  int64_t GetPromoTimeLeft() const;  ///< seconds; 0 for one without an end
  int GetPromoBonus() const;

  int GetMaxFailedAlerts() const;
  int GetPollingCheckInterval() const;
  int GetPollingEngagementInterval() const;
  Prerequisites GetEnablePrerequisites() const;
  Prerequisites GetPromoPrerequisites() const;

  void ProcessOfferWallCredits();  ///< those that are queued; they wait while no save is loaded

  BOOST_DESCRIBE_CLASS(OfferWallManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void ClearState() override;

  void OfferWallOpened();
  void OfferWallClosed();
  void OfferWallShowFailed();
  void GetOfferWallCreditsFailed();
  void TryDisplayFailedAlert(const std::string& key);
  bool MayDisplayAlert() const;

  bool IsSaveLoaded() const;
  void PollOfferWallForCredits();
  void ProcessOfferWallCredit(const Value& creditData);
  void ConfirmCreditsOnceSaved();

  int64_t m_lastOfferWallPoll = 0;  // server time
  int m_failedAlertsDisplayed = 0;
  std::vector<std::string> m_unconfirmedCreditIds;
};
