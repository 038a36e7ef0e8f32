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
  void Add(std::weak_ptr<Task> task) {
    const std::lock_guard lock(m_mutex);
    while (!m_tasks.empty() && m_tasks.front().expired()) m_tasks.pop_front();
    m_tasks.push_back(std::move(task));
    m_filled.notify_one();
  }

  /// Waits for one; none when that was dropped.
  std::shared_ptr<Task> TakeNext() {
    std::unique_lock lock(m_mutex);
    m_filled.wait(lock, [this] { return !m_tasks.empty(); });
    const auto next = std::move(m_tasks.front());
    m_tasks.pop_front();
    return next.lock();
  }

 private:
  std::mutex m_mutex;
  std::condition_variable m_filled;
  std::deque<std::weak_ptr<Task>> m_tasks;
};

Queue& g_queue = *new Queue;  // the workers wait at it to the very end

[[noreturn]] void Work() {
  while (true)
    if (const auto task = g_queue.TakeNext()) task->Do();
}

/// Whether the system has given one thread at least.
bool StartWorkers() {
  int started = 0;
  try {
    for (; started < WORKERS; ++started) std::thread(Work).detach();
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

std::shared_ptr<Task> Enqueue(std::function<void()> function) {
  auto task = std::make_shared<Task>(std::move(function));
  g_queue.Add(task);
  HasWorkers();  // starts them for the first one
  return task;
}

}  // namespace Background
