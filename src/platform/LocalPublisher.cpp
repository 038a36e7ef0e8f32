/*
 * Plays the publisher's part: accounts with tickets, remote resources and parameters, and an
 * analytics journal. Account changes read the files, go through ChangeUser, which writes them, and
 * end in Identify, which sets the current user and hands out a ticket that VerifyTicket later
 * recognises. What the game must hear waits in m_reports or m_newParameters until OnFrame passes
 * it to the listener. Analytics calls meet in Send, which stamps them with session and user.
 * Reports are dropped before Start, but accounts and analytics work without it.
 */
#include "platform/LocalPublisher.h"

#include <algorithm>
#include <span>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/ContentHash.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Utf8.h"
#include "engine/scene/Template.h"
#include "platform/AccountWindow.h"
#include "platform/PasswordHash.h"
#include "platform/ServiceSlot.h"

namespace {

ServiceSlot<Publisher, LocalPublisher> g_slot;

constexpr const char* COPY = ".copy";  // the ending of the accounts' second file

/// Not counted up: games with data folders of their own may share a backend, and must not meet in one
/// account.
int64_t NewUserId() {
  return 1 + std::stoll(Random::SecureHex(6), nullptr, 16);
}

struct Range {
  char32_t first, last;
};

bool IsIn(std::span<const Range> ranges, char32_t c) {
  return std::ranges::any_of(ranges, [c](const Range& range) { return c >= range.first && c <= range.last; });
}

/// Blanks, fillers, marks of direction and the like.
bool IsInvisible(char32_t c) {
  static constexpr Range INVISIBLE[] = {
      {0, 0x20},        {0x7f, 0xa0},     {0xad, 0xad},     {0x34f, 0x34f},   {0x61c, 0x61c},
      {0x115f, 0x1160}, {0x1680, 0x1680}, {0x17b4, 0x17b5}, {0x180b, 0x180f}, {0x2000, 0x200f},
      {0x2028, 0x202f}, {0x205f, 0x206f}, {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
      {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xfff0, 0xfffb}, {0xe0000, 0xe0fff}};
  return IsIn(INVISIBLE, c);
}

/// Joiners and variants may stand behind the last character and change its look, as in "മോഹന്‍" and "❤️".
/// To the alphabets at the beginning of Unicode, such as Latin, Greek and Cyrillic, they do nothing.
bool EndsVisibly(std::u32string_view name) {
  static constexpr Range SHAPING[] = {
      {0x180b, 0x180f}, {0x200c, 0x200d}, {0xfe00, 0xfe0f}, {0xe0020, 0xe007f}, {0xe0100, 0xe01ef}};
  constexpr char32_t FIRST_SHAPED = 0x600;
  // With nothing stripped, the last character only has to be visible. With U+200D behind "Ann",
  // "Ann" is left, and as "n" lies below 0x600 the name is refused: it would look like plain
  // "Ann". U+2764 with U+FE0F behind it leaves U+2764, which lies above, and passes.
  std::u32string_view shown = name;
  while (!shown.empty() && IsIn(SHAPING, shown.back())) shown.remove_suffix(1);
  return !shown.empty() && !IsInvisible(shown.back()) && (shown == name || shown.back() >= FIRST_SHAPED);
}

/// Other players will see it, and it must not pass for markup or for somebody else's with a blank added.
bool IsGoodName(const std::string& username) {
  const std::u32string name = Utf8::ToCodePoints(username);
  const auto isAllowed = [](char32_t c) { return c >= ' ' && c != '<' && c != '>'; };
  // The length counts code points, not bytes. It must be tested first, since front() needs a name
  // that is not empty. Blanks within, as in "Ann Lee", are allowed.
  return name.size() >= LocalPublisher::SHORTEST_NAME && name.size() <= LocalPublisher::LONGEST_NAME &&
         !IsInvisible(name.front()) && EndsVisibly(name) && std::ranges::all_of(name, isAllowed);
}

}  // namespace

Publisher& Publisher::Current() {
  return g_slot.InUse();
}

void Publisher::Use(std::shared_ptr<Publisher> publisher) {
  g_slot.Use(std::move(publisher));
}

LocalPublisher& LocalPublisher::instance() {
  return g_slot.Local();
}

LocalPublisher::LocalPublisher(const std::string& folder)
    : m_accountsPath(folder + "/publisher-accounts.json"),
      m_journal(folder + "/publisher-analytics.jsonl"),
      m_sessionId(Random::SecureHex(16)) {
  ReadAccounts();
}

// --- life

void LocalPublisher::Start(const PublisherSettings& newSettings, Listener listener) {
  settings = newSettings;
  m_listener = std::move(listener);
  // A later start changes settings and listener, but readyDelay and ticketDelay go on counting
  // from the first.
  if (m_startTime) return;
  m_startTime = Clock::RealTime();
  m_startFrame = Clock::Frame();
}

void LocalPublisher::OnFrame() {
  if (!m_ready && HasRunFor(readyDelay) && Clock::Frame() > m_startFrame) {
    m_ready = true;
    // Marked with the frame of the start, which has passed, so that it need not wait for another
    // frame.
    m_reports.push_back({std::string(PublisherEvent::READY), m_startFrame});
  }
  // A report made in frame 7 goes out in frame 8 at the earliest. What the listener reports
  // meanwhile bears the current frame, so it ends the loop rather than feeding it.
  while (!m_reports.empty() && m_reports.front().frame < Clock::Frame()) {
    const std::string eventName = std::move(m_reports.front().eventName);
    m_reports.pop_front();
    if (m_listener.onEvent) Guarded([&] { m_listener.onEvent(eventName); });
  }
  // Parameters set before the game is ready, or while nobody listens for them, are kept until a
  // newer set replaces them. They are taken out before the call, so those that the listener sets
  // wait for the next frame.
  if (m_ready && m_newParameters && m_listener.onParameters)
    Guarded([&] { m_listener.onParameters(*std::exchange(m_newParameters, std::nullopt)); });
}

bool LocalPublisher::HasRunFor(double seconds) const {
  return m_startTime && Clock::RealTime() - *m_startTime >= seconds;
}

void LocalPublisher::Report(std::string_view eventName) {
  if (m_startTime) m_reports.push_back({std::string(eventName), Clock::Frame()});
}

// --- accounts

PublisherIdentity LocalPublisher::GetIdentity() const {
  PublisherIdentity identity = m_identity;
  if (ticketDelay > 0 && !HasRunFor(ticketDelay)) identity.authToken.clear();
  return identity;
}

void LocalPublisher::ShowAccountWindow() {
  if (!m_accountWindow) m_accountWindow = Template<AccountWindow>("AccountWindow").Copy();
}

auto LocalPublisher::MakeAccount(const std::string& username, const std::string& password) -> Refusal {
  if (!IsGoodName(username)) return Refusal::BadName;
  // Another game may have registered the name since, so the files are read before the test. The
  // first check that fails decides: a taken name with a short password gives NameTaken.
  ReadAccounts();
  if (!FindAccount(username).empty()) return Refusal::NameTaken;
  if (Utf8::ToCodePoints(password).size() < SHORTEST_PASSWORD) return Refusal::ShortPassword;
  return ChangeUser(username, PasswordHash::Make(password));
}

auto LocalPublisher::SignInWithPassword(const std::string& username, const std::string& password) -> Refusal {
  ReadAccounts();
  // FindAccount gives the name as registered, so "ANN LEE" signs in "Ann Lee" with the same id. An
  // account made through SignIn has no hash and gives WrongLogin, just as an unknown name does.
  const auto account = m_passwordHashesByName.find(FindAccount(username));
  if (account == m_passwordHashesByName.end() || !PasswordHash::Matches(account->second, password))
    return Refusal::WrongLogin;
  return ChangeUser(std::string(account->first));
}

auto LocalPublisher::SignOut() -> Refusal {
  if (m_identity.isGuest) return Refusal::None;
  ReadAccounts();
  return ChangeUser("");
}

int64_t LocalPublisher::SignIn(const std::string& username) {
  ReadAccounts();
  ChangeUser(username);
  return m_identity.userId;
}

std::string LocalPublisher::FindAccount(const std::string& username) const {
  for (const auto& [name, userId] : m_userIdsByName)
    if (Utf8::ToLower(name) == Utf8::ToLower(username)) return name;
  return "";
}

std::optional<std::string> LocalPublisher::VerifyTicket(const std::string& userId,
                                                        const std::string& ticket) {
  const auto it = m_namesByTicket.find(ticket);
  // The ticket must belong to the very user who is named. at() finds the name, as Identify gives
  // tickets only to names in the map, and ChangeUser erases a new name only before it has one.
  if (it == m_namesByTicket.end() || std::to_string(m_userIdsByName.at(it->second)) != userId)
    return std::nullopt;
  return it->second;
}

/// For callers that have just read the accounts: another game on this folder may have added some.
auto LocalPublisher::ChangeUser(const std::string& username, const std::string& passwordHash) -> Refusal {
  // A known name keeps the id it has, and with it the player's saves; only a new one gets the
  // fresh id.
  const bool isNew = !username.empty() && m_userIdsByName.try_emplace(username, NewUserId()).second;
  if (!passwordHash.empty()) m_passwordHashesByName[username] = passwordHash;
  // The game gives up a guest's login when it hears of the new one, which must outlast the process by then.
  if (!WriteAccounts(username)) {
    // When writing fails, the new name leaves memory again, or a later write would store an
    // account that was refused. The current user and ticket stay as they are.
    if (isNew) {
      m_userIdsByName.erase(username);
      m_passwordHashesByName.erase(username);
    }
    return Refusal::CannotWrite;
  }
  Identify(username);
  // Who is not ready yet has told nobody of the user before.
  if (m_ready) Report(PublisherEvent::AUTH_CHANGED);
  return Refusal::None;
}

void LocalPublisher::Identify(const std::string& username) {
  const auto account = m_userIdsByName.find(username);
  if (account == m_userIdsByName.end()) {
    m_identity = {};
    return;
  }
  m_identity = {
      .isGuest = false, .userId = account->second, .username = username, .authToken = Random::SecureHex(32)};
  m_namesByTicket[m_identity.authToken] = username;
}

/// The ids in them are the only way to the players' saves. So they are kept twice, and either may be lost.
void LocalPublisher::ReadAccounts() {
  const std::string copy = m_accountsPath + COPY;
  // The copy is read only when the first file is missing or damaged. The two then differ, and
  // WriteAccounts renews both from memory. With neither readable, memory stays as it is and
  // nothing is written.
  if (!ReadAccounts(m_accountsPath) && !ReadAccounts(copy)) return;
  if (Files::Read(m_accountsPath) != Files::Read(copy)) WriteAccounts(m_identity.username);
}

bool LocalPublisher::ReadAccounts(const std::string& path) {
  const auto text = Files::Read(path);
  if (!text) return false;
  try {
    const JsonDocument document(*text);
    ForEachMember(document.Root()["accounts"], [&](std::string_view username, const JsonView& userId) {
      m_userIdsByName.emplace(username, userId.Integer(1));
    });
    if (document.Root().Has("passwordHashes"))
      ForEachMember(document.Root()["passwordHashes"], [&](std::string_view username, const JsonView& hash) {
        m_passwordHashesByName.emplace(username, hash.Text());
      });
    // Reading also takes over who the file says is signed in, with a new ticket; older tickets
    // stay valid, since m_namesByTicket keeps them.
    Identify(std::string(document.Root()["signedIn"].Text()));
    return true;
  } catch (const JsonError& error) {
    Files::SetAside(path, std::string("The publisher's accounts are damaged: ") + error.what());
    return false;
  }
}

bool LocalPublisher::WriteAccounts(const std::string& signedIn) const {
  ValueMap accounts, hashes;
  for (const auto& [username, userId] : m_userIdsByName) accounts[username] = userId;
  for (const auto& [username, hash] : m_passwordHashesByName) hashes[username] = hash;
  const Value document = ValueMap{{"signedIn", signedIn}, {"accounts", accounts}, {"passwordHashes", hashes}};
  const std::string text = WriteJson(document, /*indented=*/true);
  // The first file decides. If it fails, the copy keeps the former state; if only the copy fails,
  // the next ReadAccounts sees the difference and writes it again.
  if (!Files::Replace(m_accountsPath, text, Files::Readers::OwnerOnly)) return false;
  Files::Replace(m_accountsPath + COPY, text, Files::Readers::OwnerOnly);
  return true;
}

// --- remote resources

std::optional<std::string> LocalPublisher::GetResource(const std::string& resourceId,
                                                       const std::string& attributeId) const {
  const auto entry = m_resources.find({resourceId, attributeId});
  return entry == m_resources.end() ? std::nullopt : std::optional(entry->second);
}

void LocalPublisher::SetResource(const std::string& resourceId, const std::string& attributeId,
                                 std::string value) {
  m_resources[{resourceId, attributeId}] = std::move(value);
  if (m_ready) Report(PublisherEvent::RESOURCES_UPDATED);
}

// --- analytics

void LocalPublisher::AddEvent(const std::string& collection, const ValueMap& fields) {
  Send("event", {{"collection", collection}, {"fields", fields}});
}

void LocalPublisher::SubmitStat(const std::string& name, int64_t value) {
  Send("stat", {{"name", name}, {"value", value}});
}

void LocalPublisher::UpdateUser(const ValueMap& properties) {
  Send("user", {{"properties", properties}});
}

void LocalPublisher::StartPurchase(const std::string& productId, int quantity, const ValueMap& fields) {
  Send("purchaseStart", {{"productId", productId}, {"quantity", quantity}, {"fields", fields}});
}

void LocalPublisher::FinishPurchase(const std::string& result, const std::string& transaction,
                                    const ValueMap& fields, const std::string& dataSignature) {
  // Together they are worth money, and whoever uses the machine can read the journal.
  const std::string proof = ContentHash::Of(transaction + dataSignature).ToString();
  Send("purchaseFinish", {{"result", result}, {"fields", fields}, {"proof", proof}});
}

/// What is sent in one frame is a batch, for which the game is asked once.
const ValueMap& LocalPublisher::GetCommonProps() {
  // The exchange gives the frame of the last call: in frame 7 after 6 the game is asked, and again
  // in 7 the kept answer serves. The frame is stored before asking, so a listener that sends an
  // event from within gets the older answer instead of being asked endlessly. This needs
  // getCommonProps to be set, which Send checks.
  if (std::exchange(m_commonPropsFrame, Clock::Frame()) != Clock::Frame())
    m_commonProps = m_listener.getCommonProps();
  return m_commonProps;
}

void LocalPublisher::Send(const std::string& kind, ValueMap record) {
  record["sessionId"] = m_sessionId;
  record["userId"] = m_identity.userId;
  if (!filterTypes.empty()) record["filterTypes"] = ValueList(filterTypes.begin(), filterTypes.end());
  if (m_listener.getCommonProps) record["commonProps"] = GetCommonProps();
  m_journal.Add(kind, record);
}

ValueList LocalPublisher::Events(const std::string& collection) const {
  ValueList events;
  for (const Value& record : Records("event"))
    if (record["collection"].ToText() == collection) events.push_back(record["fields"]);
  return events;
}
