/*
 * Logs an object's name and its components as one message, numbered from 1, or a warning when the
 * object is null.
 */
#include "tools/debug/DebugUtil.h"

#include <fmt/core.h>

#include "engine/scene/SceneObject.h"

void DebugUtil::LogComponents(const SceneObject* object) {
  if (!object) return Log::Warning("GameObject is null");

  std::string lines = NameOf<SceneObject>() + ": " + object->name;
  for (int number = 1; const auto& component : object->Components())
    lines += fmt::format("\n{}: {}", number++, component->GetType().name);
  Log::Info(lines);
}
