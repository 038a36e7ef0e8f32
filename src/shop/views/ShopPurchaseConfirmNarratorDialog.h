/*
 * Declares a narrator confirmation that can also be given a shop item; the item's cell is then
 * kept up to date from OnFrame().
 */
#pragma once

#include <memory>

#include "engine/core/Value.h"
#include "foundation/time/RefreshClock.h"
#include "ui/narrator/NarratorConfirmDialog.h"

class IconizedListCellLayout;
class ShopItemCell;
class ShopItemConfig;

/// A confirmation that shows the item, and a row for each of its `confirmInfos`.
class ShopPurchaseConfirmNarratorDialog : public NarratorConfirmDialog {
 public:
  Ref<ShopItemCell> shopItemCell;
  Ref<IconizedListCellLayout> infoCellLayout;

  using NarratorConfirmDialog::Populate;
  // Were it not for the using declaration, this overload would hide the inherited one that takes
  // only options.
  void Populate(Options newOptions, std::shared_ptr<ShopItemConfig> item, ValueMap context);

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(ShopPurchaseConfirmNarratorDialog, (NarratorConfirmDialog),
                       (shopItemCell, infoCellLayout), (), ())

 private:
  RefreshClock m_refreshClock;
};
