/*
 * Keeps the part of a cell list that needs no cell type: the lookup by id, the checks before a
 * cell is made and the running of a population spread over frames. StartPopulation hands the
 * routine to a ReturningRoutine on the host, and PopulateStepwise drives the clear, add and sort
 * functions it is given. m_populating bars a second start meanwhile.
 */
#include "ui/cells/CellLayoutCore.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/layout/LayoutGroup.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "foundation/util/ICellData.h"
#include "ui/cells/ReturningRoutine.h"

REGISTER_TYPE(CellLayoutCore)

void CellLayoutCore::StartPopulation(SceneObject& host, std::function<Routine()> population) {
  if (m_populating)
    return Log::Warning("Cannot start populate cells routine; routine is already running.", this);
  // A population that was cut off still waits on its old host; left there, it could fill the list
  // alongside the new one.
  if (m_population) m_population->DestroyNow();
  m_population = host.AddComponent<ReturningRoutine>();
  m_population->Start(std::move(population));
}

void CellLayoutCore::DropPendingPopulation() {
  if (m_population) m_population->GiveUpReturning();
}

Routine CellLayoutCore::PopulateStepwise(int count, std::function<void()> clear, std::function<void(int)> add,
                                         std::function<void()> sort) {
  // Lives in the routine's frame, so the flag falls at the end and also when the routine is
  // dropped half-way.
  const auto busy = MarkPopulating();
  clear();
  TargetFrameRateYielder yielder(TARGET_FRAME_RATE);
  for (int index = 0; index < count; ++index) {
    add(index);
    if (yielder.Check()) co_await NextFrame();
  }
  sort();
}

bool CellLayoutCore::CanAddCell(const ICellData* cellData) const {
  if (!cellData) {
    Log::Warning("Cannot add cell; cellData is null.", this);
    return false;
  }
  const std::string id = cellData->GetId();
  // An empty id passes before the lookup, so two cells without ids can both be added; a second
  // "coin" is refused.
  if (id.empty() || !FindCell(id)) return true;
  Log::Warning("Cannot add cell; cell panel already contains " + id + ".", this);
  return false;
}

SceneObject* CellLayoutCore::ParentOfCells(const LayoutGroup* group) const {
  if (group) return &group->Owner();
  Log::Warning("Cannot instantiate cell; layoutGroup is null.", this);
  return nullptr;
}

// --- the cells by their ids

std::vector<std::string> CellLayoutCore::GetCellIds() const {
  std::vector<std::string> ids;
  for (const auto& [id, cell] : m_cellsById) ids.push_back(id);
  return ids;
}

BaseBehaviour* CellLayoutCore::FindCell(const std::string& cellId) const {
  // An empty id still reaches the lookup and finds nothing, since RememberCell stores none.
  if (cellId.empty()) Log::Warning("Cannot get cell; cellId is null or empty.", this);
  const auto found = m_cellsById.find(cellId);
  return found == m_cellsById.end() ? nullptr : found->second.get();
}

void CellLayoutCore::RememberCell(const std::string& cellId, BaseBehaviour& cell) {
  if (!cellId.empty()) m_cellsById[cellId] = cell;
}
