#pragma once

#include "ui/cells/CellLayoutOwner.h"
#include "ui/dialogs/BaseDialog.h"

/// A dialog that is one list.
template <class TCellLayout, class TCell, class TCellData>
class BaseCellLayoutDialog : public CellLayoutOwner<BaseDialog, TCellLayout, TCell, TCellData> {
  using Base = CellLayoutOwner<BaseDialog, TCellLayout, TCell, TCellData>;

 public:
  using typename Base::CellDatas;

  bool populating = false;  ///< while a stepwise population runs

  /// For long lists: the cells are made over several frames, out of sight, while the dialog's controls are
  /// off. The flags are those of BaseDialog::DisableSelectableComponents.
  void StartPopulateCellsRoutine(CellDatas cellDatas, bool disableCloseButton, bool showSpinner) {
    if (populating)
      return Log::Warning("Cannot start populate cells routine; routine is already running.", this);
    if (!this->Can("start populate cells routine")) return;
    this->StartRoutine(PopulateCellsRoutine(std::move(cellDatas), disableCloseButton, showSpinner));
  }

  BOOST_DESCRIBE_CLASS(BaseCellLayoutDialog, (Base), (), (), ())

 private:
  Routine PopulateCellsRoutine(CellDatas cellDatas, bool disableCloseButton, bool showSpinner) {
    const Ref<Component> list = this->cellLayout->layoutGroup;
    populating = true;
    this->SetActive(list, false);
    this->ClearCells();
    this->DisableSelectableComponents(disableCloseButton, showSpinner);

    co_await this->cellLayout->PopulateCellsRoutine(std::move(cellDatas));

    this->ReenableSelectableComponents();
    this->SetActive(list, true);
    populating = false;
  }
};
