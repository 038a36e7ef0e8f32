#pragma once

#include <climits>
#include <deque>
#include <list>
#include <optional>

#include "engine/core/Event.h"
#include "platform/Backend.h"
#include "platform/BackendStore.h"

class TicketVerifier;

/// The backend that serves the game on this machine, from "backend.db" in the data folder, or from the file
/// that the environment variable RINGSPELL_BACKEND names. When told so it behaves like a distant one on a bad
/// day:
///
///   auto& backend = LocalBackend::instance();
///   backend.On<UpdateUserDataRequest>().Refuse(BackendErrorCode::ExpiredAuthToken).Times(1);
///   backend.OnAny().Delay(2);
///   backend.Store().SetTitleData("AppDown", "true");
///   backend.Store().UserData(playFabId).at("user").Value;
///
/// Another data folder is another device: the login, the requests under way and the mishaps stay behind.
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

  static LocalBackend& instance();

  Event<const BackendRequest&> requestSentEvent;

  void SetTitleId(const std::string& titleId) override {}  ///< a file serves one title
  bool IsLoggedIn() override;
  void LogOut() override;
  void Send(BackendRequest request, OnReply onReply) override;

  BackendStore& Store();
  /// Another file than the usual one, whatever the data folder: devices that name the same share a backend.
  void UseFile(std::string file);
  /// Who vouches for the publisher's tickets, in place of the local publisher; none brings that one back.
  void UsePublisher(std::shared_ptr<TicketVerifier> publisher);

  /// A request meets the earliest mishap that fits it and is not used up.
  Mishap& OnAny();
  template <class Request>
  Mishap& On() {
    Mishap& mishap = OnAny();
    mishap.m_kind = BackendRequest(Request()).index();
    return mishap;
  }
  void Recover();  ///< no more mishaps; those that were met already run their course

  /// Since the data folder was chosen.
  template <class Request>
  int CountSent() {
    return Here().sentByKind[BackendRequest(Request()).index()];
  }
  bool IsIdle();  ///< no request is under way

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
  /// The line to one device.
  struct Line {
    std::string dataFolder;
    std::string player;
    int logOuts = 0;
    std::deque<Letter> letters;
    std::list<Mishap> mishaps;
    int sentByKind[std::variant_size_v<BackendRequest>] = {};
  };

  LocalBackend();
  Line& Here();
  Mishap MeetMishap(const BackendRequest& request);
  void AnswerWhatIsDue();
  std::optional<BackendReply> CarryOut(const Letter& letter);
  void Deliver(const Letter& letter, BackendReply reply);

  Line m_line;
  BackendStore m_store{""};
  std::string m_chosenFile;
  std::shared_ptr<TicketVerifier> m_publisher;
};
