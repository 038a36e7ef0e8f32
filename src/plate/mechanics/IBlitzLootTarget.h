#pragma once

#include <memory>

class INamedMechanic;

/// A level screen whose target words can carry a mechanic each. A word is free while it is not spelled and
/// carries none.
class IBlitzLootTarget {
 public:
  virtual ~IBlitzLootTarget() = default;

  virtual int CountFreeWords() const = 0;
  /// `index` counts the free words only; the mechanic is one of the blitz word family.
  virtual void ApplyMechanicToFreeWord(int index, std::shared_ptr<INamedMechanic> wordMechanic) = 0;
};
