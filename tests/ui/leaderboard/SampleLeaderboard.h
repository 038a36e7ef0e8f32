#pragma once

#include "ui/leaderboard/BaseLeaderboardDialog.h"
#include "ui/leaderboard/BaseLeaderboardEntryCellLayout.h"

class Stage;

/// The least that a mode has to write for a leaderboard of its own.
class SampleLeaderboardCell : public BaseLeaderboardEntryCell {
 public:
  Ref<Label> scoreText;

  void Populate(std::shared_ptr<LeaderboardEntryModel> entry) override;

  BOOST_DESCRIBE_CLASS(SampleLeaderboardCell, (BaseLeaderboardEntryCell), (scoreText), (), ())
};

class SampleLeaderboardLayout : public BaseLeaderboardEntryCellLayout<SampleLeaderboardCell> {
  BOOST_DESCRIBE_CLASS(SampleLeaderboardLayout, (BaseLeaderboardEntryCellLayout), (), (), ())
};

class SampleLeaderboardDialog : public BaseLeaderboardDialog<SampleLeaderboardLayout, SampleLeaderboardCell> {
 public:
  /// With the top 10, and 5 rows around the player.
  static SampleLeaderboardDialog& Open(Stage& stage, const std::string& board);

  BOOST_DESCRIBE_CLASS(SampleLeaderboardDialog, (BaseLeaderboardDialog), (), (), ())
};
