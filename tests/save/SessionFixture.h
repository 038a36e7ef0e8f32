#pragma once

#include <filesystem>

#include "engine/system/Files.h"
#include "engine/system/LocalSettings.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"
#include "platform/LocalBackend.h"
#include "platform/LocalPublisher.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"
#include "stage/TempFolder.h"
#include "ui/dialogs/ConfirmDialog.h"

/// Lets go of the device's settings. The next use reads them from the disk again, as a new process does.
inline void CloseSettings() {
  const std::string device = Files::DataFolder();
  const TempFolder elsewhere;
  Files::SetDataFolder(elsewhere.path);
  LocalSettings::Open();
  Files::SetDataFolder(device);
}

/// As a backup does, and a phone that is restored from one.
inline void CopySettings(const std::string& from, const std::string& to) {
  CloseSettings();
  for (const char* file : {"/settings.db", "/guest.id"})
    std::filesystem::copy_file(from + file, to + file, std::filesystem::copy_options::overwrite_existing);
}

/// Ends the game as the death of its process does: nothing more is kept.
inline void Kill() {
  UserManager::instance().SetUser(nullptr);
  World::Clear();
  LocalBackend::instance().Recover();
  CloseSettings();
}

/// The whole game with its local backend and publisher.
class SessionFixture : public testing::Test {
 protected:
  using Code = BackendErrorCode;
  using LoadContext = SessionManager::LoadContext;

  static SessionManager& Session() { return SessionManager::instance(); }
  static UserManager& User() { return UserManager::instance(); }
  static PlayFabManager& Client() { return PlayFabManager::instance(); }
  static LocalBackend& Server() { return LocalBackend::instance(); }
  static LocalPublisher& Accounts() { return LocalPublisher::instance(); }

  /// Until the game is ready and has nothing more to say to the backend.
  void Settle() {
    stage.Wait(0.1f);
    stage.WaitUntil([] { return GameManager::IsReady() && Server().IsIdle() && !Session().IsSavingUser(); },
                    "the session to settle");
  }
  void Start() {
    stage.Launch();
    Settle();
    Touch();
  }
  /// What changes without one is no progress.
  void Touch() { stage.Key(Key::LeftControl); }
  void Save() {
    Session().SaveUserImmediately();
    Settle();
  }

  ConfirmDialog& WaitForAlert() { return stage.WaitFor<ConfirmDialog>(60); }
  void AcceptAlert() {
    ConfirmDialog& alert = WaitForAlert();
    stage.Wait(1);
    stage.Tap(*alert.acceptButton);
  }

  static int Writes() { return Server().CountSent<UpdateUserDataRequest>(); }
  static std::string Stored(const std::string& key, const std::string& player = Client().playFabId) {
    return Server().Store().UserData(player)[key].Value;
  }
  static int StoredCounter(const std::string& key, const std::string& player = Client().playFabId) {
    const auto user = UserModel::Deserialize(Stored("user", player));
    return user ? user->counters[key] : 0;
  }
  static std::vector<PlayerEvent> Events(const std::string& name) { return Server().Store().Events(name); }

  Stage stage;
};
