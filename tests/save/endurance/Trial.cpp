/*
 * Plays devices through a chain of game processes that get killed, and judges what each has left
 * behind. Trial::Run keeps a few devices going at once: Launch forks a life, and JudgeNextDeath
 * waits for one to end, reads its diary into the device's ledger and launches the next life on the
 * same folder. The devices share one backend file.
 */
#include "save/endurance/Trial.h"

#include <fmt/core.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/system/Files.h"
#include "save/endurance/GameProcess.h"
#include "save/endurance/Ledger.h"
#include "save/endurance/Pursuit.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

constexpr int DEVICES_AT_ONCE = 3;
constexpr int LIVES_OF_A_DEVICE = 8;  // few, since much happens only when a player is new to it

// Text that is not a number counts as 0, not as the default.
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
  explicit Trial(Pursuit* pursuit) : m_pursuit(pursuit) {}

  std::map<std::string, int> tally;

  void Run(int devices) {
    // Goes on until the last device has ended. A further life of a device is launched by
    // JudgeNextDeath and is not counted in started.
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
    // The seed has the setting in its upper half and the life's number in the lower, so
    // RINGSPELL_SEED=7 gives each life dice of its own.
    const GameProcess life{.deviceFolder = handset->folder.path,
                           .backendFile = m_backend.path + "/backend.db",
                           .diaryFile = DiaryOf(*handset),
                           .number = number,
                           .seed = uint64_t(Setting("RINGSPELL_SEED", 1)) << 32 | number,
                           .isAudit = ++handset->lives == LIVES_OF_A_DEVICE,
                           .pursuit = m_pursuit};
    // Emptied before the fork, else a life killed before its first line would leave the last one's
    // diary to be read twice.
    handset->folder.Write("diary", "");
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("cannot start a process");
    // The child has to end inside Live, or it would go on as a second parent.
    if (process == 0) life.Live();
    m_running[process] = std::move(handset);
  }

  void JudgeNextDeath() {
    int status = 0;
    // The wait takes any child of this process; one that is no device's gives an empty node.
    const auto ended = m_running.extract(wait(&status));
    if (!ended) return;
    Handset& handset = *ended.mapped();

    const std::string diary = Files::Read(DiaryOf(handset)).value_or("");
    handset.diaries += "--- launch\n" + diary.substr(0, diary.rfind('\n') + 1);
    handset.ledger.Read(diary);
    // Only SIGKILL is an expected violent end. Other signals and exit codes but 0 are faults.
    if (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
      ++tally["kills"];
    else if (status != 0)
      handset.ledger.faults.push_back(fmt::format("the game ended with status {}", status));

    if (handset.ledger.faults.empty() && handset.lives < LIVES_OF_A_DEVICE)
      return Launch(std::move(ended.mapped()));
    if (m_pursuit && handset.ledger.faults.empty()) handset.ledger.faults = m_pursuit->Judge(handset.diaries);
    // Added once, when the device is done: its ledger counts over all its lives, so adding at each
    // death would count lines repeatedly.
    for (const auto& [kind, count] : handset.ledger.tally) tally[kind] += count;
    if (handset.ledger.faults.empty()) return;
    ++tally["faults"];
    ADD_FAILURE() << handset.ledger.faults.front() << "\n" << handset.diaries;
  }

  Pursuit* m_pursuit;
  TempFolder m_backend;
  std::map<pid_t, std::unique_ptr<Handset>> m_running;
};

}  // namespace

std::map<std::string, int> RunTrial(int lives, Pursuit* pursuit) {
  Trial trial(pursuit);
  // Rounds down to whole devices: 24 lives are three, 20 are two, and fewer than eight are none.
  trial.Run(Setting("RINGSPELL_LIVES", lives) / LIVES_OF_A_DEVICE);
  for (const auto& [kind, count] : trial.tally) fmt::print("{:>8} {}\n", count, kind);
  return trial.tally;
}
