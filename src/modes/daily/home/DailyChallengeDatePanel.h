/*
 * Declares the panel for one day and the cells it is made of. The panel makes a data object for
 * each level, and the layout it derives from pairs that data with a cell, which compares its level
 * with the day's progress to choose what it shows.
 */
#pragma once

#include "engine/core/DateTime.h"
#include "ui/cells/BaseCellLayout.h"

struct DailyChallengeLevelCellData : ICellData {
  DailyChallengeLevelCellData(DateTime date, int level) : date(date), level(level) {}
  // The cell also prints this id as its text, so level 3 shows as 3.
  std::string GetId() const override { return std::to_string(level); }

  DateTime date;
  int level;  ///< from 1
};

/// One level of a day: won, next to be played, or still to come.
class DailyChallengeLevelCell : public BaseCell<DailyChallengeLevelCellData> {
 public:
  using CellData = DailyChallengeLevelCellData;

  Ref<Label> levelText;
  Ref<SceneObject> completedPanel, selectedPanel;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  BOOST_DESCRIBE_CLASS(DailyChallengeLevelCell, (BaseCell), (levelText, completedPanel, selectedPanel), (),
                       ())
};

class DailyChallengeLevelCellLayout
    : public BaseCellLayout<DailyChallengeLevelCell, DailyChallengeLevelCellData> {
  BOOST_DESCRIBE_CLASS(DailyChallengeLevelCellLayout, (BaseCellLayout), (), (), ())
};

/// A day with its total score and its levels.
class DailyChallengeDatePanel : public DailyChallengeLevelCellLayout {
 public:
  Ref<Label> dateText, totalScoreText;

  void Populate(DateTime date);
  void Refresh();

  BOOST_DESCRIBE_CLASS(DailyChallengeDatePanel, (DailyChallengeLevelCellLayout), (dateText, totalScoreText),
                       (), ())

 private:
  void RefreshTotalScore();

  // The day last given to Populate; Refresh takes no date and relies on this one.
  DateTime m_date;
};
