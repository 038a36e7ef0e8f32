/*
 * Checks that files and settings stay whole on the disk when the process is killed, when another
 * process holds them or when their content is damaged. Forked children write and are killed, and
 * the parent then reads what they left. The tests share the one data folder that Files knows.
 * Restart points it elsewhere for a moment, so that the next access to the settings reads them
 * from the disk again. The last tests cover the device's id and its profiles.
 */
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "engine/system/App.h"
#include "engine/system/Database.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

namespace {

/// Runs `write` again and again in a process of its own, which is killed at no particular moment after it has
/// written so often.
void KillWhile(const std::function<void(int count)>& write, int writes, int microseconds) {
  // No byte goes through this pipe: the end of file, when the child closes its end, tells the
  // parent that `writes` writes are done.
  int progress[2];
  ASSERT_EQ(pipe(progress), 0);
  const pid_t child = fork();
  // The child never leaves this loop, so it cannot run on into the parent's test. It goes on
  // writing after the signal, so that the kill may hit it in the middle of a write.
  if (child == 0)
    for (int count = 1;; ++count) {
      write(count);
      if (count == writes) close(progress[1]);
    }
  // The parent's own copy of the writing end has to go, or the read below would wait for ever.
  close(progress[1]);
  char nothing;
  EXPECT_EQ(read(progress[0], &nothing, 1), 0);
  close(progress[0]);
  usleep(microseconds);
  kill(child, SIGKILL);
  // The child must be gone before the caller looks at what it wrote.
  waitpid(child, nullptr, 0);
}

/// Another start of the game, after `meanwhile`, when its settings are closed.
void Restart(const std::function<void()>& meanwhile = [] {}) {
  const std::string folder = Files::DataFolder();
  const TempFolder other;
  Files::SetDataFolder(other.path);
  // The answer does not matter. The call makes the settings turn to the other folder and so close
  // those of the first.
  LocalSettings::Has("");
  meanwhile();
  Files::SetDataFolder(folder);
}

}  // namespace

TEST(Files, AreOldOrNewWheneverTheProcessIsKilled) {
  const std::string file = Files::DataFolder() + "/save";
  std::set<char> seen;
  // The rounds ask for 1 to 5 finished writes and then wait 0 to 1770 microseconds, to spread the
  // moment of the kill.
  for (int i = 0; i < 60; ++i) {
    KillWhile(
        [&](int count) { Files::Replace(file, std::string(50000 + count % 1000, char('a' + count % 26))); },
        1 + i % 5, i * 30);
    const std::string content = Files::Read(file).value_or(std::string(50000, '-'));
    // The length tells which write it was: count 27 writes 50027 times 'b', and 50027 % 1000 is 27
    // again. A file cut to 49999 bytes would be compared with 50999 and fail.
    ASSERT_TRUE(content == std::string(50000 + content.size() % 1000, content[0])) << "a mixture, or cut off";
    seen.insert(content[0]);
  }
  EXPECT_FALSE(seen.contains('-')) << "the processes should have got somewhere";
}

TEST(Files, SayWhatCannotBeReadOrWritten) {
  EXPECT_EQ(Files::Read(Files::DataFolder() + "/missing"), std::nullopt);
  EXPECT_EQ(Files::Read(Files::DataFolder()), std::nullopt);
  const std::string pipe = Files::DataFolder() + "/pipe";
  // Opening a pipe that nobody writes to would normally block, so Read has to refuse it without
  // waiting.
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  EXPECT_EQ(Files::Read(pipe), std::nullopt);
  ExpectError("Cannot write /proc/save: ");
  EXPECT_FALSE(Files::Replace("/proc/save", "x"));
  EXPECT_GT(Files::FreeSpace(), 0);
}

TEST(LocalSettings, KeepTheirTypes) {
  LocalSettings::SetInt("int", -7);
  LocalSettings::SetFloat("float", 0.1f);
  // The length of 9 bytes keeps the zero byte and what follows it; ü and ß take two bytes each.
  LocalSettings::SetText("text", std::string("Grüße\0!", 9));
  LocalSettings::SetText("number", "12");
  LocalSettings::SetFloat("undefined", NAN);
  // The first pass reads what was just set, the second what came back from the disk.
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(LocalSettings::GetInt("int"), -7);
    EXPECT_EQ(LocalSettings::GetFloat("float"), 0.1f);
    EXPECT_EQ(LocalSettings::GetText("text"), std::string("Grüße\0!", 9));
    // A value of another type counts as absent and gives the default: the text "12" is not turned
    // into 12, nor the whole number -7 into a float.
    EXPECT_EQ(LocalSettings::GetInt("text", 3), 3);
    EXPECT_EQ(LocalSettings::GetFloat("int", 1.5f), 1.5f);
    EXPECT_EQ(LocalSettings::GetInt("number", 3), 3);
    EXPECT_EQ(LocalSettings::GetText("none", "otherwise"), "otherwise");
    LocalSettings::Flush();
    Restart();
  }
}

TEST(LocalSettings, ReachTheDiskWithFlushAlone) {
  LocalSettings::SetInt("kept", 1);
  LocalSettings::SetInt("deleted", 1);
  LocalSettings::Flush();
  // These two changes are seen at once but never flushed, so the restart brings back 1 and the
  // deleted key.
  LocalSettings::SetInt("kept", 2);
  LocalSettings::Delete("deleted");
  EXPECT_FALSE(LocalSettings::Has("deleted"));
  Restart();
  EXPECT_EQ(LocalSettings::GetInt("kept"), 1);
  EXPECT_TRUE(LocalSettings::Has("deleted"));

  LocalSettings::DeleteAll();
  LocalSettings::SetInt("new", 1);
  LocalSettings::Flush();
  Restart();
  EXPECT_FALSE(LocalSettings::Has("kept") || LocalSettings::Has("deleted"));
  EXPECT_TRUE(LocalSettings::Has("new"));
}

TEST(LocalSettings, AreWrittenAllOrNoneWheneverTheProcessIsKilled) {
  const std::string folder = Files::DataFolder();
  int last = 0;
  const auto write = [&](int count) {
    // Restart has pointed the data folder elsewhere by now, so the child has to set it back. The
    // parent's settings are closed during the fork; the child thus opens the database itself, as
    // SQLite forbids using a connection across a fork.
    Files::SetDataFolder(folder);
    for (const char* key : {"a", "b", "c"}) LocalSettings::SetInt(key, last + count);
    LocalSettings::Flush();
  };
  for (int i = 0; i < 50; ++i) {
    Restart([&] { KillWhile(write, 3, i * 70); });
    const int a = LocalSettings::GetInt("a");
    ASSERT_GE(a, last);
    ASSERT_EQ(LocalSettings::GetInt("b"), a);
    ASSERT_EQ(LocalSettings::GetInt("c"), a);
    last = a;
  }
  // Three flushes precede each kill, so 50 rounds can bring the number to 150 or more.
  EXPECT_GT(last, 100) << "the processes should have got somewhere";
}

TEST(LocalSettings, BeginAnewWhenTheirFileIsDamaged) {
  Files::Replace(Files::DataFolder() + "/settings.db", std::string(5000, 'x'));
  ExpectError("The settings are lost: ");
  EXPECT_EQ(LocalSettings::GetInt("level", 1), 1);
  LocalSettings::SetInt("level", 5);
  LocalSettings::Flush();
  Restart();
  EXPECT_EQ(LocalSettings::GetInt("level"), 5);
}

TEST(LocalSettings, AreNotGivenUpWhileAnotherProcessLocksThem) {
  LocalSettings::SetText("guid", "mine");
  LocalSettings::Flush();
  Restart();
  {
    Database other(Files::DataFolder() + "/settings.db");
    other.RunScript("PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE");
    // A lock is no damage: the call has to throw instead of beginning anew, which would lose the
    // guid.
    EXPECT_THROW(LocalSettings::GetText("guid"), DatabaseError);
  }
  EXPECT_EQ(LocalSettings::GetText("guid"), "mine");
}

TEST(LocalSettings, KeepASecondGameOutOfTheirFolder) {
  int opened[2];
  ASSERT_EQ(pipe(opened), 0);
  const pid_t first = fork();
  if (first == 0) {
    // Ends the child after a minute, should the parent not live to kill it.
    alarm(60);
    LocalSettings::SetText("guid", "mine");
    LocalSettings::Flush();
    close(opened[1]);
    // The child has to stay alive with its settings open, as they are what keeps the second game
    // out.
    pause();
  }
  close(opened[1]);
  char nothing;
  EXPECT_EQ(read(opened[0], &nothing, 1), 0);

  char name[] = "ringspell";
  char* arguments[] = {name, nullptr};
  testing::internal::CaptureStderr();
  EXPECT_EQ(App::Run(1, arguments), 1);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("another game is using"));

  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
  EXPECT_EQ(LocalSettings::GetText("guid"), "mine");
}

TEST(Device, HasOneIdPerInstallation) {
  const std::string id = Device::Profile().uniqueId;
  EXPECT_EQ(id.size(), 32);
  // The id has to outlast the settings, so it cannot be kept in them alone.
  LocalSettings::DeleteAll();
  Device::Use({});
  EXPECT_EQ(Device::Profile().uniqueId, id);
}

TEST(Device, IsChosenByItsNameOrDescribedInAFile) {
  EXPECT_TRUE(Device::ReadProfile("iphone").IsIPhone());
  EXPECT_TRUE(Device::ReadProfile("small").IsAndroid());
  EXPECT_TRUE(Device::ReadProfile("web").IsWeb());
  EXPECT_TRUE(Device::ReadProfile("editor").isEditor);

  const TempFolder folder;
  const std::string broken = folder.Write("broken.json", R"({ "sandbox": "SandboxBroken" })");
  EXPECT_EQ(Device::ReadProfile(broken).SandboxName(), "SandboxBroken");
  // "null" is valid JSON but describes no device, so it is refused like an unknown name.
  EXPECT_THROW(Device::ReadProfile(folder.Write("none.json", "null")), std::runtime_error);
  EXPECT_THROW(Device::ReadProfile("toaster"), std::runtime_error);
}
