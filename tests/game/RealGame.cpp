/*
 * Runs the program as a child process and collects all it prints through a pipe. ReadLine is the
 * one place that fills the log; the waiting and the quitting both go through it.
 */
#include "game/RealGame.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "engine/assets/Asset.h"

RealGame::RealGame(const std::string& windowSize, const std::string& dataFolder) {
  const std::string program = std::filesystem::path(Assets::ResourceFolder()).replace_filename("ringspell");
  int ends[2];
  // Both ends close by themselves when the program is executed; the copies made by dup2 stay open
  // as its output.
  if (pipe2(ends, O_CLOEXEC) != 0 || (m_process = fork()) < 0)
    throw std::runtime_error("cannot start " + program);
  if (m_process == 0) {
    for (const int output : {STDOUT_FILENO, STDERR_FILENO}) dup2(ends[1], output);
    // The driver keeps what it takes.
    setenv("ASAN_OPTIONS", "detect_leaks=0:intercept_tls_get_addr=0", true);
    execl(program.c_str(), "ringspell", "--verbose", "--size", windowSize.c_str(), "--data",
          dataFolder.c_str(), nullptr);
    // Reached only if execl fails.
    _exit(127);
  }
  // While this copy of the writing end is open, reading would never come to an end.
  close(ends[1]);
  m_output.reset(fdopen(ends[0], "r"));
}

RealGame::~RealGame() {
  if (m_process) Quit();
}

// The save counts only after the view manager's line; until that is logged, the inner search gives
// npos and so does the outer.
bool RealGame::AwaitHomeScreen() {
  // The save that follows the last step is the end of the start-up.
  while (m_log.find("UpdateUserData", m_log.find("Initialize_ViewManager")) == m_log.npos)
    if (!ReadLine()) return false;
  return true;
}

int RealGame::Quit() {
  kill(m_process, SIGTERM);
  // Reads to the end before waiting, since a full pipe would keep the program from ending.
  while (ReadLine()) {
  }
  int status = -1;
  // Zeroes the process, so the destructor does not quit it twice.
  waitpid(std::exchange(m_process, 0), &status, 0);
  return status;
}

bool RealGame::ReadLine() {
  char line[4096];
  if (!fgets(line, sizeof line, m_output.get())) return false;
  m_log += line;
  return true;
}
