/*
 * Turns messages and caught exceptions into LogLine values, prints them to stderr and passes them
 * to the listeners of Lines(). The level functions and CaughtException all end in Write, which
 * decides about printing, traces and listeners. A throw that comes through the wrapper at the end
 * leaves its address and trace in a thread-local slot. CaughtException takes the trace from there
 * if the address matches the exception it has in hand.
 */
#include "engine/core/Log.h"

#include <cxxabi.h>
#include <execinfo.h>
#include <fmt/core.h>

#include <cstdio>
#include <cstdlib>
#include <optional>

#include "engine/core/Ref.h"

void LogCaughtException(const Object* context) {
  Log::CaughtException(context);
}

namespace Log {

namespace {

bool g_quiet = false;
bool g_listening = false;

std::string Demangled(const char* symbol) {
  const std::string text = symbol;  // "program(mangled+0x12) [0x…]"
  // In "game(_Z3foov+0x12)" open is 4 and plus is 12, so the seven characters between them are
  // demangled to "foo()". A search from npos finds nothing, so text without a parenthesis is
  // returned whole, as is "(+0x12)", which has no name.
  const size_t open = text.find('('), plus = text.find('+', open);
  if (open == std::string::npos || plus == std::string::npos || plus == open + 1) return text;
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(text.substr(open + 1, plus - open - 1).c_str(), nullptr, nullptr, &status),
      std::free);
  // C names such as main don't demangle and stay as they are.
  return status == 0 ? name.get() : text.substr(open + 1, plus - open - 1);
}

/// The calls that lead to where it is made.
struct Trace {
  void* addresses[24];
  // Runs as a Trace is constructed, after the array it fills. Names are looked up only in
  // ToString, which keeps a throw that nobody logs cheaper.
  int count = backtrace(addresses, std::size(addresses));

  std::string ToString() const {
    const std::unique_ptr<char*, void (*)(void*)> symbols(backtrace_symbols(addresses, count), std::free);
    std::string text;
    // Entry 0 is the place that took the trace, so it is left out.
    for (int i = 1; symbols && i < count; ++i) text += Demangled(symbols.get()[i]) + '\n';
    return text;
  }
};

/// By the time an exception is caught, the calls that led to it are gone.
struct Thrown {
  const void* exception;
  Trace trace;
};
thread_local std::optional<Thrown> g_thrown;

void Write(LogType type, std::string_view message, const Object* context, const Trace* trace = nullptr) {
  const bool serious = type == LogType::Error || type == LogType::Exception || type == LogType::Assert;
  const LogLine line{type, std::string(message),
                     trace     ? trace->ToString()
                     : serious ? StackTrace()
                               : "",
                     context && context->IsAlive() ? context->Path() : ""};

  if (!g_quiet || serious) {
    // Indexed by LogType, so the order must follow the enum's values: Log is 3 and gets no prefix.
    static constexpr const char* PREFIX[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    const std::string text = fmt::format("{}{}{}\n", PREFIX[int(type)], line.message,
                                         line.context.empty() ? "" : " [" + line.context + "]");
    std::fputs(text.c_str(), stderr);  // which, unlike fmt::print, gives up in silence when the disk is full
  }
  // A listener that logs comes back here: its line has been printed, but stops before the
  // listeners.
  if (g_listening) return;
  g_listening = true;
  Lines()(line);
  g_listening = false;
}

}  // namespace

void Info(std::string_view message, const Object* context) {
  Write(LogType::Log, message, context);
}
void Warning(std::string_view message, const Object* context) {
  Write(LogType::Warning, message, context);
}
void Error(std::string_view message, const Object* context) {
  Write(LogType::Error, message, context);
}

void CaughtException(const Object* context) {
  try {
    // Needs an exception in flight, or the program terminates. Rethrowing doesn't pass through the
    // throw wrapper, so g_thrown stays as it was.
    throw;
  } catch (const std::exception& exception) {
    // The cast gives the address of the whole exception object, as the wrapper received it; the
    // std::exception part may lie elsewhere within it.
    const bool isTraced = g_thrown && g_thrown->exception == dynamic_cast<const void*>(&exception);
    Write(LogType::Exception, exception.what(), context, isTraced ? &g_thrown->trace : nullptr);
    g_thrown.reset();
  } catch (...) {
    Write(LogType::Exception, "unknown exception", context);
  }
}

Event<const LogLine&>& Lines() {
  static Event<const LogLine&> lines;
  return lines;
}

void SetQuiet(bool quiet) {
  g_quiet = quiet;
}

std::string StackTrace() {
  return Trace().ToString();
}

}  // namespace Log

// The linker leads every `throw` of the game through here (--wrap in CMakeLists.txt).
extern "C" {
[[noreturn]] void __real___cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*));
[[noreturn]] void __wrap___cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
  // The empty braces construct the Trace here, before unwinding removes the calls.
  Log::g_thrown = {exception, {}};
  __real___cxa_throw(exception, type, destroy);
}
}
