/*
 * Checks jobs that run on worker threads, or on the thread that takes their result. Latches and
 * the Blockade fix the moment at which a job begins or ends, so the tests do not rely on timing.
 * Each of them compares thread numbers, flags or exceptions to see who did the work and whether it
 * was done.
 */
#include <pthread.h>

#include <latch>
#include <thread>

#include "engine/core/Background.h"
#include "stage/Expect.h"

namespace {

/// Keeps every worker busy as long as it lives.
class Blockade {
 public:
  Blockade() {
    for (auto& job : m_jobs)
      job = Background::Run([this] {
        m_begun.count_down();
        m_end.wait();
      });
    // Both jobs must have begun before a test goes on, or a free worker could still pick up the
    // test's own job.
    m_begun.wait();
  }
  ~Blockade() {
    // The latch has to open before the jobs are taken, as Take waits for them. Taking them also
    // keeps the latches alive until both jobs are through.
    m_end.count_down();
    for (auto& job : m_jobs) job.Take();
  }

 private:
  std::latch m_begun{2}, m_end{1};
  std::array<Job<void>, 2> m_jobs;
};

const auto whichThread = [] { return std::this_thread::get_id(); };

void AwaitReady(const auto& job) {
  while (!job.IsReady()) std::this_thread::yield();
}

/// From now on the system has no thread to give: none has room for such a stack.
void RefuseThreads() {
  pthread_attr_t attributes;
  pthread_attr_init(&attributes);
  // 2 to the power of 46 bytes are 64 TiB, more than a process can map on common machines.
  pthread_attr_setstacksize(&attributes, size_t(1) << 46);
  ASSERT_EQ(pthread_setattr_default_np(&attributes), 0);
}

}  // namespace

TEST(Background, AWorkerDoesTheJobOrElseWhoTakesIt) {
  auto early = Background::Run(whichThread);
  AwaitReady(early);
  EXPECT_NE(early.Take(), whichThread());
  EXPECT_FALSE(early);

  const Blockade blockade;
  auto waiting = Background::Run(whichThread);
  EXPECT_FALSE(waiting.IsReady());
  // With both workers held up, the job has not begun, so Take does it on this thread.
  EXPECT_EQ(waiting.Take(), whichThread());
}

TEST(Background, WhatAJobThrowsComesOutOfTake) {
  auto job = Background::Run([]() -> int { throw std::runtime_error("torn"); });
  // Waiting first makes sure that the exception was thrown before Take and had to be kept for it.
  AwaitReady(job);
  EXPECT_THROW(job.Take(), std::runtime_error);
}

TEST(Background, ADroppedJobIsNotWaitedForNorBegun) {
  std::atomic<bool> isDone = false;
  {
    const Blockade blockade;
    Background::Run([&] { isDone = true; });
  }
  AwaitReady(Background::Run([] {}));  // its turn was after the dropped one
  EXPECT_FALSE(isDone);

  std::latch begun(1), dropped(1);
  auto running = Background::Run([&] {
    begun.count_down();
    dropped.wait();
    isDone = true;
  });
  begun.wait();
  // The job still waits for the latch that is opened on the next line. If dropping it waited for
  // its end, the test would hang here.
  running = {};
  dropped.count_down();
  while (!isDone) std::this_thread::yield();
}

TEST(Background, PicturesDoNotWaitForTwoLargeDownloads) {
  std::latch end(1);
  std::array<Job<void>, 2> downloads;
  // If jobs of the last turn could fill both workers, the small job below would never be done,
  // since the latch opens only after it.
  for (auto& job : downloads) job = Background::Run([&] { end.wait(); }, Background::Turn::Last);
  AwaitReady(Background::Run([] {}));
  end.count_down();
  for (auto& job : downloads) job.Take();
}

TEST(Background, WhereThereIsNoThreadWhoTakesTheResultDoesTheWork) {
  RefuseThreads();
  auto job = Background::Run(whichThread);
  // Ready means here that Take need not wait for anyone: the work itself is done inside Take, on
  // this thread.
  EXPECT_TRUE(job.IsReady());
  EXPECT_EQ(job.Take(), whichThread());
}
