#pragma once

#include <memory>

class IPuzzleSlotMechanic;
class IPuzzleSlotMechanicApplicator;
class IPuzzleTileMechanic;

/// A place for one letter in a row, as the rules see it.
class IPuzzleSlot {
 public:
  virtual ~IPuzzleSlot() = default;

  virtual int index() const = 0;  ///< from the left, from 0

  // --- its mechanic, one at a time
  virtual const std::shared_ptr<IPuzzleSlotMechanicApplicator>& mechanicApplicator() const = 0;
  virtual void ApplyMechanic(const std::shared_ptr<IPuzzleSlotMechanic>& mechanic) = 0;
  /// Without `releaseAsset` the player sees it go off.
  virtual void RemoveMechanic(bool releaseAsset) = 0;
  virtual void RefreshArmor() = 0;
  virtual void RefreshCounter() = 0;
  virtual void RefreshMechanicValue() = 0;

  // --- the tile that is spelled over it; 0 and none without one
  virtual int GetSpellTilePoints() const = 0;
  virtual std::shared_ptr<IPuzzleTileMechanic> GetAppliedSpellTileMechanic() const = 0;
};
