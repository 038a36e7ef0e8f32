#pragma once

#include <memory>
#include <string>

class IPuzzleSlotMechanic;
class IPuzzleSlotMechanicApplicator;
class IPuzzleTileMechanic;

/// A place for one letter in a row, as the rules see it.
class IPuzzleSlot {
 public:
  virtual ~IPuzzleSlot() = default;

  virtual int index() const = 0;  ///< from the left, from 0

  // --- its mechanic, one at a time. What happens to it is seen in its turn, with its sound; "" for none.
  virtual const std::shared_ptr<IPuzzleSlotMechanicApplicator>& mechanicApplicator() const = 0;
  virtual void ApplyMechanic(const std::shared_ptr<IPuzzleSlotMechanic>& mechanic) = 0;
  virtual void RemoveMechanic(const std::string& sound) = 0;
  virtual void DidChangeMechanic(const std::string& sound) = 0;  ///< for its armor, countdown and value

  // --- the tile that is spelled over it; 0 and none without one
  virtual int GetSpellTilePoints() const = 0;
  virtual std::shared_ptr<IPuzzleTileMechanic> GetAppliedSpellTileMechanic() const = 0;
};
