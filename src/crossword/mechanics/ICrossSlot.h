#pragma once

#include <memory>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"

class CrossWord;
class ICrossMechanic;
class ICrossMechanicApplicator;
class SceneObject;

/// One square of the crossword, as its mechanics see it.
class ICrossSlot {
 public:
  virtual ~ICrossSlot() = default;

  // --- its mechanic, one at a time
  virtual const std::shared_ptr<ICrossMechanicApplicator>& mechanicApplicator() const = 0;
  virtual void ApplyMechanic(const std::shared_ptr<ICrossMechanic>& mechanic,
                             std::shared_ptr<CrossWord> word) = 0;
  /// Without `releaseAsset` its object stays, to play its way out.
  virtual void RemoveMechanic(bool releaseAsset) = 0;
  virtual SceneObject* GetDooberOrigin() const = 0;

  // --- any word of the same grid
  virtual std::vector<Ref<ICrossSlot>> GetSlotsOf(const CrossWord& word) const = 0;  ///< from its head on
  virtual Routine FidgetMechanicsOf(std::shared_ptr<CrossWord> word) const = 0;
};
