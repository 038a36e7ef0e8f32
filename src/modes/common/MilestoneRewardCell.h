#pragma once

#include <map>

#include "economy/rewards/IReward.h"
#include "ui/cells/BaseCellLayout.h"

using MilestoneRewards = std::map<int, Rewards>;  ///< by the level that earns them

struct MilestoneRewardCellData : ICellData {
  MilestoneRewardCellData(int level, bool completed) : milestoneLevel(level), milestoneCompleted(completed) {}
  std::string GetId() const override { return std::to_string(milestoneLevel); }

  int milestoneLevel;
  bool milestoneCompleted;
};

/// A level that earns a reward, and whether the player has reached it.
class MilestoneRewardCell : public BaseCell<MilestoneRewardCellData> {
 public:
  using CellData = MilestoneRewardCellData;

  Ref<Label> levelText;
  Ref<Image> completedIcon;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(MilestoneRewardCell, (BaseCell), (levelText, completedIcon), (), ())
};

/// The milestones of a mode, on its card.
class MilestoneRewardsCellLayout : public BaseCellLayout<MilestoneRewardCell, MilestoneRewardCellData> {
 public:
  /// Without milestones it warns, and keeps the cells that it has.
  void PopulateMilestones(const MilestoneRewards& milestoneRewards, int reachedLevel);
  void Refresh() { RefreshCells(); }

  BOOST_DESCRIBE_CLASS(MilestoneRewardsCellLayout, (BaseCellLayout), (), (), ())
};
