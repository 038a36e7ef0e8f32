#pragma once

#include <memory>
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
/// Whether somebody has been there, if only for a look. Gifts alone don't say so, nor does the save of a
/// first start that broke off. A save that cannot be read does.
bool HoldsProgress(const UserData& data);
/// Whether the first of two saves is no less than the other: nobody has played that; or both are one game,
/// which may have gone two ways, and the first has no fewer words and payments.
bool HoldsAllOf(const UserData& data, const UserData& other);
/// The same, but the other doesn't hold all of the first.
bool HoldsMore(const UserData& data, const UserData& other);

/// A guest who signs in to an account, and what they could take along.
struct Guest {
  std::string id;  ///< with which they log in
  std::string account;
  UserData data;
  std::shared_ptr<UserModel> save;  ///< of these data, if this version can read it
};
/// Whether the guest plays on with their own game, because nobody has played the account's.
bool GivesWayTo(const UserData& accountData, const Guest& guest);
/// Marks a guest's save that goes to another account. The next play there takes the mark away.
void SetBroughtBy(const std::string& guestAccount, UserModel& user);

}  // namespace AccountData
