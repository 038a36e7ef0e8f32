#pragma once

#include "content/pools/AssetPoolManager.h"
#include "foundation/startup/GameManager.h"
#include "ui/cells/BaseCellLayout.h"

/// A list whose cells come from the pools and go back there: for those that are filled again and again.
template <class TCell, class TCellData>
class BaseAssetPoolCellLayout : public BaseCellLayout<TCell, TCellData> {
  using Base = BaseCellLayout<TCell, TCellData>;

 public:
  void OnDestroyed() override {
    if (!GameManager::quitting && AssetPoolManager::exists()) this->ClearCells();
  }

  BOOST_DESCRIBE_CLASS(BaseAssetPoolCellLayout, (Base), (), (), ())

 protected:
  TCell* InstantiateCell(const TCellData& cellData) override {
    SceneObject* parent = this->ParentOfCells(this->GetLayoutGroup(cellData));
    if (!parent) return nullptr;
    TCell* cell = AssetPoolManager::instance().LoadComponentAsset<TCell>(this->GetCellTemplate(cellData));
    if (cell) cell->Owner().SetParent(parent);
    return cell;
  }

  void DestroyCell(TCell& cell) override { AssetPoolManager::instance().ReleaseAsset(cell.Owner()); }
};
