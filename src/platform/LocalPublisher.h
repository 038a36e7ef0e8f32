#pragma once

#include <boost/describe/enum.hpp>
#include <deque>
#include <limits>
#include <map>
#include <optional>
#include <set>

#include "engine/core/Ref.h"
#include "platform/Journal.h"
#include "platform/Publisher.h"
#include "platform/TicketVerifier.h"

class AccountWindow;

/// The publisher's service on this machine. Its accounts, and who is signed in, lie in the data folder; so
/// does the journal that its analytics go to. Tickets are random and last as long as the process: none is
/// ever written down, and of a password only its hash. The player is a guest until somebody signs in.
///
///   auto& publisher = LocalPublisher::instance();
///   publisher.SignIn("Ann Lee");
///   EXPECT_EQ(publisher.Events("loading_ends")[0]["loading_type"], "Startup");
class LocalPublisher : public Publisher, public TicketVerifier {
 public:
  enum class Refusal { None, BadName, NameTaken, ShortPassword, WrongLogin, CannotWrite };
  BOOST_DESCRIBE_NESTED_ENUM(Refusal, None, BadName, NameTaken, ShortPassword, WrongLogin, CannotWrite)

  static constexpr size_t SHORTEST_NAME = 3, LONGEST_NAME = 20;  ///< characters
  static constexpr size_t SHORTEST_PASSWORD = 8;

  /// That of the data folder in use.
  static LocalPublisher& instance();
  explicit LocalPublisher(const std::string& folder);

  void Start(const PublisherSettings& settings, Listener listener) override;
  bool IsReady() const override { return m_ready; }
  void Pause() override { isPaused = true; }
  void Resume() override { isPaused = false; }
  PublisherIdentity GetIdentity() const override;
  void ShowAccountWindow() override;
  std::optional<std::string> GetResource(const std::string& resourceId,
                                         const std::string& attributeId) const override;
  std::string GetSessionId() const override { return m_sessionId; }
  void AddEvent(const std::string& collection, const ValueMap& fields) override;
  void SubmitStat(const std::string& name, int64_t value) override;
  void UpdateUser(const ValueMap& properties) override;
  void AddFilterType(const std::string& filterType) override { filterTypes.insert(filterType); }
  void ClearFilterTypes() override { filterTypes.clear(); }
  void StartPurchase(const std::string& productId, int quantity, const ValueMap& fields) override;
  void FinishPurchase(const std::string& result, const std::string& transaction, const ValueMap& fields,
                      const std::string& dataSignature) override;
  void OnFrame();  ///< gets ready, and tells the game what is due

  // --- what the player does in the account window; a running game hears of it on the next frame
  /// Both sign the player in. Names that differ only in case are the same.
  Refusal MakeAccount(const std::string& username, const std::string& password);
  Refusal SignInWithPassword(const std::string& username, const std::string& password);
  Refusal SignOut();
  /// As the publisher's staff could: asks for no password, and registers the name when it is new. Gives the
  /// user id.
  int64_t SignIn(const std::string& username);

  std::optional<std::string> VerifyTicket(const std::string& userId, const std::string& ticket) override;

  /// As the publisher's staff would; a running game hears of it.
  void SetResource(const std::string& resourceId, const std::string& attributeId, std::string value);
  void SetParameters(ValueMap parameters) { m_newParameters = std::move(parameters); }

  // --- bad days
  static constexpr double NEVER = std::numeric_limits<double>::infinity();
  double readyDelay = 0;   ///< real seconds from the first start until it is ready; a frame at least
  double ticketDelay = 0;  ///< real seconds from the first start until the ticket is known
  /// The backend refuses all tickets given out so far, until the player signs in again.
  void RevokeTickets() { m_namesByTicket.clear(); }
  /// Tells the game on the next frame.
  void Report(std::string_view eventName);

  // --- what the game did
  /// Of the kinds "event" {collection, fields}, "stat" {name, value}, "user" {properties}, "purchaseStart"
  /// {productId, quantity, fields} and "purchaseFinish" {result, fields, proof}, or all. The proof is a hash
  /// of the purchase's record and signature.
  ValueList Records(const std::string& kind = "") const { return m_journal.Read(kind); }
  ValueList Events(const std::string& collection) const;  ///< the fields of each
  PublisherSettings settings;
  std::set<std::string> filterTypes;
  bool isPaused = false;

 private:
  struct PendingReport {
    std::string eventName;
    int frame;
  };

  bool HasRunFor(double seconds) const;
  std::string FindAccount(const std::string& username) const;  // as it was registered; empty for none
  Refusal ChangeUser(const std::string& username, const std::string& passwordHash = "");
  void Identify(const std::string& username);  // with a new ticket; a guest, when there is no such account
  void ReadAccounts();
  bool ReadAccounts(const std::string& path);
  bool WriteAccounts(const std::string& signedIn) const;
  const ValueMap& GetCommonProps();
  void Send(const std::string& kind, ValueMap record);

  std::string m_accountsPath;
  Journal m_journal;
  std::string m_sessionId;
  Listener m_listener;
  std::deque<PendingReport> m_reports;
  std::optional<double> m_startTime;
  int m_startFrame = 0;
  bool m_ready = false;
  ValueMap m_commonProps;
  std::optional<int> m_commonPropsFrame;
  Ref<AccountWindow> m_accountWindow;

  std::map<std::string, int64_t> m_userIdsByName;
  std::map<std::string, std::string> m_passwordHashesByName;
  std::map<std::string, std::string> m_namesByTicket;
  PublisherIdentity m_identity;
  std::map<std::pair<std::string, std::string>, std::string> m_resources;  // by resource and attribute
  std::optional<ValueMap> m_newParameters;
};
