/*
 * Writes keys and resources into a level's word entries as a mechanic name plus the ids of the
 * cells it lies on. PlaceKeys gathers the free heads, shuffles them and deals them out to the
 * challenge words. AddResourceMechanicToSlots overwrites whatever an entry held before.
 */
#include "crossword/mechanics/CrossMechanicPlacement.h"

#include <algorithm>

#include "crossword/grid/CrossGrid.h"
#include "crossword/level/CrossLevelConfig.h"
#include "crossword/mechanics/ResourceCrossMechanic.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/util/Lists.h"

static std::vector<std::string> GetCellIdsForKeys(const CrossLevelConfig& level,
                                                  const CrossWord& firstObjective) {
  std::vector<std::string> cellIds;
  for (const auto& entry : level.objectiveWords) {
    if (!entry || !entry->head || entry->word.empty() || level.IsChallengeWord(*entry)) continue;
    // A word that already has a mechanic or slots keeps its head out of the draw.
    if (!entry->mechanicName.empty() || !entry->mechanicSlotIds.empty()) continue;

    const std::string& id = entry->head->cellId;
    const auto head = CrossCell::FromId(id);
    // Words across and down can start on the same cell, which may carry one key only.
    if (head && !firstObjective.Contains(*head) && !Contains(cellIds, id)) cellIds.push_back(id);
  }
  return cellIds;
}

void CrossMechanicPlacement::PlaceKeys(CrossLevelConfig& level, const CrossGrid& grid) {
  const auto firstObjective = grid.GetWord(level.firstObjective);
  if (!firstObjective) return;

  std::vector<std::string> cellIds = GetCellIdsForKeys(level, *firstObjective);
  Random::Shuffle(cellIds);
  // The number follows the challenge's place in the list, not the count of keys: if the first
  // entry is null, the second still gets "Key2". Taking each head off the back keeps any from
  // being used twice.
  for (size_t i = 0; i < level.challengeWords.size() && !cellIds.empty(); ++i) {
    CrossWordConfig* challenge = level.challengeWords[i].get();
    if (!challenge) continue;
    Log::Info("\t\tLocking " + challenge->word + " with a key at " + cellIds.back());
    challenge->mechanicName = "Key" + std::to_string(i + 1);
    challenge->mechanicSlotIds = {cellIds.back()};
    cellIds.pop_back();
  }
}

void CrossMechanicPlacement::AddResourceMechanicToSlots(CrossLevelConfig& level, const CrossGrid& grid,
                                                        const std::string& resourceName, int resourceAmount) {
  for (const auto& entry : level.objectiveWords) {
    if (!entry) continue;
    entry->mechanicName = ResourceCrossMechanic::GetNameOf(resourceName, resourceAmount);
    entry->mechanicSlotIds.clear();
    // A word that the grid lacks keeps the name but gets no cells.
    if (const auto word = grid.GetWord(entry->word))
      for (CrossCell cell : word->GetCells()) entry->mechanicSlotIds.push_back(cell.GetId());
  }
}
