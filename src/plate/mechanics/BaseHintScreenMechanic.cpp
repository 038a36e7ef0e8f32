/*
 * Routes a hint to the pair of operations that fits the screen: crossword grid, target words or
 * default. CanTrigger asks the first half of a pair and TriggerEffect runs the second. The grid
 * and word operations here only warn and return false, so a subclass has to override both halves
 * of a pair to work on that kind of screen.
 */
#include "plate/mechanics/BaseHintScreenMechanic.h"

#include "content/assets/TemplateManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "plate/level/ILevelScreen.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/ICrossHintTarget.h"

REGISTER_TYPE(BaseHintScreenMechanic)

static bool Refuse(const std::string& operation, const std::string& screenName) {
  Log::Warning(operation + " for " + screenName + " has not been implemented.");
  return false;
}

bool BaseHintScreenMechanic::CanTrigger(ILevelScreen& levelScreen) const {
  // The grid is tried first, so a screen that is both counts as a grid. TryUseHint must keep the
  // same order, or the check and the use would go to different pairs.
  if (auto* grid = dynamic_cast<ICrossHintTarget*>(&levelScreen)) return CanUseCrossHint(*grid);
  if (auto* words = dynamic_cast<IBlitzHintTarget*>(&levelScreen))
    return CanUseBlitzHint(levelScreen, *words);
  return CanUseDefaultHint(levelScreen);
}

bool BaseHintScreenMechanic::TryUseHint(ILevelScreen& levelScreen) {
  if (auto* grid = dynamic_cast<ICrossHintTarget*>(&levelScreen)) return TryUseCrossHint(*grid);
  auto* words = dynamic_cast<IBlitzHintTarget*>(&levelScreen);
  if (!words) return TryUseDefaultHint(levelScreen);

  // Only the target-word path refreshes the buttons here; the grid and default paths return the
  // result as it is.
  if (!TryUseBlitzHint(levelScreen, *words)) return false;
  // A word that the hint has completed refreshes the buttons itself, once it is resolved.
  if (!words->IsResolvingWordSpelled()) words->RefreshCanUseHintButtons();
  return true;
}

Routine BaseHintScreenMechanic::TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) {
  // Without a wait: the item is spent in the moment in which its hint is given.
  ILevelScreen* screen = GetScreenToActOn(applicator.get());
  // A refused or fruitless hint is not counted.
  if (screen && TryUseHint(*screen)) StatisticManager::instance().IncrementStatistic("Hint_MechanicUsed");
  co_return;
}

std::string BaseHintScreenMechanic::GetPFXName() const {
  // Renaming a hint class changes this key, so the template's key has to follow.
  return ClassName(*this) + "_PFX";
}

std::string BaseHintScreenMechanic::GetPFXTemplateName() const {
  return TemplateManager::instance().GetTemplateName(GetPFXName());
}

bool BaseHintScreenMechanic::CanUseDefaultHint(ILevelScreen& levelScreen) const {
  return levelScreen.CanUseHint();
}

bool BaseHintScreenMechanic::TryUseDefaultHint(ILevelScreen& levelScreen) {
  return levelScreen.TryGenerateHint();
}

bool BaseHintScreenMechanic::CanUseCrossHint(const ICrossHintTarget&) const {
  return Refuse("CanUseHint", "BaseCrossLevelScreen");
}

bool BaseHintScreenMechanic::TryUseCrossHint(ICrossHintTarget&) {
  return Refuse("TryUseHint", "BaseCrossLevelScreen");
}

bool BaseHintScreenMechanic::CanUseBlitzHint(ILevelScreen&, const IBlitzHintTarget&) const {
  return Refuse("CanUseHint", "BlitzLevelScreen");
}

bool BaseHintScreenMechanic::TryUseBlitzHint(ILevelScreen&, IBlitzHintTarget&) {
  return Refuse("TryUseHint", "BlitzLevelScreen");
}
