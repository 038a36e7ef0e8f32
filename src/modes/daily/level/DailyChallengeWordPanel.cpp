/*
 * Lists the words of a daily level as they are found, together with the one being hinted. Populate
 * empties the list and shows what the level asks for; AddWord and RefreshHintedWord then change
 * the cells and finish with OnWordsChanged, which lays them out again and hides that text. The
 * hinted cell is remembered, so that further letters and finally the found word appear in the same
 * place.
 */
#include "modes/daily/level/DailyChallengeWordPanel.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "modes/daily/level/DailyChallengeWordCell.h"

REGISTER_TYPE(DailyChallengeWordPanel)

void DailyChallengeWordPanel::Populate(DailyChallengeLevelScreen& levelScreen) {
  m_levelScreen = levelScreen;
  // The list is emptied next, so the reference to its hinted cell has to go too.
  m_hintedWordCell = nullptr;
  if (wordCellLayout) wordCellLayout->ClearCells();
  if (infoOverlay) infoOverlay->SetActive(true);
  if (!infoText) return;

  const auto level = levelScreen.levelConfig();
  infoText->SetText(LocalizationManager::instance().GetText(
      "DailyChallenge_StartInfo",
      {{"minWordLength", std::to_string(level->minWordLength)},
       {"maxWordLength", std::to_string(level->plateSize)},
       {"requiredScore", Quorvane::StringUtil::FormatInt(levelScreen.requiredScore())}}));
}

void DailyChallengeWordPanel::AddWord(const std::string& word) {
  if (m_hintedWordCell && m_hintedWordCell->IsWord(word))
    std::exchange(m_hintedWordCell, nullptr)->ResetHintedLetters();
  else if (wordCellLayout)
    wordCellLayout->AddCell(std::make_shared<DailyChallengeWordCellData>(word));
  DailyChallengeWordCell* cell = wordCellLayout ? wordCellLayout->GetCell(word) : nullptr;
  if (cell && m_levelScreen) cell->ShowPoints(m_levelScreen->GetSpelledWordPoints());
  OnWordsChanged();
}

void DailyChallengeWordPanel::RefreshHintedWord() {
  if (!m_levelScreen) return Log::Warning("Cannot refresh hinted word; plateEntry is null.", this);
  if (!wordCellLayout) return;

  const DailyChallengePlateEntry& plate = m_levelScreen->plateEntry();
  const std::string letters = plate.GetHintedLetters();
  // No letters means that no word is being hinted any more.
  if (letters.empty())
    wordCellLayout->RemoveCell(std::exchange(m_hintedWordCell, nullptr).get(), /*animate=*/false);
  else if (m_hintedWordCell)
    m_hintedWordCell->SetHintedLetters(letters);
  else
    m_hintedWordCell =
        wordCellLayout->AddCell(std::make_shared<DailyChallengeWordCellData>(plate.hintedWord(), letters));
  OnWordsChanged();
}

void DailyChallengeWordPanel::OnWordsChanged() {
  if (wordCellLayout) wordCellLayout->Refresh();
  if (infoOverlay) infoOverlay->SetActive(false);
}
