#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

/// Follows the diaries of one device's lives, and judges every save that was loaded: it has all that its
/// player had seen as saved, and nothing but that player's own changes, in their order.
class Ledger {
 public:
  std::map<std::string, int> tally;  ///< how often each kind of line was read
  std::vector<std::string> faults;

  void Read(const std::string& diary);

 private:
  using Changes = std::vector<int>;
  struct Account {
    std::string owner = "guest";
    Changes changes;
    size_t saved = 0;  ///< so many of them
    bool mayBeReset = false;
  };

  void ReadLine(const std::string& line);
  void Load(const std::string& who, const std::string& id, const Changes& found);
  void CheckOwner(const std::string& who, const std::string& id);
  bool MayBeFirstSave(const std::string& who, const Changes& found) const;
  void CheckFirstSave(const std::string& who, const Changes& found);
  void CheckChanges(const Account& account, const std::string& who, const Changes& found);

  std::map<std::string, Account> m_accounts;  // by id
  std::string m_current, m_guest;             // ids
  std::set<std::string> m_signedInSinceGuest, m_signedInBeforeGuest;
  std::set<std::string> m_signedInUnseen;  // since a game last showed whose it is
  std::set<std::string> m_forgoneOrders;
};
