/*
 * Fills an objective's cell and keeps it up to date. Populate sets order, name and icon once,
 * while Refresh reads the remaining amount anew each time, first from Populate and later whenever
 * the statistic named like the objective changes.
 */
#include "modes/campaign/board/PuzzleObjectiveCell.h"

#include <algorithm>

#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"

REGISTER_TYPE(PuzzleObjectiveCell)
REGISTER_TYPE(PuzzleObjectiveCellLayout)

static int GetSortOrder(const std::string& objectiveName) {
  // The place in allowedObjectives is the order: the third name gets 2, and an unknown name gets
  // -1 and so comes before the listed ones.
  const auto& names = PuzzleLevelObjective::allowedObjectives;
  const auto found = std::ranges::find(names, objectiveName);
  return found == names.end() ? -1 : int(found - names.begin());
}

void PuzzleObjectiveCell::OnStart() {
  StatisticManager::statisticModifiedEvent.Add(*this, &PuzzleObjectiveCell::OnStatisticModified);
}

void PuzzleObjectiveCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (objective() && !objective()->name.empty()) {
    m_sortOrder = GetSortOrder(objective()->name);
    Owner().name = ClassName(*this) + " (" + objective()->name + ")";
    if (objectiveImage) objectiveImage->SetSprite(objective()->LoadSprite());
  }
  Refresh();
}

void PuzzleObjectiveCell::Refresh() {
  // Without an objective this is 0, which shows the completed image and no number.
  const int remaining = objective() ? objective()->GetRemainingProgress() : 0;
  SetText(objectiveAmountText, remaining > 0 ? Quorvane::StringUtil::FormatInt(remaining) : "");
  SetActive(objectiveCompletedImage, remaining <= 0);
}

void PuzzleObjectiveCell::OnStatisticModified(const std::string& statisticName) {
  // The event reports other statistics too, so the name decides whether this cell is meant.
  if (!objective() || objective()->name != statisticName) return;
  Refresh();
  if (animator) animator->SetTrigger("Collect");
}
