#pragma once

#include "ui/features/BaseFeatureBadge.h"

class BaseHomeScreenPanel;

/// The badge of a navigation button: shows what its page counts.
class HomeScreenPanelBadge : public BaseFeatureBadge {
 public:
  BOOST_DESCRIBE_CLASS(HomeScreenPanelBadge, (BaseFeatureBadge), (), (), ())

 protected:
  virtual const Type& GetPanelType() const = 0;
  float GetRefreshInterval() const override { return 1; }
  Routine RefreshBadgeCount() override;

 private:
  Ref<BaseHomeScreenPanel> m_homeScreenPanel;
};

/// The same for the page of class T.
template <class T>
class BaseHomeScreenPanelFeatureBadge : public HomeScreenPanelBadge {
 public:
  BOOST_DESCRIBE_CLASS(BaseHomeScreenPanelFeatureBadge, (HomeScreenPanelBadge), (), (), ())

 protected:
  const Type& GetPanelType() const final { return TypeOf<T>(); }
};
