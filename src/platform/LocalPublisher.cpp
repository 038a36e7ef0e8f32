#include "platform/LocalPublisher.h"

#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "platform/ServiceSlot.h"

namespace {

ServiceSlot<Publisher, LocalPublisher> g_slot;

/// Not counted up: games with data folders of their own may share a backend, and must not meet in one
/// account.
int64_t NewUserId() {
  return 1 + std::stoll(Random::SecureHex(6), nullptr, 16);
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
  if (m_startTime) return;
  m_startTime = Clock::RealTime();
  m_startFrame = Clock::Frame();
}

void LocalPublisher::OnFrame() {
  if (!m_ready && HasRunFor(readyDelay) && Clock::Frame() > m_startFrame) {
    m_ready = true;
    m_reports.push_back({std::string(PublisherEvent::READY), m_startFrame});
  }
  while (!m_reports.empty() && m_reports.front().frame < Clock::Frame()) {
    const std::string eventName = std::move(m_reports.front().eventName);
    m_reports.pop_front();
    if (m_listener.onEvent) Guarded([&] { m_listener.onEvent(eventName); });
  }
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

int64_t LocalPublisher::SignIn(const std::string& username) {
  ChangeUser(username);
  return m_identity.userId;
}

void LocalPublisher::SignOut() {
  if (!m_identity.isGuest) ChangeUser("");
}

std::optional<std::string> LocalPublisher::VerifyTicket(const std::string& userId,
                                                        const std::string& ticket) {
  const auto it = m_namesByTicket.find(ticket);
  if (it == m_namesByTicket.end() || std::to_string(m_userIdsByName.at(it->second)) != userId)
    return std::nullopt;
  return it->second;
}

void LocalPublisher::ChangeUser(const std::string& username) {
  ReadAccounts();  // another game on this folder may have added some
  if (!username.empty()) m_userIdsByName.try_emplace(username, NewUserId());
  // The game gives up a guest's login when it hears of the new one, which must outlast the process by then.
  if (!WriteAccounts(username)) return;
  Identify(username);
  // Who is not ready yet has told nobody of the user before.
  if (m_ready) Report(PublisherEvent::AUTH_CHANGED);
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

void LocalPublisher::ReadAccounts() {
  const auto text = Files::Read(m_accountsPath);
  if (!text) return;
  try {
    const JsonDocument document(*text);
    ForEachMember(document.Root()["accounts"], [&](std::string_view username, const JsonView& userId) {
      m_userIdsByName.emplace(username, userId.Integer(1));
    });
    Identify(std::string(document.Root()["signedIn"].Text()));
  } catch (const JsonError& error) {
    // The ids in it are the only way to the players' saves, and the next sign-in would write over it.
    Log::Error("Cannot read " + m_accountsPath + ": " + error.what());
    Files::Replace(m_accountsPath + ".unreadable", *text);
  }
}

bool LocalPublisher::WriteAccounts(const std::string& signedIn) const {
  ValueMap accounts;
  for (const auto& [username, userId] : m_userIdsByName) accounts[username] = userId;
  const Value document = ValueMap{{"signedIn", signedIn}, {"accounts", accounts}};
  return Files::Replace(m_accountsPath, WriteJson(document, true));
}

// --- remote resources

std::optional<std::string> LocalPublisher::GetResource(const std::string& resourceId, const std::string& attributeId) const {
  const auto entry = m_resources.find({resourceId, attributeId});
  return entry == m_resources.end() ? std::nullopt : std::optional(entry->second);
}

void LocalPublisher::SetResource(const std::string& resourceId, const std::string& attributeId, std::string value) {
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
  Send("purchaseFinish", {{"result", result},
                          {"transaction", transaction},
                          {"fields", fields},
                          {"dataSignature", dataSignature}});
}

void LocalPublisher::Send(const std::string& kind, ValueMap record) {
  record["sessionId"] = m_sessionId;
  record["userId"] = m_identity.userId;
  if (!filterTypes.empty()) record["filterTypes"] = ValueList(filterTypes.begin(), filterTypes.end());
  if (m_listener.getCommonProps) record["commonProps"] = m_listener.getCommonProps();
  m_journal.Add(kind, record);
}

ValueList LocalPublisher::Events(const std::string& collection) const {
  ValueList events;
  for (const Value& record : Records("event"))
    if (record["collection"].ToText() == collection) events.push_back(record["fields"]);
  return events;
}
