/*
 * Declares the cell for one objective, the data it is filled from and the layout that holds such
 * cells. The data only wraps a shared pointer, so a cell reads progress from the objective itself
 * and needs a Refresh to show a change.
 */
#pragma once

#include <memory>
#include <string>

#include "ui/cells/BaseCellLayout.h"

class Animator;
class PuzzleLevelObjective;

struct PuzzleObjectiveCellData : ICellData {
  explicit PuzzleObjectiveCellData(std::shared_ptr<PuzzleLevelObjective> objective)
      : objective(std::move(objective)) {}
  std::string GetId() const override { return ""; }

  std::shared_ptr<PuzzleLevelObjective> objective;
};

/// An objective's icon with how much of it is missing, and in the end a tick.
class PuzzleObjectiveCell : public BaseCell<PuzzleObjectiveCellData> {
 public:
  using CellData = PuzzleObjectiveCellData;

  Ref<Image> objectiveImage;
  Ref<Label> objectiveAmountText;
  Ref<Image> objectiveCompletedImage;
  Ref<Animator> animator;  ///< hears of each step forward

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  // Negative means this cell comes first: orders 0 and 2 give -2.
  int CompareTo(const PuzzleObjectiveCell& other) const { return m_sortOrder - other.m_sortOrder; }

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(PuzzleObjectiveCell, (BaseCell),
                       (objectiveImage, objectiveAmountText, objectiveCompletedImage, animator), (), ())

 private:
  // Null when the cell has no data or the data has no objective, so callers test it before use.
  const PuzzleLevelObjective* objective() const { return data ? data->objective.get() : nullptr; }
  void OnStatisticModified(const std::string& statisticName);

  // Set by Populate from the objective's name; until then the cell ranks with the first listed
  // objective.
  int m_sortOrder = 0;
};

class PuzzleObjectiveCellLayout : public BaseCellLayout<PuzzleObjectiveCell, PuzzleObjectiveCellData> {
  BOOST_DESCRIBE_CLASS(PuzzleObjectiveCellLayout, (BaseCellLayout), (), (), ())
};
