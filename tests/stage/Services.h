#pragma once

#include "engine/core/Json.h"
#include "foundation/config/EnvironmentManager.h"
#include "save/analytics/CrashlyticsManager.h"
#include "services/publisher/HarbindaManager.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

/// For tests of what talks to outside services, without the rest of start-up.

/// Plays until the routine has ended.
inline void PlayThrough(Stage& stage, const Component& host, Routine routine) {
  const RoutineHandle handle = host.StartRoutine(std::move(routine));
  stage.WaitUntil([&] { return !handle.IsRunning(); }, "the routine to end");
}

inline void ReadEnvironment() {
  EnvironmentManager::instance().Initialize();
  CrashlyticsManager::instance().Initialize();
}

inline HarbindaManager& StartHarbinda(Stage& stage) {
  ReadEnvironment();
  auto& harbinda = HarbindaManager::instance();
  PlayThrough(stage, harbinda, harbinda.PreInitialize());
  PlayThrough(stage, harbinda, harbinda.Initialize());
  return harbinda;
}

/// The same members in the same order.
inline void ExpectJson(const Value& value, const std::string& json) {
  EXPECT_EQ(WriteJson(value), WriteJson(ReadJsonValue(json)));
}
