#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>

#include "engine/assets/Asset.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

/// The real program, on its own clock and with its own loop, drawing into a window that nobody sees.
TEST(TheProgram, StartsIntoItsHomeScreenAndQuits) {
  const std::string program = std::filesystem::path(Assets::ResourceFolder()).replace_filename("ringspell");
  const TempFolder data;
  int log[2];
  ASSERT_EQ(pipe2(log, O_CLOEXEC), 0);
  const pid_t game = fork();
  if (game == 0) {
    for (const int output : {STDOUT_FILENO, STDERR_FILENO}) dup2(log[1], output);
    setenv("ASAN_OPTIONS", "detect_leaks=0:intercept_tls_get_addr=0",
           true);  // the driver keeps what it takes
    execl(program.c_str(), "ringspell", "--verbose", "--size", "270x480", "--data", data.path.c_str(),
          nullptr);
    _exit(127);
  }
  close(log[1]);

  // The save that follows the last step is the end of the start-up.
  const std::unique_ptr<FILE, decltype(&fclose)> lines(fdopen(log[0], "r"), fclose);
  std::string all;
  bool isAskedToQuit = false;
  for (char line[4096]; fgets(line, sizeof line, lines.get());) {
    all += line;
    const size_t lastStep = all.find("Initialize_ViewManager");
    if (lastStep != all.npos && all.find("UpdateUserData", lastStep) != all.npos &&
        !std::exchange(isAskedToQuit, true))
      kill(game, SIGTERM);
  }

  int status = -1;
  waitpid(game, &status, 0);
  EXPECT_TRUE(isAskedToQuit) << all;
  EXPECT_EQ(status, 0) << all;
  EXPECT_THAT(all,
              testing::Not(testing::AnyOf(testing::HasSubstr("error: "), testing::HasSubstr("exception: "))));
}

}  // namespace
