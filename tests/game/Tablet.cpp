/*
 * Lets a second device play in a forked process against the same backend file, with a data folder
 * and documents of its own. MissUpdate writes shortened documents into the tablet's folder, and
 * Live adds that folder in the child before it plays. The parent waits in Play, and learns of
 * failures only through the exit status.
 */
#include "game/Tablet.h"

#include <sys/wait.h>
#include <unistd.h>

#include "engine/assets/Asset.h"
#include "engine/core/Json.h"
#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "save/SessionFixture.h"

namespace {

Value ReadDocument(const std::string& name) {
  return ReadJsonValue(Assets::Load<TextAsset>("data/config/" + name)->text);
}

/// The last world; or, that much deeper, the last scene or stage in it.
void TakeOutLastPart(ValueMap& whole, int depth, const char* const* name) {
  // A copy, so each depth has to write its list back, or the cut further down would be lost. With
  // depth 2 it goes through the last world and its last scene, and takes out that scene's last
  // stage.
  ValueList parts = *whole[*name].List();
  if (depth > 0)
    TakeOutLastPart(*parts.back().Map(), depth - 1, name + 1);
  else
    parts.pop_back();
  whole[*name] = parts;
}

}  // namespace

void Tablet::MissUpdate(const Dice& roll) const {
  const auto provide = [&](const std::string& name, const Value& document) {
    m_documents.Write("data/config/" + name + ".json", WriteJson(document));
  };
  static constexpr const char* PARTS[] = {"worlds", "scenes", "stages"};
  // Rolled once, so both stories lack the same kind of part.
  const int depth = roll(std::size(PARTS));
  for (const char* name : {"ProgressionConfig", "CollectProgressionConfig"}) {
    Value story = ReadDocument(name);
    TakeOutLastPart(*story.Map(), depth, PARTS);
    provide(name, story);
  }
  Value trophies = ReadDocument("trophies/DefaultTrophies");
  ValueList known = *trophies["trophies"].List();
  // Each trophy is dropped on one roll in three, whatever its place in the list.
  std::erase_if(known, [&](const Value&) { return roll(3) == 0; });
  (*trophies.Map())["trophies"] = known;
  provide("trophies/DefaultTrophies", trophies);
}

void Tablet::Play(const std::function<void()>& play) const {
  const std::string phone = Files::DataFolder(), backendFile = LocalBackend::instance().Store().File();
  // A connection to a database must not cross a fork.
  LocalBackend::instance().Store().Close();
  Files::SetDataFolder(m_files.path + "/nobody");
  LocalSettings::Open();
  // The publisher's accounts are the same everywhere.
  const char* accounts = "/publisher-accounts.json";
  if (Files::Exists(phone + accounts))
    Files::Replace(m_files.path + accounts, Files::Read(phone + accounts).value());

  // Text still in the buffers would be copied by the fork and printed by both processes.
  fflush(nullptr);
  const pid_t process = fork();
  // Live never returns, so only the parent gets past this line.
  if (process == 0) Live(backendFile, play);
  Files::SetDataFolder(phone);
  int status = -1;
  waitpid(process, &status, 0);
  EXPECT_EQ(status, 0) << "on the tablet";
}

void Tablet::Live(const std::string& backendFile, const std::function<void()>& play) const {
  try {
    // Comes before the folder changes, while the phone's is not the current one either.
    Kill();  // what the phone shows
    Files::SetDataFolder(m_files.path);
    LocalBackend::instance().UseFile(backendFile);
    Assets::AddFolder(m_documents.path);
    play();
  } catch (const std::exception& error) {
    ADD_FAILURE() << error.what();
  }
  // _exit does not flush the buffers, so the child's messages would be lost without this.
  fflush(nullptr);
  // Leaves with 1 after a failure, since the parent's own copy of the test result knows nothing of
  // it.
  _exit(testing::Test::HasFailure());
}
