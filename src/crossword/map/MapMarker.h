#pragma once

#include <functional>

#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

class QuorvaAnimator;

/// Something that stands on the world map. A plain one shows where the player is.
class MapMarker : public BaseBehaviour {
 public:
  Ref<QuorvaAnimator> animator;
  Ref<Image> iconImage, shadowImage;
  Ref<Image> marksImage;  ///< of a tag with a count: what is counted there

  void OnCreate() override;
  void Populate(std::function<void()> onClick) { m_onClickCallback = std::move(onClick); }
  void Show();
  void Hide();
  bool IsHidden() const { return m_isHidden; }
  void Fidget();
  void OnClick();

  BOOST_DESCRIBE_CLASS(MapMarker, (BaseBehaviour), (animator, iconImage, shadowImage, marksImage, OnClick),
                       (), ())

 private:
  std::function<void()> m_onClickCallback;
  bool m_isHidden = false;
};

/// The way into an area that the player has reached.
class UnlockedMapMarker : public MapMarker {
 public:
  Ref<Label> levelsText;

  void SetLevelsCount(int count);  ///< the marks that it took to get here

  BOOST_DESCRIBE_CLASS(UnlockedMapMarker, (MapMarker), (levelsText), (), ())
};

class LockMapMarker : public MapMarker {
 public:
  static constexpr const char* UNLOCKABLE_ANIMATION_PARAMETER_NAME = "Unlockable";

  Ref<Label> lockText;

  void SetLevelsRequired(int count);  ///< the marks that are still missing
  void SetUnlockable();

  BOOST_DESCRIBE_CLASS(LockMapMarker, (MapMarker), (lockText), (), ())
};

/// A stepping stone: one for each stage of an area after the first.
class StageMapMarker : public MapMarker {
 public:
  Color lockedIconColor, unlockedIconColor;

  void SetLocked(bool locked);

  BOOST_DESCRIBE_CLASS(StageMapMarker, (MapMarker), (lockedIconColor, unlockedIconColor), (), ())
};
