#pragma once

#include <vector>

#include "foundation/managers/BaseBehaviour.h"

class ShopChannelItemButton;

/// A column of channel buttons, which closes the gaps of those that hide.
class ShopChannelPanel : public BaseBehaviour {
 public:
  static constexpr float INACTIVE_REFRESH_INTERVAL = 5;  ///< seconds of game time, while all buttons show
  static constexpr float ACTIVE_REFRESH_INTERVAL = 1;

  float padding = 0;
  std::vector<Ref<ShopChannelItemButton>> shopChannelItemButtons;

  /// Stops at the first button whose offer is fit for an interstitial, and says so.
  void Populate(bool& displayedInterstitial);
  void RefreshButtons();
  void RefreshButtonPositions();

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(ShopChannelPanel, (BaseBehaviour), (padding, shopChannelItemButtons), (), ())

 private:
  struct Slot {
    Ref<ShopChannelItemButton> button;
    bool isHidden;  // as last laid out
  };

  void StackButtons() const;

  std::vector<Slot> m_slots;
  float m_refreshInterval = INACTIVE_REFRESH_INTERVAL;
  float m_refreshTimer = 0;
};
