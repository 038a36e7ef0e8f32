/*
 * Shows the dialogs and flying icons that go with energies, apart from the bookkeeping. The
 * confirmation dialog only asks: its accept button leads to OnRefillConfirm and from there to
 * TryRefill, which does the checks again and makes the purchase. Alerts return their scene object,
 * so that a reward can start from it.
 */
#include "content/texts/LocalizationManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/energy/EnergyManager.h"
#include "economy/resources/ResourceManager.h"
#include "engine/scene/SceneObject.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/root/ViewManager.h"

void EnergyManager::DisplayRefillConfirmationDialog(const std::string& name, const std::string& origin) {
  // A full energy is told to the player before the cost is looked at, so even one that has no
  // refill cost gets this alert.
  if (IsEnergyFull(name)) {
    DisplayAlert("FullEnergy", name);
    return;
  }
  const auto cost = GetRefillCost(name);
  if (!cost) return Log::Warning("Cannot display refill confirmation dialog; refillCost is null.", this);

  auto replacements = GetReplacements(name);
  replacements["resourceIcon"] = ResourceManager::instance().LocalizeResourceIcon(cost->resourceName);
  replacements["resourceName"] = cost->LocalizeName();
  replacements["resourceCost"] = cost->LocalizeAmount(1);

  NarratorConfirmDialog::Options options;
  options.messageText =
      LocalizationManager::instance().GetText("ConfirmMessage_PurchaseEnergyRefill", replacements);
  options.acceptButtonIconSprite = cost->GetIcon();
  options.acceptButtonPurpose = LocalizationManager::instance().GetText("EnergyRefill_FillUp");
  options.acceptButtonText = cost->LocalizeAmount(1);
  // Name and origin are captured by value, since the references passed in may be gone when the
  // player accepts.
  options.acceptButtonCallback = Bound(*this, [this, name, origin] { OnRefillConfirm(name, origin); });
  DialogHelper::DisplayNarratorConfirmDialog(std::move(options), /*hideCurrentDialog=*/true);
}

SceneObject* EnergyManager::DisplayAlert(const std::string& key, const std::string& name) const {
  const std::string message =
      LocalizationManager::instance().GetPrefixedText("AlertMessage_", key, GetReplacements(name));
  const auto* alert =
      DialogHelper::DisplayNarratorAlertDialog(message, nullptr, {}, /*hideCurrentDialog=*/false);
  // Null when no dialog was made, so a caller must not count on an origin.
  return alert ? &alert->Owner() : nullptr;
}

void EnergyManager::DisplayDoobers(const std::string& name, int amount, SceneObject& origin) const {
  // The prefix keeps these ids in a group of their own: the energy "Default" gives
  // "Energy_Default".
  ViewManager::instance().AddDoobers(DOOBER_PREFIX + name, LoadEnergyIcon(name), amount, origin);
}
