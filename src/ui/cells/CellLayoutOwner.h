/*
 * Passes list operations on to the layout in cellLayout, so that code holding a dialog or a cell
 * need not reach for its list. The methods ask Can first, which logs and says no when the
 * reference is empty; then they forward or return a neutral answer. The cells and their order stay
 * with the layout, and nothing is kept here but the reference.
 */
#pragma once

#include "ui/cells/BaseCellLayout.h"

/// Lets a dialog or a cell (the Base) that has a list be filled, asked and emptied like that list. Without
/// the list each operation warns, and answers as an empty one would.
template <class Base, class TCellLayout, class TCell, class TCellData>
class CellLayoutOwner : public Base {
 public:
  using Cells = std::vector<Ref<TCell>>;
  using CellDatas = std::vector<std::shared_ptr<TCellData>>;

  Ref<TCellLayout> cellLayout;

  void PopulateCells(const CellDatas& cellDatas) {
    if (Can("populate cells")) cellLayout->PopulateCells(cellDatas);
  }
  void ClearCells() {
    if (Can("clear cells")) cellLayout->ClearCells();
  }
  void AddCell(std::shared_ptr<TCellData> cellData) {
    if (Can("add cell")) cellLayout->AddCell(std::move(cellData));
  }
  void AddCells(const CellDatas& cellDatas) {
    if (Can("add cells")) cellLayout->AddCells(cellDatas);
  }

  const Cells& GetCells() const { return Can("get cells") ? cellLayout->GetCells() : NO_CELLS; }
  std::vector<std::string> GetCellIds() const {
    return Can("get cell ids") ? cellLayout->GetCellIds() : std::vector<std::string>();
  }
  TCell* GetCell(const std::string& cellId) const {
    return Can("get cell") ? cellLayout->GetCell(cellId) : nullptr;
  }
  TCell* GetCell(int index) const { return Can("get cell") ? cellLayout->GetCell(index) : nullptr; }
  int GetCellCount() const { return Can("get cell count") ? cellLayout->GetCellCount() : 0; }
  // Gives -1 without a layout, so check the result before using it as an index.
  int GetCellIndexOf(const TCell* cell) const {
    return Can("get cell index of") ? cellLayout->GetCellIndexOf(cell) : -1;
  }

  void RefreshCells() {
    if (Can("refresh cells")) cellLayout->RefreshCells();
  }
  // Virtual for a pointer only: removal by id goes straight to the layout and does not pass
  // through an override of this one.
  virtual void RemoveCell(TCell* cell, bool animate) {
    if (Can("remove cell")) AsBase().RemoveCell(cell, animate);
  }
  void RemoveCell(const std::string& cellId, bool animate) {
    if (Can("remove cell")) AsBase().RemoveCell(cellId, animate);
  }
  void RemoveCells(const Cells& cells, bool animate) {
    if (Can("remove cells")) cellLayout->RemoveCells(cells, animate);
  }
  const Cells& SortCells() { return Can("sort cells") ? cellLayout->SortCells() : NO_CELLS; }
  const Cells& SortCells(const std::function<int(const TCell&, const TCell&)>& comparer) {
    return Can("sort cells") ? cellLayout->SortCells(comparer) : NO_CELLS;
  }

  BOOST_DESCRIBE_CLASS(CellLayoutOwner, (Base), (cellLayout), (), ())

 protected:
  // The action completes the message: "sort cells" gives "Cannot sort cells; cellLayout is null."
  bool Can(std::string_view action) const {
    if (!cellLayout) Log::Warning("Cannot " + std::string(action) + "; cellLayout is null.", this);
    return bool(cellLayout);
  }

 private:
  /// A layout that overrides one RemoveCell hides the other.
  BaseCellLayout<TCell, TCellData>& AsBase() const { return *cellLayout; }

  // Static because it is returned by reference and has to outlive the call.
  inline static const Cells NO_CELLS;
};
