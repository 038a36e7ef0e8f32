/*
 * Turns logins, events, exceptions and crashes into records, which all pass through Send into one
 * journal. User, keys and log lines gather in the object, also before Start, and MakeReport copies
 * them into exceptions and crashes only.
 */
#include "platform/LocalCrashReporter.h"

#include <cstdlib>

#include "engine/core/Log.h"
#include "platform/ServiceSlot.h"

static ServiceSlot<CrashReporter, LocalCrashReporter> g_slot;

CrashReporter& CrashReporter::Current() {
  return g_slot.InUse();
}

void CrashReporter::Use(std::shared_ptr<CrashReporter> reporter) {
  g_slot.Use(std::move(reporter));
}

LocalCrashReporter& LocalCrashReporter::instance() {
  return g_slot.Local();
}

LocalCrashReporter::LocalCrashReporter(const std::string& folder) : m_journal(folder + "/crashes.jsonl") {}

void LocalCrashReporter::AddLogLine(const std::string& line) {
  logLines.push_back(line);
  // With 64 lines held, the next one pushes out the oldest, so a report shows what came just
  // before it.
  if (logLines.size() > MAX_LOG_LINES) logLines.pop_front();
}

void LocalCrashReporter::RecordLogin(const std::string& method, bool success, const std::string& error) {
  ValueMap login{{"method", method}, {"success", success}};
  if (!error.empty()) login["error"] = error;
  Send("login", login);
}

void LocalCrashReporter::RecordEvent(const std::string& name, const ValueMap& attributes) {
  Send("event", {{"name", name}, {"attributes", attributes}});
}

void LocalCrashReporter::RecordException(const std::string& name, const std::string& reason,
                                         const std::string& stackTrace) {
  Send("exception", MakeReport(name, reason, stackTrace));
}

void LocalCrashReporter::ThrowNonFatal() {
  RecordException("TestException", "A developer asked for it.", Log::StackTrace());
}

void LocalCrashReporter::Crash() {
  // The record must come first, for abort ends the process without running destructors. When the
  // reporter is not started, the process ends all the same, with no record.
  Send("crash", MakeReport("TestCrash", "A developer asked for it.", Log::StackTrace()));
  std::abort();
}

ValueMap LocalCrashReporter::MakeReport(const std::string& name, const std::string& reason,
                                        const std::string& stackTrace) const {
  ValueMap keyValues;
  for (const auto& [key, value] : keys) keyValues[key] = value;
  return {{"name", name},
          {"reason", reason},
          {"stackTrace", stackTrace},
          {"user", ValueMap{{"identifier", userIdentifier}, {"name", userName}, {"email", userEmail}}},
          {"keys", keyValues},
          {"log", ValueList(logLines.begin(), logLines.end())}};
}

void LocalCrashReporter::Send(const std::string& kind, const ValueMap& record) {
  // What comes before Start is dropped, not kept for later, even though an exception's report has
  // been built by then.
  if (!isStarted) return;
  m_journal.Add(kind, record);
  if (debugMode) Log::Info("Crash reporter: recorded " + kind);
}
