#include "rewards/RewardFlights.h"

#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "ui/root/ViewManager.h"

namespace RewardFlights {

void Launch(const Rewards& rewards, SceneObject& origin) {
  auto& views = ViewManager::instance();
  for (const auto& reward : rewards) {
    if (const auto* resource = dynamic_cast<const ResourceReward*>(reward.get()))
      views.AddDoobers(ResourceManager::DOOBER_PREFIX + resource->resourceName, reward->GetIcon(),
                       resource->amount, origin);
    else if (const auto* item = dynamic_cast<const ItemReward*>(reward.get()))
      views.AddDoobers(ItemManager::DOOBER_PREFIX + item->name, reward->GetIcon(), item->count, origin);
  }
}

void LaunchIfGems(const std::shared_ptr<IReward>& reward, SceneObject& origin) {
  const auto* resource = dynamic_cast<const ResourceReward*>(reward.get());
  if (resource && resource->resourceName == ResourceName::PREMIUM) Launch({reward}, origin);
}

}  // namespace RewardFlights
