/*
 * Answers the game's questions about the device and keeps a game-services account in a JSON file.
 * Each change to the account reads the file anew, alters that copy and writes it back; only
 * m_connected lives in memory, and it starts as false in each run.
 */
#include "platform/LocalPhone.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

/// What the game services remember from one run to the next.
struct GameServicesAccount {
  bool staysSignedIn = false;
  std::vector<std::string> unlocked, held;

  static std::string File() { return Files::DataFolder() + "/game-services.json"; }

  static GameServicesAccount Read() {
    const auto text = Files::Read(File());
    // A missing file, or one that does not parse, gives a fresh account: signed out, with nothing
    // unlocked or held.
    if (!text) return {};
    try {
      if (const auto account = ReadJson<GameServicesAccount>(*text)) return *account;
    } catch (const JsonError& error) {
      Log::Warning("Cannot read " + File() + ": " + error.what());
    }
    return {};
  }

  void Write() const { Files::Replace(File(), WriteJson(*this, true)); }

  bool Knows(const std::string& id) const {
    return std::count(unlocked.begin(), unlocked.end(), id) || std::count(held.begin(), held.end(), id);
  }

  BOOST_DESCRIBE_CLASS(GameServicesAccount, (), (staysSignedIn, unlocked, held), (), ())
};

REGISTER_TYPE(GameServicesAccount)

std::optional<std::string> LocalPhone::GetPackageName() {
  return Device::Profile().applicationId;
}

std::optional<std::string> LocalPhone::GetVersionName() {
  return Device::Profile().version;
}

int64_t LocalPhone::GetTotalBytesAvailable() {
  // Presence counts, not the number: a freeBytes of 0 means a full disk, while an empty one asks
  // the real disk.
  return freeBytes ? *freeBytes : Files::FreeSpace();
}

void LocalPhone::ScheduleLocalNotification(const std::string& message, int seconds) {
  notifications.push_back({message, seconds});
}

void LocalPhone::PresentGameCenterLogin() {
  SignIn();
}

void LocalPhone::AuthenticateGCUser() {
  if (GameServicesAccount::Read().staysSignedIn) SignIn();
}

void LocalPhone::SignIn() {
  auto account = GameServicesAccount::Read();
  account.staysSignedIn = m_connected = true;
  // Held ones go behind those already unlocked, which keeps the oldest first; clearing them then
  // keeps them from standing in both lists.
  account.unlocked.insert(account.unlocked.end(), account.held.begin(), account.held.end());
  account.held.clear();
  account.Write();
}

void LocalPhone::SignOutOfGameCenter() {
  auto account = GameServicesAccount::Read();
  account.staysSignedIn = m_connected = false;
  account.Write();
}

void LocalPhone::ShowAchievements() {
  Log::Info(fmt::format("Achievements: {}", fmt::join(UnlockedAchievements(), ", ")));
}

void LocalPhone::UnlockAchievement(const std::string& achievementId) {
  auto account = GameServicesAccount::Read();
  // An id in either list is ignored. After a restart m_connected is false until the sign-in, so an
  // achievement earned before it is held even when staysSignedIn is true.
  if (account.Knows(achievementId)) return;
  (m_connected ? account.unlocked : account.held).push_back(achievementId);
  account.Write();
}

std::vector<std::string> LocalPhone::UnlockedAchievements() const {
  return GameServicesAccount::Read().unlocked;
}

std::vector<std::string> LocalPhone::HeldAchievements() const {
  return GameServicesAccount::Read().held;
}
