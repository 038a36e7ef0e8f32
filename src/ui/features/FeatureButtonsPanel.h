#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "foundation/time/RefreshClock.h"
#include "ui/root/BannerRoom.h"

class BaseFeatureButton;

/// Keeps all feature buttons below it current.
class FeatureButtonsPanel : public Component {
 public:
  float refreshInterval = 1;  ///< real seconds; 0 for never by itself

  /// Hidden ones too, from its first frame on.
  const std::vector<Ref<BaseFeatureButton>>& featureButtons() const { return m_featureButtons; }
  void Refresh();
  int GetBadgeCount() const;

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(FeatureButtonsPanel, (Component), (refreshInterval), (), ())

 private:
  void BannerAdDisplayed();
  void BannerAdHidden() { m_bannerRoom.TakeBack(); }

  std::vector<Ref<BaseFeatureButton>> m_featureButtons;
  RefreshClock m_refreshClock;
  BannerRoom m_bannerRoom;
};
