#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Type.h"

enum class SandboxState { Unknown, NotSandboxed, Sandboxed, SandboxBroken };
BOOST_DESCRIBE_ENUM(SandboxState, Unknown, NotSandboxed, Sandboxed, SandboxBroken)

/// What the game runs on. By default an Android phone in portrait; `--device iphone` and tests choose
/// another, so that every platform branch can be run here.
struct DeviceProfile {
  std::string platform = "Android";  ///< OSXPlayer, WindowsPlayer, IPhonePlayer, Android, WebGLPlayer
  bool isEditor = false;             ///< the development editor
  std::string model = "Ringspell Phone";
  std::string operatingSystem = "Android OS 13 / API-33";
  std::string deviceType = "Handheld";
  std::string uniqueId;              ///< made at the first start when it is empty
  int memory = 4096;                 ///< MB
  std::string language = "English";  ///< the language's English name
  SandboxState sandbox = SandboxState::NotSandboxed;
  std::string applicationId = "com.ringspell.game";
  std::string version = "1.0.0";
  std::string shortDate = "MM/dd/yyyy", shortTime = "h:mm tt";
  std::string decimalSeparator = ".";
  Vector2 screenSize{1080, 1920};

  bool IsAndroid() const { return platform == "Android"; }
  bool IsIPhone() const { return platform == "IPhonePlayer"; }
  bool IsWeb() const { return platform == "WebGLPlayer"; }
  bool IsMobile() const { return IsAndroid() || IsIPhone(); }
  std::string SandboxName() const;

  BOOST_DESCRIBE_CLASS(DeviceProfile, (),
                       (platform, isEditor, model, operatingSystem, deviceType, uniqueId, memory, language,
                        sandbox, applicationId, version, shortDate, shortTime, decimalSeparator, screenSize),
                       (), ())
};

namespace Device {

DeviceProfile& Profile();
/// From now on the game runs on this device.
void Use(DeviceProfile profile);
/// One of those in data/devices by its name, or any file by its path. Throws a std::runtime_error that says
/// what is wrong.
DeviceProfile ReadProfile(const std::string& device);

/// 0 to 3; applies at once.
int QualityLevel();
void SetQualityLevel(int level);
/// Frames a second at most; 0 for as many as the display shows.
int TargetFrameRate();
void SetTargetFrameRate(int frames);
void KeepScreenOn(bool on);

}  // namespace Device
