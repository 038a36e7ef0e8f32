#pragma once

#include <memory>

#include "ui/features/BaseTimerFeatureButton.h"

class ShopItemConfig;

/// Tells of the offer wall while its promotion runs.
class OfferWallPromoFeatureButton : public BaseTimerFeatureButton {
 public:
  void OnActivated() override;
  void Refresh() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(OfferWallPromoFeatureButton, (BaseTimerFeatureButton), (), (), ())

 private:
  bool IsVisible() const override;
  int64_t GetTimer() const override;
  void OnAcceptPromo();

  std::shared_ptr<ShopItemConfig> m_offerWallShopItemConfig;  // the wall opens only while the shop has it
};
