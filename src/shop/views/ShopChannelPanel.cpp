/*
 * Fills a column of channel buttons, refreshes them on a timer and closes up the column when one
 * hides or returns. Populate builds the slots, which remember whether a button was hidden. On each
 * frame the buttons are compared with their slots; a difference restacks the column, and the
 * result also sets the pace of the timer.
 */
#include "shop/views/ShopChannelPanel.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "shop/views/ShopChannelItemButton.h"

REGISTER_TYPE(ShopChannelPanel)

void ShopChannelPanel::Populate(bool& displayedInterstitial) {
  displayedInterstitial = false;
  m_slots.clear();
  for (const auto& button : shopChannelItemButtons) {
    if (!button) continue;
    button->Populate();
    displayedInterstitial = button->TryShowInterstitial();
    if (displayedInterstitial) break;
    m_slots.push_back({button, button->IsHidden()});
  }
  RefreshButtonPositions();
}

void ShopChannelPanel::OnFrame() {
  m_refreshTimer += Clock::Delta();
  if (m_refreshTimer >= m_refreshInterval) {
    RefreshButtons();
    m_refreshTimer = 0;
  }
  RefreshButtonPositions();
}

void ShopChannelPanel::RefreshButtons() {
  for (const auto& button : shopChannelItemButtons)
    if (button) button->Refresh();
}

void ShopChannelPanel::RefreshButtonPositions() {
  bool hasChanged = false, isAnyHidden = false;
  for (Slot& slot : m_slots) {
    // A missing button counts as hidden, so StackButtons skips it and never dereferences null.
    const bool isHidden = !slot.button || slot.button->IsHidden();
    hasChanged |= std::exchange(slot.isHidden, isHidden) != isHidden;
    isAnyHidden |= isHidden;
  }
  if (hasChanged) StackButtons();
  // While something is hidden, the buttons are asked again after 1 second instead of 5, so one
  // that returns does so soon.
  m_refreshInterval = isAnyHidden ? ACTIVE_REFRESH_INTERVAL : INACTIVE_REFRESH_INTERVAL;
}

void ShopChannelPanel::StackButtons() const {
  float y = 0;
  for (const Slot& slot : m_slots) {
    if (slot.isHidden) continue;
    Placement& place = slot.button->Place();
    place.SetAnchoredPosition({place.AnchoredPosition().x, y});
    // Positions run downwards: with heights of 100 and a padding of 10, the buttons stand at 0,
    // -110 and -220.
    y -= place.Size().y + padding;
  }
}
