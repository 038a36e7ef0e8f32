/*
 * Shows one energy's amount, icon and recharge countdown. Populate sets the icon once, and Refresh
 * redraws whatever changes with time. A refresh comes from the clock in OnFrame or from
 * EnergyManager's event, and both paths end in the same method.
 */
#include "economy/energy/views/EnergyCell.h"

#include "economy/energy/EnergyManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/time/TimeUtil.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

REGISTER_TYPE(EnergyCell)

void EnergyCell::OnCreate() {
  EnergyManager::energyAmountModifiedEvent.Add(*this, &EnergyCell::OnEnergyAmountModified);
}

void EnergyCell::OnFrame() {
  // The countdown moves on without any event, so it has to be polled.
  if (m_refreshClock.IsDue()) Refresh();
}

void EnergyCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  if (data && iconAndAmount) {
    iconAndAmount->SetIconSprite(EnergyManager::instance().LoadEnergyIcon(energyName()));
    SetActive(iconAndAmount->icon, true);
  }
  Refresh();
}

void EnergyCell::Refresh() {
  if (!data) return;
  // Restarted by event refreshes too, so the next timed one counts from the latest redraw. A cell
  // without data returns before this.
  m_refreshClock.Restart();
  const auto& energies = EnergyManager::instance();
  if (iconAndAmount) iconAndAmount->RefreshAmount(energies.GetAmount(energyName()));
  SetActive(timerPanel, !energies.IsEnergyFull(energyName()));
  SetText(timerText,
          TimeUtil::FormatClockRemaining(energies.GetTimeRemainingUntilNextRecharge(energyName())));
}

void EnergyCell::OnEnergyAmountModified(const std::string& name, int) {
  // The event reports changes of other energies as well.
  if (name == energyName()) Refresh();
}

SceneObject* EnergyCell::TryGetDooberTarget(const std::string& dooberName) {
  // Only a doober carrying this cell's energy name flies here; for others the result is null.
  const bool isOwn = dooberName == EnergyManager::DOOBER_PREFIX + energyName();
  return isOwn && iconAndAmount && iconAndAmount->icon ? &iconAndAmount->icon->Owner() : nullptr;
}

void EnergyCell::OnClick() {
  // The local copy keeps the data, and the listener in it, alive while the listener runs, even if
  // that populates the cell anew. An unset listener is skipped, since calling an empty
  // std::function throws.
  if (const auto kept = data; kept && kept->clickListener) kept->clickListener(*this);
}

void EnergyCell::OnRefillButtonClick() {
  EnergyManager::instance().DisplayRefillConfirmationDialog(energyName(), "EnergyCell");
}
