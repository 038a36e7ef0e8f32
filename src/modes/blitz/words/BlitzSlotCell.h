#pragma once

#include <functional>

#include "modes/blitz/mechanics/BlitzMechanicCarrier.h"
#include "ui/cells/BaseAssetPoolCellLayout.h"

class BlitzWordCell;
class Button;
class Layer;
class RewardCellLayout;

struct BlitzSlotCellData : ICellData {
  char letter = 0;
  int position = 0;  ///< in its word
  bool spelled = false;
  Ref<BlitzWordCell> wordCell;

  std::string GetId() const override { return ""; }
};

/// One letter of a target word: empty, hinted or spelled, and with the reward that it still holds.
class BlitzSlotCell : public BaseCell<BlitzSlotCellData>,
                      public BlitzMechanicCarrier<IBlitzSlotMechanic>,
                      public IAssetPoolable {
 public:
  using CellData = BlitzSlotCellData;
  using BlitzSlotCellDelegate = std::function<void(BlitzSlotCell&)>;

  static constexpr float PFX_ASSET_POOL_RELEASE_DELAY = 2;  ///< seconds

  Ref<Label> spellText, hintText;
  Ref<SceneObject> letterFace;  ///< under a spelled letter
  Ref<SceneObject> bonusFace;   ///< under a reward that is more than points
  Ref<RewardCellLayout> rewardCellLayout;
  Ref<Layer> overlayCanvas;
  Ref<Button> button, confirmButton;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;
  void AssetPoolRelease() override;

  bool spelled() const { return m_spelled; }
  bool hinted() const { return m_hinted; }
  bool IsBlank() const { return !m_spelled && !m_hinted; }
  const std::shared_ptr<IReward>& reward() const { return m_reward; }
  void SetSpelled(bool spelled);
  void SetHinted(bool hinted);
  void SetReward(std::shared_ptr<IReward> reward) final;
  SceneObject* GetDooberOrigin() const final { return &Owner(); }

  // --- as the target of an item
  bool CanBeTriggeredByItem() const { return true; }
  void Lift(const std::string& layerName, int order, BlitzSlotCellDelegate clickCallback);
  void Lower();
  void SetConfirmButtonVisible(bool visible);
  bool IsConfirmButtonVisible() const;
  void OnClick();

  BOOST_DESCRIBE_CLASS(BlitzSlotCell, (BaseCell),
                       (spellText, hintText, letterFace, bonusFace, rewardCellLayout, overlayCanvas, button,
                        confirmButton, OnClick),
                       (), ())

 private:
  void RefreshReward();

  bool m_spelled = false, m_hinted = false;
  std::shared_ptr<IReward> m_reward;
  BlitzSlotCellDelegate m_clickCallback;
};

/// Its group is a grid: the arrangement of the words reads its measures.
class BlitzSlotCellLayout : public BaseAssetPoolCellLayout<BlitzSlotCell, BlitzSlotCellData> {
  BOOST_DESCRIBE_CLASS(BlitzSlotCellLayout, (BaseAssetPoolCellLayout), (), (), ())
};
