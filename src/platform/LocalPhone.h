#pragma once

#include <vector>

#include "platform/Phone.h"

/// The phone that serves the game here. It notes notifications instead of showing them, and keeps the
/// game-services account in a file of the data folder. Tests derive from it to change single answers:
///
///   auto phone = std::make_shared<LocalPhone>();
///   phone->freeBytes = 0;
///   Phone::Use(phone);
class LocalPhone : public Phone {
 public:
  struct Notification {
    std::string message;
    int seconds;
    bool operator==(const Notification&) const = default;
  };

  std::vector<Notification> notifications;
  std::optional<int64_t> freeBytes;  ///< in place of what the disk has free

  std::optional<std::string> GetPackageName() override;
  std::optional<std::string> GetVersionName() override;
  int64_t GetTotalBytesAvailable() override;

  void ScheduleLocalNotification(const std::string& message, int seconds) override;
  void ClearAllLocalNotifications() override { notifications.clear(); }

  void PresentGameCenterLogin() override;
  void AuthenticateGCUser() override;
  void SignOutOfGameCenter() override;
  bool IsUserGCConnected() override { return m_connected; }
  void ShowAchievements() override;
  /// The game reports each achievement only once. So one that is earned while the player is signed out is
  /// held, also over restarts, until the next sign-in.
  void UnlockAchievement(const std::string& achievementId) override;

  std::vector<std::string> UnlockedAchievements() const;  ///< oldest first
  std::vector<std::string> HeldAchievements() const;

 private:
  void SignIn();

  bool m_connected = false;
};
