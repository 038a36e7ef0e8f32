#pragma once

#include "shop/views/ShopItemCellLayout.h"
#include "ui/cells/BaseCellLayoutDialog.h"

class ResourceCellLayout;

/// The place for an event's own wares. No kind of event has any: it opens empty, and nothing opens it.
class UserEventShopDialog
    : public BaseCellLayoutDialog<ShopItemCellLayout, ShopItemCell, ShopItemCell::CellData> {
 public:
  Ref<ResourceCellLayout> resourceCellLayout;
  Ref<ScrollView> scrollRect;

  void Populate(const std::string& origin, const std::string& content);

  BOOST_DESCRIBE_CLASS(UserEventShopDialog, (BaseCellLayoutDialog), (resourceCellLayout, scrollRect), (), ())
};
