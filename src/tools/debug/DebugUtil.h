#pragma once

#include "engine/core/Log.h"
#include "foundation/config/JsonUtil.h"

class SceneObject;

/// To be called for a while from code that is being looked into.
namespace DebugUtil {

void LogComponents(const SceneObject* object);

template <class T>
void LogObject(const T& object) {
  Log::Info(JsonUtil::SerializeObjectIndented(object));
}

}  // namespace DebugUtil
