// Real processes of the game, on several devices at once and against one backend, are killed, restarted,
// paused and handed from player to player while the backend fails. For a longer run, or the same dice again:
//
//   RINGSPELL_LIVES=3000 RINGSPELL_SEED=7 build/debug/game_tests --gtest_filter='NothingIsLost.*'

#include <fmt/core.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/system/Files.h"
#include "save/endurance/GameProcess.h"
#include "save/endurance/Ledger.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

constexpr int DEVICES_AT_ONCE = 3;
constexpr int LIVES_OF_A_DEVICE = 8;  // few, since much happens only when a player is new to it

int Setting(const char* name, int otherwise) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : otherwise;
}

struct Handset {
  TempFolder folder;
  Ledger ledger;
  int lives = 0;
  std::string diaries;
};

class Trial {
 public:
  std::map<std::string, int> tally;

  void Run(int devices) {
    for (int started = 0; started < devices || !m_running.empty();) {
      const bool hasRoom = m_running.size() < DEVICES_AT_ONCE;
      if (started < devices && hasRoom) {
        Launch(std::make_unique<Handset>());
        ++started;
      } else {
        JudgeNextDeath();
      }
    }
  }

 private:
  static std::string DiaryOf(const Handset& handset) { return handset.folder.path + "/diary"; }

  void Launch(std::unique_ptr<Handset> handset) {
    const int number = ++tally["lives"];
    const GameProcess life{.deviceFolder = handset->folder.path,
                           .backendFile = m_backend.path + "/backend.db",
                           .diaryFile = DiaryOf(*handset),
                           .number = number,
                           .seed = uint64_t(Setting("RINGSPELL_SEED", 1)) << 32 | number,
                           .isAudit = ++handset->lives == LIVES_OF_A_DEVICE};
    handset->folder.Write("diary", "");
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("cannot start a process");
    if (process == 0) life.Live();
    m_running[process] = std::move(handset);
  }

  void JudgeNextDeath() {
    int status = 0;
    const auto ended = m_running.extract(wait(&status));
    if (!ended) return;
    Handset& handset = *ended.mapped();

    const std::string diary = Files::Read(DiaryOf(handset)).value_or("");
    handset.diaries += "--- launch\n" + diary;
    handset.ledger.Read(diary);
    if (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
      ++tally["kills"];
    else if (status != 0)
      handset.ledger.faults.push_back(fmt::format("the game ended with status {}", status));

    if (handset.ledger.faults.empty() && handset.lives < LIVES_OF_A_DEVICE)
      return Launch(std::move(ended.mapped()));
    for (const auto& [kind, count] : handset.ledger.tally) tally[kind] += count;
    if (handset.ledger.faults.empty()) return;
    ++tally["faults"];
    ADD_FAILURE() << handset.ledger.faults.front() << "\n" << handset.diaries;
  }

  TempFolder m_backend;
  std::map<pid_t, std::unique_ptr<Handset>> m_running;
};

TEST(NothingIsLost, WhateverHappensToTheGameAndItsBackend) {
  Trial trial;
  trial.Run(Setting("RINGSPELL_LIVES", 24) / LIVES_OF_A_DEVICE);

  for (const auto& [kind, count] : trial.tally) fmt::print("{:>8} {}\n", count, kind);
  for (const char* kind : {"kills", "load", "change", "confirmed", "rescue"})
    EXPECT_GT(trial.tally[kind], 0) << kind;
}

TEST(NothingIsLost, TheLedgerSeesEachKindOfHarm) {
  const std::string before =
      "signin Ann\nload Ann A1\nchange 1\nsaved\nchange 2\nsignin Bob\nload Bob B2\nchange 3\n";
  const std::pair<const char*, const char*> cases[] = {
      {"load Ann A1 1", ""},
      {"load Ann A1 1 2", ""},
      {"load Ann A1", "Ann lost 1 saved changes"},
      {"load Ann A1 1 3", "Ann has foreign changes"},
      {"load Ann C3", "Ann lost the account A1"},
      {"load guest A1 1", "guest is in the account of Ann"},
      {"load Cy C3 3", "Cy starts with another's changes"},
  };
  for (const auto& [line, fault] : cases) {
    Ledger ledger;
    ledger.Read(before + line + '\n');
    EXPECT_THAT(ledger.faults.empty() ? "" : ledger.faults[0],
                *fault ? testing::Matcher<std::string>(testing::StartsWith(fault)) : testing::Eq(""));
  }
}

}  // namespace
