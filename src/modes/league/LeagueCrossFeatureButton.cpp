/*
 * Shows the button while crossword levels are enabled and the league is open, and loads the
 * league's level screen on a click.
 */
#include "modes/league/LeagueCrossFeatureButton.h"

#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "ui/root/ViewManager.h"

// LoadScreen needs the screen only as a template argument, so this declaration does without its
// header.
class LeagueCrossLevelScreen;

REGISTER_TYPE(LeagueCrossFeatureButton)

bool LeagueCrossFeatureButton::IsVisible() const {
  return CrossLevelManager::instance().IsEnabled() && ProgressionManager::instance().IsLeagueOpen();
}

void LeagueCrossFeatureButton::OnFeatureButtonClick() {
  ViewManager::instance().LoadScreen<LeagueCrossLevelScreen>(nullptr, /*playTransition=*/true,
                                                             /*showTransitionElements=*/true);
}
