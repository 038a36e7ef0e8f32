/*
 * Waits for its turn, stacks a help dialog without pagination, and finishes with tracking when
 * that dialog closes.
 */
#include "ui/tutorials/GameHelpTutorial.h"

#include "engine/core/Describe.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpDialog.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(GameHelpTutorial)

Routine GameHelpTutorial::Initialize() {
  co_await WaitForItsTurn();
  DisplayDialog();
}

void GameHelpTutorial::DisplayDialog() {
  m_dialog = ViewManager::instance().StackDialog<GameHelpDialog>(/*hideCurrentDialog=*/true);
  if (m_dialog)
    m_dialog->Populate(config()->name, /*disablePagination=*/true, Bound(*this, [this] { OnDialogClose(); }));
}

bool GameHelpTutorial::IsInescapable() const {
  // Narrower than the base rule: the back key is blocked only while the dialog exists, not during
  // the wait for it.
  return initialized() && m_dialog;
}

void GameHelpTutorial::OnDialogClose() {
  OnFinished(/*track=*/true);
}
