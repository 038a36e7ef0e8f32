/*
 * Plays the end of a won level in two passes. Populate first sets the stage bar and the chest bar
 * to their values from before the win and works out whether the stage is complete and can be
 * followed by another level; the two flags kept from this also decide which button is shown.
 * AnimateProgress then brings in the stars, moves the stage bar to its new value and sends the
 * earnings towards the chest. AnimateRewardProgress wraps the base's chest animation in short
 * waits. Where levels serve as marks, an objective marker and a single sound take the place of the
 * stars.
 */
#include "crossword/core/CrossLevelCompleteDialog.h"

#include "content/animation/QuorvaAnimator.h"
#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/core/RewardChestDialog.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(CrossLevelCompleteDialog)

static constexpr float LANDING_TIME = 0.4f;  // seconds, until the last star is in the chest and it may open

// Picks the style for the whole dialog: icons, stars or marker, sounds, and what flies to the
// chest.
static bool CountsLevels() {
  return ProgressionManager::instance().IsUsingLevelsAsMarks();
}

static std::shared_ptr<Sprite> LoadStageProgressIcon(bool forLevels) {
  return SpriteManager::instance().LoadPrefixedSprite("StageProgressIcon_", forLevels ? "Levels" : "Marks");
}

static std::shared_ptr<Sprite> LoadObjectiveIcon(const CrossLevelCompleteOptions& options) {
  return ObjectiveMarker::LoadIcon(options.currentWorld, options.currentScene, options.currentStage);
}

Routine CrossLevelCompleteDialog::Populate(std::shared_ptr<Options> options) {
  // These start hidden, so without options they stay so; PopulateStage turns on what it can fill.
  SetActive(starsContainer, false);
  SetActive(objectiveMarker, false);
  SetActive(stageProgressContainer, false);
  SetSprite(stageProgressIconImage, LoadStageProgressIcon(CountsLevels()));
  SetSprite(rewardChestIconImage, RewardChestDialog::LoadChestIcon());
  for (const Ref<Label>& name : {nextLevelNameText, skipAdLevelNameText})
    SetText(name, options ? options->nextLevelNameText : "");
  if (options) {
    PopulateStage(*options);
    PopulateChest(*options);
  }
  // This comes last because the button getters read the flags that PopulateStage sets, and because
  // the move leaves options empty for any line after it.
  co_await BaseLevelCompleteDialog::Populate(std::move(options));
}

/// The stars and the bar stand ready as they were before the win, so that the window never opens empty.
void CrossLevelCompleteDialog::PopulateStage(const Options& options) {
  // With 7 marks before the win, 3 earned and 10 required, 10 >= 10 completes the stage; going
  // over the requirement completes it too.
  m_stageComplete = options.currentMarks + options.earnedMarks >= options.requiredMarks;
  m_canProgress = ProgressionManager::instance().CanProgressFromLevel(
      options.currentWorld, options.currentScene, options.currentStage);
  SetActive(starsContainer, !CountsLevels());
  SetActive(objectiveMarker, CountsLevels());
  if (objectiveMarker)
    objectiveMarker->Populate(options.currentWorld, options.currentScene, options.currentStage);
  SetSprite(stageGoalImage, LoadObjectiveIcon(options));
  SetText(stageThanksText,
          LocalizationManager::instance().GetPrefixedText(
              "StageThanks_",
              ObjectiveMarker::GetStageId(options.currentWorld, options.currentScene, options.currentStage)));

  // Without a bar the container stays hidden, as Populate left it. The flags above are set by
  // then, so the buttons are still right.
  if (!stageProgressBar) return;
  SetActive(stageProgressContainer, true);
  stageProgressBar->SetMaxValue(float(options.requiredMarks));
  stageProgressBar->SetCurrentValue(float(options.currentMarks));
}

void CrossLevelCompleteDialog::PopulateChest(const Options& options) {
  const auto required = GetChestRequirement(&options);
  // With no requirement for a chest, the bar is left untouched.
  if (!required || !rewardChestProgressBar) return;
  rewardChestProgressBar->SetMaxValue(float(*required));
  rewardChestProgressBar->SetCurrentValue(float(options.chestAmountBefore));
}

// --- the stars and the stage

Routine CrossLevelCompleteDialog::AnimateProgress() {
  // The lines below and SendEarningsToChest read options without a check of their own, so they
  // depend on this one.
  if (!options()) co_return;
  if (CountsLevels())
    AudioManager::instance().PlayEffect("Level_CompleteRank_3");
  else
    co_await AnimateStarsContainer(options()->earnedMarks);
  co_await AnimateStageProgress(options()->requiredMarks, options()->currentMarks + options()->earnedMarks);
  // A hurried player gets no flying icons; the bars do not depend on them.
  if (!IsHurried()) SendEarningsToChest();
}

// Lights one star per mark, with a pause after each. A win of 3 marks with 2 animators lights two
// stars, yet the closing sound is still that of rank 3. An empty slot is passed over without sound
// or pause, and 0 marks play nothing at all.
Routine CrossLevelCompleteDialog::AnimateStarsContainer(int marksEarned) {
  for (int i = 0; i < marksEarned && i < std::ssize(starAnimators); ++i) {
    if (!starAnimators[i]) continue;
    starAnimators[i]->SetBool("StarEarned", true);
    AudioManager::instance().PlayEffect("Level_RankEarned_" + std::to_string(i + 1));
    co_await Pause(STAR_DELAY_TIME);
  }
  if (marksEarned > 0)
    AudioManager::instance().PlayEffect("Level_CompleteRank_" + std::to_string(marksEarned));
}

// Moves the bar from its old value to newMarks, shows the thanks if the stage is complete, and
// then tweens the container out. The handlers are added before RunBar so that the start of the
// tween is not missed.
Routine CrossLevelCompleteDialog::AnimateStageProgress(int marksRequired, int newMarks) {
  if (!stageProgressBar) co_return;
  stageProgressBar->onTweenStartEvent.Add(*this, &CrossLevelCompleteDialog::OnStageProgressBarTweenStart);
  stageProgressBar->onTweenCompleteEvent.Add(*this,
                                             &CrossLevelCompleteDialog::OnStageProgressBarTweenComplete);
  // Set before RunBar, and read again for the pause below: at 0.75 the pause is 1.5 seconds, and
  // the thanks add 1.8.
  if (m_stageComplete) stageProgressBar->sliderTweenTime = stageCompleteTweenTime;
  stageProgressBar->SetMaxValue(float(marksRequired));
  RunBar(*stageProgressBar, float(newMarks));
  co_await Pause(2 * stageProgressBar->sliderTweenTime);
  if (m_stageComplete) {
    OnStageProgressBarTweenComplete(*stageProgressBar);  // nobody says so of a bar that was hurried
    TakeTime();
    co_await Pause(THANKS_TIME);
  }
  TweenOutCenterRectTransform(stageProgressContainer);
}

void CrossLevelCompleteDialog::OnStageProgressBarTweenStart(ProgressBarBehaviour&) {
  SetActive(stageSparkleContainer, true);
}

// May run twice for one bar, from the event and from AnimateStageProgress. That does no harm,
// since it sets the same states again.
void CrossLevelCompleteDialog::OnStageProgressBarTweenComplete(ProgressBarBehaviour&) {
  SetActive(stageSparkleContainer, false);
  if (m_stageComplete && stageCompleteAnimator) stageCompleteAnimator->SetBool("StageComplete", true);
}

// --- the chest

Routine CrossLevelCompleteDialog::AnimateRewardProgress() {
  if (!options()) co_return;
  // A short wait lets the icons sent by SendEarningsToChest get under way before the chest's bar
  // moves. The second wait, after the base is done, is skipped when no rewards were applied.
  co_await Pause(REWARDS_DOOBER_WAIT_TIME);
  co_await BaseLevelCompleteDialog::AnimateRewardProgress();
  if (!options()->appliedRewards.empty()) co_await Pause(LANDING_TIME);
}

/// The chest is still sliding in. So they fly to the place where it will stand, and land as its bar moves.
void CrossLevelCompleteDialog::SendEarningsToChest() {
  const auto icon =
      CountsLevels() ? LoadObjectiveIcon(*options()) : LoadStageProgressIcon(/*forLevels=*/false);
  // Levels as marks send a fixed 10 icons of the objective; otherwise one icon flies for each
  // earned mark, so 2 marks send 2.
  const int count = CountsLevels() ? REWARDS_DOOBER_AMOUNT : options()->earnedMarks;
  ViewManager::instance().AddDoobers("Resource_Premium", icon, count, dooberOriginRect.get(),
                                     rewardsChestContainer.get());
}

// Sends one event per step, with at most one of the three flags true. Levels that the helper does
// not cover send nothing.
void CrossLevelCompleteDialog::TrackFunnelStep(FunnelStep step) {
  const int level = CrossLevelManager::instance().GetCoreLevelsCompleted();
  if (!CoreCrossFunnelHelper::Covers(level)) return;
  CoreCrossFunnelHelper::TrackCoreCrossFunnelEvent({
      .level = level,
      .playerViewedWinScreen = step == FunnelStep::ViewedWinScreen,
      .playerPressedNextLevelButton = step == FunnelStep::PressedNextLevelButton,
      .playerPressed2XRewards = step == FunnelStep::Pressed2XRewards,
  });
}
