/*
 * Sends doobers from where a reward was given to the counter that shows it. The reward's type
 * decides the doober's name, a prefix and the name of the resource or item, and that name finds
 * the counter. Other kinds of reward are passed over.
 */
#include "rewards/RewardFlights.h"

#include "economy/items/ItemManager.h"
#include "economy/items/ItemReward.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "plate/flights/DooberPanel.h"
#include "ui/root/ViewManager.h"

namespace RewardFlights {

static void FlyToCounter(const std::string& dooberName, const IReward& reward, int amount,
                         SceneObject& origin) {
  if (SceneObject* counter = DooberPanel::FindTarget(dooberName))
    ViewManager::instance().AddDoobers(dooberName, reward.GetIcon(), amount, origin, *counter);
}

void Launch(const Rewards& rewards, SceneObject& origin) {
  for (const auto& reward : rewards) {
    if (const auto* resource = dynamic_cast<const ResourceReward*>(reward.get()))
      FlyToCounter(ResourceManager::DOOBER_PREFIX + resource->resourceName, *reward, resource->amount,
                   origin);
    else if (const auto* item = dynamic_cast<const ItemReward*>(reward.get()))
      FlyToCounter(ItemManager::DOOBER_PREFIX + item->name, *reward, item->count, origin);
  }
}

// A null reward casts to null, so nothing flies. Gems take the same way as in Launch, as a list of
// one.
void LaunchIfGems(const std::shared_ptr<IReward>& reward, SceneObject& origin) {
  const auto* resource = dynamic_cast<const ResourceReward*>(reward.get());
  if (resource && resource->resourceName == ResourceName::PREMIUM) Launch({reward}, origin);
}

}  // namespace RewardFlights
