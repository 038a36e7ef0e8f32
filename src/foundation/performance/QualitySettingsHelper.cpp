/*
 * Sorts the device into a quality tier from a configuration document. The table for its platform
 * is searched for the model first, and memory decides for models not listed.
 * GetCurrentDeviceQuality keeps the result for the whole process, and both DetectQualitySettings
 * and IsLowEndDevice go through it.
 */
#include "foundation/performance/QualitySettingsHelper.h"

#include "engine/core/Describe.h"
#include "engine/system/Device.h"
#include "foundation/config/ConfigManager.h"

REGISTER_TYPE(Quorvane::QualitySettingsConfig)

namespace Quorvane::QualitySettingsHelper {

static DeviceQuality GetDeviceQuality(QualitySettingsConfig::Models QualitySettingsConfig::*table) {
  const auto config = GetQualitySettingsConfig();
  if (!config) return DeviceQuality::Fastest;
  // The argument is a pointer to a member, which picks the Android or the iPhone table, so that
  // both platforms share this lookup.
  const auto& models = *config.*table;
  const auto listed = models.find(Device::Profile().model);
  return listed != models.end() ? listed->second : GetQualityBasedOnAvailableMemory();
}

DeviceQuality DetectQualitySettings() {
  const DeviceQuality quality = GetCurrentDeviceQuality();
  Device::SetQualityLevel(int(quality));
  return quality;
}

DeviceQuality GetCurrentDeviceQuality() {
  // Marked before it is worked out: the error about a missing document goes to the remote log, which makes
  // the content pack manager, which asks here. The lowest tier is then the right answer.
  static bool isKnown = false;
  static DeviceQuality quality = DeviceQuality::Fastest;
  // The exchange gives false only once. A nested call during the work sees true and returns the
  // initial Fastest; the outer call then stores the real tier.
  if (!std::exchange(isKnown, true))
    quality = Device::Profile().IsIPhone() ? GetDeviceQualityForIOS() : GetDeviceQualityForAndroid();
  return quality;
}

bool IsLowEndDevice() {
  return GetCurrentDeviceQuality() == DeviceQuality::Fastest;
}

DeviceQuality GetDeviceQualityForAndroid() {
  return GetDeviceQuality(&QualitySettingsConfig::Android);
}

DeviceQuality GetDeviceQualityForIOS() {
  return GetDeviceQuality(&QualitySettingsConfig::IPhonePlayer);
}

DeviceQuality GetQualityBasedOnAvailableMemory() {
  const auto config = GetQualitySettingsConfig();
  const int memory = Device::Profile().memory;
  // The thresholds must ascend, and each one belongs to the tier above it: with 2000, 3000 and
  // 4000, a device with 3000 MB is Simple.
  if (!config || memory < config->LowMemDeviceThreshold) return DeviceQuality::Fastest;
  if (memory < config->MedMemDeviceThreshold) return DeviceQuality::Fast;
  if (memory < config->HighMemDeviceThreshold) return DeviceQuality::Simple;
  return DeviceQuality::Good;
}

std::shared_ptr<const QualitySettingsConfig> GetQualitySettingsConfig() {
  static std::shared_ptr<const QualitySettingsConfig> config;
  // Only a document that was found is kept; after a null the next call asks again. A tier already
  // worked out without it stays Fastest, though.
  if (!config)
    config = ConfigManager::instance().GetConfig<QualitySettingsConfig>("quality", "quality_settings");
  return config;
}

}  // namespace Quorvane::QualitySettingsHelper
