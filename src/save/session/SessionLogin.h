#pragma once

#include <memory>
#include <string>
#include <utility>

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

  /// While a guest is on the way to the publisher's account: their own save, once. None otherwise.
  std::shared_ptr<UserModel> TakeGuestSave() { return std::exchange(m_guestSave, nullptr); }
  /// A guest who has signed in is on the way until the first write of the loaded save, which remembers them.
  bool IsMigrating() const { return !m_migratingGuid.empty(); }
  /// Has the loaded save remember the guest's account, which nobody can log in to again.
  void RememberGuest() const;
  void FinishMigration();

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
  Routine LinkPublisherAccount();
  void OnLinkHarbindaSuccess();
  void OnLinkHarbindaError(const BackendError& error);
  Routine LinkAgain(BackendError error);
  Routine GrantLoginRewards();
  Routine LogInAnew(bool forceHardRestart, bool forceDLCUpdate);
  void ReportLostPublisherLogin() const;

  SessionManager& m_session;
  std::string m_playFabId;                 // the account whose state the managers hold
  std::string m_publisherUser;             // who logged in; empty for a guest
  std::string m_migratingGuid;             // the guest whose save is on its way to a publisher account
  std::string m_guestAccount;              // that guest's
  std::shared_ptr<UserModel> m_guestSave;  // what they have played
};
