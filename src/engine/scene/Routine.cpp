/*
 * Drives routines from one wait to the next. StartRoutine wraps a coroutine in a Run and resumes
 * it; each co_await then either goes straight on, enters an awaited routine inline, or parks the
 * Run in a frame list or among another Run's waiters. ResumeAll takes up the parked ones whose
 * moment has come. A Run that finishes resumes its waiters, while one that is stopped discards its
 * frames and drops them.
 */
#include "engine/scene/Routine.h"

#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace detail {

namespace {

// Runs that wait for a moment of the frame. One that waits for another routine, or for ever, is held by the
// component it belongs to alone.
std::vector<std::shared_ptr<Run>> g_waiting, g_waitingForEndOfFrame;

bool IsOver(const Wait& wait) {
  switch (wait.kind) {
    case Wait::GameTime:
      return Clock::GameTime() >= wait.until;
    case Wait::RealTime:
      return Clock::RealTime() >= wait.until;
    case Wait::Condition:
      return wait.condition();
    default:
      // The remaining kinds need no test beyond the frame check in ResumeAll.
      return true;
  }
}

void Suspend(Run& run, Wait wait) {
  run.wait = std::move(wait);
  run.startedWaiting = Clock::Frame();
  if (run.wait.kind == Wait::Never) return;
  (run.wait.kind == Wait::EndOfFrame ? g_waitingForEndOfFrame : g_waiting).push_back(run.shared_from_this());
}

}  // namespace

Run::~Run() {
  // Inner routines go too, since each is owned by an awaiter inside the frame that awaits it.
  if (outermost) outermost.destroy();
}

void Run::Resume() {
  if (stopped || finished) return;  // by another waiter, or by its own condition
  // The coroutine may make its component let go of this run while it executes.
  const auto alive = shared_from_this();
  ++executing;
  current.resume();
  --executing;
  // Tested before `stopped`: a routine that stops itself but returns before its next co_await
  // still finishes and resumes its waiters.
  if (current && current == outermost && current.done()) return Finish();
  if (stopped) Discard();
}

void Run::Stop() {
  stopped = true;
  // A frame cannot be destroyed while its code runs, so Resume discards it afterwards.
  if (!executing) Discard();
}

void Run::Finish() {
  finished = true;
  // Read now, because Discard destroys the promise.
  failed = outermost.promise().failed;
  const auto resumed = std::exchange(waiters, {});
  Discard();
  for (const auto& waiter : resumed) waiter->Resume();
}

void Run::Discard() {
  waiters.clear();
  current = nullptr;
  // Cleared before destroying, so locals whose destructors lead back here find nothing to destroy
  // twice.
  if (Frame frame = std::exchange(outermost, nullptr)) frame.destroy();
}

bool Awaiter::await_ready() const {
  if (run->stopped) return false;  // ends here, although there may be nothing to wait for
  if (const auto* wait = std::get_if<Wait>(&awaited))
    return wait->kind == Wait::Condition && wait->condition();
  if (const auto* other = std::get_if<std::shared_ptr<Run>>(&awaited)) return !*other || (*other)->finished;
  return !std::get<Routine>(awaited);
}

std::coroutine_handle<> Awaiter::await_suspend(Frame frame) {
  if (run->stopped) return std::noop_coroutine();
  if (auto* wait = std::get_if<Wait>(&awaited)) {
    Suspend(*run, std::move(*wait));
  } else if (auto* other = std::get_if<std::shared_ptr<Run>>(&awaited)) {
    // One that was stopped while it runs may still return before its next co_await.
    if (!(*other)->stopped || (*other)->executing) (*other)->waiters.push_back(run->shared_from_this());
  } else {
    Frame inner = std::get<Routine>(awaited).GetFrame();
    inner.promise().run = run;
    inner.promise().outer = frame;
    run->current = inner;
    // Returning the handle makes the inner routine run at once; `current` leads later resumes to
    // it.
    return inner;
  }
  return std::noop_coroutine();
}

bool Awaiter::await_resume() {
  if (run->thrown) std::rethrow_exception(std::exchange(run->thrown, nullptr));
  if (const auto* other = std::get_if<std::shared_ptr<Run>>(&awaited)) return !*other || !(*other)->failed;
  if (const auto* inner = std::get_if<Routine>(&awaited))
    return !*inner || !inner->GetFrame().promise().failed;
  return true;
}

std::coroutine_handle<> Promise::Final::await_suspend(Frame frame) noexcept {
  Promise& promise = frame.promise();
  if (!promise.outer) return std::noop_coroutine();
  // The outer routine becomes current again even when stopped, so that Resume does not take the
  // inner end for the end of the whole run.
  promise.run->current = promise.outer;
  if (promise.run->stopped) return std::noop_coroutine();  // the outer one is at a co_await: it ends there
  return promise.outer;
}

void Promise::unhandled_exception() {
  failed = true;
  Log::CaughtException(run->host.get());
}

}  // namespace detail

detail::Wait Seconds(float seconds) {
  // The time counts from this call, not from the co_await.
  return {detail::Wait::GameTime, Clock::GameTime() + seconds, nullptr};
}

detail::Wait RealSeconds(float seconds) {
  return {detail::Wait::RealTime, Clock::RealTime() + seconds, nullptr};
}

RoutineHandle StartRoutine(const Component& host, Routine routine) {
  auto run = std::make_shared<detail::Run>();
  if (!routine) {
    run->finished = true;
    return RoutineHandle(run);
  }
  if (!host.IsAlive() || !host.Owner().IsActive()) {
    Log::Warning("Cannot start routine; " + host.Owner().name + " is inactive.", &host);
    // Awaiting this handle never resumes, whereas that of an empty routine above gives true at
    // once.
    run->stopped = true;
    return RoutineHandle(run);
  }
  run->host = host;
  run->outermost = run->current = routine.Release();
  run->outermost.promise().run = run.get();
  // Held before the first resume, so that StopRoutines finds it if its own first stretch leads
  // there.
  host.HoldRoutine(run);
  run->Resume();
  return RoutineHandle(run);
}

void StopRoutines(const Component& host) {
  host.StopRoutines();
}

namespace Routines {

static void ResumeAll(std::vector<std::shared_ptr<detail::Run>>& waiting) {
  // Those that begin to wait meanwhile are added behind `count` and have their turn in the next frame.
  const size_t count = waiting.size();
  size_t kept = 0;
  for (size_t i = 0; i < count; ++i) {
    // Held locally, since Resume may add to this vector and move its storage.
    const auto run = std::move(waiting[i]);
    if (run->stopped || run->finished) continue;
    // A wait begun in this frame is put off to the next, except for end-of-frame waits, which may
    // end in the frame they began. The comparison depends on the order of Wait::Kind.
    bool over = run->startedWaiting != Clock::Frame() || run->wait.kind >= detail::Wait::EndOfFrame;
    try {
      over = over && detail::IsOver(run->wait);
    } catch (...) {
      // `over` is still true here, so the run resumes and its co_await rethrows this.
      run->thrown = std::current_exception();
    }
    if (over)
      run->Resume();
    else
      waiting[kept++] = run;
  }
  // Closes the gap: if the second of three resumes, the third moves to slot 1 and slot 2 is
  // erased, while newcomers behind `count` stay.
  waiting.erase(waiting.begin() + kept, waiting.begin() + count);
}

void ResumeWaiting() {
  ResumeAll(detail::g_waiting);
}
void ResumeAtEndOfFrame() {
  ResumeAll(detail::g_waitingForEndOfFrame);
}
size_t Count() {
  return detail::g_waiting.size() + detail::g_waitingForEndOfFrame.size();
}

}  // namespace Routines
