/*
 * Connects callers to a level editor through replaceable functions; until they are assigned,
 * toggling does nothing and the active editor is null.
 */
#pragma once

#include <functional>

class BaseLevelEditor;
class BaseScreen;

namespace FeatureHooks {

inline std::function<void(BaseScreen* activeScreen)> toggleLevelEditor = [](BaseScreen*) {};
inline std::function<BaseLevelEditor*()> activeLevelEditor = [] { return nullptr; };

}  // namespace FeatureHooks
