#pragma once

#include "engine/scene/Component.h"

/// Gives the phone's back key (Escape on a keyboard) its meaning: it closes the open dialogs, or else asks
/// whether to leave the game. The other operations are for debugging tools.
class KeyboardShortcuts : public Component {
 public:
  void OnFrame() override;

  void OnEscapeKeyUp();
  void OnMenuKeyUp() {}  ///< has no meaning so far
  void ShowExitGameDialog();
  void OnAcceptExitGame();

  void OnEditorKeyDown();  ///< Ctrl+Enter opens and closes the level editor, in development mode
  /// The choice holds for the next start as well.
  void ToggleFPSCounter();

  /// These say whether such a level was running, and so whether they did anything.
  bool ForceWinCurrentPuzzleLevel(int targetRank);
  bool ForceLoseCurrentPuzzleLevel();
  bool ForceOutOfMovesCurrentPuzzleLevel();
  bool ForceWinCurrentDailyChallengeLevel();
  bool ForceLoseCurrentDailyChallengeLevel();
  bool ForceOutOfMovesCurrentDailyChallengeLevel();

  BOOST_DESCRIBE_CLASS(KeyboardShortcuts, (Component), (), (), ())
};
