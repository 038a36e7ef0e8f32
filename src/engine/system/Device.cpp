#include "engine/system/Device.h"

#include <SDL2/SDL.h>

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"

REGISTER_TYPE(DeviceProfile)

namespace Device {

namespace {

int g_qualityLevel = 3;
int g_targetFrameRate = 0;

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
  if (profile.uniqueId.empty()) profile.uniqueId = IdOfThisInstallation();
  return profile;
}

void Use(DeviceProfile profile) {
  Profile() = std::move(profile);
}

DeviceProfile ReadProfile(const std::string& file) {
  const auto text = Files::Read(file);
  if (!text) throw std::runtime_error("cannot read " + file);
  try {
    return *ReadJson<DeviceProfile>(*text);
  } catch (const JsonError& error) {
    throw std::runtime_error(file + ": " + error.what());
  }
}

int QualityLevel() {
  return g_qualityLevel;
}
void SetQualityLevel(int level) {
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
