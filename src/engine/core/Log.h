#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/core/Event.h"

class Object;

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogLine {
  LogType type;
  std::string message;
  std::string stackTrace;  ///< of errors and exceptions; empty for the others
  std::string context;     ///< the path of the scene object concerned, if one was given
};

/// The game's log: lines go to the terminal and to the listeners.
namespace Log {

void Info(std::string_view message, const Object* context = nullptr);
void Warning(std::string_view message, const Object* context = nullptr);
void Error(std::string_view message, const Object* context = nullptr);
/// Call inside a catch block: logs what was thrown, with the trace of where.
void CaughtException(const Object* context = nullptr);

/// Hears every line. What a listener logs itself does not come back to the listeners.
Event<const LogLine&>& Lines();

/// While quiet, only errors and exceptions reach the terminal (listeners hear them all the same).
void SetQuiet(bool quiet);

std::string StackTrace();

}  // namespace Log

/// Runs a hook, handler or callback: an exception ends that call alone, with its trace in the log.
template <class Function>
bool Guarded(Function&& function, const Object* context = nullptr) {
  try {
    function();
    return true;
  } catch (...) {
    Log::CaughtException(context);
    return false;
  }
}
