#pragma once

#include "rewards/inbox/InboxReward.h"

/// An inbox reward whose items are marked as an event's, and with the name of the event that was running when
/// it was made or read.
class UserEventInboxReward : public InboxReward {
 public:
  UserEventInboxReward();

  BOOST_DESCRIBE_CLASS(UserEventInboxReward, (InboxReward), (), (), ())
};
