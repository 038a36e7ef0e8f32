#pragma once

#include <memory>
#include <optional>
#include <string>

#include "save/session/AccountData.h"
#include "save/session/SessionPart.h"

class SessionManager;
class UserModel;
struct BackendError;

/// Who plays. It logs in the device's guest or the publisher's user, and when a guest signs in, makes their
/// progress that of the publisher's user.
class SessionLogin {
 public:
  static constexpr const char* FORMER_GUEST = "FormerGuest_";  ///< a flag of the save, with their account

  explicit SessionLogin(SessionManager& session) : m_session(session) {}

  /// Ends only with a login; every failure ends the session instead.
  SessionPart LogIn();
  /// What leads to the account that the client is in: a guest's id or a publisher user's.
  std::string GetCredential() const;

  /// What a guest who signs in plays on with where the account's own save can't be read.
  std::shared_ptr<UserModel> GetGuestSave() const { return m_guest ? m_guest->save : nullptr; }
  /// Ends a guest's way to the publisher's account: the loaded save remembers theirs, which nobody can log in
  /// to again.
  Routine LeaveGuestBehind();

  void Remember() const;  ///< for the next start
  void ReportSessionStart() const;

  void OnHarbindaGameAuthChanged();
  /// For changes that came while a login or a link was under way.
  void RestartIfPublisherUserChanged();

 private:
  SessionPart LogInAsGuest(std::string guid);
  SessionPart LogInAsPublisherUser();
  Routine HandleLoginError();
  bool ForgetGuidOfLinkedAccount();
  SessionPart MoveGuestToPublisherAccount(std::string guid);
  SessionPart HandOverGuestData();
  void ForgetGuest();
  Routine LinkPublisherAccount();
  void OnLinkHarbindaSuccess();
  void OnLinkHarbindaError(const BackendError& error);
  Routine LinkAgain(BackendError error);
  Routine GrantLoginRewards();
  Routine LogInAnew(bool forceHardRestart, bool forceDLCUpdate);
  void ReportLostPublisherLogin() const;

  SessionManager& m_session;
  std::string m_playFabId;                    // the account whose state the managers hold
  std::string m_publisherUser;                // who logged in; empty for a guest
  std::optional<AccountData::Guest> m_guest;  // who is on the way to the publisher's account
};
