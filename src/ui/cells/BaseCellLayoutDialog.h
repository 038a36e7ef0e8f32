#pragma once

#include "ui/cells/CellLayoutOwner.h"
#include "ui/dialogs/BaseDialog.h"

/// A dialog that is one list.
template <class TCellLayout, class TCell, class TCellData>
class BaseCellLayoutDialog : public CellLayoutOwner<BaseDialog, TCellLayout, TCell, TCellData> {
  using Base = CellLayoutOwner<BaseDialog, TCellLayout, TCell, TCellData>;

 public:
  using typename Base::CellDatas;

  bool populating() const { return this->cellLayout && this->cellLayout->populating(); }

  /// For long lists: the cells are made over several frames, out of sight, while the dialog's controls are
  /// off. The flags are those of BaseDialog::DisableSelectableComponents. A dialog that is hidden half-way
  /// begins anew when it comes back.
  void StartPopulateCellsRoutine(CellDatas cellDatas, bool keepsCloseButton, bool showSpinner) {
    if (!this->Can("start populate cells routine")) return;
    this->cellLayout->StartPopulation(this->Owner(), [=, this, items = std::move(cellDatas)] {
      return PopulateCellsRoutine(items, keepsCloseButton, showSpinner);
    });
  }

  BOOST_DESCRIBE_CLASS(BaseCellLayoutDialog, (Base), (), (), ())

 private:
  Routine PopulateCellsRoutine(CellDatas cellDatas, bool keepsCloseButton, bool showSpinner) {
    const Ref<Component> list = this->cellLayout->layoutGroup;
    this->SetActive(list, false);
    this->DisableSelectableComponents(keepsCloseButton, showSpinner);
    const ScopeExit giveBack([&] {
      this->ReenableSelectableComponents();
      this->SetActive(list, true);
    });
    co_await this->cellLayout->PopulateCellsRoutine(std::move(cellDatas));
  }
};
