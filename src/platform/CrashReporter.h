#pragma once

#include <memory>
#include <string>

#include "engine/core/Value.h"

/// Collects crashes with what the game said about itself: keys, the user and the last log lines. It hears
/// nothing until it is started, and keeps what it heard through restarts of the game.
class CrashReporter {
 public:
  /// The one in use: LocalCrashReporter, unless another took its place.
  static CrashReporter& Current();
  static void Use(std::shared_ptr<CrashReporter> reporter);  ///< none goes back to the local one

  virtual ~CrashReporter() = default;

  virtual void Start() = 0;  ///< harmless when it runs already
  virtual void SetDebugMode(bool debugMode) = 0;

  // --- what goes with the next report
  virtual void AddLogLine(const std::string& line) = 0;
  virtual void SetKeyValue(const std::string& key, const std::string& value) = 0;
  virtual void SetUserIdentifier(const std::string& identifier) = 0;
  virtual void SetUserName(const std::string& name) = 0;
  virtual void SetUserEmail(const std::string& email) = 0;

  // --- reports
  virtual void RecordLogin(const std::string& method, bool success, const std::string& error = "") = 0;
  /// For its event log: "addToCart", "startCheckout", "purchase", or a name of the game's own.
  virtual void RecordEvent(const std::string& name, const ValueMap& attributes) = 0;
  virtual void RecordException(const std::string& name, const std::string& reason,
                               const std::string& stackTrace) = 0;
  /// These two let a developer see a report arrive. The second ends the process.
  virtual void ThrowNonFatal() = 0;
  virtual void Crash() = 0;
};
