/*
 * Decides, stores and announces the locks on features. A lock's state is a counter in the player
 * save, named after the config plus LOCKED_STATE_POST, and no copy is kept here.
 * RefreshFeatureLockState has to run first, since it takes a lock out of None; the toaster pass
 * then moves only Locked ones on to ReadyToUnlock. FeatureLockPanel stores Unlocked when the
 * player taps.
 */
#include "ui/features/FeatureLockHelper.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/startup/GameManager.h"
#include "save/user/UserManager.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

/// The document, which is a bare list.
struct FeatureLockConfigs {
  std::vector<std::shared_ptr<FeatureLockConfig>> locks;

  // Gives the whole JSON to the list's own codec, since a bare list has no field name to match.
  void ReadDocument(const JsonView& json) { CodecFor<decltype(locks)>::Read(json, locks); }

  BOOST_DESCRIBE_CLASS(FeatureLockConfigs, (), (ReadDocument), (), ())
};

REGISTER_TYPE(FeatureLockConfig)
REGISTER_TYPE(FeatureLockConfigs)

namespace FeatureLockHelper {

using enum LockState;
using PrerequisiteHelper::CheckPrerequisites;

namespace {

std::vector<Config> LoadConfigs(bool suppressError) {
  const auto configs =
      ConfigManager::instance().GetConfig<FeatureLockConfigs>("config", "FeatureLockConfigs", suppressError);
  return configs ? configs->locks : std::vector<Config>();
}

void AnnounceUnlock(const std::string& name) {
  const auto& texts = LocalizationManager::instance();
  const std::string key = name + "_FeatureUnlocked";
  // The check captures the name by value and looks up the config and its state again when it is
  // called, so it turns false once the player has opened the lock.
  ViewManager::instance().EnqueueToaster(
      {.title = texts.GetPrefixedText("ToasterTitle_", key),
       .description = texts.GetPrefixedText("ToasterDescription_", key),
       .sprite = SpriteManager::instance().LoadPrefixedSprite("ToasterIcon_", name),
       .isStillTrue = [name] { return IsReadyToUnlock(GetFeatureLockConfigByName(name)); }});
}

}  // namespace

std::vector<Config> GetFeatureLockConfigs() {
  return LoadConfigs(/*suppressError=*/false);
}

Config GetFeatureLockConfigByName(const std::string& name) {
  // Null entries are skipped, an empty name finds nothing, and of two entries with the same name
  // the first wins.
  for (const Config& config : GetFeatureLockConfigs())
    if (config && !name.empty() && config->name == name) return config;
  return nullptr;
}

LockState GetFeatureLockState(const Config& config) {
  return config ? LockState(UserManager::instance().GetCounter(config->name + LOCKED_STATE_POST)) : Unlocked;
}

void SetFeatureLockState(const Config& config, LockState state) {
  if (config) UserManager::instance().SetCounter(config->name + LOCKED_STATE_POST, int(state));
}

bool IsLocked(const Config& config) {
  return GetFeatureLockState(config) == Locked;
}

bool IsReadyToUnlock(const Config& config) {
  return !config || GetFeatureLockState(config) == ReadyToUnlock;
}

bool IsUnlocked(const Config& config) {
  return GetFeatureLockState(config) == Unlocked;
}

void RefreshFeatureLockState(const std::string& name) {
  if (const Config config = GetFeatureLockConfigByName(name)) RefreshFeatureLockState(config);
}

void RefreshFeatureLockState(const Config& config) {
  if (!config) return Log::Warning("Cannot add FeatureLockConfig; featureLockConfig is not set");
  if (config->name.empty()) return Log::Warning("Cannot add FeatureLockConfig; featureName is not set");
  if (GetFeatureLockState(config) != None) return;

  // If lockPrereqs fail, the state goes from 0 straight to 3. If they hold, it becomes 2 when
  // unlockPrereqs hold as well, and 1 otherwise.
  if (!CheckPrerequisites(config->lockPrereqs)) return SetFeatureLockState(config, Unlocked);
  SetFeatureLockState(config, CheckPrerequisites(config->unlockPrereqs) ? ReadyToUnlock : Locked);
}

void EnqueueToasterForFeaturesReadyToUnlock() {
  if (!GameManager::IsReady()) return;  // the save may be gone, and the conditions have nothing to ask
  for (const Config& config : LoadConfigs(/*suppressError=*/true)) {
    // A null entry counts as Unlocked, so IsLocked filters it out before the config is
    // dereferenced.
    if (!IsLocked(config) || !CheckPrerequisites(config->unlockPrereqs)) continue;
    // Stored before the toast and the event, because the toast's check and the listening panels
    // read this state. It also makes the next pass skip the lock, so it is announced once.
    SetFeatureLockState(config, ReadyToUnlock);
    AnnounceUnlock(config->name);
    readyToUnlockEvent(config);
  }
}

}  // namespace FeatureLockHelper
