#pragma once

#include "engine/core/Event.h"
#include "foundation/managers/BaseBehaviour.h"
#include "ui/features/FeatureLockHelper.h"

class Animator;
class StatisticPrerequisite;

/// Covers a page or a menu cell while its feature is locked, says how much is still missing, and opens at a
/// tap once that is earned. Each feature has a subclass that names its lock, and whose name begins the keys
/// of its texts: "_UnlockText", "_LockedText_Star" and "_LockedText_Level".
class FeatureLockPanel : public BaseBehaviour {
 public:
  bool DEBUG_MODE = false;
  Ref<Animator> animator;  ///< its "Unlock" has to end by switching the overlay off
  Ref<SceneObject> contentRect;
  Ref<SceneObject> starContainerRect;
  Ref<Label> lockText, unlockText, amountText;
  Ref<Image> backgroundImage;

  Event<FeatureLockPanel&> onUnlockEvent;

  virtual FeatureLockHelper::Config GetFeatureLockConfig() const;

  void Populate();
  void SetUnlockable();
  virtual bool IsLocked() const { return m_isLocked; }  ///< it shows a lock, be it one that can be opened
  bool IsUnlockable() const;
  virtual bool HasUnlocked() const;

  void OnCreate() override;
  void OnClick();

  BOOST_DESCRIBE_CLASS(FeatureLockPanel, (BaseBehaviour),
                       (DEBUG_MODE, animator, contentRect, starContainerRect, lockText, unlockText,
                        amountText, backgroundImage, OnClick),
                       (), ())

 protected:
  virtual int GetAmountToUnlock() const;
  Prerequisites GetUnlockPrerequisites() const;

 private:
  void OnReadyToUnlock(const FeatureLockHelper::Config& config);
  /// The levels that it asks for, or whatever else is counted; none when it asks for stars.
  std::shared_ptr<StatisticPrerequisite> GetCountedPrerequisite() const;
  bool CountsLevels() const;
  void ShowLock(bool shown);
  void Lock();
  void SetCatchesTaps(bool value);
  void UpdateAmountText();
  void Unlock();
  void Fidget();

  bool m_isLocked = false;
};
