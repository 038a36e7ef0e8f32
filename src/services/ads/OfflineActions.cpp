/*
 * Collects bonus actions under their timestamps, several to one if need be, and applies or removes
 * them; null actions are dropped.
 */
#include "services/ads/OfflineActions.h"

#include <algorithm>

void OfflineActions::AddAction(int timestamp, std::shared_ptr<IOfflineAction> action) {
  if (action) m_actions[timestamp].push_back(std::move(action));
}

void OfflineActions::ApplyAllBonuses() {
  for (const auto& [timestamp, actions] : m_actions) {
    for (const auto& action : actions) {
      action->RemoveBonus();
      action->ApplyBonus();
    }
  }
}

void OfflineActions::RemoveBonuses(int timestamp) {
  const auto found = m_actions.find(timestamp);
  if (found == m_actions.end()) return;
  // The actions stay in the map, so a later ApplyAllBonuses applies them again.
  for (const auto& action : found->second) action->RemoveBonus();
}

std::vector<int> OfflineActions::GetSortedTimestamps() const {
  std::vector<int> timestamps;
  for (const auto& [timestamp, actions] : m_actions) timestamps.push_back(timestamp);
  // Ascending whatever order they were added in: 300, then 100, gives 100, 300.
  std::ranges::sort(timestamps);
  return timestamps;
}
