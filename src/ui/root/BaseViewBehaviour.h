#pragma once

#include <vector>

#include "foundation/managers/BaseBehaviour.h"
#include "ui/root/BannerRoom.h"

/// Base of screens, dialogs and pages. A view hears of the banner ad, and can switch its controls off while
/// it waits for something. Disable and Reenable must alternate; a call out of turn only warns.
class BaseViewBehaviour : public BaseBehaviour {
 public:
  static constexpr float WEB_SCROLL_SENSITIVITY = 1;

  void OnCreate() override;  ///< an override runs this one first
  void OnDestroyed() override;

  /// The object that stands for the view as a whole.
  virtual SceneObject& root() const { return Owner(); }

  /// Controls that are hidden or off already are left alone, now and when the others come back.
  void DisableSelectableComponents(const std::vector<Ref<Control>>& excludeList = {});
  virtual void ReenableSelectableComponents();
  bool areSelectableComponentsDisabled() const { return m_areSelectableComponentsDisabled; }

  /// Vertical scrolling only.
  void DisableScrollableComponents();
  void ReenableScrollableComponents();
  bool areScrollableComponentsDisabled() const { return m_areScrollableComponentsDisabled; }

  virtual void BannerAdDisplayed() {}
  virtual void BannerAdHidden() { m_bannerRoom.TakeBack(); }

  BOOST_DESCRIBE_CLASS(BaseViewBehaviour, (BaseBehaviour), (), (), ())

 protected:
  BannerRoom m_bannerRoom;

 private:
  bool m_areSelectableComponentsDisabled = false, m_areScrollableComponentsDisabled = false;
  std::vector<Ref<Control>> m_disabledSelectableComponents;
  std::vector<Ref<ScrollView>> m_disabledScrollableComponents;
};
