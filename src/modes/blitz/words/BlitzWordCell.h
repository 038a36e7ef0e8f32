#pragma once

#include "modes/blitz/words/BlitzSlotCell.h"
#include "ui/cells/BaseCellLayoutCell.h"

struct BlitzWordCellData : ICellData {
  explicit BlitzWordCellData(std::string word) : word(std::move(word)) {}
  std::string GetId() const override { return word; }

  std::string word;
  bool spelled = false;
  std::shared_ptr<IBlitzWordMechanic> mechanic;
};

/// A target word, as a row of slots.
class BlitzWordCell
    : public BaseCellLayoutCell<BlitzWordCellData, BlitzSlotCellLayout, BlitzSlotCell, BlitzSlotCellData>,
      public BlitzMechanicCarrier<IBlitzWordMechanic>,
      public IAssetPoolable {
 public:
  using CellData = BlitzWordCellData;

  static constexpr const char* SLOT_MECHANIC_NAME = "Reward_Points1";  ///< every slot carries it

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override { RefreshCells(); }
  void AssetPoolRelease() override;

  std::string word() const { return GetId(); }
  bool IsWord(const std::string& other) const { return !other.empty() && other == word(); }
  bool spelled() const { return m_spelled; }
  void SetSpelled(bool spelled);
  void SetHintedLetters(const std::vector<bool>& isLetterHinted);  ///< one for each slot, else ignored
  std::vector<Ref<BlitzSlotCell>> GetHintedCells() const;

  void SetReward(std::shared_ptr<IReward> reward) final;
  SceneObject* GetDooberOrigin() const final;
  /// The slots' effects from the first letter to the last, then the word's own. One that outlasts the run
  /// comes first, in this very call, so that no end of the run can lose it.
  Routine TriggerMechanics(Ref<ILevelScreen> screen);

  int CompareTo(const BlitzWordCell& other) const;  ///< shorter words first, then by the alphabet

  BOOST_DESCRIBE_CLASS(BlitzWordCell, (BaseCellLayoutCell), (), (), ())

 private:
  void PopulateSlots();

  bool m_spelled = false;
};
