#pragma once

#include <optional>
#include <string>

#include "platform/BackendMessages.h"
#include "save/user/UserData.h"

class UserModel;

/// What the backend's data of an account hold: the player save as one text, or, in the older layout, each of
/// its fields under a key of its own; and beside it the studio's gifts.
namespace AccountData {

UserData TextsOf(const std::optional<UserDataMap>& records);
std::string SaveIn(const UserData& data);  ///< empty without one
bool HasOlderLayout(const UserData& data);
/// Whether somebody has been there, if only for a look. Gifts alone don't say so, nor does the save of a first
/// start that broke off. A save that cannot be read does.
bool HoldsProgress(const UserData& data);
/// Whether a guest who signs in to the account takes their own game along: nobody has been there, or
/// whoever had a look at the game never spelled a word, won a level or paid, as the guest has. Nor does it
/// count what the same guest has brought there before, in a move that broke off, if nobody has played on with
/// it.
bool GivesWayTo(const UserData& accountData, const UserData& guestData, const std::string& guestAccount);
/// Marks a guest's save that goes to another account. The next play there takes the mark away.
void SetBroughtBy(const std::string& guestAccount, UserModel& user);

}  // namespace AccountData
