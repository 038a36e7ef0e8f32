#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/managers/FeatureManager.h"
#include "shop/core/ShopInterstitialConfig.h"

/// Knows which offer a screen may show, and notes in the player save what was seen: the offers' conditions
/// read that back.
class ShopInterstitialManager : public FeatureManager<ShopInterstitialManager, ShopInterstitialsConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load shop interstitials config.";
  static constexpr const char* NO_CONFIG = "ShopInterstitialManager is not initialized yet.";

  using Offer = std::shared_ptr<ShopInterstitialConfig>;

  static constexpr char SEEN_KEY[] = "ShopInterstitialSeen";

  Routine Initialize() override;

  Prerequisites GetPrereqs() const;
  bool IsEnabled() const override;
  std::vector<Offer> GetShopInterstitialConfigs() const;
  Offer GetShopInterstitialConfigByName(const std::string& name) const;
  bool IsInterstitialConfigActive(const Offer& offer) const;
  Offer GetActiveShopInterstitialConfigForOrigin(const std::string& origin) const;

  void MarkSeen(const ShopInterstitialConfig& offer);  ///< all three below, with the present time
  void SetGlobalInterstitialSeenTimer(int64_t time);
  int GetInterstitialSeenCounter(const std::string& name) const;
  void SetInterstitialSeenCounter(const std::string& name, int value);
  void SetInterstitialSeenTimer(const std::string& name,
                                int64_t time);  ///< as the last, and perhaps the first

  BOOST_DESCRIBE_CLASS(ShopInterstitialManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  void AddOffer(const Offer& offer);

  std::map<std::string, Offer> m_shopInterstitialConfigsByName;
};
