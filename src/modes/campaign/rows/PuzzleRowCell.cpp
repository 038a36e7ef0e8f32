/*
 * Fills a row on the screen from its data and turns the mechanic names into slots. Populate can
 * run again on the same cell, which then takes on a new index and new slots. The active and
 * current states come from outside and are passed to the animator, while the sorting layer is
 * handed on to every slot.
 */
#include "modes/campaign/rows/PuzzleRowCell.h"

#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Animator.h"
#include "plate/mechanics/MechanicManager.h"

REGISTER_TYPE(PuzzleRowCell)
REGISTER_TYPE(PuzzleRowCellLayout)

void PuzzleRowCell::OnCreate() {
  // Leaves the click canvas switched off until a handler is set.
  SetClickEvent(nullptr);
}

void PuzzleRowCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  m_index = data->index;
  Owner().name = fmt::format("{} ({})", ClassName(*this), m_index);

  CellDatas slots;
  for (int i = 0; i < std::ssize(data->slotMechanicNames); ++i)
    slots.push_back(std::make_shared<PuzzleSlotCellData>(i, FindMechanicFor(i)));
  PopulateCells(slots);
}

std::shared_ptr<IPuzzleSlotMechanic> PuzzleRowCell::FindMechanicFor(int slotIndex) const {
  const std::string& name = data->slotMechanicNames[slotIndex];
  auto mechanic = name.empty() ? nullptr : MechanicManager::instance().GetPuzzleSlotMechanic(name);
  // Null makes a plain slot. An empty or unknown name and a mechanic barred from repeated rows end
  // here silently; only a wrong slot index is logged.
  if (!mechanic || (data->isRepeatedRow && !mechanic->IsAllowedInRepeatedRows())) return nullptr;
  if (mechanic->IsAllowedInSlot(slotIndex)) return mechanic;

  Log::Warning(fmt::format("{} is not allowed in slot index {}", ClassName(*mechanic), slotIndex), this);
  return nullptr;
}

void PuzzleRowCell::ToggleActive(bool active) {
  m_isActive = active;
  // The animator is optional, but m_isActive is set either way, because GetActiveRows in the panel
  // filters by it.
  if (rowAnimator) rowAnimator->SetBool("Active", active);
}

void PuzzleRowCell::ShowAsCurrent(bool isCurrent) {
  if (rowAnimator) rowAnimator->SetBool("Current", isCurrent);
}

// --- as the target of an item

bool PuzzleRowCell::CanBeTriggeredByItem() const {
  // One slot that an item can trigger is enough for the whole row to be a target.
  return std::ranges::any_of(GetCells(),
                             [](const auto& slot) { return slot && slot->CanBeTriggeredByItem(); });
}

void PuzzleRowCell::SetSortingLayer(const std::string& layerName) {
  if (clickCanvas) {
    clickCanvas->layer = layerName;
    clickCanvas->overrides = true;
  }
  for (const Ref<PuzzleSlotCell>& slot : GetCells()) slot->SetSortingLayer(layerName);
}

void PuzzleRowCell::RestoreSortingLayer() {
  if (clickCanvas) clickCanvas->overrides = false;
  for (const Ref<PuzzleSlotCell>& slot : GetCells()) slot->RestoreSortingLayer();
}

void PuzzleRowCell::SetClickEvent(PuzzleRowCellDelegate onClick) {
  m_onClickEvent = std::move(onClick);
  if (clickCanvas) clickCanvas->Owner().SetActive(bool(m_onClickEvent));
}

void PuzzleRowCell::OnClick() {
  if (m_onClickEvent) m_onClickEvent(*this);
}
