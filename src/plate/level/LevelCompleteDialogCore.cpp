/*
 * Runs the level-complete dialog as one routine, Present(), which plays the progress, the chest
 * bar and the rewards in order and then ends in one of two ways. Without a video on offer it shows
 * the continue buttons and is done. With one it waits on m_adWatchWait, which the video's
 * completion clears, then shows the bonus and leaves by itself. The timed steps go through
 * Pause(), RunBar() and SlideTo(), which look at m_isHurried, so a single tap shortens the running
 * step and those after it. StartPresentation() has to be given a host that outlives the hiding of
 * this dialog.
 */
#include "plate/level/LevelCompleteDialogCore.h"

#include "content/texts/LocalizationManager.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/display/RewardCell.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rewards/RewardFlights.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "services/ads/RewardVideoManager.h"
#include "ui/dialogs/DialogPanel.h"
#include "ui/root/Cover.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

class MainHomeScreenPanel;

REGISTER_TYPE(LevelCompleteDialogCore)

static constexpr float BONUS_DISPLAY_TIME = 1;  // seconds
static const Vector2 SLIDE{LevelCompleteDialogCore::CENTER_TWEEN_DISTANCE, 0};

static void SetPartActive(const Ref<SceneObject>& part, bool active) {
  if (part) part->SetActive(active);
}

/// What is shown is given once more. A video may come so late that the dialog has gone.
static void PayBonus(const LevelCompleteOptions& options) {
  // The analytics row lists what ApplyRewards() returns, so the rewards are applied first and the
  // event is sent last.
  Quorvane::EconomyAnalyticsEvent row;
  row.type = options.bonusAnalyticsType;
  row.context = options.bonusAnalyticsContext;
  row.AddRewards(RewardHelper::ApplyRewards(RewardHelper::CombineRewards(options.appliedRewards)));
  Quorvane::AnalyticsHelper::TrackEvent(row);
}

// The caller has to check cell.data, which is used here without a test. The flight starts at the
// icon, or at the cell itself when it has no icon.
static void ShowBonus(RewardCell& cell) {
  RewardFlights::Launch({cell.data}, cell.iconImage ? cell.iconImage->Owner() : cell.Owner());
  if (cell.descriptionText)
    cell.descriptionText->SetText(LocalizationManager::instance().GetPrefixedText(
        "RewardDescription_", "AdBonus", {{"amount", cell.data->LocalizeAmount(1)}}));
}

// --- the presentation

void LevelCompleteDialogCore::StartPresentation(const Component& host, Routine presentation) {
  // A presentation that is still running is stopped first, so two of them never drive the same
  // parts and flags.
  m_presentation.Stop();
  m_presentation = host.StartRoutine(std::move(presentation));
}

void LevelCompleteDialogCore::OnDestroyed() {
  // The routine belongs to the host and would outlive this dialog, although it uses the dialog's
  // members at each step.
  m_presentation.Stop();
  BaseDialog::OnDestroyed();
}

Routine LevelCompleteDialogCore::Present(std::shared_ptr<LevelCompleteOptions> options) {
  m_options = std::move(options);
  for (const Ref<SceneObject>& part : {rewardsContainer, continueButtonsContainer, adButtonsContainer})
    SetPartActive(part, false);
  // Both answers are taken before the rewards are shown, because CanOfferBonus() reads
  // m_showNextLevelButton in the middle of the presentation.
  m_showHomeButton = GetShowHomeButton();
  m_showNextLevelButton = GetShowNextLevelButton();

  co_await Pause(backgroundAnimationWait);
  TrackFunnelStep(FunnelStep::ViewedWinScreen);
  co_await AnimateProgress();
  co_await AnimateAppliedRewards();
  // The flag was set in AnimateAppliedRewards() only if a video is on offer; otherwise the
  // presentation ends with the buttons.
  if (!m_adWatchWait) co_return ShowContinueButtons();

  // Without a video, Quill says so first. One that has paid may still be open.
  co_await Until(
      [this] { return !m_adWatchWait && !IsGameCovered() && ViewManager::instance().IsActiveDialog(*this); });
  // A video that failed skips the bonus but still goes on to the next step, as the continue
  // buttons are not shown on this path.
  if (m_adWatchSuccess) co_await AnimateBonus();
  // If the dialog is closing already, going on would run nextLevelCallback and Close() again.
  if (!IsClosing()) OnAdWatchRewardsApplied();
}

Routine LevelCompleteDialogCore::AnimateAppliedRewards() {
  if (!rewardCellLayout)
    co_return Log::Warning("Cannot animate applied rewards; rewardCellLayout is null.", this);

  rewardCellLayout->PopulateCells(m_options ? RewardHelper::CombineRewards(m_options->appliedRewards)
                                            : Rewards());
  // The cells are filled now but stay hidden until the chest bar has run and the reveal of a
  // reward set is over.
  rewardCellLayout->SetActive(false);
  SetPartActive(rewardsChestContainer, true);
  RefreshChestRequirement();  // the bar is in sight before it moves
  SetPartActive(rewardsContainer, true);
  TweenInCenterRectTransform(rewardsContainer);
  co_await Pause(CENTER_TWEEN_DURATION);
  co_await AnimateRewardProgress();
  // Leaving here keeps m_adWatchWait false, so Present() goes straight to the continue buttons.
  // The chest stays in sight.
  if (!HasAppliedRewards()) co_return;

  co_await AwaitRewardSetReveal();
  SetPartActive(rewardsChestContainer, false);
  rewardCellLayout->SetActive(true);
  if (!CanOfferBonus()) co_return;
  // This is what makes Present() wait for the player's choice instead of showing the continue
  // buttons.
  m_adWatchWait = true;
  SetPartActive(adButtonsContainer, true);
}

Routine LevelCompleteDialogCore::AnimateRewardProgress() {
  if (!rewardChestProgressBar) co_return;

  if (RefreshChestRequirement()) {
    const int stored = ProgressionManager::instance().GetRewardChestAmount();
    // Rewards mean that the chest was filled, so the bar runs to its end. With filledChestAmount
    // 20 and 3 already stored for the next chest, it runs to 20 and not to 3.
    RunBar(*rewardChestProgressBar, HasAppliedRewards() ? rewardChestProgressBar->maxValue() : float(stored));
  }
  // Half as long again as the bar's own tween, so a tween of 1 second leaves the full bar in sight
  // for another 0.5.
  co_await Pause(1.5f * rewardChestProgressBar->sliderTweenTime);
}

std::optional<int> LevelCompleteDialogCore::GetChestRequirement(const LevelCompleteOptions* options) {
  // After a win that has filled a chest, the current one is already the next.
  if (options && options->filledChestAmount > 0) return options->filledChestAmount;
  const auto chest = ProgressionManager::instance().GetRewardChestConfig(/*current=*/true);
  return chest ? std::optional(chest->amountRequired) : std::nullopt;
}

/// False when there is no bar, or no chest.
bool LevelCompleteDialogCore::RefreshChestRequirement() {
  if (!rewardChestProgressBar) return false;
  const auto required = GetChestRequirement(options());
  if (required) rewardChestProgressBar->SetMaxValue(float(*required));
  return required.has_value();
}

/// A reward set that was applied at the win has left its reveal under this dialog.
Routine LevelCompleteDialogCore::AwaitRewardSetReveal() {
  DialogPanel* dialogs = GetComponentInAncestors<DialogPanel>();
  if (BaseDialog* reveal =
          dialogs ? dialogs->GetDialogInDisplayList(TypeOf<RewardSetRevealDialog>()) : nullptr) {
    dialogs->BringToTop(*reveal);
    reveal->Show(/*isUnstacking=*/false);
  }
  // Passes at once when no reveal is active, so a win without a reward set is not held up.
  co_await Until([] { return !ViewManager::instance().IsActiveDialog<RewardSetRevealDialog>(); });
}

bool LevelCompleteDialogCore::HasAppliedRewards() const {
  return m_options && !m_options->appliedRewards.empty();
}

void LevelCompleteDialogCore::ShowContinueButtons() {
  if (homeButton) homeButton->Owner().SetActive(m_showHomeButton);
  if (nextLevelButton) nextLevelButton->Owner().SetActive(m_showNextLevelButton);
  SetPartActive(continueButtonsContainer, true);
}

// --- the bonus

bool LevelCompleteDialogCore::CanOfferBonus() const {
  // m_options is not tested here: the caller has come past HasAppliedRewards(), which is false
  // without options.
  const std::string& videoName = m_options->bonusRewardVideoName;
  return m_showNextLevelButton && !videoName.empty() && !m_options->appliedRewards.empty() &&
         RewardVideoManager::instance().CanDisplayRewardVideo(videoName);
}

void LevelCompleteDialogCore::OnWatchAdButtonClick() {
  SetPartActive(adButtonsContainer, false);
  // The callback shares ownership of the options but tests the dialog before using it, so the
  // bonus is paid even if the dialog was destroyed during the video.
  const auto onCompleted = [dialog = Ref(this), options = m_options](const std::string&, bool success) {
    if (success) PayBonus(*options);
    if (dialog) dialog->OnAdWatchCompleted(success);
  };
  // When no video starts, the failure is reported here, since Present() would otherwise wait for
  // an answer for good.
  if (!RewardVideoManager::instance().TryDisplayRewardVideo(m_options->bonusRewardVideoName, onCompleted))
    OnAdWatchCompleted(false);
  TrackFunnelStep(FunnelStep::Pressed2XRewards);
}

void LevelCompleteDialogCore::OnAdWatchCompleted(bool success) {
  // The result is stored before the wait is lifted, because Present() reads it as soon as the wait
  // ends.
  m_adWatchSuccess = success;
  m_adWatchWait = false;
}

Routine LevelCompleteDialogCore::AnimateBonus() {
  for (const Ref<RewardCell>& cell : rewardCellLayout->GetCells())
    if (cell && cell->data) ShowBonus(*cell);
  co_await Seconds(BONUS_DISPLAY_TIME);
}

// --- leaving

void LevelCompleteDialogCore::OnNextLevelButtonClick() {
  CloseAndLoadNextLevel();
  TrackFunnelStep(FunnelStep::PressedNextLevelButton);
}

void LevelCompleteDialogCore::OnSkipAdButtonClick() {
  // Counts as a press of the next-level button, in the funnel too.
  OnNextLevelButtonClick();
}

void LevelCompleteDialogCore::OnHomeButtonClick() {
  // Unlike the other ways out, this one does not run nextLevelCallback.
  ViewManager::instance().LoadHomeScreenWithPanel<MainHomeScreenPanel>(/*playTransition=*/true,
                                                                       /*showTransitionElements=*/false);
  Close(/*skipTween=*/false);
}

void LevelCompleteDialogCore::OnAdWatchRewardsApplied() {
  CloseAndLoadNextLevel();
}

void LevelCompleteDialogCore::CloseAndLoadNextLevel() {
  // The mode learns whether the bonus video was watched to its end; after a plain press or a
  // skipped video this is false.
  if (m_options && m_options->nextLevelCallback) m_options->nextLevelCallback(m_adWatchSuccess);
  Close(/*skipTween=*/false);
}

// --- a player in a hurry

void LevelCompleteDialogCore::Hurry() {
  m_isHurried = true;
  // The list is emptied before the slides finish, so a completion callback can start another slide
  // without changing the vector in use. That slide finishes at once, as m_isHurried is already
  // set.
  for (Tween& slide : std::exchange(m_slides, {})) slide.Finish();
}

detail::Wait LevelCompleteDialogCore::Pause(float seconds) const {
  // The end is fixed when the pause begins, while the hurry is looked at on each check, so a tap
  // also ends a pause that is already running.
  return Until([this, end = Clock::GameTime() + seconds] { return m_isHurried || Clock::GameTime() >= end; });
}

void LevelCompleteDialogCore::RunBar(ProgressBarBehaviour& bar, float value) const {
  m_isHurried ? bar.SetCurrentValue(value) : bar.SetTweenValue(value);
}

// --- slides

void LevelCompleteDialogCore::SlideTo(SceneObject& part, Vector2 position, std::function<void()> onComplete) {
  Tween slide = Tween::Move(part, position, CENTER_TWEEN_DURATION);
  slide.SetEase(Ease::CubicInOut).OnGameTime().OnComplete(std::move(onComplete));
  // Finished slides are not kept; the others are listed so that Hurry() can bring them to their
  // end.
  m_isHurried ? slide.Finish() : m_slides.push_back(slide);
}

void LevelCompleteDialogCore::TweenOutCenterRectTransform(const Ref<SceneObject>& rect,
                                                          std::function<void()> onComplete) {
  if (!rect) return;
  SlideTo(*rect, rect->placement.AnchoredPosition() - SLIDE, std::move(onComplete));
}

void LevelCompleteDialogCore::TweenInCenterRectTransform(const Ref<SceneObject>& rect,
                                                         std::function<void()> onComplete) {
  if (!rect) return;
  const Vector2 home = rect->placement.AnchoredPosition();
  // The part jumps 1500 to the right and slides back: with its home at x = 0 it starts at 1500 and
  // ends at 0. Its present position is taken as home, so calling this during a slide would move
  // its resting place.
  rect->placement.SetAnchoredPosition(home + SLIDE);
  SlideTo(*rect, home, std::move(onComplete));
}
