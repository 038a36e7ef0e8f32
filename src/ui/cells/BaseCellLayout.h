#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/Template.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "foundation/util/StableSort.h"
#include "ui/cells/BaseCell.h"
#include "ui/cells/CellLayoutCore.h"

/// A list on the screen: a copy of the cell template for each item, under a layout group.
///
///   class RewardCellLayout : public BaseCellLayout<RewardCell, Reward> {
///     BOOST_DESCRIBE_CLASS(RewardCellLayout, (BaseCellLayout), (), (), ())
///   };
template <class TCell, class TCellData>
class BaseCellLayout : public CellLayoutCore {
 public:
  using Cells = std::vector<Ref<TCell>>;
  using CellDatas = std::vector<std::shared_ptr<TCellData>>;
  using Comparer = std::function<int(const TCell&, const TCell&)>;  ///< below 0: the first comes first

  Template<TCell> cellTemplate;

  // --- filling: each population begins with an empty list and ends with a sorted one
  virtual void PopulateCells(const CellDatas& cellDatas);
  /// For long lists: spreads the work over as many frames as it takes.
  virtual Routine PopulateCellsRoutine(CellDatas cellDatas);
  /// Starts that, and again when the list was switched off half-way and comes back.
  void StartPopulateCellsRoutine(CellDatas cellDatas) {
    StartPopulation(Owner(), [this, items = std::move(cellDatas)] { return PopulateCellsRoutine(items); });
  }
  /// Null, with a warning, when its id is listed already or no cell could be made.
  virtual TCell* AddCell(std::shared_ptr<TCellData> cellData);
  Cells AddCells(const CellDatas& cellDatas);  ///< those that were made

  // --- looking up
  const Cells& GetCells() const { return m_cells; }  ///< one that somebody else destroyed reads as null
  TCell* GetCell(const std::string& cellId) const { return static_cast<TCell*>(FindCell(cellId)); }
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

  BOOST_DESCRIBE_CLASS(BaseCellLayout, (CellLayoutCore), (cellTemplate), (), ())

 protected:
  virtual LayoutGroup* GetLayoutGroup(const TCellData& cellData) const { return layoutGroup.get(); }
  virtual const Template<TCell>& GetCellTemplate(const TCellData& cellData) const { return cellTemplate; }
  virtual TCell* InstantiateCell(const TCellData& cellData);
  virtual void DestroyCell(TCell& cell) { cell.Owner().Destroy(); }

 private:
  Cells m_cells;
};

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::PopulateCells(const CellDatas& cellDatas) {
  ClearCells();
  for (const auto& cellData : cellDatas) AddCell(cellData);
  SortCells();
}

template <class TCell, class TCellData>
Routine BaseCellLayout<TCell, TCellData>::PopulateCellsRoutine(CellDatas cellDatas) {
  const int count = int(cellDatas.size());
  return PopulateStepwise(
      count, [this] { ClearCells(); },
      [this, items = std::move(cellDatas)](int index) { AddCell(items[index]); }, [this] { SortCells(); });
}

template <class TCell, class TCellData>
TCell* BaseCellLayout<TCell, TCellData>::AddCell(std::shared_ptr<TCellData> cellData) {
  if (!CanAddCell(cellData.get())) return nullptr;
  TCell* cell = InstantiateCell(*cellData);
  if (!cell) return nullptr;

  const std::string id = cellData->GetId();
  cell->Populate(std::move(cellData));
  m_cells.push_back(cell);
  RememberCell(id, *cell);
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
  SceneObject* parent = ParentOfCells(GetLayoutGroup(cellData));
  return parent ? SceneObjectUtil::AddChildComponent(parent, GetCellTemplate(cellData).get()) : nullptr;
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
  if (populating()) return;
  for (const Ref<TCell>& cell : Cells(m_cells))  // a copy: a cell may find that it has to go
    if (cell) cell->Refresh();
}

template <class TCell, class TCellData>
void BaseCellLayout<TCell, TCellData>::RemoveCell(TCell* cell, bool animate) {
  if (!cell) return;
  std::erase(m_cells, cell);
  ForgetCell(cell->GetId());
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
  ForgetAllCells();
  DropPendingPopulation();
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
