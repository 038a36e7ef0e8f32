#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "rewards/trophies/TrophyOrder.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/BaseCellLayout.h"

class Animator;
class Button;
class ProgressBarBehaviour;
class RewardCellLayout;
class TrophyConfig;
class TrophyModel;

struct TrophyCellData : ICellData {
  std::string trophyName;

  explicit TrophyCellData(std::string trophyName) : trophyName(std::move(trophyName)) {}
  std::string GetId() const override { return trophyName; }
};

/// A trophy in its current tier: what it asks, how far the player has come, and what it pays.
class TrophyCell : public BaseCell<TrophyCellData> {
 public:
  using CellData = TrophyCellData;

  Ref<Image> trophyIcon;
  Ref<Label> trophyName, trophyDesc, trophyTier;
  Ref<ProgressBarBehaviour> progressBar;
  Ref<Button> collectButton, navigateButton;
  Ref<SceneObject> completedCheckmark;
  Ref<RewardCellLayout> rewardCellLayout;
  Color inProgressIconColorOverlay{1, 1, 1, 1};
  Ref<Image> medalImage;                        ///< behind the icon
  std::vector<std::shared_ptr<Sprite>> medals;  ///< for it, from the last tier down
  Ref<Animator> animator;                       ///< "Ready", "Complete", and the trigger "Collect"

  void OnCreate() override;
  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  int CompareTo(const TrophyCell& other) const;  ///< a row without a configuration ties with every row

  void OnCollectClick();
  void OnNavigateButtonClick();

  BOOST_DESCRIBE_CLASS(TrophyCell, (BaseCell),
                       (trophyIcon, trophyName, trophyDesc, trophyTier, progressBar, collectButton,
                        navigateButton, completedCheckmark, rewardCellLayout, inProgressIconColorOverlay,
                        medalImage, medals, animator, OnCollectClick, OnNavigateButtonClick),
                       (), ())

 private:
  TrophyModel GetState() const;
  void RefreshTitleAndDescription(int tier);
  void RefreshIcon(const TrophyModel& state);
  void RefreshButtons(const TrophyModel& state);
  void RefreshProgressBar(int tier);
  void OnTrophyRefresh(const std::string& name);

  std::shared_ptr<TrophyConfig> m_trophyConfig;
  std::optional<TrophyRank> m_rank;  // as of the last refresh
};

class TrophyCellLayout : public BaseCellLayout<TrophyCell, TrophyCellData> {
  BOOST_DESCRIBE_CLASS(TrophyCellLayout, (BaseCellLayout), (), (), ())
};
