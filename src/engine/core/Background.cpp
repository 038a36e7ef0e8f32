#include "engine/core/Background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <system_error>
#include <thread>

namespace Background {

namespace {

constexpr int WORKERS = 2;

bool g_goesWithoutWorkers = false;

class Queue {
 public:
  void Add(std::weak_ptr<Task> task, Turn turn) {
    const std::lock_guard lock(m_mutex);
    Tasks& tasks = turn == Turn::Next ? m_next : m_last;
    while (!tasks.empty() && tasks.front().expired()) tasks.pop_front();
    tasks.push_back(std::move(task));
    m_filled.notify_all();
  }

  /// Waits for one; none when that was dropped.
  std::shared_ptr<Task> Take(bool takesLast) {
    std::unique_lock lock(m_mutex);
    m_filled.wait(lock, [&] { return !m_next.empty() || (takesLast && !m_last.empty()); });
    Tasks& tasks = m_next.empty() ? m_last : m_next;
    const auto task = std::move(tasks.front());
    tasks.pop_front();
    return task.lock();
  }

 private:
  using Tasks = std::deque<std::weak_ptr<Task>>;

  std::mutex m_mutex;
  std::condition_variable m_filled;
  Tasks m_next, m_last;
};

Queue& g_queue = *new Queue;  // the workers wait at it to the very end

[[noreturn]] void Work(bool takesLast) {
  while (true)
    if (const auto task = g_queue.Take(takesLast)) task->Do();
}

/// Whether the system has given one thread at least.
bool StartWorkers() {
  int started = 0;
  try {
    for (; started < WORKERS; ++started) std::thread(Work, /*takesLast=*/started == 0).detach();
  } catch (const std::system_error&) {
  }
  return started > 0;
}

}  // namespace

bool HasWorkers() {
  if (g_goesWithoutWorkers) return false;
  static const bool areThere = StartWorkers();
  return areThere;
}

void GoWithoutWorkers(bool without) {
  g_goesWithoutWorkers = without;
}

std::shared_ptr<Task> Enqueue(std::function<void()> function, Turn turn) {
  auto task = std::make_shared<Task>(std::move(function));
  g_queue.Add(task, turn);
  HasWorkers();  // starts them for the first one
  return task;
}

}  // namespace Background
