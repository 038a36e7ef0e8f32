#pragma once

#include "ui/cells/BaseCellLayout.h"
#include "ui/leaderboard/BaseLeaderboardEntryCell.h"

/// The rows of a leaderboard. One without a player is the spacer, and has a template of its own.
template <class TCell>
class BaseLeaderboardEntryCellLayout : public BaseCellLayout<TCell, LeaderboardEntryModel> {
  using Base = BaseCellLayout<TCell, LeaderboardEntryModel>;

 public:
  Template<TCell> spacerCellTemplate;

  BOOST_DESCRIBE_CLASS(BaseLeaderboardEntryCellLayout, (Base), (spacerCellTemplate), (), ())

 protected:
  const Template<TCell>& GetCellTemplate(const LeaderboardEntryModel& cellData) const override {
    return cellData.playFabId.empty() ? spacerCellTemplate : this->cellTemplate;
  }
};
