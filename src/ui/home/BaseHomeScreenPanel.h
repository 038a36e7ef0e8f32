#pragma once

#include "ui/root/BaseViewBehaviour.h"

class BaseHomeScreenPanelFeatureButton;
class FeatureLockPanel;

/// A page of the home screen. All pages live and are active as long as the screen, also those out of sight.
class BaseHomeScreenPanel : public BaseViewBehaviour {
 public:
  Ref<FeatureLockPanel> featureLockPanel;

  virtual Routine Populate(int index);  ///< an override awaits this one first
  virtual void OnShow();
  virtual void OnHide();
  virtual int GetBadgeCount() const { return 0; }  ///< for its navigation button

  int index() const { return m_index; }
  bool isBlacklisted() const { return m_isBlacklisted; }  ///< then it can't be turned to
  void SetBlacklist(bool value) { m_isBlacklisted = value; }
  const Ref<BaseHomeScreenPanelFeatureButton>& navigationButton() const { return m_navigationButton; }
  void SetNavigationButton(BaseHomeScreenPanelFeatureButton& button);

  BOOST_DESCRIBE_CLASS(BaseHomeScreenPanel, (BaseViewBehaviour), (featureLockPanel), (), ())

 protected:
  /// For the banner hook of a page that is a list: on phones with a notch its first scroll view gives way.
  void LowerScrollViewForBanner();

 private:
  int m_index = 0;
  bool m_isBlacklisted = false;
  Ref<BaseHomeScreenPanelFeatureButton> m_navigationButton;
};
