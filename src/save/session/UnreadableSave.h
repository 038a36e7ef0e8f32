#pragma once

#include <string>

#include "save/user/UserData.h"

/// A save that this build cannot read may still be all of a player's progress, so it is set aside before a
/// new one takes its place: under "userUnreadable", the next one under "userUnreadable2", and so on. None
/// ever replaces another.
namespace UnreadableSave {

/// In the device's settings, with an error in the log.
void KeepOnDevice(const std::string& text);
/// The key for it in an account's data.
std::string KeyIn(const UserData& data, const std::string& text);

}  // namespace UnreadableSave
