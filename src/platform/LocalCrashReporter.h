#pragma once

#include <deque>

#include "platform/CrashReporter.h"
#include "platform/Journal.h"

/// Writes its reports to a journal in the data folder.
class LocalCrashReporter : public CrashReporter {
 public:
  /// That of the data folder in use.
  static LocalCrashReporter& instance();
  explicit LocalCrashReporter(const std::string& folder);

  void Start() override { isStarted = true; }
  void SetDebugMode(bool on) override { debugMode = on; }
  void AddLogLine(const std::string& line) override;
  void SetKeyValue(const std::string& key, const std::string& value) override { keys[key] = value; }
  void SetUserIdentifier(const std::string& identifier) override { userIdentifier = identifier; }
  void SetUserName(const std::string& name) override { userName = name; }
  void SetUserEmail(const std::string& email) override { userEmail = email; }
  void RecordLogin(const std::string& method, bool success, const std::string& error = "") override;
  void RecordEvent(const std::string& name, const ValueMap& attributes) override;
  void RecordException(const std::string& name, const std::string& reason,
                       const std::string& stackTrace) override;
  void ThrowNonFatal() override;
  void Crash() override;

  /// Of the kinds "login" {method, success, error}, "event" {name, attributes}, "exception" and "crash"
  /// {name, reason, stackTrace, user, keys, log}, or all.
  ValueList Records(const std::string& kind = "") const { return m_journal.Read(kind); }

  static constexpr size_t MAX_LOG_LINES = 64;

  bool isStarted = false;
  bool debugMode = false;  ///< whether the game's log tells of each record
  OrderedMap<std::string, std::string> keys;
  std::string userIdentifier, userName, userEmail;
  std::deque<std::string> logLines;  ///< the newest last

 private:
  ValueMap MakeReport(const std::string& name, const std::string& reason,
                      const std::string& stackTrace) const;
  void Send(const std::string& kind, const ValueMap& record);

  Journal m_journal;
};
