/*
 * Defines the life cycle that feature managers share: PreInitialize loads the document and further
 * files, Initialize builds state from them, and Reset clears that state and runs one of the two
 * again. The explicit instantiation in REGISTER_FEATURE emits these members in the manager's
 * source file, so it needs the full document class there.
 */
#pragma once

#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/managers/FeatureManager.h"

/// REGISTER_TYPE for a feature's manager. What FeatureManager gives it is defined here, in the manager's own
/// source file, since other files need not know the document's class.
#define REGISTER_FEATURE(Manager) \
  REGISTER_TYPE(Manager)          \
  template class FeatureManager<Manager, Manager::Document>;

template <class T, class Config>
Routine FeatureManager<T, Config>::PreInitialize() {
  m_config = ConfigManager::instance().GetConfig<Config>("config", NameOf<Config>(), T::IS_CONFIG_OPTIONAL);
  // Managers whose LOAD_ERROR is null carry on without a document, so their ReadConfig has to cope
  // with a null m_config.
  if constexpr (T::LOAD_ERROR != nullptr)
    if (!m_config) co_return this->GiveUp(T::LOAD_ERROR);
  ReadConfig();
  co_await ReadFiles();
  co_await NextFrame();
}

template <class T, class Config>
Routine FeatureManager<T, Config>::Initialize() {
  if (this->IsAlreadyInitialized()) co_return;
  // State is built before the flag is set, so code that checks `initialized` doesn't meet
  // half-built state.
  BuildState();
  this->initialized = true;
  co_await NextFrame();
}

// Not a coroutine itself: the flag and state are cleared during the call, before the returned
// routine is awaited. With false it loads the document again and leaves Initialize to a later
// call.
template <class T, class Config>
Routine FeatureManager<T, Config>::Reset(bool initialize) {
  this->initialized = false;
  ClearState();
  return initialize ? Initialize() : PreInitialize();
}

template <class T, class Config>
std::shared_ptr<Config> FeatureManager<T, Config>::GetConfig() const {
  if (!m_config) Log::Warning(T::NO_CONFIG, this);
  return m_config;
}

template <class T, class Config>
Prerequisites FeatureManager<T, Config>::GetPrerequisites() const {
  // Document classes without a `prereqs` field compile too and give an empty list, which passes.
  if constexpr (requires(Config& config) { config.prereqs; })
    if (GetConfig()) return m_config->prereqs;
  return {};
}

template <class T, class Config>
bool FeatureManager<T, Config>::IsEnabled() const {
  return PrerequisiteHelper::CheckPrerequisites(GetPrerequisites());
}
