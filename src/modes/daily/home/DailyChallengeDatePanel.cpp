/*
 * Shows a day's date, total score and one cell for each level, all read from
 * DailyChallengeManager. Populate sets the day and builds the cells; Refresh afterwards rereads
 * the score and the cells' states for that same day.
 */
#include "modes/daily/home/DailyChallengeDatePanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/daily/DailyChallengeManager.h"

REGISTER_TYPE(DailyChallengeLevelCell)
REGISTER_TYPE(DailyChallengeLevelCellLayout)
REGISTER_TYPE(DailyChallengeDatePanel)

void DailyChallengeLevelCell::Populate(std::shared_ptr<CellData> cellData) {
  BaseCell::Populate(std::move(cellData));
  SetText(levelText, GetId());
  Refresh();
}

void DailyChallengeLevelCell::Refresh() {
  // Until Populate has supplied the data there is no day or level to compare.
  if (!data) return;
  const int progress = DailyChallengeManager::instance().GetProgressForDay(data->date);
  // With progress 2, levels 1 and 2 are completed, 3 is selected and 4 shows neither panel.
  SetActive(selectedPanel, data->level - 1 == progress);
  SetActive(completedPanel, data->level <= progress);
}

void DailyChallengeDatePanel::Populate(DateTime date) {
  // RefreshTotalScore reads this date, so it has to be set before that call.
  m_date = date;
  if (dateText) {
    const LocalizationManager& texts = LocalizationManager::instance();
    dateText->SetText(texts.GetText("DailyChallengeDatePanel_Date",
                                    {{"month", texts.GetPrefixedText("Month_", std::to_string(date.Month()))},
                                     {"day", std::to_string(date.Day())}}));
  }
  RefreshTotalScore();

  CellDatas levels;
  for (int level = 1; level <= DailyChallengeManager::instance().GetNumLevels(); ++level)
    levels.push_back(std::make_shared<DailyChallengeLevelCellData>(date, level));
  PopulateCells(levels);
}

void DailyChallengeDatePanel::Refresh() {
  RefreshTotalScore();
  RefreshCells();
}

void DailyChallengeDatePanel::RefreshTotalScore() {
  if (!totalScoreText) return;
  totalScoreText->SetText(
      Quorvane::StringUtil::FormatInt(DailyChallengeManager::instance().GetTotalScoreForDay(m_date)));
}
