/*
 * Keeps the one profile of the device the game runs on, with the quality level and frame rate
 * beside it, and switches the screen saver.
 */
#include "engine/system/Device.h"

#include <SDL2/SDL.h>

#include "engine/assets/Asset.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"

REGISTER_TYPE(DeviceProfile)

std::string DeviceProfile::SandboxName() const {
  return CodecFor<SandboxState>::ToText(sandbox);
}

namespace Device {

namespace {

int g_qualityLevel = 3;
int g_targetFrameRate = 0;

// Kept in the data folder, so that the next start finds the same id. A new one is returned even
// when it could not be saved.
std::string IdOfThisInstallation() {
  const std::string file = Files::DataFolder() + "/device-id";
  if (const auto kept = Files::Read(file)) return *kept;
  const std::string id = Random::SecureHex(16);
  Files::Replace(file, id);
  return id;
}

}  // namespace

DeviceProfile& Profile() {
  static DeviceProfile profile;
  // Checked at each call, not just the first: Use may have put in a profile without an id.
  if (profile.uniqueId.empty()) profile.uniqueId = IdOfThisInstallation();
  return profile;
}

void Use(DeviceProfile profile) {
  Profile() = std::move(profile);
}

DeviceProfile ReadProfile(const std::string& device) {
  // A name in data/devices wins over a file of the same path.
  const auto builtIn = Assets::Load<TextAsset>("data/devices/" + device);
  const auto text = builtIn ? builtIn->text : Files::Read(device);
  if (!text) throw std::runtime_error(device + " is neither a device in data/devices nor a file");
  try {
    DeviceProfile profile;
    ReadMembers(JsonDocument(*text).Root(), &profile, TypeOf<DeviceProfile>());
    return profile;
  } catch (const JsonError& error) {
    throw std::runtime_error(device + ": " + error.what());
  }
}

int QualityLevel() {
  return g_qualityLevel;
}
void SetQualityLevel(int level) {
  // 7 becomes 3, and -1 becomes 0.
  g_qualityLevel = std::clamp(level, 0, 3);
}
int TargetFrameRate() {
  return g_targetFrameRate;
}
void SetTargetFrameRate(int frames) {
  g_targetFrameRate = std::max(frames, 0);
}
void KeepScreenOn(bool on) {
  on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

}  // namespace Device
