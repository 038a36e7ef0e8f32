#pragma once

#include <memory>
#include <vector>

#include "engine/core/OrderedMap.h"

class IOfflineAction {
 public:
  virtual ~IOfflineAction() = default;
  virtual void ApplyBonus() = 0;
  virtual void RemoveBonus() = 0;
};

/// Bonuses that were earned while the player was away, by the time at which they were.
class OfflineActions {
 public:
  void AddAction(int timestamp, std::shared_ptr<IOfflineAction> action);
  void ApplyAllBonuses();  ///< each is removed first, so that none counts twice
  void RemoveBonuses(int timestamp);
  std::vector<int> GetSortedTimestamps() const;

 private:
  OrderedMap<int, std::vector<std::shared_ptr<IOfflineAction>>> m_actions;
};
