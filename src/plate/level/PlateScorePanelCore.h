#pragma once

#include "foundation/managers/BaseBehaviour.h"

class ILevelScreen;
class QuorvaAnimator;

/// The points of the word being spelled, shown while tiles are selected.
///
/// Modes derive from BasePlateScorePanel.
class PlateScorePanelCore : public BaseBehaviour {
 public:
  Ref<Label> plateScoreText;
  Ref<QuorvaAnimator> plateAnimator;  ///< shows and hides it

  virtual void Populate(ILevelScreen& levelScreen);
  virtual void Refresh();
  virtual void SetVisible(bool value);
  virtual bool ShouldBeVisible() const;

  ILevelScreen* levelScreen() const { return m_levelScreen.get(); }
  bool isVisible() const { return m_isVisible; }

  BOOST_DESCRIBE_CLASS(PlateScorePanelCore, (BaseBehaviour), (plateScoreText, plateAnimator), (), ())

 private:
  Ref<ILevelScreen> m_levelScreen;
  bool m_isVisible = false;
};
