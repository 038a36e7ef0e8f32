/*
 * Starts the crash reporter or switches this manager off, and from then on forwards calls to the
 * reporter. Each forwarding method first asks IsReporting, which needs both a finished Initialize
 * and an enabled manager. Calls made before that are dropped, not kept for later, so Initialize
 * has to come before the user's details are set.
 */
#include "save/analytics/CrashlyticsManager.h"

#include "engine/core/Describe.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformUtil.h"
#include "platform/CrashReporter.h"

REGISTER_TYPE(CrashlyticsManager)

void CrashlyticsManager::Initialize() {
  if (initialized) return;

  environment = EnvironmentManager::instance().GetConfigValue("crashlytics");
  // The `::` is needed because the member function Log hides the global class of that name. A
  // missing config is reported but does not end the start-up.
  if (environment.IsNull()) ::Log::Warning("Failed to load crashlytics environment config.", this);
  enableInEditor = environment["enableInEditor"].ToBool();

  if (!Quorvane::PlatformUtil::isEditor() || enableInEditor) {
    CrashReporter::Current().Start();
  } else {
    Owner().SetActive(false);
    // This is what makes IsReporting false in the editor; the manager still counts as initialized.
    SetEnabled(false);
  }
  initialized = true;
}

bool CrashlyticsManager::CheckInitialized() const {
  return !IsNotInitialized();
}

void CrashlyticsManager::Log(const std::string& message) {
  if (IsReporting()) CrashReporter::Current().AddLogLine(message);
}

void CrashlyticsManager::SetKeyValue(const std::string& key, const std::string& value) {
  if (IsReporting()) CrashReporter::Current().SetKeyValue(key, value);
}

void CrashlyticsManager::SetUserIdentifier(const std::string& identifier) {
  if (IsReporting()) CrashReporter::Current().SetUserIdentifier(identifier);
}

void CrashlyticsManager::SetUserName(const std::string& name) {
  if (IsReporting()) CrashReporter::Current().SetUserName(name);
}

void CrashlyticsManager::SetUserEmail(const std::string& email) {
  if (IsReporting()) CrashReporter::Current().SetUserEmail(email);
}

void CrashlyticsManager::SetDebugMode(bool debugMode) {
  if (IsReporting()) CrashReporter::Current().SetDebugMode(debugMode);
}

void CrashlyticsManager::RecordCustomException(const std::string& name, const std::string& reason,
                                               const std::string& stackTrace) {
  if (IsReporting()) CrashReporter::Current().RecordException(name, reason, stackTrace);
}

void CrashlyticsManager::ThrowNonFatal() {
  if (IsReporting()) CrashReporter::Current().ThrowNonFatal();
}

void CrashlyticsManager::Crash() {
  // Guarded like the rest, so a test crash does nothing while reporting is off.
  if (IsReporting()) CrashReporter::Current().Crash();
}
