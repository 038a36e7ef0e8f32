#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/managers/BaseManager.h"
#include "shop/core/ShopInterstitialConfig.h"

/// Knows which offer a screen may show, and notes in the player save what was seen: the offers' conditions
/// read that back.
class ShopInterstitialManager : public BaseManager<ShopInterstitialManager> {
 public:
  using Offer = std::shared_ptr<ShopInterstitialConfig>;

  static constexpr char SEEN_KEY[] = "ShopInterstitialSeen";

  Routine PreInitialize();
  Routine Initialize();
  Routine Reset(bool initialize);

  std::shared_ptr<ShopInterstitialsConfig> GetConfig() const;
  Prerequisites GetPrereqs() const;
  bool IsEnabled() const;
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

  BOOST_DESCRIBE_CLASS(ShopInterstitialManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())

 private:
  void AddOffer(const Offer& offer);

  std::shared_ptr<ShopInterstitialsConfig> m_config;
  std::map<std::string, Offer> m_shopInterstitialConfigsByName;
};
