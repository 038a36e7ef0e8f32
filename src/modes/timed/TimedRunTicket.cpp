#include "modes/timed/TimedRunTicket.h"

#include "crossword/level/CrossLevelManager.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceManager.h"
#include "save/user/UserManager.h"

namespace {

/// By its resource: if runs ever cost another one, the same number would be worth more, or less.
std::string GetStakeKey(const ResourceCost& cost) {
  return "UnplayedTimedRun_" + cost.resourceName;
}

/// What has been paid for a run that has not begun. Nobody gets it twice.
int TakeStake(const ResourceCost& cost) {
  UserManager& user = UserManager::instance();
  const int stake = user.GetCounter(GetStakeKey(cost));
  if (stake != 0) user.SetCounter(GetStakeKey(cost), 0);
  return stake;
}

}  // namespace

std::shared_ptr<ICost> TimedRunTicket::TryPay() {
  const auto cost = CrossLevelManager::instance().GetCostToPlayTimedLevel();
  if (!cost || !cost->Check(1)) return nullptr;
  UserManager::instance().SetCounter(GetStakeKey(*cost), cost->GetActualAmount());
  return cost->TryDeduct(1, /*skipCheck=*/true);
}

void TimedRunTicket::Spend() {
  if (const auto cost = CrossLevelManager::instance().GetCostToPlayTimedLevel()) TakeStake(*cost);
}

void TimedRunTicket::GiveBack() {
  if (const auto cost = CrossLevelManager::instance().GetCostToPlayTimedLevel())
    ResourceManager::instance().ModifyResourceAmount(cost->resourceName, TakeStake(*cost));
}
