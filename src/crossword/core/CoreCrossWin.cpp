/*
 * Turns a finished level into progress and reports it. Book first notes where the player stands,
 * then counts the level, adds marks and chest amount, empties a full chest, moves the difficulty
 * and applies the chest's reward. The order matters, because the dialog and the analytics need the
 * state before the win. The progression is changed with saveUser off, so the caller has to save
 * afterwards.
 */
#include "crossword/core/CoreCrossWin.h"

#include <fmt/format.h>

#include "crossword/level/CrossLevelManager.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "ui/tutorials/TutorialManager.h"

static constexpr int MAX_MARKS = 3;

/// How well the level went, where 1 is as well as it can.
static float GetObjectivePercentage(const CrossLevelConfig& level, int score, int earnedMarks) {
  const bool collects = ProgressionManager::instance().IsUsingLevelsAsMarks();
  // 4 of 5 objectives give 0.8, and 2 of 3 stars about 0.67; a level that has nothing to reach
  // counts as 1.
  const int reached = collects ? score : earnedMarks;
  const int possible = collects ? level.maxRank : int(level.ranks.size());
  return possible > 0 ? float(reached) / float(possible) : 1;
}

static void AdvanceStageAndChest(int score, int earnedMarks) {
  ProgressionManager& progression = ProgressionManager::instance();
  const bool collects = progression.IsUsingLevelsAsMarks();
  if (collects) StatisticManager::instance().ModifyStatistic(StatisticName::CROSS_OBJECTIVE_COLLECTED, score);
  progression.ModifyRewardChestAmount(collects ? score : earnedMarks, /*saveUser=*/false);
  progression.AddMarks(earnedMarks, /*saveUser=*/false);
}

/// What is too much for it stays for the next one, which by now is the current chest. That is the one that
/// pays.
static std::shared_ptr<BaseReward> EmptyChest(const RewardChestConfig& full) {
  ProgressionManager& progression = ProgressionManager::instance();
  // A chest that asks for 20 and holds 23 leaves 3.
  progression.ModifyRewardChestAmount(-full.amountRequired, /*saveUser=*/false);
  return std::dynamic_pointer_cast<BaseReward>(progression.GetRewardChestConfig(/*current=*/true)->reward);
}

int CoreCrossWin::GetMarksForScore(const std::vector<int>& ranks, int score) {
  // Goes from the top down: for 100, 300 and 600, a score of 350 misses the third and reaches the
  // second, so it earns 2. Two equal thresholds are passed together, as in
  // CoreCrossProgressPanel::GetBarValue.
  for (int marks = std::min(MAX_MARKS, int(ranks.size())); marks > 0; --marks)
    if (score >= ranks[marks - 1]) return marks;
  return 0;
}

CoreCrossWin CoreCrossWin::Book(const CrossLevelConfig& level, int score, int earnedMarks,
                                const std::string& playId) {
  ProgressionManager& progression = ProgressionManager::instance();
  CrossLevelManager& levels = CrossLevelManager::instance();

  CoreCrossWin win;
  win.position = progression.GetPosition();
  const auto [world, scene, stage] = win.position;
  win.marksBefore = progression.GetMarks();
  win.marksRequired = progression.GetMarksRequired(world, scene, stage);
  win.chestAmountBefore = progression.GetRewardChestAmount();
  win.analyticsContext = {{"world", world},
                          {"scene", scene},
                          {"stage", stage},
                          {"marks", win.marksBefore},
                          {"difficulty", progression.GetDifficulty()},
                          {"play_id", playId}};

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "CrossLevelWon";
  row.context = win.analyticsContext;

  levels.DidCompleteLevel(GetObjectivePercentage(level, score, earnedMarks));
  // Fetched before the amount grows, so that the comparison below is with the chest that was being
  // filled.
  const auto chest = progression.GetRewardChestConfig(/*current=*/true);
  AdvanceStageAndChest(score, earnedMarks);
  // At most one chest is emptied for a win, however much is left over.
  if (chest && progression.GetRewardChestAmount() >= chest->amountRequired) {
    win.filledChestAmount = chest->amountRequired;
    win.chestReward = EmptyChest(*chest);
  }
  progression.IncrementDifficulty(levels.GetDifficultyDelta(earnedMarks), /*saveUser=*/false);
  if (win.chestReward)
    win.appliedRewards = win.chestReward->Apply(1, /*displayMessage=*/false, /*dooberOrigin=*/nullptr);

  row.AddRewards(win.appliedRewards);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  TrackCPEEvents();
  return win;
}

void CoreCrossWin::TrackCPEEvents() {
  UserManager& user = UserManager::instance();
  if (!user.GetFlag("CompletedFTUE") && TutorialManager::instance().HasCompletedFTUE()) {
    Quorvane::AnalyticsHelper::TrackCPEEvent("COMPLETE_FTUE");
    user.SetFlag("CompletedFTUE", true);
  }

  static constexpr int MILESTONES[] = {10, 30, 50};
  const int totalMarks = ProgressionManager::instance().GetTotalMarks();
  // CpeStars holds how many milestones are reported. At 32 marks and a counter of 0, the first
  // pass raises it to 1 and reports 10, the second raises it to 2 and reports 30, and 50 ends the
  // loop. The next win finds 2, which matches neither of the first two passes, so they are not
  // reported again.
  for (int reported = 0; reported < std::ssize(MILESTONES) && totalMarks >= MILESTONES[reported]; ++reported)
    if (user.GetCounter("CpeStars") == reported && user.IncrementCounter("CpeStars"))
      Quorvane::AnalyticsHelper::TrackCPEEvent(fmt::format("CROSSWORDS_{}_STARS", MILESTONES[reported]));
}
