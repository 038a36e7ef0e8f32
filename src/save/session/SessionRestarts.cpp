#include "save/session/SessionRestarts.h"

#include "foundation/device/LocalPrefsManager.h"
#include "foundation/startup/GameManager.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/ads/AdPlatformManager.h"
#include "services/news/GameNewsManager.h"
#include "services/publisher/HarbindaManager.h"
#include "ui/root/ViewManager.h"

using State = SessionManager::State;

void SessionRestarts::Restart(bool forceHardRestart, bool forceDLCUpdate) {
  auto& game = GameManager::instance();
  // Some managers may still be busy with an earlier restart that did not wait for the session.
  const bool isAnotherRunning =
      game.restarting && m_session.GetState() != State::LoggingIn && m_session.GetState() != State::Blocked;
  const bool hard = forceHardRestart || m_errand != Errand::None || !game.initialized || isAnotherRunning;

  m_session.End(State::Closed);
  HarbindaManager::instance().StopRoutines();
  PlayFabManager::instance().StopRoutines();
  m_session.DropSave();
  game.StartRoutine(hard ? game.HardRestart(forceDLCUpdate) : game.SoftRestart(true));
}

void SessionRestarts::SaveAndRestartHard() {
  m_errand = Errand::Anew;
  m_session.StartRoutine(RestartWhenSaved());
}

Routine SessionRestarts::RestartWhenSaved() {
  ViewManager::instance().ShowLoadingPanel();  // nobody is to make progress that would miss the save
  // A video may have been asked for, and begin only now: the restart would forget it, with what it is to pay.
  const auto& ads = AdPlatformManager::instance();
  co_await Until([&ads] { return !ads.IsShowingAd() && !ads.IsRewardOnItsWay(); });
  co_await m_session.WaitForSaveComplete();  // during another write, ours would only be queued
  m_session.SaveUserImmediately();
  co_await m_session.WaitForSaveComplete();
  Restart(/*forceHardRestart=*/true, /*forceDLCUpdate=*/false);
}

void SessionRestarts::ResetUser() {
  if (IsResettingUser()) return Log::Warning("User reset already in progress", &m_session);
  if (m_session.IsNotInitialized()) return;
  m_errand = Errand::NewPlayer;
  m_session.StartRoutine(StartOver());
}

Routine SessionRestarts::StartOver() {
  auto& game = GameManager::instance();
  co_await game.StartRoutine(game.PreRestart());
  co_await m_session.WaitForSaveComplete();

  UserManager::instance().SetUser(m_session.GetDefaultUser());
  GameNewsManager::instance().SetLastArticleSeen();
  LocalPrefsManager::instance().SetMuteEffects(false);
  LocalPrefsManager::instance().SetMuteMusic(false);

  // The new save also takes the old one's place in the rescue copy.
  co_await m_session.SaveUserImmediatelyInternal([&game] { game.StartRoutine(game.HardRestart(false)); },
                                                 /*forceSave=*/true);
}
