#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/OrderedMap.h"
#include "shop/core/ShopOfferConfig.h"

/// An item of the shop as an offer, with a dialog of its own and a button while it lasts.
class ShopInterstitialConfig : public ShopOfferConfig {
 public:
  static constexpr char FIRST_SEEN_PREFIX[] = "ShopInterstitialFirstSeen_";  ///< of a timer, before the name

  Prerequisites promptPrereqs;  ///< for opening the dialog unasked

  bool CheckPromptPrerequisites() const;
  /// Until its period since it was first seen is over, or its end date comes; 0 when it has neither. Only for
  /// show: its conditions alone say whether it is active.
  int64_t GetSecondsUntilExpiration() const;
  std::string LocalizeName() const { return ShopOfferConfig::LocalizeName("ShopInterstitialName_"); }
  std::string LocalizeDescription() const;

  BOOST_DESCRIBE_CLASS(ShopInterstitialConfig, (ShopOfferConfig), (promptPrereqs), (), ())
};

class ShopInterstitialsConfig {
 public:
  Prerequisites prereqs;  ///< of all offers
  std::vector<std::shared_ptr<ShopInterstitialConfig>> interstitials;
  /// For the class name of a screen, the offers that it may show; the first that is active wins.
  OrderedMap<std::string, std::vector<std::string>> interstitialNamesByOrigin;

  std::vector<std::string> GetInterstitialNames(const std::string& origin) const;

  BOOST_DESCRIBE_CLASS(ShopInterstitialsConfig, (), (prereqs, interstitials, interstitialNamesByOrigin), (),
                       ())
};
