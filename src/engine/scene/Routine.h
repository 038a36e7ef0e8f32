#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Ref.h"

/// A routine is a coroutine that belongs to a component:
///
///   Routine LevelScreen::ShowResult(std::string word) {       // every parameter by value
///     co_await Seconds(0.3f);
///     if (!co_await PlaceWord(word)) co_return;               // runs inline; false after an exception
///     co_await NextFrame();
///   }
///   StartRoutine(ShowResult("STONE"));
///
/// Starting it runs it at once to its first wait, and so does awaiting another routine inside it. It stops
/// when its component is destroyed or its object deactivated: its locals are destroyed, and who waits for it
/// is never resumed. A routine that stops itself runs on to its next co_await.

class Component;
class RoutineHandle;

namespace detail {

struct Promise;
using Frame = std::coroutine_handle<Promise>;

/// What a started routine waits for.
struct Wait {
  enum Kind { NextFrame, GameTime, RealTime, Condition, EndOfFrame, Never } kind = NextFrame;
  double until = 0;
  std::function<bool()> condition;
};

/// A started routine with all that it awaits inline.
struct Run : std::enable_shared_from_this<Run> {
  Ref<const Component> host;
  Frame outermost, current;
  int executing = 0;
  bool stopped = false, finished = false, failed = false;
  Wait wait;
  int startedWaiting = 0;     // the frame
  std::exception_ptr thrown;  // by the condition it waits for: comes out of its co_await
  std::vector<std::shared_ptr<Run>> waiters;

  ~Run();
  void Resume();
  void Stop();

 private:
  void Finish();
  void Discard();
};

/// The object whose member function a routine is: it lives at least as long.
template <class T>
std::shared_ptr<const void> KeepAlive(const T& self) {
  if constexpr (requires { self.weak_from_this().lock(); })
    return self.weak_from_this().lock();
  else
    return nullptr;
}

}  // namespace detail

class [[nodiscard]] Routine {
 public:
  using promise_type = detail::Promise;

  Routine() = default;  ///< one that has ended already
  explicit Routine(detail::Frame frame) : m_frame(frame) {}
  Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(m_frame, other.m_frame);
    return *this;
  }
  ~Routine() {
    if (m_frame) m_frame.destroy();
  }

  explicit operator bool() const { return bool(m_frame); }
  detail::Frame Release() { return std::exchange(m_frame, nullptr); }
  detail::Frame GetFrame() const { return m_frame; }

 private:
  detail::Frame m_frame;
};

/// A started routine. Several may wait for it: `co_await handle` gives false when it ended with an exception.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<detail::Run> run) : m_run(std::move(run)) {}

  bool IsRunning() const { return m_run && !m_run->finished && !m_run->stopped; }
  void Stop() {
    if (IsRunning()) m_run->Stop();
  }
  const std::shared_ptr<detail::Run>& GetRun() const { return m_run; }

 private:
  std::shared_ptr<detail::Run> m_run;
};

/// What a routine can wait for.
inline detail::Wait NextFrame() {
  return {};
}
/// The game has no separate fixed step.
inline detail::Wait NextFixedStep() {
  return {};
}
inline detail::Wait EndOfFrame() {
  return {detail::Wait::EndOfFrame, 0, nullptr};
}
detail::Wait Seconds(float seconds);      ///< of game time, which stands still at time scale 0
detail::Wait RealSeconds(float seconds);  ///< of real time
/// Until it holds; costs no frame when it holds already.
inline detail::Wait Until(std::function<bool()> condition) {
  return {detail::Wait::Condition, 0, std::move(condition)};
}
inline detail::Wait Forever() {
  return {detail::Wait::Never, 0, nullptr};
}

/// Runs a routine on a component. On an inactive object it is refused with a warning.
RoutineHandle StartRoutine(const Component& host, Routine routine);
void StopRoutines(const Component& host);

namespace Routines {
/// Called by the game loop: lets go on what waits for this moment of the frame.
void ResumeWaiting();
void ResumeAtEndOfFrame();
size_t Count();
}  // namespace Routines

namespace detail {

/// Every co_await goes through here, so that a stopped routine ends at each of them.
struct Awaiter {
  Run* run;
  // A moment, a started routine, or a part of this one.
  std::variant<Wait, std::shared_ptr<Run>, Routine> awaited;

  bool await_ready() const;
  std::coroutine_handle<> await_suspend(Frame frame);
  bool await_resume();
};

struct Promise {
  std::shared_ptr<const void> self;
  Run* run = nullptr;
  Frame outer;
  bool failed = false;

  Promise() = default;
  template <class Self, class... Args>
  explicit Promise(const Self& first, const Args&...) : self(KeepAlive(first)) {}

  Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    std::coroutine_handle<> await_suspend(Frame frame) noexcept;
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception();

  Awaiter await_transform(Wait wait) { return {run, std::move(wait)}; }
  Awaiter await_transform(const RoutineHandle& handle) { return {run, handle.GetRun()}; }
  Awaiter await_transform(Routine routine) { return {run, std::move(routine)}; }
};

template <class First, class... Rest>
constexpr bool TakesValues = !(std::is_reference_v<Rest> || ...);
template <class Only>
constexpr bool TakesValues<Only> = true;

}  // namespace detail

template <class... Args>
struct std::coroutine_traits<Routine, Args...> {
  static constexpr bool takesValues = [] {
    if constexpr (sizeof...(Args) == 0)
      return true;
    else
      return detail::TakesValues<Args...>;
  }();
  static_assert(takesValues, "a routine takes its parameters by value: references die at its first wait");
  using promise_type = detail::Promise;
};
