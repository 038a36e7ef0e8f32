#pragma once

#include <string>

#include "foundation/time/RefreshClock.h"
#include "rewards/scratch/DailyScratchCell.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class DailyScratcherCellLayout;
class NarratorRemark;
class Particles;
class RewardCellLayout;

/// Today's card, and a tab for every other day's. It closes when the day is over.
class DailyScratchDialog
    : public BaseCellLayoutDialog<DailyScratchCellLayout, DailyScratchCell, DailyScratchCellData> {
 public:
  Ref<Label> messageText;  ///< how long today's card stays, or when the next comes
  Ref<Label> dayTitle;
  Ref<RewardCellLayout> rewardCellLayout;  ///< what the card may pay
  Ref<DailyScratcherCellLayout> dailyScratcherCellLayout;
  Ref<SceneObject> lockedPanel;  ///< over a card of a day to come
  Ref<Particles> winParticles;
  Ref<NarratorRemark> remark;  ///< for the first visit

  void Populate(std::string origin);
  void OnTabButtonClick(int lootTableIndex);
  bool IsStillActive() const;

  void OnCreate() override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(DailyScratchDialog, (BaseCellLayoutDialog),
                       (messageText, dayTitle, rewardCellLayout, dailyScratcherCellLayout, lockedPanel,
                        winParticles, remark),
                       (), ())

 private:
  void PopulateTabs();
  void PopulateScratchesCell(const std::string& lootTableName);
  void FitGrid(int side);
  void RefreshTimer(int lootTableIndex);
  void ResfreshLockPanel(int lootTableIndex);
  void RefreshScratchersText();
  void OnDailyScratchCellClick(DailyScratchCell& cell);
  void Celebrate(DailyScratchCell& lastCell);

  std::string m_origin;
  std::string m_lootTableName;  ///< today's when it opened
  RefreshClock m_refreshClock;
};
