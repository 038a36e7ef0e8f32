/*
 * Drives the score display, its bar with the stars, the moves left and the premium cell. A new
 * score starts a tween of the bar, and the bar's updates come back to OnScoreProgressBarTween,
 * which fills the stars that have been reached. Populate binds the level screen, which later
 * supplies the state that decides whether a star is heard; PopulateRanks sets the bar's range and
 * builds the stars. OnStart makes the connection to the bar and collects the small animators, so
 * without it a tween fills no stars.
 */
#include "plate/level/ProgressPanelCore.h"

#include <algorithm>
#include <cmath>

#include "content/animation/ParticleSystemGroup.h"
#include "content/audio/AudioManager.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/display/ResourceCell.h"
#include "economy/resources/ResourceName.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "plate/level/ILevelScreen.h"
#include "plate/level/ScoreRankElement.h"
#include "save/analytics/AnalyticsHelper.h"
#include "shop/core/ShopManager.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HUDCharacter.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(ProgressPanelCore)

void ProgressPanelCore::OnStart() {
  if (scoreProgressBar)
    scoreProgressBar->onTweenUpdateEvent.Add(*this, &ProgressPanelCore::OnScoreProgressBarTween);
  if (!pointRefreshAnimatorsContainerRectTransform) return;
  for (Animator* animator : pointRefreshAnimatorsContainerRectTransform->GetComponentsInChildren<Animator>())
    m_pointRefreshAnimators.push_back(animator);
}

// Leaves the score, the bar and the stars alone; PopulateRanks resets those.
void ProgressPanelCore::Populate(ILevelScreen& levelScreen) {
  m_levelScreen = levelScreen;
  RefreshMovesLeft(levelScreen.movesLeft());
  if (hudCharacterContainer) hudCharacterContainer->Populate();
  PopulatePremiumCell();
}

void ProgressPanelCore::RefreshMovesLeft(int movesLeft) {
  if (movesLeftText) movesLeftText->SetText(Quorvane::StringUtil::FormatInt(movesLeft));
}

void ProgressPanelCore::PlayCollectionPFX() {
  if (collectionPFX && !collectionPFX->IsPlaying()) collectionPFX->Play();
}

// --- the score

void ProgressPanelCore::RefreshScore(int score) {
  // The number, the small animators and the bar start side by side; none waits for another.
  if (scoreAmount) scoreAmount->RefreshAmount(score);
  StartRoutine(AnimateScoreRefresh(score));
  if (scoreProgressBar) scoreProgressBar->SetTweenValue(float(score));
}

void ProgressPanelCore::SnapScore() {
  if (scoreAmount) scoreAmount->SetAmount(m_levelScreen->score());
  // With no tween value there is no target to jump to, and the bar stays where it is.
  if (!scoreProgressBar || !scoreProgressBar->tweenValue()) return;
  scoreProgressBar->SetCurrentValue(*scoreProgressBar->tweenValue());
  OnScoreProgressBarTween(*scoreProgressBar);
}

Routine ProgressPanelCore::AnimateScoreRefresh(int score) {
  // Grows by one with each power of ten: 10 gives 2, 500 gives ceil(2.7) + 1 = 4. The first case
  // also keeps zero and negative scores away from the logarithm.
  int remaining = score <= 10 ? 2 : int(std::ceil(std::log10(score))) + 1;
  for (const Ref<Animator>& animator : m_pointRefreshAnimators) {
    if (!animator) continue;
    // An animator that is still busy isn't triggered again, but it counts towards the number all
    // the same.
    if (animator->CurrentState() == ANIMATION_REFRESH_IDLE_STATE_NAME)
      animator->SetTrigger(ANIMATION_REFRESH_TRIGGER_NAME);
    // Leaves before the pause, so the routine doesn't linger after the last one.
    if (--remaining == 0) break;
    co_await Seconds(Random::Range(pointRefreshAnimatorDelayRange.x, pointRefreshAnimatorDelayRange.y));
  }
}

// --- the stars

void ProgressPanelCore::PopulateRanks(const std::vector<int>& scoreRanks, const std::vector<int>& ranks,
                                      bool showRanks) {
  // The maximum is taken from the last entry, so an empty list has to stop here; the bar then
  // keeps its old range.
  if (scoreRanks.empty()) return Log::Warning("Unable to populate score and rank, ranks are empty.", this);

  const int maxScore = scoreRanks.back();
  if (scoreAmount) scoreAmount->SetAmount(0);
  if (scoreProgressBar) {
    scoreProgressBar->SetMaxValue(float(maxScore));
    scoreProgressBar->SetCurrentValue(0);
  }
  // The points and the bar are already reset at this point; only the stars are left out.
  if (!rankContainer || ProgressionManager::instance().IsUsingLevelsAsMarks()) return;

  // The old stars go even when no new ones are shown, and the list is cleared with them so that
  // the bar's updates don't meet destroyed elements.
  SceneObjectUtil::DestroyChildren(rankContainer);
  m_rankElements.clear();
  if (!rankTemplate || !showRanks) return;
  // A star without a matching entry in ranks gets 0: with three scores and two ranks, the third
  // star has rank 0.
  for (size_t i = 0; i < scoreRanks.size(); ++i)
    AddRankElement(scoreRanks[i], maxScore, i < ranks.size() ? ranks[i] : 0);
}

void ProgressPanelCore::AddRankElement(int score, int maxScore, int rank) {
  const float fraction = Quorvane::NumberUtil::Normalize(float(score), float(maxScore));
  // A fraction of 0.25 in a container 400 wide puts the star at x = 100. Stars at either end of
  // the bar get no line.
  const Vector2 position{fraction * rankContainer->placement.Size().x, 0};
  ScoreRankElement& star = rankTemplate.Copy(rankContainer.get());
  star.Populate(score, rank, position, /*showLine=*/fraction > 0 && fraction < 1);
  m_rankElements.push_back(star);
}

/// The window of the win has notes of its own, while the bar is still filling below it.
bool ProgressPanelCore::AreStarsHeard() const {
  if (!m_levelScreen) return false;
  // A level won with 3 moves left still sounds its stars; once the moves are down to 0 they fill
  // silently.
  const bool isCountingMoves =
      m_levelScreen->state() == LevelScreenState::Won && m_levelScreen->movesLeft() > 0;
  return m_levelScreen->state() == LevelScreenState::Playing || isCountingMoves;
}

void ProgressPanelCore::OnScoreProgressBarTween(ProgressBarBehaviour& bar) {
  for (size_t i = 0; i < m_rankElements.size(); ++i) {
    ScoreRankElement* star = m_rankElements[i].get();
    // Filled stars are skipped, so later updates don't play their note again. The loop goes on
    // after a hit, because one jump of the bar can reach several stars.
    if (!star || star->isFilled() || bar.currentValue() < float(star->score())) continue;
    star->Fill();
    // The effects are numbered from 1, so the first star plays "Level_RankEarned_1".
    if (AreStarsHeard()) AudioManager::instance().PlayEffect("Level_RankEarned_" + std::to_string(i + 1));
  }
}

// --- the gems

void ProgressPanelCore::PopulatePremiumCell() {
  if (!resourceCellLayout) return;
  resourceCellLayout->PopulateCells({ResourceName::PREMIUM},
                                    Bound(*this, [this](ResourceCell& cell) { OnPremiumCellClick(cell); }));
}

void ProgressPanelCore::StopCountingGems() {
  if (!resourceCellLayout) return;
  for (const auto& cell : resourceCellLayout->GetCells()) cell->StopCounting();
}

void ProgressPanelCore::OnPremiumCellClick(ResourceCell& cell) {
  // Without a level screen the shop still opens, with this panel as its origin, but the click
  // isn't tracked.
  const std::string origin = m_levelScreen ? ClassName(*m_levelScreen) : ClassName(*this);
  DialogHelper::DisplayShopDialog(ShopManager::instance().GetShopDialogCategories(), origin,
                                  /*hideCurrentDialog=*/false, /*closeAfterSuccessfulPurchase=*/false);
  if (m_levelScreen) Quorvane::AnalyticsHelper::TrackNavActionEvent(origin, ClassName(cell), "", "clicked");
}
