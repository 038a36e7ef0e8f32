#pragma once

#include <functional>
#include <string>

namespace FeatureHooks {

/// The path that the player's variant puts in place of an asset's file; empty when there is none.
inline std::function<std::string(const std::string& assetFileName)> getActiveAssetPath =
    [](const std::string&) { return ""; };

}  // namespace FeatureHooks
