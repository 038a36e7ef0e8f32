/*
 * Polls the keys once a frame and hands each to its handler, which first asks whether the game is
 * ready. The back key goes to the open dialogs first and asks about leaving only when there are
 * none. The debugging half finds the active screen, casts it to the kind of level wanted and
 * forces an outcome on it. Its small static helpers accept null, so a wrong screen simply yields
 * false.
 */
#include "foundation/startup/KeyboardShortcuts.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/system/App.h"
#include "engine/widgets/Input.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/performance/FPSCounter.h"
#include "foundation/startup/GameManager.h"
#include "plate/level/IForceableLevel.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"
#include "ui/root/BaseScreen.h"
#include "ui/root/Cover.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(KeyboardShortcuts)

void KeyboardShortcuts::OnFrame() {
  // An exception in one handler skips the remaining keys of this frame only; the next frame polls
  // again.
  try {
    if (Input::WasReleased(Key::Escape)) OnEscapeKeyUp();
    if (Input::WasReleased(Key::Menu)) OnMenuKeyUp();
    // Enter counts when it goes down, so holding it doesn't repeat the toggle. Control must be
    // held by then.
    if (Input::WentDown(Key::Enter) && Input::IsHeld(Key::LeftControl)) OnEditorKeyDown();
  } catch (const std::exception& error) {
    Log::Warning(std::string("Exception with KeyboardShortcuts. Usually not a big deal: ") + error.what(),
                 this);
  }
}

// --- the back key

void KeyboardShortcuts::OnEscapeKeyUp() {
  // `IsReady` comes first so that the tutorial manager isn't looked up during a start-up or
  // restart.
  if (!GameManager::IsReady() || TutorialManager::instance().IsAnyTutorialInescapable()) return;
  if (IsGameCovered()) return;

  auto& views = ViewManager::instance();
  const BaseDialog* dialog = views.activeDialog();
  // A null `dialog` casts to null and falls through to the last branch. A dialog that blocks uses
  // up the key: nothing closes and no exit question appears.
  if (dynamic_cast<const IBlockForceEscapableDialog*>(dialog))
    Log::Info("Cannot close " + ClassName(*dialog) +
              " dialog; dialog extends IBlockForceEscapableDialog interface");
  else if (dialog)
    views.CloseAllDialogs(true);
  else if (Quorvane::PlatformUtil::isMobile() || Quorvane::PlatformUtil::isEditor())
    ShowExitGameDialog();
}

// Only the accept button gets a callback here, so declining leaves the game running.
void KeyboardShortcuts::ShowExitGameDialog() {
  auto& texts = LocalizationManager::instance();
  NarratorConfirmDialog::Options options;
  options.titleText = texts.GetText("ConfirmTitle_ExitGame");
  options.messageText = texts.GetText("ConfirmMessage_ExitGame");
  options.acceptButtonText = texts.GetText("Quit");
  options.acceptButtonCallback = Bound(*this, [this] { OnAcceptExitGame(); });
  options.cancelButtonText = texts.GetText("KeepPlaying");
  options.favoursCancel = true;
  options.narratorOptions = CommonNarrator::DEFAULT_NEUTRAL;
  DialogHelper::DisplayNarratorConfirmDialog(options, true);
}

void KeyboardShortcuts::OnAcceptExitGame() {
  App::Quit();
}

// --- for debugging tools

void KeyboardShortcuts::OnEditorKeyDown() {
  if (!GameManager::IsReady() || !EnvironmentManager::instance().developmentMode()) return;
  // The editor isn't toggled while a loading screen is up.
  if (auto& views = ViewManager::instance(); !views.loadingScreen()) views.ToggleLevelEditor();
}

void KeyboardShortcuts::ToggleFPSCounter() {
  auto* counter = GetComponent<Quorvane::FPSCounter>();
  // The component's presence is the current state, so the setting saved is its opposite: with no
  // counter, true is stored and one is added. `GameManager::OnStart` reads the same setting.
  LocalPrefsHelper::SetBool(Quorvane::FPSCounter::SETTING, !counter, true);
  if (counter)
    counter->DestroyNow();
  else
    Owner().AddComponent<Quorvane::FPSCounter>();
}

template <class Level>
static Level* ActiveLevel() {
  return dynamic_cast<Level*>(ViewManager::instance().activeScreen());
}

/// One that is being edited is not being played.
static IForceablePuzzleLevel* PlayedPuzzleLevel() {
  // The daily challenge operations call `ActiveLevel` directly and don't ask about the editor.
  return ViewManager::instance().IsLevelEditorActive() ? nullptr : ActiveLevel<IForceablePuzzleLevel>();
}

// The result tells whether there was a level to act on, not how it took the call.
static bool ForceWin(IForceableLevel* level) {
  if (level) level->ForceWin(true);
  return level;
}

static bool ForceLose(IForceableLevel* level) {
  if (level) level->ForceLose(true);
  return level;
}

static bool ForceOutOfMoves(IForceableLevel* level) {
  if (level) level->ForceOutOfMoves();
  return level;
}

bool KeyboardShortcuts::ForceWinCurrentPuzzleLevel(int targetRank) {
  IForceablePuzzleLevel* level = PlayedPuzzleLevel();
  // The score is set before the win is forced, so that the level ends with the rank asked for.
  if (level) level->SetScoreToRank(targetRank);
  return ForceWin(level);
}

bool KeyboardShortcuts::ForceLoseCurrentPuzzleLevel() {
  return ForceLose(PlayedPuzzleLevel());
}

bool KeyboardShortcuts::ForceOutOfMovesCurrentPuzzleLevel() {
  return ForceOutOfMoves(PlayedPuzzleLevel());
}

bool KeyboardShortcuts::ForceWinCurrentDailyChallengeLevel() {
  return ForceWin(ActiveLevel<IForceableDailyChallengeLevel>());
}

bool KeyboardShortcuts::ForceLoseCurrentDailyChallengeLevel() {
  return ForceLose(ActiveLevel<IForceableDailyChallengeLevel>());
}

bool KeyboardShortcuts::ForceOutOfMovesCurrentDailyChallengeLevel() {
  return ForceOutOfMoves(ActiveLevel<IForceableDailyChallengeLevel>());
}
