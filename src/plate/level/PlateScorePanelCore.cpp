/*
 * Shows what the selected tiles are worth, in text and colour, and has the animator hide the panel
 * when nothing is selected. Refresh settles the visibility first and then writes the points that
 * the level screen reports.
 */
#include "plate/level/PlateScorePanelCore.h"

#include "content/animation/QuorvaAnimator.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "plate/level/ILevelScreen.h"
#include "plate/plate/AlphaWordManager.h"

REGISTER_TYPE(PlateScorePanelCore)

void PlateScorePanelCore::Populate(ILevelScreen& levelScreen) {
  m_levelScreen = levelScreen;
  SetVisible(false);
}

void PlateScorePanelCore::Refresh() {
  SetVisible(ShouldBeVisible());
  if (!m_isVisible || !plateScoreText) return;  // it fades with what the last word was worth
  const int points = m_levelScreen ? m_levelScreen->GetSpelledWordPoints() : 0;
  plateScoreText->SetText("+" + Quorvane::StringUtil::FormatInt(points));
  plateScoreText->SetColor(AlphaWordManager::instance().GetPointsTextColor(points));
}

void PlateScorePanelCore::SetVisible(bool value) {
  // The animator hears of changes only, so a repeated Refresh during one word doesn't set its flag
  // again.
  if (value == m_isVisible) return;
  m_isVisible = value;
  if (plateAnimator) plateAnimator->SetBool("PlateScoreActive", value);
}

bool PlateScorePanelCore::ShouldBeVisible() const {
  const auto* selectedTiles = m_levelScreen ? m_levelScreen->GetSelectedTiles() : nullptr;
  return selectedTiles && !selectedTiles->empty();
}
