// What a level begins with: Quill's words, a milestone's rewards, the offer of a checkpoint.

#include "content/texts/LocalizationManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/display/RewardSetRevealDialog.h"
#include "economy/rewards/RewardHelper.h"
#include "modes/events/UserEventScheduleConfig.h"
#include "modes/events/dialogs/EventCheckpointConfirmDialog.h"
#include "modes/events/rage/UserEventRageModeHelper.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace Rage = UserEventRageModeHelper;

/// Of the economy rows of a milestone, with or without the video.
static constexpr char MILESTONE_ROW_TYPE[] = "EventCrossMilestoneRewardAdBonus";

// What is reported and returned is what ApplyRewards gave back, not what was asked for. When that
// is empty no row is tracked, and the caller gets an empty list.
static Rewards ApplyAndReport(const Rewards& rewards, const std::string& type, const ValueMap& context) {
  Quorvane::EconomyAnalyticsEvent row;
  row.type = type;
  row.context = context;
  Rewards applied = RewardHelper::ApplyRewards(rewards);
  if (applied.empty()) return {};
  row.AddRewards(applied);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return applied;
}

// Used for the milestone's own row and for the one after the video, so both carry the same event
// and level. The level is the one the run stands at when this is called.
static ValueMap GetMilestoneContext(const UserEventScheduleConfig& event,
                                    const UserEventRageModeLevelModel& run) {
  return {{"event", event.GetId()}, {"level", run.currentLevel}};
}

Routine EventCrossLevelScreen::ShowLevelIntroAnimation() {
  for (const std::string& name : m_schedule->GetTutorialsNames()) {
    TutorialManager::instance().TryActivateTutorial(name);
    // Gives each tutorial a frame before the next one is tried.
    co_await NextFrame();
  }
  // A chest should not open behind the clouds.
  co_await Until([this] { return !isTransitioningLevel() && !ViewManager::instance().loadingScreen(); });
  // Only leaving stops the intro. After the end of the event a milestone may still be revealed,
  // since its rewards are already paid.
  if (m_turn == Turn::Leaving) co_return;  // it will all be there at the next visit

  TryGrantMilestoneRewards();  // in older saves the win has not paid it
  // One dialog at a time: when the reveal opens, the checkpoint is offered from its continue
  // callback. The checkpoint also needs an active event, the reveal does not.
  if (!TryRevealMilestone() && m_schedule->IsActive()) TryShowCheckpointPurchaseDialog();
}

// --- milestones

/// With the win that leads there: the event may be over before the next level has come.
void EventCrossLevelScreen::TryGrantMilestoneRewards() {
  const auto run = GetRun();
  if (!run) Log::Warning("Cannot try to grant milestone reward; eventCrossLevel is not set", this);
  const auto rewardSet = run ? Rage::GetMilestoneRewardSetConfig(m_schedule, run->currentLevel) : nullptr;
  // A level without a milestone, or one whose set is empty, leaves the run unmarked and unsaved.
  if (!rewardSet || rewardSet->rewards.empty()) return;

  // This function runs at the win and again in the intro of the level it leads to. Here the
  // milestone is recorded as reached, before anything is paid; without that the run would hold no
  // trace of the payment once the reveal has emptied the list.
  run->UpdateMilestoneLevel();
  // The player owns these from here on. The run keeps the list just to show it, so clearing it
  // takes nothing away.
  run->milestoneRewards =
      ApplyAndReport(rewardSet->rewards, MILESTONE_ROW_TYPE, GetMilestoneContext(*m_schedule, *run));
  // Writes the payment and the pending reveal together: if the player leaves before the dialog, it
  // comes at the next visit without another payment.
  SaveLevelModel(/*saveUser=*/true);
}

bool EventCrossLevelScreen::TryRevealMilestone() {
  const auto run = GetRun();
  // An empty list means that nothing is waiting to be shown.
  if (!run || run->milestoneRewards.empty()) return false;
  auto* dialog = ViewManager::instance().StackDialog<RewardSetRevealDialog>(/*hideCurrentDialog=*/true);
  // Tested before the list is taken out of the run, so a dialog that cannot open leaves the reveal
  // pending.
  if (!dialog) return false;

  const auto& texts = LocalizationManager::instance();
  const std::string level = std::to_string(run->currentLevel);
  // The exchange empties the run's list while handing it to the dialog, so the same rewards are
  // not revealed twice. The continue callback stores its routine in m_intro, which lets the next
  // level's load stop it like the intro itself.
  dialog->Populate(
      {.revealTemplateNameKey = Rage::GetMilestoneRewardSetName(m_schedule, run->currentLevel),
       .appliedRewards = std::exchange(run->milestoneRewards, {}),
       .onContinueEvent = Bound(*this, [this] { m_intro = StartRoutine(OfferCheckpointAfterDialogs()); }),
       .onAdWatchCompleted = OnAdWatchCompleted,
       .allowAdWatch = true,
       .headerText = texts.GetPrefixedText("EventRewards_", "MilestoneHeader", {{"milestone", level}}),
       .continueText = texts.GetText("Continue"),
       .watchAdText = texts.GetPrefixedText("EventRewards_", "WatchAd"),
       .bonusRewardVideoName = "EventCrossMilestoneReachedBonus",
       .bonusAnalyticsType = MILESTONE_ROW_TYPE,
       .bonusAnalyticsContext = GetMilestoneContext(*m_schedule, *run)});
  // Without this save the emptied list would be lost on leaving, and the reveal would come again.
  SaveLevelModel(/*saveUser=*/true);
  return true;
}

// Works from the dialog's options alone and needs no screen. A video that was not completed
// changes nothing.
void EventCrossLevelScreen::OnAdWatchCompleted(RewardSetRevealDialog& rewardDialog, bool success) {
  if (!success) return;
  const RewardSetRevealDialog::Options& shown = rewardDialog.options;
  if (shown.appliedRewards.empty())
    return Log::Warning("Cannot apply reward ad bonus; appliedRewards is not set", &rewardDialog);
  // The rewards shown are applied a second time: where 50 coins were revealed, the video brings 50
  // more. They are reported under the same type and context as the first.
  rewardDialog.AddRewards(
      ApplyAndReport(shown.appliedRewards, shown.bonusAnalyticsType, shown.bonusAnalyticsContext));
}

// --- checkpoints

Routine EventCrossLevelScreen::OfferCheckpointAfterDialogs() {
  // The reveal has to be closed first, or the offer would be stacked upon it.
  co_await Until([] { return !ViewManager::instance().activeDialog(); });
  // Asked again, because the event may have ended while the reveal was open.
  if (m_schedule->IsActive()) TryShowCheckpointPurchaseDialog();
}

bool EventCrossLevelScreen::TryShowCheckpointPurchaseDialog() {
  const auto run = GetRun();
  // The run must allow the offer and its level must be one with a checkpoint. False tells the
  // caller that no dialog was opened.
  if (!run || !run->CanDisplayCheckpoint() || !Rage::IsCheckpointLevel(m_schedule, run->currentLevel))
    return false;
  auto* dialog =
      ViewManager::instance().StackDialog<EventCheckpointConfirmDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return false;

  const auto& texts = LocalizationManager::instance();
  // A missing cost, or one of another kind than ResourceCost, becomes null here. The button then
  // shows 0 and no icon.
  const auto cost = std::dynamic_pointer_cast<ResourceCost>(Rage::GetCheckpointCost(m_schedule));
  EventCheckpointConfirmDialog::Options options;
  options.titleText = texts.GetPrefixedText("ConfirmTitle_", "EventCheckpoint");
  options.messageText =
      texts.GetPrefixedText("ConfirmMessage_", "EventCheckpoint",
                            {{"level", std::to_string(run->currentLevel)},
                             {"interval", std::to_string(Rage::GetCheckpointInterval(m_schedule))}});
  options.cost = cost;
  // A free checkpoint has no icon either, even if its cost names a resource.
  options.acceptButtonIconSprite = cost && cost->amount > 0 ? cost->GetIcon() : nullptr;
  options.acceptButtonPurpose = texts.GetText("EventCheckpoint_MakeCamp");
  options.acceptButtonText = std::to_string(cost ? cost->amount : 0);
  options.acceptButtonCallback = Bound(*this, [this] { OnCheckPointPurchaseAccepted(); });
  options.cancelButtonText = texts.GetText("ConfirmDialog_EventCheckpoint");
  options.cancelButtonVisible = true;
  dialog->Populate(std::move(options));
  return true;
}

void EventCrossLevelScreen::OnCheckPointPurchaseAccepted() {
  // Nothing is paid here; the cost went to the dialog with its options. The mark decides where a
  // lost run goes: ResetEventModel returns to it instead of level 1.
  if (const auto run = GetRun()) run->UpdateCheckpointLevel();
  SaveLevelModel(/*saveUser=*/true);
}
