#pragma once

#include <functional>
#include <memory>

#include "foundation/time/Pace.h"
#include "ui/features/BaseTimerFeatureButton.h"

class ShopInterstitialConfig;

/// Shows while an offer lasts, with the time that is left.
class ShopInterstitialFeatureButton : public BaseTimerFeatureButton {
 public:
  using ShopInterstitialFeatureButtonDelegate = std::function<void(ShopInterstitialFeatureButton&)>;

  static constexpr float UPDATE_INTERVAL = 1;  ///< seconds of game time

  const std::shared_ptr<ShopInterstitialConfig>& interstitialConfig() const { return m_interstitialConfig; }

  /// What is none stays as it was.
  void Populate(std::shared_ptr<ShopInterstitialConfig> offer, ShopInterstitialFeatureButtonDelegate onClick);

  void OnFrame() override;
  void OnFeatureButtonClick() override;

  BOOST_DESCRIBE_CLASS(ShopInterstitialFeatureButton, (BaseTimerFeatureButton), (), (), ())

 protected:
  bool IsVisible() const override;
  int64_t GetTimer() const override;

 private:
  std::shared_ptr<ShopInterstitialConfig> m_interstitialConfig;
  ShopInterstitialFeatureButtonDelegate m_onClick;
  Pace m_pace{UPDATE_INTERVAL};
};
