#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/config/IPrerequisite.h"

/// An entry of the document "FeatureLockConfigs".
struct FeatureLockConfig {
  std::string name;             ///< also the stem of its counter, its texts and its icon
  Prerequisites lockPrereqs;    ///< asked once: a player for whom they fail never sees the lock
  Prerequisites unlockPrereqs;  ///< from when the player may open it

  BOOST_DESCRIBE_CLASS(FeatureLockConfig, (), (name, lockPrereqs, unlockPrereqs), (), ())
};

/// Features that a new player has to earn. The state of each lock is a counter of the player save, and only
/// ever moves forward. A feature's manager has its lock decided when it initialises:
///
///   FeatureLockHelper::RefreshFeatureLockState("BlitzMode");
namespace FeatureLockHelper {

/// Saved by their numbers.
enum class LockState { None = 0, Locked = 1, ReadyToUnlock = 2, Unlocked = 3 };

using Config = std::shared_ptr<FeatureLockConfig>;

inline constexpr const char* LOCKED_STATE_POST = "_LockedState";

inline Event<const Config&> readyToUnlockEvent;  ///< a lock has been earned; it comes with the toast

std::vector<Config> GetFeatureLockConfigs();
Config GetFeatureLockConfigByName(const std::string& name);  ///< none for an unknown name

/// Without an entry a feature is both unlocked and ready to unlock, and nothing is stored.
LockState GetFeatureLockState(const Config& config);
void SetFeatureLockState(const Config& config, LockState state);
bool IsLocked(const Config& config);
bool IsReadyToUnlock(const Config& config);
bool IsUnlocked(const Config& config);

/// Takes the first decision about a lock; one that was taken before stands.
void RefreshFeatureLockState(const std::string& name);
void RefreshFeatureLockState(const Config& config);
/// Tells the player, once, of each lock that can now be opened.
void EnqueueToasterForFeaturesReadyToUnlock();

}  // namespace FeatureLockHelper
