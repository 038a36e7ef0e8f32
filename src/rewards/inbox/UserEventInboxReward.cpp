/*
 * Fills in the tags as the reward is made: the event mark first, then the name of the eligible
 * schedule, if there is one.
 */
#include "rewards/inbox/UserEventInboxReward.h"

#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"
#include "rewards/inbox/InboxTag.h"

REGISTER_TYPE(UserEventInboxReward)

UserEventInboxReward::UserEventInboxReward() {
  tags.push_back(InboxTag::EVENT_REWARD);
  if (!UserEventManager::exists()) return;
  if (const auto schedule = UserEventManager::instance().GetEligibleScheduleConfig())
    tags.push_back(schedule->name);
}
