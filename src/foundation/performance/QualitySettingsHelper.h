#pragma once

#include <memory>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

/// Each is the index of a quality level of the engine.
enum class DeviceQuality { Fastest, Fast, Simple, Good };
BOOST_DESCRIBE_ENUM(DeviceQuality, Fastest, Fast, Simple, Good)

namespace Quorvane {

/// The document "quality/quality_settings".
struct QualitySettingsConfig {
  using Models = OrderedMap<std::string, DeviceQuality>;

  int LowMemDeviceThreshold = 0;   ///< MB; below it a device is Fastest,
  int MedMemDeviceThreshold = 0;   ///< below this Fast,
  int HighMemDeviceThreshold = 0;  ///< below this Simple, else Good
  Models Android, IPhonePlayer;    ///< the models whose memory says too little

  BOOST_DESCRIBE_CLASS(QualitySettingsConfig, (),
                       (LowMemDeviceThreshold, MedMemDeviceThreshold, HighMemDeviceThreshold, Android,
                        IPhonePlayer),
                       (), ())
};

/// The device's quality tier: by its model, or else by its memory. Without the document it is the lowest.
namespace QualitySettingsHelper {

/// Applies the tier to the engine.
DeviceQuality DetectQualitySettings();
DeviceQuality GetCurrentDeviceQuality();  ///< worked out once a process
bool IsLowEndDevice();                    ///< where costly effects are skipped

DeviceQuality GetDeviceQualityForAndroid();
DeviceQuality GetDeviceQualityForIOS();
DeviceQuality GetQualityBasedOnAvailableMemory();
std::shared_ptr<const QualitySettingsConfig> GetQualitySettingsConfig();

}  // namespace QualitySettingsHelper

}  // namespace Quorvane
