#pragma once

#include "crossword/mechanics/ICrossMechanic.h"
#include "economy/effects/IApplicator.h"

/// A mechanic as one cell of the crossword shows it. The cell owns it.
class ICrossMechanicApplicator : public IApplicator {
 public:
  virtual const std::shared_ptr<ICrossMechanic>& mechanic() const = 0;
  virtual ICrossSlot* slot() const = 0;
  virtual const std::shared_ptr<CrossWord>& word() const = 0;

  virtual std::shared_ptr<Sprite> GetIcon() const = 0;
  virtual SceneObject* LoadAsset() = 0;
  virtual void AnimateFidget() = 0;
  /// The letter under it comes to light, by a word or by a hint.
  virtual Routine OnSpellOver(Ref<ILevelScreen> screen) = 0;
};
