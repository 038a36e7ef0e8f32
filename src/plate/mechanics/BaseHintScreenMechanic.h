#pragma once

#include <string>

#include "plate/mechanics/BaseItemScreenMechanic.h"

class IBlitzHintTarget;
class ICrossHintTarget;

/// An item that reveals letters. It has a pair of operations for each kind of screen: one with a crossword
/// grid, one with target words, and any other, whose plate model makes the hint.
class BaseHintScreenMechanic : public BaseItemScreenMechanic {
 public:
  bool IsInstant() const override { return true; }
  bool TryResolveRowsAfterUse() const override { return false; }
  bool CanTrigger(ILevelScreen& levelScreen) const override;
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override;

  /// The key of the particle effect on a revealed cell: the class's name and "_PFX".
  virtual std::string GetPFXName() const;

  BOOST_DESCRIBE_CLASS(BaseHintScreenMechanic, (BaseItemScreenMechanic), (), (), ())

 protected:
  BaseHintScreenMechanic() = default;

  virtual bool CanUseDefaultHint(ILevelScreen& levelScreen) const;
  virtual bool TryUseDefaultHint(ILevelScreen& levelScreen);
  /// A hint that does not override one of these pairs is refused on that kind of screen.
  virtual bool CanUseCrossHint(const ICrossHintTarget& grid) const;
  virtual bool TryUseCrossHint(ICrossHintTarget& grid);
  virtual bool CanUseBlitzHint(ILevelScreen& levelScreen, const IBlitzHintTarget& words) const;
  virtual bool TryUseBlitzHint(ILevelScreen& levelScreen, IBlitzHintTarget& words);

  std::string GetPFXTemplateName() const;

 private:
  bool TryUseHint(ILevelScreen& levelScreen);
};
