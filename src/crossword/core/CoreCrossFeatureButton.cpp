/*
 * Opens the core crossword screen from a button that shows while crossword levels are enabled and
 * the league is not open.
 */
#include "crossword/core/CoreCrossFeatureButton.h"

#include "crossword/core/CoreCrossFunnelHelper.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(CoreCrossFeatureButton)

bool CoreCrossFeatureButton::IsVisible() const {
  return CrossLevelManager::instance().IsEnabled() && !ProgressionManager::instance().IsLeagueOpen();
}

void CoreCrossFeatureButton::Refresh() {
  BaseFeatureButton::Refresh();
  // Where levels count as marks the icon is hidden; this is decided anew on each Refresh, after
  // the base class's part.
  SetActive(iconImage, !ProgressionManager::instance().IsUsingLevelsAsMarks(), /*suppressDebugLog=*/true);
}

void CoreCrossFeatureButton::OnFeatureButtonClick() {
  // Until one level is completed, a click reports step 1 of the funnel.
  if (CrossLevelManager::instance().GetCoreLevelsCompleted() == 0)
    CoreCrossFunnelHelper::TrackCoreCrossFunnelEvent({.level = 1, .playerPressedPlayButton = true});
  ViewManager::instance().LoadScreen<CoreCrossLevelScreen>(nullptr, /*playTransition=*/true,
                                                           /*showTransitionElements=*/true);
}
