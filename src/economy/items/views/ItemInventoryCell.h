#pragma once

#include <memory>

#include "ui/cells/BaseCell.h"

class Badge;
class Button;
class ItemConfig;

/// A row of the inventory, whatever it shows.
class BaseInventoryCell : public BaseCell<ICellData> {
  BOOST_DESCRIBE_CLASS(BaseInventoryCell, (BaseCell), (), (), ())
};

/// An item with its count. Showing it marks it as seen, so its badge is there only once.
class ItemInventoryCell : public BaseInventoryCell {
 public:
  Ref<Image> iconImage;
  Ref<Label> nameText, descriptionText, countText;
  Ref<Button> infoButton;
  Ref<SceneObject> badgeCorner;

  void Populate(std::shared_ptr<ICellData> cellData) override;
  void OnInfoClick();

  BOOST_DESCRIBE_CLASS(ItemInventoryCell, (BaseInventoryCell),
                       (iconImage, nameText, descriptionText, countText, infoButton, badgeCorner,
                        OnInfoClick),
                       (), ())

 private:
  std::shared_ptr<ItemConfig> m_itemConfig;
  Ref<Badge> m_badge;
};
