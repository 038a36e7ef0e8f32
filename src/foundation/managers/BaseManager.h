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
};

/// A service of the game. Start-up and restarts call its routines by their names, as far as it has them:
///
///   class CampaignManager : public BaseManager<CampaignManager> {
///    public:
///     Routine PreInitialize();           // all that needs no player save
///     Routine Initialize();              // state from the player save
///     Routine Reset(bool initialize);    // forgets the state, then runs Initialize or PreInitialize
///
///     BOOST_DESCRIBE_CLASS(CampaignManager, (BaseManager), (PreInitialize, Initialize, Reset), (), ())
///   };
///
///   REGISTER_TYPE(CampaignManager)
///
///   Routine CampaignManager::Initialize() {
///     if (IsAlreadyInitialized()) co_return;
///     …
///     initialized = true;
///     co_await NextFrame();
///   }
///
/// A Reset that stops the manager's routines must not be one of them yet. It is a plain function that gives
/// one: `return initialize ? Initialize() : PreInitialize();`
///
/// Most managers have a document and conditions: FeatureManager owns their steps.
template <class T>
class BaseManager : public SingletonBehaviour<T>, public IManager {
 public:
  bool initialized = false;

  /// For whoever would follow the managers' changes. Nobody does, and so nobody calls it.
  void SetDirty() final {}
  void SetKeepAcrossScenes() final {
    m_keepAcrossScenes = true;
    World::KeepAcrossReloads(this->Owner());
  }
  bool GetKeepAcrossScenes() const final { return m_keepAcrossScenes; }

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
    this->StopRoutines();
  }

 private:
  bool m_keepAcrossScenes = false;
};
