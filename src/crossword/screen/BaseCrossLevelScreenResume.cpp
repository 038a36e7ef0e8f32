// The level in progress: into its model, and out of it again.

#include <algorithm>

#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/CrossLevelModel.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "foundation/time/TimeManager.h"
#include "plate/plate/AlphaPlateManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

/// A count from a save, which may be damaged: there has to be room to count on.
static int Sane(int count) {
  // So -5 becomes 0 and 2'000'000'000 becomes 100'000'000, well below the 2'147'483'647 at which
  // an int usually ends.
  return std::clamp(count, 0, 100'000'000);
}

// --- keeping

std::shared_ptr<CrossLevelModel> BaseCrossLevelScreen::CreateNewLevelModel() {
  return std::make_shared<CrossLevelModel>();
}

void BaseCrossLevelScreen::StoreProgress() {
  // Replaying words in Resume comes through here too. The state turns to Playing only at its end,
  // so a half restored level does not overwrite the save.
  if (m_state != LevelScreenState::Playing || IsSpellingWords()) return;
  if (TryUpdateLevelModel()) SaveLevelModel(/*saveUser=*/true);
}

bool BaseCrossLevelScreen::TryUpdateLevelModel() {
  // One model is kept and written over each time, which is what lets timeSpentInMode add up from
  // one store to the next.
  if (!m_levelModel) m_levelModel = CreateNewLevelModel();
  CrossLevelModel& model = *m_levelModel;
  model.version = CrossLevelModel::MODEL_VERSION;
  model.levelConfig = levelConfig();
  // The model gets copies, so words spelled later do not reach it before the next update.
  model.spelledWords = std::make_shared<Words>(m_spelledWords);
  model.spelledExtraWords = std::make_shared<Words>(m_spelledExtraWords);
  model.score = m_score;
  model.spellStreak = m_currentSpellStreak;
  WriteHints(model);
  WriteObjective(model);

  // The exchange moves the start to now, so no second is counted twice: with a start of 100, an
  // update at 160 adds 60 and the next one counts from 160. A timestamp below 1 means there is no
  // start to count from.
  if (m_levelStartTimestamp >= 1) {
    const int64_t now = TimeManager::instance().GetServerTime(/*ignoreTimeTravel=*/true);
    model.timeSpentInMode =
        Sane(model.timeSpentInMode) + int(now - std::exchange(m_levelStartTimestamp, now));
  }
  return true;
}

void BaseCrossLevelScreen::WriteHints(CrossLevelModel& model) const {
  model.hintsUsed = m_hintsUsed;
  model.hintedWords = std::make_shared<Words>(m_hintedWords);

  model.hintedCells.clear();
  // Read from the cells on the screen, not from a list kept beside them.
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells())
    if (cell->IsHintLetterVisible()) model.hintedCells.push_back(cell->GetId());

  // Cleared before the early return: hintingWord may keep an older word, and the empty letters are
  // what tells RestoreHints to ignore it.
  model.hintedLetters.clear();
  if (!m_hintingWord || !slotPanel->IsWordHinting(*m_hintingWord)) return;
  model.hintingWord = m_hintingWord->word;
  for (const Ref<CrossSlotCell>& cell : slotPanel->GetCells(*m_hintingWord))
    if (cell->IsHintLetterVisible()) model.hintedLetters.push_back(cell->letter());
}

// --- resuming

bool BaseCrossLevelScreen::IsLevelValid(const CrossLevelModel* model) {
  return model && model->IsValid();
}

// The words are spelled again instead of being written into the play, so what they set off happens
// again too. Hints come after them, because only cells still blank get one back, and the score
// comes later still, because spelling the words again moves both score and streak.
Routine BaseCrossLevelScreen::Resume(std::shared_ptr<CrossLevelModel> model) {
  m_levelConfig = model->levelConfig;
  SetPlate(AlphaPlateManager::instance().GetPlate(model->levelConfig->plate));
  m_isResuming = true;
  co_await LoadCurrentLevel();
  m_isResuming = false;

  co_await ReplayWords(model->spelledWords);
  RestoreObjective(*model);
  co_await ReplayWords(model->spelledExtraWords);
  RestoreHints(*model);
  co_await CheckForRevealedUnspelledWords();
  RefreshObjective();
  RestoreScore(*model);
  co_await Seconds(MINIMUM_WAIT_TIME_AFTER_MODEL_LOAD);  // for the locks to open and the letters to settle

  CompleteLevelLoad();
  m_state = LevelScreenState::Playing;
  // Last of all, since the hints may have finished the level.
  StartLevelRoutine(ResolveLevelState());
}

// Taken by value, since the list has to outlive the waits even if the model is given another one
// meanwhile.
Routine BaseCrossLevelScreen::ReplayWords(std::shared_ptr<Words> words) {
  if (!words) co_return;
  for (const std::string& word : *words) {
    // ResolveWordSpelled reads its word from the plate entry, so each word must be resolved before
    // the next one replaces it.
    plateEntry().SpellWord(word);
    co_await ResolveWordSpelled();
  }
  plateEntry().ResetSpelled();
}

void BaseCrossLevelScreen::RestoreHints(const CrossLevelModel& model) {
  m_hintsUsed = Sane(model.hintsUsed);
  if (model.hintedWords) m_hintedWords = *model.hintedWords;
  // Needs both the word and its letters, since a word alone may be left over from an earlier hint.
  if (model.hintingWord && !model.hintedLetters.empty())
    m_hintingWord = slotPanel->grid().GetWord(*model.hintingWord);

  for (const std::string& id : model.hintedCells) {
    // An empty id, an id without a cell and a cell that is no longer blank are passed over.
    CrossSlotCell* cell = id.empty() ? nullptr : slotPanel->GetCell(id);
    if (cell && cell->IsBlank()) ShowHint(*cell);
  }
}

void BaseCrossLevelScreen::RestoreScore(const CrossLevelModel& model) {
  SetScore(Sane(model.score));
  // Capped at the longest streak that counts: with a limit of 8, a saved 500 comes back as 8.
  SetSpellStreak(std::min(Sane(model.spellStreak), CrossLevelManager::instance().GetMaxCombo()));

  ProgressBarBehaviour* bar = progressPanel() ? progressPanel()->scoreProgressBar.get() : nullptr;
  if (!bar) return;
  progressPanel()->SnapScoreBar();
  // After the snap the tween's handler is called once by hand, with the bar at its restored value.
  progressPanel()->OnScoreProgressBarTween(*bar);
}
