#pragma once

#include <string>
#include <vector>

/// What players are called on leaderboards.
namespace DisplayNameHelper {

const std::vector<std::string>& GetDisplayNamePrefixes();
const std::vector<std::string>& GetDisplayNameSuffixes();

/// "Mary Ann Smith" gives "Mary A."; "Ann B" stays.
std::string GetFirstNameAndLastInitial(const std::string& name);
/// A made-up name like "Clever Otter", always the same for one id; "" without the tables.
std::string GetDisplayNameForPlayFabId(const std::string& playFabId);
/// The shortened name; for who has none, "You" or a made-up one. It is one line of valid text, but still what
/// a stranger typed: draw it with markup off.
std::string GetLeaderboardDisplayName(const std::string& displayName, const std::string& playFabId);

}  // namespace DisplayNameHelper
