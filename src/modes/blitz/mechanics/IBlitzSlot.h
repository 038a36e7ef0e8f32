#pragma once

#include <memory>

class IReward;
class SceneObject;

/// The place of a mechanic, as that sees it: a letter slot, or a whole word, which shows it on its first
/// slot.
class IBlitzSlot {
 public:
  virtual ~IBlitzSlot() = default;

  virtual void SetReward(std::shared_ptr<IReward> reward) = 0;
  virtual SceneObject* GetDooberOrigin() const = 0;
  virtual void RemoveMechanic() = 0;
};
