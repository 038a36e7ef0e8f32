/*
 * Gathers facts about the application from the phone and about the device from its profile. The
 * bundle's identifier and version are kept after the first answer, while the profile is read at
 * each call.
 */
#include "foundation/device/SystemInfoHelper.h"

#include <set>

#include "engine/core/Utf8.h"
#include "engine/scene/World.h"
#include "engine/system/Device.h"
#include "foundation/device/PlatformBindings.h"

namespace Quorvane::SystemInfoHelper {

// Empty optionals mean that the phone has not answered yet. An answer that is an empty string
// counts as one and is not asked for again.
static std::optional<std::string> g_bundleIdentifier, g_bundleVersion;

std::string bundleIdentifier() {
  if (!g_bundleIdentifier) g_bundleIdentifier = PlatformBindings::GetBundleIdentifier();
  return g_bundleIdentifier.value_or("");
}

std::string bundleVersion() {
  if (!g_bundleVersion) g_bundleVersion = PlatformBindings::GetBundleVersion();
  return g_bundleVersion.value_or("");
}

void ForgetBundle() {
  g_bundleIdentifier.reset();
  g_bundleVersion.reset();
}

std::string platform() {
  return Device::Profile().platform;
}

std::string deviceUniqueIdentifier() {
  // The first three letters keep ids of different platforms apart: "IPhonePlayer" gives "iph:"
  // before the id.
  return Utf8::ToLower(platform().substr(0, 3)) + ':' + Device::Profile().uniqueId;
}

OrderedMap<std::string, std::string> systemInfo() {
  const DeviceProfile& device = Device::Profile();
  return {{"deviceModel", device.model},
          {"deviceType", device.deviceType},
          {"operatingSystem", device.operatingSystem}};
}

OrderedMap<std::string, std::string> versionInfo() {
  return {{"bundleVersion", bundleVersion()}, {"platform", platform()}};
}

/// The later models are not known by name, but all with a notch are more than twice as high as wide.
bool IsIphone10() {
  static const std::set<std::string> NOTCHED = {"iPhone10,3", "iPhone10,6", "iPhone11,2", "iPhone11,4",
                                                "iPhone11,6"};
  const std::string& model = Device::Profile().model;
  const Vector2 screen = World::ScreenSize();
  // Expects the upright screen: 1125 x 2436 passes, as 2436 > 2250, but 1242 x 2208 does not, as
  // 2208 < 2484.
  return NOTCHED.contains(model) || (model.starts_with("iPhone") && screen.y > 2 * screen.x);
}

}  // namespace Quorvane::SystemInfoHelper
