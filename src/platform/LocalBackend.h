#pragma once

#include <climits>
#include <deque>
#include <list>
#include <optional>

#include "engine/core/Event.h"
#include "platform/Backend.h"
#include "platform/BackendStore.h"

/// The backend that serves the game on this machine, from "backend.db" in the data folder, or from the file
/// that the environment variable RINGSPELL_BACKEND names. When told so it behaves like a distant one on a bad
/// day:
///
///   auto& backend = LocalBackend::instance();
///   backend.On<UpdateUserDataRequest>().Refuse(BackendErrorCode::ExpiredAuthToken).Times(1);
///   backend.OnAny().Delay(2);
///   backend.Store().SetTitleData("AppDown", "true");
///   backend.Store().UserData(playFabId).at("user").Value;
class LocalBackend : public Backend {
 public:
  /// What happens to requests that are sent from now on.
  class Mishap {
   public:
    /// Seconds, whatever the time scale. The order is kept: what is sent later waits as well.
    Mishap& Delay(float seconds);
    /// The work is not done.
    Mishap& Refuse(BackendErrorCode code);
    Mishap& AnswerWith(BackendReply reply);
    /// Neither done nor answered, ever.
    Mishap& Stall();
    /// Done, but never answered.
    Mishap& DropAnswer();
    /// Only so many requests meet it, not all.
    Mishap& Times(int count);

   private:
    friend class LocalBackend;
    std::optional<size_t> m_kind;  // an index of BackendRequest
    float m_delay = 0;
    std::optional<BackendReply> m_reply;
    bool m_dropsAnswer = false;
    int m_times = INT_MAX;
  };

  /// That of the data folder in use: another folder is another device, with a login and mishaps of its own.
  static LocalBackend& instance();
  explicit LocalBackend(const std::string& folder);

  Event<const BackendRequest&> requestSentEvent;

  void SetTitleId(const std::string& titleId) override {}  ///< a file serves one title
  bool IsLoggedIn() override { return !m_player.empty(); }
  void LogOut() override;
  void Send(BackendRequest request, OnReply onReply) override;
  void OnFrame();  ///< answers what is due

  BackendStore& Store() { return m_store; }
  /// Another file than the usual one: devices that name the same share a backend.
  void UseFile(std::string file) { m_store = BackendStore(std::move(file)); }

  /// A request meets the earliest mishap that fits it and is not used up.
  Mishap& OnAny() { return m_mishaps.emplace_back(); }
  template <class Request>
  Mishap& On() {
    Mishap& mishap = OnAny();
    mishap.m_kind = BackendRequest(Request()).index();
    return mishap;
  }
  /// No more mishaps; those that were met already run their course.
  void Recover() { m_mishaps.clear(); }

  template <class Request>
  int CountSent() const {
    return m_sentByKind[BackendRequest(Request()).index()];
  }
  bool IsIdle() const { return m_letters.empty(); }  ///< no request is under way

 private:
  struct Letter {
    BackendRequest request;
    OnReply onReply;
    std::string player;  // who was logged in when it was sent
    int logOuts;         // how many there had been by then
    int sentInFrame;
    double due;
    Mishap mishap;
  };

  Mishap MeetMishap(const BackendRequest& request);
  std::optional<BackendReply> CarryOut(const Letter& letter);
  void Deliver(const Letter& letter, BackendReply reply);

  BackendStore m_store;
  std::string m_player;
  int m_logOuts = 0;
  std::deque<Letter> m_letters;
  std::list<Mishap> m_mishaps;
  int m_sentByKind[std::variant_size_v<BackendRequest>] = {};
};
