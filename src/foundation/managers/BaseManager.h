#pragma once

#include <string_view>

#include "engine/core/Log.h"
#include "foundation/managers/SingletonBehaviour.h"

class IManager {
 public:
  virtual ~IManager() = default;
  virtual void SetDirty() = 0;
  virtual void SetKeepAcrossScenes() = 0;
  virtual bool GetKeepAcrossScenes() const = 0;
  virtual int GetGiveUpCount() const = 0;
};

/// A service of the game. Start-up and restarts call its routines by their names, as far as it has them:
///
///   class TraitManager : public BaseManager<TraitManager> {
///    public:
///     Routine PreInitialize();           // configuration, and all that needs no player save
///     Routine Initialize();              // state from the player save
///     Routine Reset(bool initialize);    // forgets the state, then runs Initialize or PreInitialize
///
///     BOOST_DESCRIBE_CLASS(TraitManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())
///   };
///
///   REGISTER_TYPE(TraitManager)
///
///   Routine TraitManager::PreInitialize() {
///     m_config = ConfigManager::instance().GetConfig<TraitsConfig>("config", "TraitsConfig");
///     if (!m_config) {
///       GiveUp("Unable to load traits config.");
///       co_return;
///     }
///     co_await NextFrame();
///   }
///   Routine TraitManager::Initialize() {
///     if (IsAlreadyInitialized()) co_return;
///     …
///     initialized = true;
///     SetDirty();
///     co_await NextFrame();
///   }
///
/// A Reset that stops the manager's routines must not be one of them yet. It is a plain function that gives
/// one:
///
///   Routine TraitManager::Reset(bool initialize) {
///     StopRoutines();
///     initialized = false;
///     return initialize ? Initialize() : PreInitialize();
///   }
template <class T>
class BaseManager : public SingletonBehaviour<T>, public IManager {
 public:
  bool initialized = false;

  /// Managers call it after each change of their state. Nobody listens so far.
  void SetDirty() final {}
  void SetKeepAcrossScenes() final {
    m_keepAcrossScenes = true;
    World::KeepAcrossReloads(this->Owner());
  }
  bool GetKeepAcrossScenes() const final { return m_keepAcrossScenes; }
  int GetGiveUpCount() const final { return m_giveUpCount; }

  BOOST_DESCRIBE_CLASS(BaseManager, (SingletonBehaviour<T>), (), (), ())

 protected:
  /// With a warning: the first line of Initialize.
  bool IsAlreadyInitialized() const {
    if (initialized) Log::Warning(NameOf<T>() + " is already initialized.", this);
    return initialized;
  }
  /// With a warning: the first line of what needs the manager's state.
  bool IsNotInitialized() const {
    if (!initialized) Log::Warning(NameOf<T>() + " is not initialized yet.", this);
    return !initialized;
  }
  /// Logs the error and stops the manager's routines; the caller returns right after. A start-up or a restart
  /// that waits for one of them goes on with its next step.
  void GiveUp(std::string_view error) {
    Log::Error(error, this);
    ++m_giveUpCount;
    this->StopRoutines();
  }

 private:
  bool m_keepAcrossScenes = false;
  int m_giveUpCount = 0;
};
