#pragma once

#include <vector>

#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"

class Animator;
class HUDCharacterContainer;
class IconAndIntegerAmountBehaviour;
class ILevelScreen;
class ParticleSystemGroup;
class ProgressBarBehaviour;
class ResourceCell;
class ResourceCellLayout;
class ScoreRankElement;

/// The top of a level screen: the score with its bar and stars, the moves left, and the player's gems. Any of
/// its parts may be missing.
///
/// Modes derive from BaseProgressPanel, and set the stars with PopulateRanks.
class ProgressPanelCore : public BaseBehaviour {
 public:
  static constexpr const char* ANIMATION_REFRESH_IDLE_STATE_NAME = "Idle";
  static constexpr const char* ANIMATION_REFRESH_TRIGGER_NAME = "DidScoreRefresh";

  Ref<IconAndIntegerAmountBehaviour> scoreAmount;
  Ref<ProgressBarBehaviour> scoreProgressBar;
  Ref<HUDCharacterContainer> hudCharacterContainer;
  Ref<SceneObject> rankContainer;  ///< as wide as the bar
  Template<ScoreRankElement> rankTemplate;
  Ref<Label> movesLeftText;
  Ref<ResourceCellLayout> resourceCellLayout;
  /// Holds little animations that a change of the score sets off: the higher the score, the more of them.
  Ref<SceneObject> pointRefreshAnimatorsContainerRectTransform;
  Vector2 pointRefreshAnimatorDelayRange;  ///< seconds from one of them to the next
  Ref<ParticleSystemGroup> collectionPFX;

  virtual void Populate(ILevelScreen& levelScreen);  ///< for every level
  virtual void RefreshScore(int score);
  virtual void RefreshMovesLeft(int movesLeft);
  void PlayCollectionPFX();
  void SnapScore();  ///< the points and their bar, to where they are running
  /// Until the next level: what a win pays is the surprise of its window.
  void StopCountingGems();
  /// Fills the stars that the bar has reached. Call it after setting the bar without a tween.
  void OnScoreProgressBarTween(ProgressBarBehaviour& bar);

  ILevelScreen* levelScreen() const { return m_levelScreen.get(); }
  const std::vector<Ref<ScoreRankElement>>& rankElements() const { return m_rankElements; }

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(ProgressPanelCore, (BaseBehaviour),
                       (scoreAmount, scoreProgressBar, hudCharacterContainer, rankContainer, rankTemplate,
                        movesLeftText, resourceCellLayout, pointRefreshAnimatorsContainerRectTransform,
                        pointRefreshAnimatorDelayRange, collectionPFX),
                       (), ())

 protected:
  /// Empties the bar, which then ends at the last of the ascending `scoreRanks`, and with `showRanks` puts a
  /// star at each. `ranks` are the numbers on the stars.
  void PopulateRanks(const std::vector<int>& scoreRanks, const std::vector<int>& ranks, bool showRanks);
  void PopulatePremiumCell();

 private:
  bool AreStarsHeard() const;
  void AddRankElement(int score, int maxScore, int rank);
  Routine AnimateScoreRefresh(int score);
  void OnPremiumCellClick(ResourceCell& cell);

  Ref<ILevelScreen> m_levelScreen;
  std::vector<Ref<ScoreRankElement>> m_rankElements;
  std::vector<Ref<Animator>> m_pointRefreshAnimators;
};
