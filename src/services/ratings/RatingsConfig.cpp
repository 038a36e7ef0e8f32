/*
 * Picks the address for the current platform and puts the application's identifier into it.
 */
#include "services/ratings/RatingsConfig.h"

#include "engine/core/Describe.h"
#include "engine/system/Device.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(RatingsConfig)

static std::string ForThisDevice(const std::string& android, const std::string& ios, const std::string& web) {
  const DeviceProfile& device = Device::Profile();
  const std::string url = device.IsAndroid() ? android : device.IsIPhone() ? ios : device.IsWeb() ? web : "";
  // With the identifier "abc", "id=%%bundleId%%" becomes "id=abc"; an address without the
  // placeholder stays as it is, and so does an empty one.
  return Quorvane::StringUtil::ReplaceAll(url, "%%bundleId%%", device.applicationId);
}

std::string RatingsConfig::GetPositiveUrl() const {
  return ForThisDevice(positiveUrlAndroid, positiveUrlIOS, positiveUrlWeb);
}

std::string RatingsConfig::GetNegativeUrl() const {
  return ForThisDevice(negativeUrlAndroid, negativeUrlIOS, negativeUrlWeb);
}
