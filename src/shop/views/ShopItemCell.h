#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "foundation/util/ICellData.h"
#include "shop/views/BasePurchasableCell.h"

class Badge;
class IconizedListCell;
class RewardCell;
class RewardCellLayout;
class ScaleTween;
class ParticleSystemGroup;
class ShopItemCell;
class ShopItemConfig;

struct ShopItemCellData : ICellData {
  using Listener = std::function<void(ShopItemCell&)>;

  std::shared_ptr<ShopItemConfig> shopItemConfig;
  ValueMap context;        ///< for analytics
  bool resizeIcon = true;  ///< as the item's `iconRect` says
  Listener purchaseStartListener;
  /// By then the cell may be destroyed, and so may whoever listens.
  Listener purchaseCompleteListener;

  ShopItemCellData(std::shared_ptr<ShopItemConfig> item = nullptr, ValueMap context = {})
      : shopItemConfig(std::move(item)), context(std::move(context)) {}
  std::string GetId() const override;
};

/// An item of the shop. It hides itself while that is not on offer, so whoever holds it has to refresh it.
/// A template may leave out any part.
class ShopItemCell : public BasePurchasableCell<ShopItemCellData> {
 public:
  using CellData = ShopItemCellData;
  using ShopItemCellDelegate = CellData::Listener;

  Ref<Image> icon, backgroundImage;
  Ref<Button> backgroundButton;  ///< a second way to buy
  Ref<Label> nameText, descriptionText;
  Ref<Image> badgeImage;
  Ref<Label> badgeText;
  Ref<Button> infoButton;
  Ref<SceneObject> timerPanel;
  Ref<Label> timerText;
  std::vector<Ref<IconizedListCell>> infoCells;
  Ref<Label> purchaseLimitText;
  Ref<RewardCell> rewardCell;              ///< the first reward
  Ref<RewardCellLayout> rewardCellLayout;  ///< the others
  Ref<SceneObject> badgeCorner;            ///< for the mark of a gift that can be collected
  Ref<ScaleTween> cheerTween;              ///< these two celebrate a purchase
  Ref<ParticleSystemGroup> cheerParticles;

  std::shared_ptr<ShopItemConfig> shopItemConfig() const { return data ? data->shopItemConfig : nullptr; }

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void RefreshBuyButton() override;
  void RefreshCostText() override;
  void OnBuyButtonClick() override;
  void OnInfoClick();
  virtual void OnPurchaseComplete(ShopItemConfig& item);
  virtual void OnImpression() {}  ///< a carousel has turned to it
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(ShopItemCell, (BasePurchasableCell),
                       (icon, backgroundImage, backgroundButton, nameText, descriptionText, badgeImage,
                        badgeText, infoButton, timerPanel, timerText, infoCells, purchaseLimitText,
                        rewardCell, rewardCellLayout, badgeCorner, cheerTween, cheerParticles, OnInfoClick),
                       (), ())

 private:
  void PopulatePictures(const ShopItemConfig& item);
  void PopulateTexts(const ShopItemConfig& item);
  void PopulateRewards(ShopItemConfig& item);
  void PopulateInfoCells(ShopItemConfig& item);
  void PopulateCostIcon(const ShopItemConfig& item);
  std::string LocalizePrice(const ShopItemConfig& item) const;
  void RefreshTimer(ShopItemConfig& item);
  void RefreshPurchaseLimit(const ShopItemConfig& item);
  void TrackClick(const char* buttonName) const;
  void Celebrate();

  Ref<Badge> m_badge;
};
