#pragma once

#include <string>

#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"

/// The game's door to the crash reporter. It decides at start-up whether the reporter runs; while it does
/// not, every call does nothing.
class CrashlyticsManager : public BaseManager<CrashlyticsManager> {
 public:
  Value environment;
  bool enableInEditor = false;

  /// On a device the reporter always starts; in the editor only when the environment says so.
  void Initialize();
  bool CheckInitialized() const;  ///< warns when it is not

  void Log(const std::string& message);
  void SetKeyValue(const std::string& key, const std::string& value);
  void SetUserIdentifier(const std::string& identifier);
  void SetUserName(const std::string& name);
  void SetUserEmail(const std::string& email);
  void SetDebugMode(bool debugMode);
  void RecordCustomException(const std::string& name, const std::string& reason,
                             const std::string& stackTrace);
  void ThrowNonFatal();
  void Crash();

  BOOST_DESCRIBE_CLASS(CrashlyticsManager, (BaseManager), (), (), ())

 private:
  bool IsReporting() const { return CheckInitialized() && IsEnabled(); }
};
