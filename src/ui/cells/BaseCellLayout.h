#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Log.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Template.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "foundation/scene/EditorialUtil.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/util/StableSort.h"
#include "ui/cells/BaseCell.h"

/// A list on the screen: a copy of the cell template for each item, under a layout group.
///
///   class RewardCellLayout : public BaseCellLayout<RewardCell, Reward> {
///     BOOST_DESCRIBE_CLASS(RewardCellLayout, (BaseCellLayout), (), (), ())
///   };
template <class TCell, class TCellData>
class BaseCellLayout : public BaseBehaviour, public IEditorial {
 public:
  using Cells = std::vector<Ref<TCell>>;
  using CellDatas = std::vector<std::shared_ptr<TCellData>>;
  using Comparer = std::function<int(const TCell&, const TCell&)>;  ///< below 0: the first comes first

  static constexpr int TARGET_FRAME_RATE = 15;  ///< that a stepwise population keeps up

  Ref<LayoutGroup> layoutGroup;
  Template<TCell> cellTemplate;
  bool populating = false;  ///< while a stepwise population runs

  // --- filling: each population begins with an empty list and ends with a sorted one
  virtual void PopulateCells(const CellDatas& cellDatas);
  /// For long lists: spreads the work over as many frames as it takes.
  virtual Routine PopulateCellsRoutine(CellDatas cellDatas);
  void StartPopulateCellsRoutine(CellDatas cellDatas);
  /// Null, with a warning, when its id is listed already or no cell could be made.
  virtual TCell* AddCell(std::shared_ptr<TCellData> cellData);
  Cells AddCells(const CellDatas& cellDatas);  ///< those that were made

  // --- looking up
  const Cells& GetCells() const { return m_cells; }  ///< one that somebody else destroyed reads as null
  std::vector<std::string> GetCellIds() const;       ///< in no order
  TCell* GetCell(const std::string& cellId) const;
  TCell* GetCell(int index) const;
  int GetCellCount() const { return int(m_cells.size()); }
  int GetCellIndexOf(const TCell* cell) const;  ///< -1 when it is not listed

  // --- changing
  virtual void RefreshCells();
  /// `animate` is for the overrides.
  virtual void RemoveCell(TCell* cell, bool animate);
  void RemoveCell(const std::string& cellId, bool animate) { RemoveCell(GetCell(cellId), animate); }
  void RemoveCells(Cells cells, bool animate);
  void ClearCells();
  const Cells& SortCells();  ///< by the cells' CompareTo, if they have one
  const Cells& SortCells(const Comparer& comparer);

  BOOST_DESCRIBE_CLASS(BaseCellLayout, (BaseBehaviour), (layoutGroup, cellTemplate), (), ())

 protected:
  virtual LayoutGroup* GetLayoutGroup(const TCellData& cellData) const { return layoutGroup.get(); }
  virtual const Template<TCell>& GetCellTemplate(const TCellData& cellData) const { return cellTemplate; }
  virtual TCell* InstantiateCell(const TCellData& cellData);
  virtual void DestroyCell(TCell& cell) { cell.Owner().Destroy(); }

 private:
  Cells m_cells;
  std::unordered_map<std::string, Ref<TCell>> m_cellsById;
};

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::PopulateCells(const CellDatas& cellDatas) {
  ClearCells();
  AddCells(cellDatas);
  SortCells();
}

template <class TCell, class TCellData>
Routine BaseCellLayout<TCell, TCellData>::PopulateCellsRoutine(CellDatas cellDatas) {
  // Lowered also when the routine is stopped, or the list could never be refreshed or filled again.
  struct RaisedFlag {
    bool& flag;
    ~RaisedFlag() { flag = false; }
  } const raised{populating = true};

  ClearCells();
  TargetFrameRateYielder yielder(TARGET_FRAME_RATE);
  for (const auto& cellData : cellDatas) {
    AddCell(cellData);
    if (yielder.Check()) co_await NextFrame();
  }
  SortCells();
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::StartPopulateCellsRoutine(CellDatas cellDatas) {
  if (populating)
    return Log::Warning("Cannot start populate cells routine; routine is already running.", this);
  StartRoutine(PopulateCellsRoutine(std::move(cellDatas)));
}

template <class TCell, class TCellData>
TCell* BaseCellLayout<TCell, TCellData>::AddCell(std::shared_ptr<TCellData> cellData) {
  if (!cellData) {
    Log::Warning("Cannot add cell; cellData is null.", this);
    return nullptr;
  }
  const std::string id = cellData->GetId();
  if (!id.empty() && GetCell(id)) {
    Log::Warning("Cannot add cell; cell panel already contains " + id + ".", this);
    return nullptr;
  }
  TCell* cell = InstantiateCell(*cellData);
  if (!cell) return nullptr;

  cell->Populate(std::move(cellData));
  m_cells.push_back(cell);
  if (!id.empty()) m_cellsById[id] = cell;
  return cell;
}

template <class TCell, class TCellData>
auto BaseCellLayout<TCell, TCellData>::AddCells(const CellDatas& cellDatas) -> Cells {
  Cells added;
  for (const auto& cellData : cellDatas)
    if (TCell* cell = AddCell(cellData)) added.push_back(cell);
  return added;
}

template <class TCell, class TCellData>
TCell* BaseCellLayout<TCell, TCellData>::InstantiateCell(const TCellData& cellData) {
  LayoutGroup* group = GetLayoutGroup(cellData);
  if (!group) {
    Log::Warning("Cannot instantiate cell; layoutGroup is null.", this);
    return nullptr;
  }
  return SceneObjectUtil::AddChildComponent(group->Owner(), GetCellTemplate(cellData).get());
}

template <class TCell, class TCellData>
std::vector<std::string> BaseCellLayout<TCell, TCellData>::GetCellIds() const {
  std::vector<std::string> ids;
  for (const auto& [id, cell] : m_cellsById) ids.push_back(id);
  return ids;
}

template <class TCell, class TCellData>
TCell* BaseCellLayout<TCell, TCellData>::GetCell(const std::string& cellId) const {
  if (cellId.empty()) Log::Warning("Cannot get cell; cellId is null or empty.", this);
  const auto found = m_cellsById.find(cellId);
  return found == m_cellsById.end() ? nullptr : found->second.get();
}

template <class TCell, class TCellData>
TCell* BaseCellLayout<TCell, TCellData>::GetCell(int index) const {
  return index >= 0 && index < GetCellCount() ? m_cells[index].get() : nullptr;
}

template <class TCell, class TCellData>
int BaseCellLayout<TCell, TCellData>::GetCellIndexOf(const TCell* cell) const {
  const auto found = std::find(m_cells.begin(), m_cells.end(), cell);
  return cell && found != m_cells.end() ? int(found - m_cells.begin()) : -1;
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::RefreshCells() {
  if (populating) return;
  for (const Ref<TCell>& cell : Cells(m_cells))  // a copy: a cell may find that it has to go
    if (cell) cell->Refresh();
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::RemoveCell(TCell* cell, bool animate) {
  if (!cell) return;
  std::erase(m_cells, cell);
  m_cellsById.erase(cell->GetId());
  DestroyCell(*cell);
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::RemoveCells(Cells cells, bool animate) {
  for (const Ref<TCell>& cell : cells) RemoveCell(cell.get(), animate);
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::ClearCells() {
  for (const Ref<TCell>& cell : std::exchange(m_cells, {}))
    if (cell) DestroyCell(*cell);
  m_cellsById.clear();
}

template <class TCell, class TCellData>
auto BaseCellLayout<TCell, TCellData>::SortCells() -> const Cells& {
  if constexpr (requires(const TCell& cell) { cell.CompareTo(cell); })
    SortCells([](const TCell& first, const TCell& second) { return first.CompareTo(second); });
  return m_cells;
}

template <class TCell, class TCellData>
auto BaseCellLayout<TCell, TCellData>::SortCells(const Comparer& comparer) -> const Cells& {
  if (!comparer) {
    Log::Warning("Cannot sort cells; comparer is null.", this);
    return m_cells;
  }
  StableSort(m_cells, [&](const Ref<TCell>& first, const Ref<TCell>& second) {
    return first && (!second || comparer(*first, *second) < 0);
  });
  int position = 0;
  for (const Ref<TCell>& cell : m_cells)
    if (cell) cell->Owner().SetSiblingIndex(position++);
  return m_cells;
}
