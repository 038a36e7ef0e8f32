/*
 * Queues each request as a letter and answers from the front, so replies keep the order of
 * sending. Send picks the mishap and notes who is logged in; OnFrame, on a later frame, takes the
 * mishap's reply or has BackendServer serve the request from the store, and Deliver hands the
 * result over. The login lives in m_player, which only Deliver and LogOut change.
 */
#include "platform/LocalBackend.h"

#include <cstdlib>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "platform/BackendServer.h"
#include "platform/LocalPublisher.h"
#include "platform/ServiceSlot.h"

namespace {

constexpr double LONGEST_WAIT_FOR_LOCK = 3;  // seconds, a little in each frame

ServiceSlot<Backend, LocalBackend> g_slot;

std::string FileFor(const std::string& folder) {
  const char* chosen = std::getenv("RINGSPELL_BACKEND");
  return chosen && *chosen ? chosen : folder + "/backend.db";
}

}  // namespace

Backend& Backend::Current() {
  return g_slot.InUse();
}

void Backend::Use(std::shared_ptr<Backend> backend) {
  g_slot.Use(std::move(backend));
}

LocalBackend& LocalBackend::instance() {
  return g_slot.Local();
}

LocalBackend::LocalBackend(const std::string& folder) : m_store(FileFor(folder)) {}

void LocalBackend::LogOut() {
  // Letters under way keep the player they were sent with, and are still served as that player.
  // The count tells Deliver that a login among them is out of date.
  m_player.clear();
  ++m_logOuts;
}

// --- the way of a request

void LocalBackend::Send(BackendRequest request, OnReply onReply) {
  requestSentEvent(request);
  ++m_sentByKind[request.index()];
  const Mishap mishap = MeetMishap(request);
  m_letters.push_back({std::move(request), std::move(onReply), m_player, m_logOuts, Clock::Frame(),
                       Clock::UnscaledTime() + mishap.m_delay, mishap});
}

void LocalBackend::OnFrame() {
  while (!IsIdle()) {
    const Letter& next = m_letters.front();
    // Even without a delay an answer waits for a later frame. So a request sent from within a
    // reply ends this loop when its turn comes, instead of being served at once.
    if (next.sentInFrame == Clock::Frame() || Clock::UnscaledTime() < next.due) return;
    std::optional<BackendReply> reply = next.mishap.m_reply ? next.mishap.m_reply : CarryOut(next);
    if (!reply) return;

    const Letter letter = std::move(m_letters.front());
    m_letters.pop_front();
    if (!letter.mishap.m_dropsAnswer) Deliver(letter, *std::move(reply));
  }
}

/// Nothing while it is worth waiting for another game to let go of the file.
std::optional<BackendReply> LocalBackend::CarryOut(const Letter& letter) {
  try {
    return BackendServer::Serve(letter.request, letter.player, m_store, LocalPublisher::instance());
  } catch (const std::exception& error) {
    const auto* trouble = dynamic_cast<const DatabaseError*>(&error);
    const bool isBusy = trouble && trouble->isBusy;
    // The wait counts from when the letter was due, not from the first try. Of two letters due at
    // 10 s, the first gives up at 13, and the second, if the file is still locked, right after it.
    if (isBusy && Clock::UnscaledTime() < letter.due + LONGEST_WAIT_FOR_LOCK) return std::nullopt;
    if (!isBusy) m_store.Close();  // so that the next request has the file checked anew
    const std::string cause = m_store.File() + ": " + error.what();
    if (isBusy) return BackendError(BackendErrorCode::ServiceUnavailable, cause);
    if (!trouble || !trouble->isDiskFailure) return BackendError(BackendErrorCode::InternalError, cause);
    Log::Error("The disk takes no more; " + cause);
    return BackendError(BackendErrorCode::StorageFull, cause);
  }
}

void LocalBackend::Deliver(const Letter& letter, BackendReply reply) {
  if (const auto* login = std::get_if<LoginResult>(&reply)) {
    if (letter.logOuts == m_logOuts)
      m_player = login->PlayFabId;
    else
      reply = BackendError(BackendErrorCode::NotLoggedIn, "The game logged out meanwhile.");
  }
  Guarded([&] { letter.onReply(std::move(reply)); });
}

// --- mishaps

LocalBackend::Mishap LocalBackend::MeetMishap(const BackendRequest& request) {
  for (Mishap& mishap : m_mishaps) {
    // An empty m_kind takes on the request's own index and so fits every kind.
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
  // The reply keeps the work from being done, and the drop keeps that reply from being delivered.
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
