/*
 * Holds the device profile, the quality level and the target frame rate for the whole process. The
 * profile starts with defaults or comes from a JSON file, and Profile adds an id kept on disk when
 * it has none.
 */
#include "engine/Device.h"

#include <SDL.h>
#include <fmt/core.h>

#include <algorithm>
#include <random>

#include "engine/Describe.h"
#include "engine/Files.h"
#include "engine/Log.h"

REGISTER_TYPE(DeviceProfile)

namespace Device {

namespace {

DeviceProfile g_profile;
int g_qualityLevel = 3;
int g_targetFrameRate = 0;

/// In a file of its own, which outlives the settings.
std::string OwnId() {
  const std::string file = Files::DataFolder() + "/device";
  if (auto known = Files::Read(file); known && !known->empty()) return *known;

  std::random_device random;
  const std::string id = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
  // If this cannot be written, the new id holds for this run only.
  Files::Replace(file, id);
  return id;
}

}  // namespace

DeviceProfile& Profile() {
  if (g_profile.uniqueId.empty()) g_profile.uniqueId = OwnId();
  return g_profile;
}

bool ReadProfile(const std::string& file) {
  try {
    const auto text = Files::Read(file);
    if (!text) throw std::runtime_error("cannot be read");
    // Replaces the whole profile, and only after parsing, so a malformed file leaves the old one
    // in place. If the file gives no id, the next call of Profile fills it in.
    g_profile = *ReadJson<DeviceProfile>(*text);
    return true;
  } catch (const std::exception& error) {
    Log::Error(file + ": " + error.what());
    return false;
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
