#pragma once

#include <functional>
#include <memory>
#include <string>

#include "content/pools/IAssetPoolable.h"
#include "crossword/grid/CrossCell.h"
#include "crossword/mechanics/ICrossSlot.h"
#include "ui/cells/BaseCell.h"

class Animator;
class Button;
class Layer;

struct CrossSlotCellData : ICellData {
  CrossCell place;
  char letter = 0;

  std::string GetId() const override { return place.GetId(); }
};

/// What is seen of one square of the crossword: blank, hinted or found, with at most one mechanic.
class CrossSlotCell : public BaseCell<CrossSlotCellData>, public ICrossSlot, public IAssetPoolable {
 public:
  using CellData = CrossSlotCellData;
  using CrossSlotCellDelegate = std::function<void(CrossSlotCell&)>;

  static constexpr float PFX_ASSET_POOL_RELEASE_DELAY = 2;  ///< seconds

  Ref<SceneObject> letterFace;  ///< the coloured square around `spellText`
  Ref<Label> spellText, hintText;
  Ref<Animator> letterAnimator;
  Ref<SceneObject> mechanicContainer;
  Ref<Button> button, confirmButton;
  Ref<Animator> animator;  ///< of the whole cell
  Ref<Layer> overlayCanvas;

  void Populate(std::shared_ptr<CellData> cellData) override;
  CrossCell place() const { return data->place; }
  char letter() const { return data->letter; }

  // --- the letter
  void SetLetterVisible(bool visible);  ///< one that shows already fidgets
  void SetHintLetterVisible(bool visible);
  bool IsLetterVisible() const { return m_letterVisible; }
  bool IsHintLetterVisible() const { return m_hintLetterVisible; }
  bool IsBlank() const { return !m_letterVisible && !m_hintLetterVisible; }
  void SkipAnimations();  ///< all that has just begun to appear is there
  void PlayPFXByTemplateName(const std::string& name);

  // --- the mechanic
  const std::shared_ptr<ICrossMechanicApplicator>& mechanicApplicator() const final {
    return m_mechanicApplicator;
  }
  void ApplyMechanic(const std::shared_ptr<ICrossMechanic>& mechanic, std::shared_ptr<CrossWord> word) final;
  void RemoveMechanic(bool releaseAsset) final;
  SceneObject* GetDooberOrigin() const final { return mechanicContainer.get(); }

  // --- as the target of an item
  bool CanBeTriggeredByItem() const { return true; }
  /// Hears of taps on the cell and on its confirm button. With none the cell takes no taps.
  void SetOnCellClickCallback(CrossSlotCellDelegate callback);
  void SetConfirmButtonVisible(bool visible);
  bool IsConfirmButtonVisible() const;
  void OverrideSorting(const std::string& layerName, int order);
  void RestoreSortingLayer();
  void OnCellClick();

  void AssetPoolAwake() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(CrossSlotCell, (BaseCell),
                       (letterFace, spellText, hintText, letterAnimator, mechanicContainer, button,
                        confirmButton, animator, overlayCanvas, OnCellClick),
                       (), ())

 private:
  void LoadMechanicAsset();
  void ReleaseMechanicAsset();

  bool m_letterVisible = false, m_hintLetterVisible = false;
  std::shared_ptr<ICrossMechanicApplicator> m_mechanicApplicator;
  Ref<SceneObject> m_mechanicSceneObject;
  CrossSlotCellDelegate m_clickCallback;
  std::string m_originalAssetPoolName;  // on the grid it goes by its id
};
