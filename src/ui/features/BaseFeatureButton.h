#pragma once

#include "foundation/managers/BaseBehaviour.h"

class BaseFeatureBadge;
class Button;

enum class FeatureButtonState { NotReady, Invisible, Locked, Active };

/// The way into a feature, which may be hidden, locked or open. A subclass says which, and what a tap does;
/// whoever holds the button (mostly a FeatureButtonsPanel) refreshes it.
class BaseFeatureButton : public BaseBehaviour {
 public:
  Ref<Image> iconImage;
  Ref<Button> featureButton;  ///< wired to OnFeatureButtonClick
  Ref<Button> lockButton;     ///< shown while the feature is locked; wired to OnLockButtonClick

  FeatureButtonState state() const { return m_state; }
  /// The first one on or below its object, from its first frame on.
  const Ref<BaseFeatureBadge>& featureBadge() const { return m_featureBadge; }
  int GetBadgeCount() const;  ///< a feature that is hidden or locked has nothing waiting

  void OnStart() override;
  virtual void Refresh();
  virtual void OnFeatureButtonClick();
  virtual void OnLockButtonClick();

  BOOST_DESCRIBE_CLASS(BaseFeatureButton, (BaseBehaviour),
                       (iconImage, featureButton, lockButton, OnFeatureButtonClick, OnLockButtonClick), (),
                       ())

 protected:
  virtual bool IsVisible() const { return true; }
  virtual bool IsUnlocked() const { return true; }

 private:
  FeatureButtonState m_state = FeatureButtonState::NotReady;
  Ref<BaseFeatureBadge> m_featureBadge;
};
