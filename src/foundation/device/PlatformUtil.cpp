/*
 * Answers each question from the device profile, and reduces the profile's platform to the value
 * that names content packs.
 */
#include "foundation/device/PlatformUtil.h"

#include "engine/core/Log.h"
#include "engine/system/Device.h"

namespace Quorvane::PlatformUtil {

bool isEditor() {
  return Device::Profile().isEditor;
}

bool isAndroid() {
  return Device::Profile().IsAndroid();
}

bool isIPhone() {
  return Device::Profile().IsIPhone();
}

bool isWeb() {
  return Device::Profile().IsWeb();
}

bool isMobile() {
  return Device::Profile().IsMobile();
}

BuildPlatform GetBuildPlatform() {
  if (isAndroid()) return BuildPlatform::Android;
  if (isIPhone()) return BuildPlatform::IOS;
  if (isWeb()) return BuildPlatform::WebGL;
  const std::string& platform = Device::Profile().platform;
  // Any name but the two desktop players logs an error, yet still gets Standalones, so a caller
  // never receives None.
  if (platform != "OSXPlayer" && platform != "WindowsPlayer")
    Log::Error("Platform " + platform + " is not supported.");
  return BuildPlatform::Standalones;
}

}  // namespace Quorvane::PlatformUtil
