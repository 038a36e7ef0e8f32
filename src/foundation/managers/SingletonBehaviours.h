#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

/// All singletons, whatever their class.
namespace SingletonBehaviours {

/// Raised with each one that a lookup has found or created.
extern Event<Component&> instanceAddedEvent;
void AddInstance(Component& behaviour);

/// Hangs a manager's object under `parent`, whose children stay sorted by name. Leaves alone what is there
/// already, what is no manager, managers that outlive the scene, and those of the excepted classes.
void HangSorted(SceneObject& parent, Component& behaviour, const std::vector<std::string>& excepted);

}  // namespace SingletonBehaviours
