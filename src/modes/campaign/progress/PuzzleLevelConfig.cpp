/*
 * Hands out a level's rows by index and checks a level's document for faults. A row is sound when
 * a plate can have as many letters as it has slots and each name in it is empty or a known slot
 * mechanic.
 */
#include "modes/campaign/progress/PuzzleLevelConfig.h"

#include <fmt/core.h>

#include "economy/Entries.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "plate/mechanics/MechanicManager.h"
#include "plate/objectives/IObjective.h"
#include "plate/plate/AlphaPlateManager.h"

REGISTER_TYPE(PuzzleLevelConfig)

const PuzzleLevelConfig::Row* PuzzleLevelConfig::GetRow(int rowIndex) const {
  if (rows.empty()) return nullptr;
  // With 3 rows, indices 0 to 2 are fixed and 3 onwards draw anew on each call, so a caller must
  // keep the row it got. A negative index throws from at().
  return IsRepeatedRow(rowIndex) ? &Random::Pick(rows) : &rows.at(rowIndex);
}

bool PuzzleLevelConfig::IsRepeatedRow(int rowIndex) const {
  return !rows.empty() && rowIndex >= std::ssize(rows);
}

bool PuzzleLevelConfig::CanDealPlateFor(int slotCount) {
  return slotCount >= AlphaPlateManager::PLATE_SIZE_MIN && slotCount <= AlphaPlateManager::PLATE_SIZE_MAX;
}

static bool IsSlotMechanic(const std::string& name) {
  const auto& config = MechanicManager::instance().config();
  // Without the mechanics' config no name can be confirmed, so FindFault then reports the first
  // named mechanic as unknown.
  if (!config || !config->puzzleSlotMechanics) return false;
  const auto isIt = [&](const INamedMechanic& mechanic) { return mechanic.GetName() == name; };
  return Entries::FirstOf<INamedMechanic>(*config->puzzleSlotMechanics, isIt) != nullptr;
}

std::string PuzzleLevelConfig::FindFault() const {
  if (rows.empty()) return "it has no rows";

  for (int number = 1; const Row& row : rows) {
    if (!CanDealPlateFor(int(row.size())))
      return fmt::format("row {} has {} slots, and no plate has as many letters", number, row.size());
    for (const std::string& name : row)
      if (!name.empty() && !IsSlotMechanic(name))
        return fmt::format("row {} names the unknown mechanic {}", number, name);
    ++number;
  }
  return "";
}
