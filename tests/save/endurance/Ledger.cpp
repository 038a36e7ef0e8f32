/*
 * Replays the diaries of one device into a small model of its accounts, and puts a fault into
 * faults whenever a loaded save does not fit that model. Read splits a diary into lines for
 * ReadLine, which turns sign-ins, changes and saves into state and leaves loads to Load. The
 * diaries must come in the order of the lives, since accounts, sign-ins and forgone orders are
 * carried from one to the next.
 */
#include "save/endurance/Ledger.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <sstream>
#include <utility>

static bool BeginsWith(const std::vector<int>& all, const std::vector<int>& first) {
  return first.size() <= all.size() && std::equal(first.begin(), first.end(), all.begin());
}

void Ledger::Read(const std::string& diary) {
  // Without any line break rfind gives npos, npos + 1 wraps to 0, and nothing is read.
  std::istringstream lines(diary.substr(0, diary.rfind('\n') + 1));  // a kill may cut the last one off
  // A new life has no account until its first load, so ReadLine must not add its changes to the
  // last one's.
  m_current.clear();
  for (std::string line; std::getline(lines, line);) ReadLine(line);
}

void Ledger::ReadLine(const std::string& line) {
  std::istringstream words(line);
  std::string kind, subject, id;
  words >> kind >> subject >> id;
  ++tally[kind];

  if (kind == "wrong") faults.push_back(line);
  if (kind == "forgone") m_forgoneOrders.insert(subject);
  // The forgone line must have been read before this one, in the same diary or an earlier one.
  if (kind == "missing" && !m_forgoneOrders.contains(subject))
    faults.push_back("paid and not granted: " + subject);
  if (kind == "signin" && subject != "guest") {
    m_signedInSinceGuest.insert(subject);
    m_signedInUnseen.insert(subject);
  }
  if (kind == "load") Load(subject, id, {std::istream_iterator<int>(words), {}});
  if (m_current.empty()) return;

  Account& account = m_accounts[m_current];
  if (kind == "link") CheckOwner(subject, m_current), m_signedInUnseen.clear();
  if (kind == "change") account.changes.push_back(std::stoi(subject));
  // After "change 1, saved, change 2" this is 1, so a later load may show 1 or 1 2, but not
  // nothing.
  if (kind == "saved") account.saved = account.changes.size();
  if (kind == "reset") account.mayBeReset = true;
}

void Ledger::Load(const std::string& who, const std::string& id, const Changes& found) {
  // The guest may have gone on in a new account only by signing in; a newcomer brings the guest's progress.
  const bool isHeir = m_signedInSinceGuest == std::set{who} && !m_signedInBeforeGuest.contains(who);
  const bool isSameGuest =
      who == "guest" && m_signedInSinceGuest.empty() && m_accounts[m_guest].owner == "guest";
  if (!m_guest.empty() && (isHeir || isSameGuest) && id != m_guest)
    faults.push_back(fmt::format("{} lost the guest's account {}", who, m_guest));

  if (m_accounts.contains(id))
    CheckChanges(m_accounts[id], who, found);
  else
    CheckFirstSave(who, found);
  // Comes after the changes are judged, because those faults name the owner the account had until
  // now.
  CheckOwner(who, id);

  // What was loaded becomes the new truth even after a fault: later changes follow it, and changes
  // it lacks are forgotten.
  m_accounts[id] = {.owner = who, .changes = found, .saved = found.size()};
  m_current = id;
  const auto unseen = std::exchange(m_signedInUnseen, {});
  if (who != "guest") return;
  if (id != m_guest) {
    m_signedInBeforeGuest.merge(m_signedInSinceGuest);
    m_signedInSinceGuest = unseen;  // the account may be theirs by now, or soon, without the game's knowing
  }
  m_guest = id;
}

void Ledger::CheckOwner(const std::string& who, const std::string& id) {
  for (const auto& [otherId, other] : m_accounts) {
    if (otherId == id && other.owner != who && other.owner != "guest")
      faults.push_back(fmt::format("{} is in the account of {}", who, other.owner));
    if (otherId != id && other.owner == who && who != "guest")
      faults.push_back(fmt::format("{} lost the account {}", who, otherId));
  }
  m_accounts[id].owner = who;
}

/// It is new, or it was a guest's and has all that they had seen as saved.
bool Ledger::MayBeFirstSave(const std::string& who, const Changes& found) const {
  // A guest with changes 1 2 3, two of them saved, may be followed by 1 2 or 1 2 3, but not by 1
  // alone.
  const auto isItsSource = [&](const auto& entry) {
    const Account& guest = entry.second;
    return who != "guest" && guest.owner == "guest" && found.size() >= guest.saved &&
           BeginsWith(guest.changes, found);
  };
  return found.empty() || std::ranges::any_of(m_accounts, isItsSource);
}

void Ledger::CheckFirstSave(const std::string& who, const Changes& found) {
  if (!MayBeFirstSave(who, found))
    faults.push_back(fmt::format("{} starts with another's changes: {}", who, fmt::join(found, " ")));
}

void Ledger::CheckChanges(const Account& account, const std::string& who, const Changes& found) {
  const bool mayBeUnplayed = account.mayBeReset || account.saved == 0;
  if (mayBeUnplayed && MayBeFirstSave(who, found)) return;
  // The prefix is checked first, so in the last branch found is shorter than saved, and saved is
  // at most the number of changes. That keeps the index in range.
  if (!BeginsWith(account.changes, found))
    faults.push_back(fmt::format("{} has foreign changes: {}", account.owner, fmt::join(found, " ")));
  else if (found.size() < account.saved)
    faults.push_back(fmt::format("{} lost {} saved changes, from {} on", account.owner,
                                 account.saved - found.size(), account.changes[found.size()]));
}
