/*
 * Wears a gate down hit by hit and lets it take effect once no points are left. The size of a hit
 * is read from the board, so it has to be set there before the gate is triggered.
 */
#include "modes/campaign/mechanics/PointObstaclePuzzleSlotMechanic.h"

#include <algorithm>

#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "foundation/text/StringUtil.h"
#include "modes/campaign/mechanics/IPuzzleBoard.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(PointObstaclePuzzleSlotMechanic)

std::string PointObstaclePuzzleSlotMechanic::GetLevelEditorInfo() const {
  return Quorvane::StringUtil::AppendWithNewLines(ObstaclePuzzleSlotMechanic::GetLevelEditorInfo(),
                                                  "pt" + std::to_string(points));
}

std::shared_ptr<IPuzzleSlotMechanicApplicator> PointObstaclePuzzleSlotMechanic::GetApplicator(
    IPuzzleSlot& slot) {
  return std::make_shared<PointObstaclePuzzleSlotMechanicApplicator>(*this, slot);
}

void PointObstaclePuzzleSlotMechanic::TakeEffect(IPuzzleSlotMechanicApplicator&, ILevelScreen&) const {
  StatisticManager::instance().IncrementStatistic(StatisticName::COLLECT_POINT_GATES);
}

void PointObstaclePuzzleSlotMechanicApplicator::TriggerEffect(ILevelScreen& screen) {
  const auto* board = dynamic_cast<IPuzzleBoard*>(&screen);
  // On a screen that is no puzzle board the gate stays as it is.
  if (!board) return;

  // Stops at 0, which the test below relies on: with 30 left, a hit of 20 leaves 10 and the gate
  // stays, while a hit of 45 gives 0 and opens it.
  m_points = std::max(m_points - board->pointsObstacleDelta(), 0);
  slot().DidChangeMechanic("");
  if (m_points == 0) BasePuzzleSlotMechanicApplicator::TriggerEffect(screen);
}
