#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "foundation/time/RefreshClock.h"

class BaseFeatureButton;

/// Keeps all feature buttons below it current. One that moves down for a banner ad goes back to height 0, so
/// its template has it there and finds its place by anchors and padding.
class FeatureButtonsPanel : public Component {
 public:
  float refreshInterval = 1;  ///< real seconds; 0 for never by itself
  bool movesForBanner = true;

  /// Hidden ones too, from its first frame on.
  const std::vector<Ref<BaseFeatureButton>>& featureButtons() const { return m_featureButtons; }
  void Refresh();
  int GetBadgeCount() const;

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(FeatureButtonsPanel, (Component), (refreshInterval, movesForBanner), (), ())

 private:
  void BannerAdDisplayed();
  void BannerAdHidden();
  void MoveTo(float y);

  std::vector<Ref<BaseFeatureButton>> m_featureButtons;
  RefreshClock m_refreshClock;
};
