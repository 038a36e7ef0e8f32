#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <utility>

/// Work beside the main thread, for pure functions from data to data: decoding, hashing. They touch no scene
/// object, no asset and no log.
namespace Background {

/// As where the system has no thread to give: whoever takes a result does the work. For tests, whose frames
/// are then the same on any machine.
void GoWithoutWorkers(bool without = true);
bool HasWorkers();

/// A function that is called once: by a worker, or by who needs it done, whoever comes first.
class Task {
 public:
  explicit Task(std::function<void()> function) : m_function(std::move(function)) {}
  void Do() {
    if (!m_begun.exchange(true)) m_function();
  }

 private:
  std::function<void()> m_function;
  std::atomic<bool> m_begun = false;
};

/// What takes long, and can, comes after the rest and leaves it a worker: pictures never wait for a download.
enum class Turn { Next, Last };

/// Nobody does one that was dropped before its turn.
std::shared_ptr<Task> Enqueue(std::function<void()> function, Turn turn);

}  // namespace Background

/// A result that is on its way:
///
///   Job<Bitmap> picture = Background::Run([file] { return Decode(file); });
///
/// Whoever drops a job never waits for it.
template <class T>
class Job {
 public:
  Job() = default;
  Job(std::shared_ptr<Background::Task> task, std::future<T> result)
      : m_task(std::move(task)), m_result(std::move(result)) {}

  explicit operator bool() const { return m_result.valid(); }  ///< until it is taken
  /// Whether it is of no use to wait any longer before it is taken.
  bool IsReady() const {
    return !Background::HasWorkers() ||
           m_result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  }
  /// The result, or what the function has thrown. Done on the spot when no worker has begun.
  T Take() {
    std::exchange(m_task, nullptr)->Do();
    return m_result.get();
  }

 private:
  std::shared_ptr<Background::Task> m_task;
  std::future<T> m_result;
};

namespace Background {

template <class Function>
auto Run(Function function, Turn turn = Turn::Next) {
  using Result = std::invoke_result_t<Function>;
  const auto work = std::make_shared<std::packaged_task<Result()>>(std::move(function));
  auto result = work->get_future();
  return Job<Result>(Enqueue([work] { (*work)(); }, turn), std::move(result));
}

}  // namespace Background
