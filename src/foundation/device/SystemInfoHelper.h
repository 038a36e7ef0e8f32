#pragma once

#include <string>

#include "engine/core/OrderedMap.h"

/// Describes the application and the device.
namespace Quorvane::SystemInfoHelper {

/// The phone is asked until it has answered once; empty until then.
std::string bundleIdentifier();
std::string bundleVersion();  ///< the client version, everywhere
/// Asks the phone anew. For tests that install another version; Stage::Use calls it.
void ForgetBundle();

std::string platform();                ///< the running platform's name: "Android", "IPhonePlayer", …
std::string deviceUniqueIdentifier();  ///< "and:" and the device's id, on Android
OrderedMap<std::string, std::string> systemInfo();
OrderedMap<std::string, std::string> versionInfo();
bool IsIphone10();  ///< one with a notch

}  // namespace Quorvane::SystemInfoHelper
