#pragma once

#include <memory>

#include "engine/core/Ref.h"
#include "engine/scene/Routine.h"

class CrossWord;
class ICrossMechanic;
class ICrossMechanicApplicator;
class SceneObject;

/// One square of the crossword, as its mechanic sees it. It shows one at a time.
class ICrossSlot {
 public:
  virtual ~ICrossSlot() = default;

  virtual const std::shared_ptr<ICrossMechanicApplicator>& mechanicApplicator() const = 0;
  virtual void ApplyMechanic(const std::shared_ptr<ICrossMechanic>& mechanic,
                             std::shared_ptr<CrossWord> word) = 0;
  /// Without `releaseAsset` its object stays, to play its way out.
  virtual void RemoveMechanic(bool releaseAsset) = 0;
  virtual SceneObject* GetDooberOrigin() const = 0;
};
