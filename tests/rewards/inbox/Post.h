#pragma once

#include <string>

#include "rewards/inbox/InboxManager.h"

/// What tests of any feature need of the inbox.
namespace Post {

/// Puts gems into the user inbox, and gives the item.
InboxManager::Item Send(int gems, InboxManager::Tags tags = {});
/// An item of the admin inbox, as the backend's tools write it.
std::string Gift(int gems, int64_t awardTimestamp, int64_t claimTimestamp = 0);
/// Replaces the admin inbox of the player who is logged in, on the backend alone.
void SetGifts(const std::vector<std::string>& gifts);
/// Leaves there what is there.
void AddGift(const std::string& gift);
/// The amount of each unclaimed item.
std::vector<int> Waiting();

}  // namespace Post
