/*
 * Converts configurations, rewards or resource amounts into rows for an icon list. Amounts become
 * ResourceReward objects and a single reward becomes a list of one, so both end in the overload
 * for reward lists, which takes icon and name from the reward and leaves the description empty.
 */
#include "ui/cells/IconizedListHelper.h"

#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceReward.h"
#include "ui/cells/IconizedListCell.h"

namespace IconizedListHelper {

/// Beside its icon, a resource that has one in texts needs no more than its amount.
static std::string NameOfRow(const IReward& reward) {
  const auto* resource = dynamic_cast<const ResourceReward*>(&reward);
  // A resource with a key of its own keeps its full text, even if it has an icon in texts.
  const bool isPlain = resource && resource->localizationKey.empty() &&
                       ResourceManager::instance().HasLocalizedResourceIcon(resource->resourceName);
  return isPlain ? reward.LocalizeAmount(1) : reward.Localize(1);
}

CellDatas GetCellDatas(const std::vector<std::shared_ptr<IconizedListItemConfig>>& configs) {
  CellDatas rows;
  for (const auto& config : configs)
    if (config) rows.push_back(std::make_shared<IconizedListCell::CellData>(*config));
  return rows;
}

CellDatas GetCellDatas(const std::shared_ptr<IReward>& reward) {
  // A null reward thus gives a warning and no rows.
  return GetCellDatas(Rewards{reward});
}

CellDatas GetCellDatas(const Rewards& rewards) {
  CellDatas rows;
  for (const auto& reward : rewards) {
    if (!reward) {
      Log::Warning("Cannot get cell data; reward is null.");
      continue;
    }
    auto& row = *rows.emplace_back(std::make_shared<IconizedListCell::CellData>());
    row.icon = reward->GetIcon();
    row.name = NameOfRow(*reward);
  }
  return rows;
}

CellDatas GetCellDatas(const OrderedMap<std::string, int>& resourceAmounts) {
  Rewards rewards;
  for (const auto& [name, amount] : resourceAmounts)
    rewards.push_back(std::make_shared<ResourceReward>(name, amount));
  return GetCellDatas(rewards);
}

}  // namespace IconizedListHelper
