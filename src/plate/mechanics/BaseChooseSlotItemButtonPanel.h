#pragma once

#include <utility>
#include <vector>

#include "plate/mechanics/BaseItemButtonPanel.h"
#include "plate/mechanics/HintChooseSlotScreenMechanic.h"

/// An item bar with the hint that lets the player choose. It lifts the blank slots out of the dark: a first
/// tap on one asks, and a second one spends the item. The screen keeps the choice as its `lastClickedSlot`.
template <class TLevelScreen, class TSlot>
class BaseChooseSlotItemButtonPanel : public BaseItemButtonPanel<TLevelScreen> {
  using Base = BaseItemButtonPanel<TLevelScreen>;

 public:
  static constexpr int SLOT_SORTING_ORDER = 60;

  BOOST_DESCRIBE_CLASS(BaseChooseSlotItemButtonPanel, (Base), (), (), ())

 protected:
  using Slots = std::vector<Ref<TSlot>>;

  virtual Slots GetBlankSlots() const = 0;
  virtual void Lift(TSlot& slot) = 0;  ///< from then on, its taps are to reach ChooseSlot
  virtual void Lower(TSlot& slot) = 0;

  /// Whether it was the tap that asks.
  bool ChooseSlot(TSlot& slot) {
    // A word that was still appearing may have filled it since it was lifted.
    if (!IsChoosingSlot() || this->IsUsingItem() || !slot.CanBeTriggeredByItem() || !slot.IsBlank())
      return false;

    const Ref<TSlot> previous = std::exchange(this->levelScreen()->lastClickedSlot, slot);
    if (previous && previous != slot) previous->SetConfirmButtonVisible(false);
    if (slot.IsConfirmButtonVisible()) {
      this->StartRoutine(this->UseCurrentItem());
      return false;
    }
    slot.SetConfirmButtonVisible(true);
    this->SetTargetPrompt("ItemBar_ConfirmTarget");
    return true;
  }

 private:
  void OnDarkenScreen() override {
    Base::OnDarkenScreen();
    if (!IsChoosingSlot()) return;

    this->levelScreen()->FadeFeedbackText();  // the prompt appears in its place
    LowerSlots();
    m_slots = GetBlankSlots();
    for (const Ref<TSlot>& slot : m_slots) Lift(*slot);
  }

  void OnUndarkenScreen() override {
    Base::OnUndarkenScreen();
    const TLevelScreen* screen = this->levelScreen();
    if (screen && screen->lastClickedSlot) screen->lastClickedSlot->SetConfirmButtonVisible(false);
  }

  void RemoveCanvasOverrideSorting() override {
    Base::RemoveCanvasOverrideSorting();
    LowerSlots();
  }

  bool IsChoosingSlot() const {
    return this->levelScreen() && dynamic_cast<HintChooseSlotScreenMechanic*>(this->GetCurrentItemMechanic());
  }

  void LowerSlots() {
    for (const Ref<TSlot>& slot : std::exchange(m_slots, {}))
      if (slot) Lower(*slot);
  }

  Slots m_slots;  // the lifted ones
};
