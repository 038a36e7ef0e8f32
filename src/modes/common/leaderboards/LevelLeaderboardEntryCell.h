#pragma once

#include "ui/leaderboard/BaseLeaderboardEntryCell.h"

/// A row of a board that ranks by LevelLeaderboardScore. The key of its level is its class's name and
/// "_Level".
class LevelLeaderboardEntryCell : public BaseLeaderboardEntryCell {
 public:
  Ref<Label> levelText, scoreText;

  void Populate(std::shared_ptr<LeaderboardEntryModel> entry) override;

  BOOST_DESCRIBE_CLASS(LevelLeaderboardEntryCell, (BaseLeaderboardEntryCell), (levelText, scoreText), (), ())
};
