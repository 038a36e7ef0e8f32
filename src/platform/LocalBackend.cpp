#include "platform/LocalBackend.h"

#include <cstdlib>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "platform/BackendServer.h"
#include "platform/TicketVerifier.h"

namespace {

constexpr double LONGEST_WAIT_FOR_LOCK = 3;  // seconds, a little in each frame

struct NoPublisher : TicketVerifier {
  std::optional<std::string> VerifyTicket(const std::string&, const std::string&) override { return {}; }
} g_noPublisher;

}  // namespace

LocalBackend& LocalBackend::instance() {
  static LocalBackend backend;
  return backend;
}

LocalBackend::LocalBackend() {
  if (const char* file = std::getenv("RINGSPELL_BACKEND")) m_chosenFile = file;
  World::AddBeforeRoutines([this] { AnswerWhatIsDue(); });
}

LocalBackend::Line& LocalBackend::Here() {
  if (m_line.dataFolder != Files::DataFolder()) m_line = Line{.dataFolder = Files::DataFolder()};
  return m_line;
}

BackendStore& LocalBackend::Store() {
  const std::string file = m_chosenFile.empty() ? Files::DataFolder() + "/backend.db" : m_chosenFile;
  if (m_store.File() != file) m_store = BackendStore(file);
  return m_store;
}

void LocalBackend::UseFile(std::string file) {
  m_chosenFile = std::move(file);
}

void LocalBackend::UsePublisher(std::shared_ptr<TicketVerifier> publisher) {
  m_publisher = std::move(publisher);
}

bool LocalBackend::IsLoggedIn() {
  return !Here().player.empty();
}

void LocalBackend::LogOut() {
  Here().player.clear();
  ++Here().logOuts;
}

bool LocalBackend::IsIdle() {
  return Here().letters.empty();
}

// --- the way of a request

void LocalBackend::Send(BackendRequest request, OnReply onReply) {
  requestSentEvent(request);
  Line& line = Here();
  ++line.sentByKind[request.index()];
  const Mishap mishap = MeetMishap(request);
  line.letters.push_back({std::move(request), std::move(onReply), line.player, line.logOuts, Clock::Frame(),
                          Clock::UnscaledTime() + mishap.m_delay, mishap});
}

void LocalBackend::AnswerWhatIsDue() {
  while (!IsIdle()) {
    const Letter& next = m_line.letters.front();
    if (next.sentInFrame == Clock::Frame() || Clock::UnscaledTime() < next.due) return;
    std::optional<BackendReply> reply = next.mishap.m_reply ? next.mishap.m_reply : CarryOut(next);
    if (!reply) return;

    const Letter letter = std::move(m_line.letters.front());
    m_line.letters.pop_front();
    if (!letter.mishap.m_dropsAnswer) Deliver(letter, *std::move(reply));
  }
}

/// Nothing while it is worth waiting for another game to let go of the file.
std::optional<BackendReply> LocalBackend::CarryOut(const Letter& letter) {
  try {
    return BackendServer::Serve(letter.request, letter.player, Store(),
                                m_publisher ? *m_publisher : g_noPublisher);
  } catch (const std::exception& error) {
    const auto* trouble = dynamic_cast<const DatabaseError*>(&error);
    const bool isBusy = trouble && trouble->isBusy;
    if (isBusy && Clock::UnscaledTime() < letter.due + LONGEST_WAIT_FOR_LOCK) return std::nullopt;
    if (!isBusy) m_store.Close();  // so that the next request has the file checked anew
    return BackendError(isBusy ? BackendErrorCode::ServiceUnavailable : BackendErrorCode::InternalError,
                        m_store.File() + ": " + error.what());
  }
}

void LocalBackend::Deliver(const Letter& letter, BackendReply reply) {
  if (const auto* login = std::get_if<LoginResult>(&reply)) {
    if (letter.logOuts == m_line.logOuts)
      m_line.player = login->PlayFabId;
    else
      reply = BackendError(BackendErrorCode::NotLoggedIn, "The game logged out meanwhile.");
  }
  Guarded([&] { letter.onReply(std::move(reply)); });
}

// --- mishaps

LocalBackend::Mishap& LocalBackend::OnAny() {
  return Here().mishaps.emplace_back();
}

void LocalBackend::Recover() {
  Here().mishaps.clear();
}

LocalBackend::Mishap LocalBackend::MeetMishap(const BackendRequest& request) {
  for (Mishap& mishap : Here().mishaps) {
    if (mishap.m_times <= 0 || mishap.m_kind.value_or(request.index()) != request.index()) continue;
    --mishap.m_times;
    return mishap;
  }
  return {};
}

LocalBackend::Mishap& LocalBackend::Mishap::Delay(float seconds) {
  m_delay = seconds;
  return *this;
}

LocalBackend::Mishap& LocalBackend::Mishap::Refuse(BackendErrorCode code) {
  return AnswerWith(BackendError(code, "Refused on request."));
}

LocalBackend::Mishap& LocalBackend::Mishap::AnswerWith(BackendReply reply) {
  m_reply = std::move(reply);
  return *this;
}

LocalBackend::Mishap& LocalBackend::Mishap::Stall() {
  return Refuse(BackendErrorCode::TimedOut).DropAnswer();
}

LocalBackend::Mishap& LocalBackend::Mishap::DropAnswer() {
  m_dropsAnswer = true;
  return *this;
}

LocalBackend::Mishap& LocalBackend::Mishap::Times(int count) {
  m_times = count;
  return *this;
}
