/*
 * Carries tiers from a leaderboard config to the cells that show them, with one
 * LeaderboardTierCellData for each row.
 */
#pragma once

#include "ui/cells/BaseCellLayout.h"

// Enough for a shared_ptr; code that reads the tier's fields needs ModeLeaderboardConfig.h.
struct LeaderboardTierConfig;

struct LeaderboardTierCellData : ICellData {
  explicit LeaderboardTierCellData(std::shared_ptr<LeaderboardTierConfig> tier) : tier(std::move(tier)) {}
  // A constant, so the id can't tell one tier from another.
  std::string GetId() const override { return ""; }

  // Shared with the config's list, not a copy. The cell checks it for null.
  std::shared_ptr<LeaderboardTierConfig> tier;
};

/// A range of positions and what it earns, under the periodic board of the blitz or of an event.
class BlitzLeaderboardTierCell : public BaseCell<LeaderboardTierCellData> {
 public:
  using CellData = LeaderboardTierCellData;

  Ref<Image> icon;
  Ref<Label> label, amountText;

  void Populate(std::shared_ptr<CellData> cellData) override;

  BOOST_DESCRIBE_CLASS(BlitzLeaderboardTierCell, (BaseCell), (icon, label, amountText), (), ())
};

class BlitzLeaderboardTierCellLayout
    : public BaseCellLayout<BlitzLeaderboardTierCell, LeaderboardTierCellData> {
 public:
  // The same type as LeaderboardTiers, spelled out because that alias lives in a header not
  // included here.
  void PopulateTiers(const std::vector<std::shared_ptr<LeaderboardTierConfig>>& tiers);

  BOOST_DESCRIBE_CLASS(BlitzLeaderboardTierCellLayout, (BaseCellLayout), (), (), ())
};
