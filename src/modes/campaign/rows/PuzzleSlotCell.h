#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "content/pools/IAssetPoolable.h"
#include "modes/campaign/mechanics/IPuzzleSlot.h"
#include "modes/campaign/mechanics/IPuzzleSlotMechanic.h"
#include "ui/cells/BaseAssetPoolCellLayout.h"

class PlateTile;
class QuorvaAnimator;

struct PuzzleSlotCellData : ICellData {
  PuzzleSlotCellData(int index, std::shared_ptr<IPuzzleSlotMechanic> mechanic)
      : index(index), mechanic(std::move(mechanic)) {}
  std::string GetId() const override { return std::to_string(index); }

  int index;
  std::shared_ptr<IPuzzleSlotMechanic> mechanic;  ///< none for a plain slot
};

/// A slot on the screen, from the pool: its mechanic, and over that the letter being spelled or hinted. What
/// happens to the mechanic holds at once; the slot keeps a list of it, and shows that when it is its turn.
class PuzzleSlotCell : public BaseCell<PuzzleSlotCellData>, public IPuzzleSlot, public IAssetPoolable {
 public:
  using CellData = PuzzleSlotCellData;
  using PuzzleSlotCellDelegate = std::function<void(PuzzleSlotCell&)>;

  static constexpr float ACTIVATION_TIME = 0.5f;  ///< seconds in which a mechanic is seen to go off
  static constexpr float TRIGGER_WAIT = 0.1f;     ///< seconds after it has begun to, until the next one

  Ref<Image> backgroundImage;
  Color canTriggerMechanicColor, canDecrementArmorColor;  ///< while the word being spelled would do that
  Ref<Label> spellText, hintText;
  Ref<Label> armorText, counterText, mechanicValueText;
  Ref<SceneObject> armorBadge, counterBadge, mechanicValueBadge;  ///< what these three stand on
  Ref<SceneObject> mechanicHolder;
  Ref<Image> tileMechanicImage;
  Ref<Layer> overlayCanvas, clickCanvas;
  Ref<QuorvaAnimator> slotAnimator, hintAnimator;

  void Populate(std::shared_ptr<CellData> cellData) override;
  int index() const final { return m_index; }
  void HideSlot();  ///< until it has been back in the pool

  // --- its mechanic
  const std::shared_ptr<IPuzzleSlotMechanicApplicator>& mechanicApplicator() const final {
    return m_mechanicApplicator;
  }
  IPuzzleSlotMechanic* GetAppliedMechanic() const;
  void ApplyMechanic(const std::shared_ptr<IPuzzleSlotMechanic>& mechanic) final;
  void RemoveMechanic(const std::string& sound) final;
  void DidChangeMechanic(const std::string& sound) final;
  Routine ShowMechanicChanges();
  bool IsBlockable() const { return m_mechanicApplicator && m_mechanicApplicator->IsBlockable(); }
  bool IsSkippable() const { return !m_mechanicApplicator || m_mechanicApplicator->IsSkippable(); }
  bool CanBeTriggeredByItem() const;

  // --- the word being spelled
  PlateTile* spellTile() const { return m_spellTile.get(); }
  void SetSpellTile(const Ref<PlateTile>& tile);
  int GetSpellTilePoints() const final;
  std::shared_ptr<IPuzzleTileMechanic> GetAppliedSpellTileMechanic() const final;
  char hintLetter() const { return m_hintLetter; }
  void SetHintLetter(char letter);  ///< 0 for none
  void RefreshMechanicTriggerability(int spelledWordLength);
  void SetBackgroundImageColor(const Color& color);
  void ResetBackgroundImageColor() { SetBackgroundImageColor(m_originalBackgroundImageColor); }

  // --- as the target of an item
  void SetSortingLayer(const std::string& layerName);
  void RestoreSortingLayer();                          ///< back to where the tree puts it
  void SetClickEvent(PuzzleSlotCellDelegate onClick);  ///< it catches taps only while it has one
  void OnClick();

  void AssetPoolAwake() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(PuzzleSlotCell, (BaseCell),
                       (backgroundImage, canTriggerMechanicColor, canDecrementArmorColor, spellText, hintText,
                        armorText, counterText, mechanicValueText, armorBadge, counterBadge,
                        mechanicValueBadge, mechanicHolder, tileMechanicImage, overlayCanvas, clickCanvas,
                        slotAnimator, hintAnimator, OnClick),
                       (), ())

 private:
  struct MechanicChange {
    std::shared_ptr<IPuzzleSlotMechanicApplicator> applicator;  // in the slot from then on, or none
    int armor = 0, counter = 0, value = 0;
    std::string sound;
  };

  void ForgetMechanic();
  void ShowMechanic(const MechanicChange& change);
  void ReleaseMechanicAsset(float delay = 0);
  void RefreshSceneObjectName();
  void ShowTileMechanic();
  void MakeRoomForLetter();

  int m_index = 0;
  Ref<PlateTile> m_spellTile;
  char m_hintLetter = 0;
  std::shared_ptr<IPuzzleSlotMechanicApplicator> m_mechanicApplicator;
  std::vector<MechanicChange> m_mechanicChanges;  // still to be seen
  std::shared_ptr<IPuzzleSlotMechanicApplicator> m_shownApplicator;
  Ref<SceneObject> m_mechanicSceneObject;  // outlasts the applicator when it goes off
  PuzzleSlotCellDelegate m_onClickEvent;
  // As it left the pool.
  std::string m_originalSceneObjectName;
  Color m_originalBackgroundImageColor;
};

class PuzzleSlotCellLayout : public BaseAssetPoolCellLayout<PuzzleSlotCell, PuzzleSlotCellData> {
  BOOST_DESCRIBE_CLASS(PuzzleSlotCellLayout, (BaseAssetPoolCellLayout), (), (), ())
};
