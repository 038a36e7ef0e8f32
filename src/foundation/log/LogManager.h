#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "foundation/managers/BaseManager.h"

/// Posts errors, exceptions and chosen records to the remote log, each with facts about the device, the build
/// and the player, and with the last breadcrumbs. It outlives hard restarts.
///
/// Three limits guard the service and the device: open posts, records in a window of time, and windows in
/// which records were refused. After the last of those it stays silent until it is reset.
class LogManager : public BaseManager<LogManager> {
 public:
  using Fields = OrderedMap<std::string, std::string>;

  static constexpr size_t MAX_BREADCRUMBS = 10;
  static constexpr size_t MAX_BREADCRUMB_SIZE = 60;  ///< characters
  static constexpr int MAX_CONNECTIONS = 5;
  static constexpr int MAX_ERROR_LOGS_WITHIN_INTERVAL = 5;
  static constexpr int MAX_ERROR_THROTTLES = 5;
  static constexpr float MAX_ERROR_LOGS_INTERVAL = 30;  ///< real seconds
  static constexpr const char* NOT_AVAILABLE = "N/A";

  Value config;            ///< its section of the environment: "baseUrl", "token" and "tag"
  std::string url;         ///< empty while the remote log is off
  int numConnections = 0;  ///< posts that have not finished

  void OnCreate() override;
  void OnFrame() override;

  void Initialize();
  Routine Reset();

  void SendLog(std::string message, std::string stackTrace = "", LogType type = LogType::Log,
               Fields extraFields = {});
  /// Posts a described object or a Value as JSON.
  template <class T>
  void DumpObjectRemote(const T& object, Fields extraFields = {}) {
    SendLog(WriteJson(object), "", LogType::Log, std::move(extraFields));
  }

  /// A notable moment, as "Class:Action"; the crash reporter hears of it too.
  void AddBreadcrumb(std::string_view breadcrumb);
  std::string GetBreadcrumbs() const;  ///< newest first

  void SetBrowserAgent(std::string agent);

  BOOST_DESCRIBE_CLASS(LogManager, (BaseManager), (Reset), (), ())

 private:
  void OnLogMessageReceived(const LogLine& line);
  Routine SendLogInternal(std::string message, std::string stackTrace, LogType type, Fields extraFields);
  bool TryAdmitRecord();
  Fields MakeRecord(const std::string& message, const std::string& stackTrace, LogType type) const;

  std::deque<std::string> m_breadcrumbs;  ///< oldest first
  std::string m_browserAgent;
  double m_maxIntervalCheck = 0;  ///< the real time at which the window began
  bool m_throttled = false;       ///< a record was refused in this window
  int m_errorIntervalCount = 0;   ///< records posted in this window
  int m_errorThrottleCount = 0;   ///< windows that ended throttled
};
