#pragma once

#include <functional>
#include <optional>
#include <string>

namespace FeatureHooks {

inline std::function<bool()> tryDisplayScratchInterstitial = [] { return false; };
/// The admin inbox as JSON when it has changed since it was last taken.
inline std::function<std::optional<std::string>()> takeChangedAdminInbox = [] { return std::nullopt; };

}  // namespace FeatureHooks
