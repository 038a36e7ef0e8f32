#pragma once

#include <string>
#include <vector>

#include "shop/views/ShopItemCell.h"
#include "ui/cells/BaseCellLayout.h"

/// The items of one category, each in the kind of cell that suits its rewards.
class ShopItemCellLayout : public BaseCellLayout<ShopItemCell, ShopItemCell::CellData> {
 public:
  std::vector<Template<ShopItemCell>> cellTemplates;  ///< for one reward, for two, …; the last for any more
  Template<ShopItemCell> premiumAndRemoveInterstitialAdsCellTemplate, offerWallCreditCellTemplate;

  const std::string& shopCategory() const { return m_shopCategory; }
  const ValueMap& context() const { return m_context; }

  virtual Routine Populate(std::string category, ValueMap context,
                           ShopItemCell::ShopItemCellDelegate onPurchaseCompleted);
  int CountShownCells() const;

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(ShopItemCellLayout, (BaseCellLayout),
                       (cellTemplates, premiumAndRemoveInterstitialAdsCellTemplate,
                        offerWallCreditCellTemplate),
                       (), ())

 protected:
  const Template<ShopItemCell>& GetCellTemplate(const ShopItemCell::CellData& cellData) const override;
  Cells GetShownCells() const;

 private:
  std::string m_shopCategory;
  ValueMap m_context;
};
