/*
 * Plays one life of the game with random moves drawn from a seed, and writes a diary of what was
 * done and seen. Live builds a RecklessPlayer, which points the game at its files and clock before
 * launch, then either plays or audits. Play mixes changes, saves, restarts, purchases and backend
 * failures, and often kills its own process midway; Audit signs in each player on a healthy
 * backend. Watch runs around every frame of Pass and compares the game with what was last seen,
 * which is where loads, links and alerts enter the diary.
 */
#include "save/endurance/GameProcess.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <signal.h>
#include <sys/resource.h>
#include <unistd.h>

#include <random>

#include "economy/statistics/StatisticModel.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "foundation/startup/GameManager.h"
#include "platform/LocalBackend.h"
#include "platform/LocalPublisher.h"
#include "save/backend/PlayFabManager.h"
#include "save/endurance/Pursuit.h"
#include "save/endurance/RecklessShopper.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Sleep.h"
#include "stage/Stage.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr const char* PLAYERS[] = {"guest", "Ann", "Bob", "Cy"};
constexpr const char* CHANGES = "changes";  // a log in the save
constexpr int STEPS = 60;
constexpr float FRAME = 1.f / 60;
constexpr float LONGEST_RECOVERY = 120;  // seconds of the game's time

SessionManager& Session() {
  return SessionManager::instance();
}

// Checked anew before each move, since the move before may have ended the session.
bool IsPlayable() {
  return GameManager::IsReady() && Session().initialized;
}

/// The real signal, at whatever instruction the process has reached by then.
void KillIn(long microseconds) {
  sigevent event{};
  event.sigev_notify = SIGEV_SIGNAL;
  event.sigev_signo = SIGKILL;
  timer_t timer;
  // Splits microseconds into seconds and nanoseconds: 1,500 becomes 0 s and 1,500,001 ns. The
  // extra nanosecond matters when the roll is 0, as an all-zero time would disarm the timer.
  const itimerspec when{.it_value = {microseconds / 1'000'000, microseconds % 1'000'000 * 1000 + 1}};
  timer_create(CLOCK_MONOTONIC, &event, &timer);
  timer_settime(timer, 0, &when, nullptr);
}

class RecklessPlayer {
 public:
  // Change numbers start at a thousand times the life's number, so life 7 begins with 7001. A life
  // makes at most 60 × (1 + 11) = 720 changes, which keeps the ranges of two lives apart.
  explicit RecklessPlayer(const GameProcess& life)
      : m_diary(open(life.diaryFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600)),
        m_dice(life.seed),
        m_lastChange(life.number * 1000),
        m_pursuit(life.pursuit),
        m_pursuer{m_stage,
                  life.number,
                  [this](int sides) { return Roll(sides); },
                  [this](const std::string& line) { Note(line); },
                  [this] { Recover(); },
                  m_shopper} {
    Files::SetDataFolder(life.deviceFolder);
    LocalBackend::instance().UseFile(life.backendFile);
    // Moves the clock by as many hours as the life's number, so later lives usually start later;
    // one in eight starts that far in the past instead.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::Seconds(3600.0 * (OneIn(8) ? -life.number : life.number)));
    Log::Lines().Clear();
    Log::Lines().Add([this](const LogLine& line) {
      // Tested before the type, so that this failure is merely counted even if it is logged as an
      // error.
      if (line.message.starts_with("ConsumeFailure")) return Note("unconsumed");
      if (line.type != LogType::Log && line.type != LogType::Warning) Note("wrong " + line.message);
    });
    if (m_pursuit) m_pursuit->Prepare(m_pursuer);
  }

  void Play() {
    if (OneIn(5)) SwitchPlayer();
    if (OneIn(3)) HarmBackend();
    if (OneIn(4)) m_shopper.HarmStore();
    // In one life out of four the step is -1, which the loop never reaches, so no timer is set.
    const int fatalStep = OneIn(4) ? -1 : Roll(STEPS);
    m_stage.Launch();
    for (int step = 0; step < STEPS; ++step) {
      // The timer runs while the moves go on, so death may strike inside this step, a later one or
      // even the quit.
      if (step == fatalStep) KillIn(Roll(OneIn(2) ? 2'000 : 40'000));
      Act();
    }
    if (OneIn(2)) Recover();
    m_stage.Quit();
    // Written once Quit has returned: a life that ends in good order must not lose a change.
    Note("saved");
    Note("quit");
  }

  void Audit() {
    m_stage.Launch();
    Recover();
    for (const char* player : PLAYERS) {
      SignIn(player);
      Recover();
      if (m_pursuit) m_pursuit->Audit(m_pursuer);
      m_stage.WaitUntil([] { return !RecklessShopper::IsBusy(); }, "the purchases to end");
      m_shopper.Audit();
    }
  }

  // Each line goes straight to the kernel in one write, so a kill cannot take lines held in a
  // buffer. Line breaks in messages become spaces to keep one entry per line.
  void Note(std::string line) const {
    std::replace(line.begin(), line.end(), '\n', ' ');
    line += '\n';
    if (write(m_diary, line.data(), line.size()) < 0) std::abort();
  }

 private:
  // Yields 0 to sides - 1, so sides must be positive. All choices draw from the same dice, and an
  // added or moved roll changes every later choice of a seed.
  int Roll(int sides) { return int(m_dice() % sides); }
  bool OneIn(int chances) { return Roll(chances) == 0; }

  void Act() {
    if (OneIn(12)) HarmBackend();
    if (OneIn(10)) LocalBackend::instance().Recover();
    if (OneIn(25)) SwitchPlayer();
    if (OneIn(20)) PauseAndComeBack();
    if (OneIn(15)) Clock::SetTimeScale(OneIn(3) ? 0 : 1);
    if (m_hadAlert && OneIn(6)) raise(SIGKILL);  // rather than answer it
    if (OneIn(2)) AnswerAlert();

    if (IsPlayable() && m_pursuit) m_pursuit->Act(m_pursuer);
    if (OneIn(15)) m_shopper.HarmStore();
    if (IsPlayable() && OneIn(4)) m_shopper.Buy();
    if (!OneIn(4)) m_shopper.AnswerSheet();
    if (IsPlayable()) Change();
    if (IsPlayable() && OneIn(4)) SaveNow();
    if (IsPlayable() && OneIn(12)) Restart();
    if (IsPlayable() && OneIn(40)) PlayOnInATunnel();
    // In play mostly 0 to 3 frames pass, so moves crowd together. Otherwise it is up to 149
    // frames, or at times up to 599, about ten seconds.
    Pass(IsPlayable() && !OneIn(6) ? Roll(4) : Roll(OneIn(8) ? 600 : 150));
  }

  // --- watching

  void Pass(int frames) {
    // Watches once even when no frame is to pass, then after each frame, so that brief states are
    // noticed.
    for (Watch(); frames > 0; --frames) {
      m_stage.Wait(FRAME);
      Watch();
    }
  }

  void Watch() {
    const bool hasAlert = World::Find<ConfirmDialog>();
    if (hasAlert && !m_hadAlert) Note("alert");
    m_hadAlert = hasAlert;
    if (!IsPlayable()) {
      if (hasAlert) NoteSaved();
      return;
    }

    const auto user = UserManager::instance().GetUser();
    // A new object means a new load. Holding the old one keeps its address from being reused.
    // NoteLoad also updates m_who, so a load as another player is not mistaken below for a link of
    // the guest's account.
    if (user != m_user) NoteLoad(user);
    // While an ad is open, the game stays in the account of whoever was signed in before.
    if (const auto former = std::exchange(m_who, Who()); former == "guest" && m_who != former)
      Note("link " + m_who);
    // A queued save that has left the schedule is taken as made.
    if (m_isQueued && !Session().schedule.IsQueued()) NoteSaved();
  }

  static std::string Who() {
    const bool isGuest = PlayFabManager::instance().authContext != PlayFabManager::AuthContext::Harbinda;
    return isGuest ? "guest" : LocalPublisher::instance().GetIdentity().username;
  }

  void NoteLoad(const std::shared_ptr<UserModel>& user) {
    NoteSaved();  // only the death of the process may take anything
    m_user = user;
    m_who = Who();
    std::string line = fmt::format("load {} {}", m_who, PlayFabManager::instance().playFabId);
    for (const auto& change : user->gameLogs[CHANGES]) line += ' ' + change->msg;
    Note(line);
    if (Session().loadContext == SessionManager::LoadContext::PlayFabFromLocalStorage) Note("rescue");
  }

  void NoteSaved() {
    if (std::exchange(m_hasUnsaved, false)) Note("saved");
    m_isQueued = false;
  }

  // --- what the player does

  void Change() {
    // A load that has just happened must be noted before the change, and m_user must be the
    // current save.
    Watch();
    auto change = std::make_shared<GameLogModel>();
    change->msg = std::to_string(++m_lastChange);
    // Noted before it is made: if death comes in between, the diary holds a change that was not
    // yet saved, rather than the save holding one the diary does not know.
    Note("change " + change->msg);
    m_hasUnsaved = true;
    m_isQueued = !OneIn(4);  // the others rely on the next save, whichever it is
    // Whoever has never spelled a word may find a guest's game in the place of theirs.
    m_user->statistics.try_emplace(StatisticName::SPELL_WORD_COUNT, std::make_shared<StatisticModel>());
    UserManager::instance().AddGameLog(CHANGES, change, m_isQueued);
  }

  void SaveNow() {
    // The number is captured now because more changes may follow before the callback runs. Its
    // quotes keep 7001 from matching inside 17001.
    Session().SaveUserImmediately([this, change = fmt::format("\"{}\"", m_lastChange)] {
      auto& store = LocalBackend::instance().Store();
      const std::string save = store.UserData(PlayFabManager::instance().playFabId)["user"].Value;
      Note(save.find(change) != save.npos ? "confirmed" : "wrong the backend lacks a confirmed change");
    });
    // Counts as saved from the call on, without waiting for the backend to confirm.
    NoteSaved();
  }

  void Restart() {
    auto& game = GameManager::instance();
    const int kind = Roll(10);
    // Of ten kinds, 0 resets, 1 and 2 restart through the game, and 3 to 9 through the session.
    // Under a pursuit 0 becomes a soft restart, since a reset would wipe the save.
    if (kind == 0 && !m_pursuit) {
      m_shopper.ForgoAll();
      Note("reset");
      Session().ResetUser();
    } else if (kind <= 2) {
      Note(kind == 1 ? "hard" : "soft");
      game.StartRoutine(kind == 1 ? game.HardRestart() : game.SoftRestart(true));
    } else {
      Note(kind <= 5 ? "hard" : "soft");
      Session().RestartSession(kind <= 5, false);
      NoteSaved();
    }
  }

  /// Goes on while a write is tried again and again, until the game gives up.
  void PlayOnInATunnel() {
    Note("mishap");
    // As many refusals as one write has attempts, so that the save below fails to the end.
    LocalBackend::instance()
        .On<UpdateUserDataRequest>()
        .Refuse(BackendErrorCode::ConnectionError)
        .Times(PlayFabManager::instance().GetMaxAttempts());
    SaveNow();
    for (int second = 0; second < 11 && IsPlayable(); ++second) {
      Change();
      Pass(60);
    }
    if (m_hadAlert && OneIn(2)) raise(SIGKILL);
  }

  void PauseAndComeBack() {
    Note("pause");
    // Remembered beforehand, as pausing may itself end the playable state.
    const bool wasPlayable = IsPlayable();
    World::Pause(true);
    if (wasPlayable) NoteSaved();
    while (!World::IsAsleep()) Pass(1);
    if (OneIn(6)) raise(SIGKILL);  // as phones do to what is in the background
    SleepFor(Roll(30));
    World::Pause(false);
  }

  void SwitchPlayer() {
    // The backend links the account but the game does not hear of it.
    if (OneIn(3)) LocalBackend::instance().On<LinkHarbindaRequest>().DropAnswer().Times(1);
    // The guest comes up in half of the cases: 1/3 directly, plus a quarter of the remaining 2/3.
    SignIn(PLAYERS[OneIn(3) ? 0 : Roll(std::size(PLAYERS))]);
  }

  void SignIn(const std::string& player) {
    Note("signin " + player);
    if (player == "guest")
      LocalPublisher::instance().SignOut();
    else
      LocalPublisher::instance().SignIn(player);
    m_stage.Wait(2 * FRAME);  // until the game has heard of it
  }

  void AnswerAlert() {
    auto* alert = World::Find<ConfirmDialog>();
    if (alert && !alert->IsClosing()) alert->OnAcceptButtonClick();
  }

  /// Whatever went before, a healthy backend brings the game back.
  void Recover() {
    LocalBackend::instance().Recover();
    Clock::SetTimeScale(1);
    // Polled until everything holds at once; answering alerts here matters, as an open one could
    // keep the game from going on.
    const auto isAtRest = [this] {
      AnswerAlert();
      Watch();
      return IsPlayable() && LocalBackend::instance().IsIdle() && !Session().IsSavingUser() &&
             !PlayFabManager::instance().isLinkHarbindaRequestPending();
    };
    m_stage.WaitUntil(isAtRest, "the game to recover", LONGEST_RECOVERY);
    if (!ViewManager::MayInterrupt()) return;  // whoever has signed in since plays when the ad is closed
    const std::string signedIn = LocalPublisher::instance().GetIdentity().username;
    if (m_who != (signedIn.empty() ? "guest" : signedIn))
      Note("wrong plays as " + m_who + " for " + signedIn);
  }

  // --- what the backend does

  LocalBackend::Mishap& NewMishap() {
    auto& backend = LocalBackend::instance();
    // Half of the rolls, 4 to 7, fall to the saving of user data, the request on which the changes
    // depend.
    switch (Roll(8)) {
      case 0:
        return backend.On<LoginWithCustomIdRequest>();
      case 1:
        return backend.On<LoginWithHarbindaRequest>();
      case 2:
        return backend.On<LinkHarbindaRequest>();
      case 3:
        return backend.OnAny();
      default:
        return backend.On<UpdateUserDataRequest>();
    }
  }

  void HarmBackend() {
    constexpr BackendErrorCode REFUSALS[] = {BackendErrorCode::ConnectionError,
                                             BackendErrorCode::InternalError,
                                             BackendErrorCode::ExpiredAuthToken};
    Note("mishap");
    auto& mishap = NewMishap().Times(1 + Roll(4));
    switch (Roll(6)) {
      case 0:
        mishap.Stall();
        break;
      case 1:
        mishap.DropAnswer();
        break;
      case 2:
        // From 0 to 9.9 seconds in steps of a tenth.
        mishap.Delay(float(Roll(100)) / 10);
        break;
      default:
        mishap.Refuse(REFUSALS[Roll(std::size(REFUSALS))]);
    }
  }

  Stage m_stage;
  int m_diary;
  std::mt19937_64 m_dice;
  // Shares the dice and the diary. It is declared ahead of m_pursuer, which is built with it,
  // because members are initialized in the order of declaration.
  RecklessShopper m_shopper{[this](int sides) { return Roll(sides); },
                            [this](std::string line) { Note(std::move(line)); }};
  int m_lastChange;
  Pursuit* m_pursuit;
  Pursuit::Player m_pursuer;
  std::shared_ptr<UserModel> m_user;  // the save last seen
  std::string m_who;
  bool m_hasUnsaved = false;
  bool m_isQueued = false;  // the last change asked for a save
  bool m_hadAlert = false;
};

}  // namespace

// Two limits end a life that hangs: 120 seconds of processor time, and 900 seconds by the clock
// for one that merely waits.
void GameProcess::Live() const {
  setenv("TMPDIR", deviceFolder.c_str(), true);  // the killed clean nothing up
  // A life that hangs is ended. On a busy machine a sound one takes minutes, but only seconds of work.
  const rlimit work{.rlim_cur = 120, .rlim_max = RLIM_INFINITY};
  setrlimit(RLIMIT_CPU, &work);
  alarm(900);
  RecklessPlayer player(*this);
  try {
    isAudit ? player.Audit() : player.Play();
  } catch (const std::exception& error) {
    player.Note(std::string("wrong ") + error.what());
  }
  // Leaves without running destructors or exit handlers. The status is 0 even after an exception;
  // the diary's wrong line is what tells of it.
  _exit(0);
}
