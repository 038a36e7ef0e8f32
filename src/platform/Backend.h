#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/BackendMessages.h"

/// The service that keeps accounts, saves and leaderboards. The game talks to it through PlayFabManager
/// alone.
class Backend {
 public:
  using OnReply = std::function<void(BackendReply)>;

  /// The one that serves the game: the LocalBackend, unless another was put in its place.
  static Backend& Current();
  static void Use(std::shared_ptr<Backend> backend);  ///< none brings the local one back

  virtual ~Backend() = default;

  virtual void SetTitleId(const std::string& titleId) = 0;

  /// From the answer to a login until LogOut. A login that fails leaves the one before it in place.
  virtual bool IsLoggedIn() = 0;
  /// Also voids the logins that are under way. Other requests go on for the player who sent them.
  virtual void LogOut() = 0;

  /// Requests are carried out and answered in the order in which they were sent, on the main thread and on a
  /// later frame. An answer may be lost on its way: whoever waits for one sets a time limit.
  virtual void Send(BackendRequest request, OnReply onReply) = 0;
};
