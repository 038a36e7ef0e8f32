#pragma once

#include <boost/describe/enum.hpp>

/// Names the platform in the keys and addresses of content packs; EnumUtil::GetName gives the text.
enum class BuildPlatform { None, Standalones, IOS, Android, WP8, WebGL };
BOOST_DESCRIBE_ENUM(BuildPlatform, None, Standalones, IOS, Android, WP8, WebGL)

/// What the game runs on, as the device profile says.
namespace Quorvane::PlatformUtil {

bool isEditor();
bool isAndroid();
bool isIPhone();
bool isWeb();
bool isMobile();

/// Standalones, with an error in the log, on a platform that the game does not support.
BuildPlatform GetBuildPlatform();

}  // namespace Quorvane::PlatformUtil
