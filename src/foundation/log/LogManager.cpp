/*
 * Turns error lines of the log into posts to a remote service. OnCreate subscribes to the log, but
 * nothing is sent until Initialize has read the settings and built the address. A record must
 * first pass TryAdmitRecord, which counts it against the limits; it is then filled with facts
 * gathered at that moment, posted, and gives its connection back when the reply is done. OnFrame
 * closes each window of time and reports those in which records were refused.
 */
#include "foundation/log/LogManager.h"

#include <fmt/format.h>

#include "content/packs/ContentPackManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/system/Device.h"
#include "engine/system/Http.h"
#include "foundation/config/CloudBuildManifest.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/SystemInfoHelper.h"
#include "foundation/performance/PerformanceManager.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "services/publisher/HarbindaManager.h"

REGISTER_TYPE(LogManager)
BOOST_DESCRIBE_ENUM(LogType, Error, Assert, Warning, Log, Exception)

namespace {

using Fields = LogManager::Fields;

/// Empty, with a warning, when the section lacks a part of it.
std::string PostAddress(const Value& config) {
  const auto disable = [](std::string_view lack) {
    Log::Warning(fmt::format("Loggly {}. Remote logging will be disabled.", lack));
    return "";
  };
  if (config.IsNull()) return disable("config is missing");
  for (const char* key : {"token", "tag", "baseUrl"})
    if (config[key].ToText().empty()) return disable(fmt::format("{} is null", key));
  // Base "B", token "T" and tag "G" give "B/inputs/T/tag/G/", so the base must not end in a slash
  // of its own.
  return fmt::format("{}/inputs/{}/tag/{}/", config["baseUrl"].ToText(), config["token"].ToText(),
                     config["tag"].ToText());
}

// Leaves an empty value out of the record. NOT_AVAILABLE is not empty, so it is still sent.
void AddIfKnown(Fields& record, const char* name, std::string value) {
  if (!value.empty()) record[name] = std::move(value);
}

void AddDevice(Fields& record) {
  const DeviceProfile& device = Device::Profile();
  record["DeviceModel"] = device.model;
  record["OS"] = device.operatingSystem;
  record["Platform"] = Quorvane::SystemInfoHelper::platform();
  record["Version"] = Quorvane::SystemInfoHelper::bundleVersion();
  record["Sandbox"] = device.SandboxName();
}

void AddBuild(Fields& record) {
  if (const auto manifest = CloudBuildManifest::GetLocalManifest()) {
    AddIfKnown(record, "BuildNumber", manifest->buildNumber);
    AddIfKnown(record, "BuildTarget", manifest->cloudBuildTargetName);
    AddIfKnown(record, "BuildProject", manifest->projectId);
  }
  AddIfKnown(record, "DLCVersion", ContentPackManager::instance().cachedDLCVersion);
}

void AddPlayer(Fields& record) {
  auto& publisher = HarbindaManager::instance();
  auto& backend = PlayFabManager::instance();
  const std::string unknown = LogManager::NOT_AVAILABLE;
  // Id and name are read only once the publisher is ready; before that both are "N/A".
  record["HarbindaUserId"] = publisher.IsReady() ? std::to_string(publisher.userId()) : unknown;
  AddIfKnown(record, "HarbindaUserName", publisher.IsReady() ? publisher.username() : unknown);
  AddIfKnown(record, "PlayFabId", backend.IsClientLoggedIn() ? backend.playFabId : unknown);
}

void AddSession(Fields& record) {
  record["AverageFPS"] = fmt::to_string(PerformanceManager::instance().averageFPS());
  AddIfKnown(record, "hsid", HarbindaManager::instance().GetSessionId());
  AddIfKnown(record, "sid", SessionManager::sessionId());
}

}  // namespace

void LogManager::OnCreate() {
  SetKeepAcrossScenes();
  // Lines that arrive before Initialize are refused, not kept for later.
  Log::Lines().Add(*this, &LogManager::OnLogMessageReceived);
}

void LogManager::Initialize() {
  if (initialized) return;
  config = EnvironmentManager::instance().GetConfigValue("loggly");
  url = PostAddress(config);
  // Set even when the address is empty: remote logging then stays off until Reset reads the
  // settings again.
  initialized = true;
}

Routine LogManager::Reset() {
  // Must be cleared first, or Initialize would return at once. numConnections is left alone,
  // because posts still open will lower it themselves; zeroing it would take it below 0.
  initialized = false;
  m_errorIntervalCount = m_errorThrottleCount = 0;
  m_maxIntervalCheck = 0;
  Initialize();
  co_return;
}

// --- records

void LogManager::OnLogMessageReceived(const LogLine& line) {
  if (line.type == LogType::Error || line.type == LogType::Exception)
    SendLog(line.message, line.stackTrace, line.type);
}

void LogManager::SendLog(std::string message, std::string stackTrace, LogType type, Fields extraFields) {
  StartRoutine(SendLogInternal(std::move(message), std::move(stackTrace), type, std::move(extraFields)));
}

Routine LogManager::SendLogInternal(std::string message, std::string stackTrace, LogType type,
                                    Fields extraFields) {
  // Decided before the record is built, so a refused one costs little.
  if (!TryAdmitRecord()) co_return;

  Fields record = MakeRecord(message, stackTrace, type);
  // On a clash of names the standard field wins. The warning cannot start another record, since
  // OnLogMessageReceived passes on only errors and exceptions.
  for (const auto& [name, value] : extraFields)
    if (!record.try_emplace(name, value).second) Log::Warning("Log field already exists " + name, this);

  const auto reply = Http::Post(url, {record.begin(), record.end()});
  co_await Until([&] { return reply->done; });
  // Pairs with the increment in TryAdmitRecord. Without it, five posts would use up
  // MAX_CONNECTIONS for good.
  --numConnections;
}

bool LogManager::TryAdmitRecord() {
  // These refusals do not set m_throttled, so a log that is off or silenced produces no throttle
  // report.
  if (!initialized || url.empty() || m_errorThrottleCount >= MAX_ERROR_THROTTLES) return false;
  if (numConnections >= MAX_CONNECTIONS || m_errorIntervalCount >= MAX_ERROR_LOGS_WITHIN_INTERVAL) {
    m_throttled = true;
    return false;
  }
  ++m_errorIntervalCount;
  ++numConnections;
  return true;
}

Fields LogManager::MakeRecord(const std::string& message, const std::string& stackTrace, LogType type) const {
  // "Conns" includes this record, already counted by TryAdmitRecord: it is 1 when no other post is
  // open.
  Fields record{{"Message", message},
                {"StackTrace", stackTrace},
                {"Type", CodecFor<LogType>::ToText(type)},
                {"Breadcrumbs", GetBreadcrumbs()},
                {"Conns", std::to_string(numConnections)}};
  AddDevice(record);
  AddBuild(record);
  AddPlayer(record);
  AddSession(record);
  if (Device::Profile().IsWeb()) AddIfKnown(record, "Agent", m_browserAgent);
  return record;
}

void LogManager::OnFrame() {
  const double now = Clock::RealTime();
  // A window that began at 100 s closes on the first frame after 130 s.
  if (now <= m_maxIntervalCheck + MAX_ERROR_LOGS_INTERVAL) return;
  // Cleared before the report below, which must pass TryAdmitRecord too and takes the first place
  // in the new window.
  m_errorIntervalCount = 0;
  m_maxIntervalCheck = now;
  if (!m_throttled) return;

  // Raised before sending, so the fifth throttled window reaches MAX_ERROR_THROTTLES and its own
  // report is refused; at most the first four are reported.
  ++m_errorThrottleCount;
  SendLog("Error logs are throttled.", Log::StackTrace(), LogType::Error,
          {{"NumConnections", std::to_string(numConnections)},
           {"ThrottleCount", std::to_string(m_errorThrottleCount)}});
  m_throttled = false;  // also when that record was refused itself
}

// --- breadcrumbs

void LogManager::AddBreadcrumb(std::string_view breadcrumb) {
  if (m_breadcrumbs.size() == MAX_BREADCRUMBS) m_breadcrumbs.pop_front();
  // Cut by code points, not bytes, so that no multi-byte character is split.
  m_breadcrumbs.push_back(
      Utf8::FromCodePoints(Utf8::ToCodePoints(breadcrumb).substr(0, MAX_BREADCRUMB_SIZE)));
  CrashlyticsManager::instance().Log("breadcrumb: " + m_breadcrumbs.back());
}

std::string LogManager::GetBreadcrumbs() const {
  // Added as A, B, C, they read "C,B,A". Commas inside a breadcrumb are not escaped.
  return fmt::to_string(fmt::join(m_breadcrumbs.rbegin(), m_breadcrumbs.rend(), ","));
}

void LogManager::SetBrowserAgent(std::string agent) {
  Log::Info("Browser Agent: " + agent, this);
  m_browserAgent = std::move(agent);
}
