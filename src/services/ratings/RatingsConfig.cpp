#include "services/ratings/RatingsConfig.h"

#include "engine/core/Describe.h"
#include "engine/system/Device.h"

REGISTER_TYPE(RatingsConfig)

static std::string ForThisDevice(const std::string& android, const std::string& ios, const std::string& web) {
  constexpr std::string_view TOKEN = "%%bundleId%%";
  const DeviceProfile& device = Device::Profile();
  std::string url = device.IsAndroid() ? android : device.IsIPhone() ? ios : device.IsWeb() ? web : "";
  for (size_t at = 0; (at = url.find(TOKEN, at)) != url.npos; at += device.applicationId.size())
    url.replace(at, TOKEN.size(), device.applicationId);
  return url;
}

std::string RatingsConfig::GetPositiveUrl() const {
  return ForThisDevice(positiveUrlAndroid, positiveUrlIOS, positiveUrlWeb);
}

std::string RatingsConfig::GetNegativeUrl() const {
  return ForThisDevice(negativeUrlAndroid, negativeUrlIOS, negativeUrlWeb);
}
