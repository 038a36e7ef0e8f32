#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

/// What the game asks of the phone around it. The game reaches it through Quorvane::PlatformBindings.
class Phone {
 public:
  /// The one in use: LocalPhone, unless another took its place.
  static Phone& Current();
  static void Use(std::shared_ptr<Phone> phone);  ///< none goes back to the local one

  virtual ~Phone() = default;

  virtual std::optional<std::string> GetPackageName() = 0;
  virtual std::optional<std::string> GetVersionName() = 0;
  virtual int64_t GetTotalBytesAvailable() = 0;

  virtual void ScheduleLocalNotification(const std::string& message, int seconds) = 0;
  virtual void ClearAllLocalNotifications() = 0;

  // The account with the phone's game services, which keeps the player's achievements.
  virtual void PresentGameCenterLogin() = 0;
  virtual void AuthenticateGCUser() = 0;  ///< signs in only where that needs no question to the player
  virtual void SignOutOfGameCenter() = 0;
  virtual bool IsUserGCConnected() = 0;
  virtual void ShowAchievements() = 0;
  virtual void UnlockAchievement(const std::string& achievementId) = 0;
};
