// The level in progress: into its model, and out of it again.

#include <algorithm>

#include "crossword/level/CrossLevelModel.h"
#include "crossword/play/CrosswordPlay.h"
#include "foundation/util/Lists.h"

/// A count from a save, which may be damaged: there has to be room to count on.
static int Sane(int count) {
  return std::clamp(count, 0, 100'000'000);
}

// --- keeping

void CrosswordPlay::WriteTo(CrossLevelModel& model) const {
  model.spelledWords = std::make_shared<Words>(m_spelledWords);
  model.spelledExtraWords = std::make_shared<Words>(m_extraWords);
  model.score = m_score;
  model.spellStreak = m_streak;
  WriteHints(model);
  WriteObjective(model);
}

void CrosswordPlay::WriteHints(CrossLevelModel& model) const {
  model.hintsUsed = m_hintsUsed;
  model.hintedWords = std::make_shared<Words>(m_hintedWords);
  model.hintedCells.clear();
  model.hintedLetters.clear();
  for (const auto& [cell, state] : m_states) {
    if (state != CellState::Hinted) continue;
    model.hintedCells.push_back(cell.GetId());
    if (m_hintingWord && m_hintingWord->Contains(cell)) model.hintedLetters.push_back(m_grid.GetLetter(cell));
  }
  if (!model.hintedLetters.empty()) model.hintingWord = m_hintingWord->word;
}

void CrosswordPlay::WriteObjective(CrossLevelModel& model) const {
  model.remainingObjectives = m_rules.hasObjective ? std::make_shared<Words>() : nullptr;
  model.objectiveCell.reset();
  if (!m_objective) return;

  model.objectiveCell = m_objective->cell.GetId();
  model.remainingObjectives->push_back(m_objective->word->word);
  for (const auto& word : m_remainingObjectives)
    if (word != m_objective->word) model.remainingObjectives->push_back(word->word);
}

// --- taking up again

CrosswordPlay::CrosswordPlay(const CrossLevelModel& model, const Rules& rules,
                             const MechanicSource& mechanics)
    : CrosswordPlay(*model.levelConfig, rules, mechanics) {
  RestoreLetters(model);
  RestoreScore(model);
  m_hintsUsed = Sane(model.hintsUsed);
  if (model.hintedWords) m_hintedWords = *model.hintedWords;
  if (model.hintingWord && !model.hintedLetters.empty()) m_hintingWord = m_grid.GetWord(*model.hintingWord);
  RestoreObjective(model);

  PlayEvents unseen;  // earlier versions have saved words that were just about to be completed
  FindCompletedWords(unseen);
}

/// What lay under them has done its work.
void CrosswordPlay::RestoreLetters(const CrossLevelModel& model) {
  PlayEvents unseen;
  for (const std::string& text : model.spelledWords ? *model.spelledWords : Words()) {
    const auto word = GetWordToFind(text);
    if (!word) continue;
    for (const CrossCell cell : word->GetCells()) ShowLetter(cell, CellState::Found, unseen);
    m_foundWords.push_back(word);
    m_spelledWords.push_back(text);
  }
  if (model.spelledExtraWords) m_extraWords = *model.spelledExtraWords;

  for (const std::string& id : model.hintedCells)
    if (const auto cell = CrossCell::FromId(id);
        cell && m_grid.HasLetter(*cell) && GetState(*cell) == CellState::Blank)
      ShowLetter(*cell, CellState::Hinted, unseen);
}

/// Points of the other style mean nothing in this one. There the words count as if they had come in a row.
void CrosswordPlay::RestoreScore(const CrossLevelModel& model) {
  const bool isOfThisStyle = model.HasObjective() == m_rules.hasObjective;
  const int words = int(m_spelledWords.size());
  m_score = isOfThisStyle ? Sane(model.score) : PointsInARow(words, m_rules.maxStreak);
  m_streak = std::min(isOfThisStyle ? Sane(model.spellStreak) : words, m_rules.maxStreak);
}

/// It can't retrace its way: that has depended on when each hint was given and each lock opened.
void CrosswordPlay::RestoreObjective(const CrossLevelModel& model) {
  if (!m_rules.hasObjective) return;
  RetireFoundObjectives();
  if (model.HasObjective()) {
    const Words& remaining = *model.remainingObjectives;
    std::erase_if(m_remainingObjectives, [&](const auto& word) { return !Contains(remaining, word->word); });

    m_objective.reset();
    const auto word = remaining.empty() ? nullptr : m_grid.GetWord(remaining.front());
    const auto cell = CrossCell::FromId(model.objectiveCell.value_or(""));
    if (cell && word && word->Contains(*cell) && !IsFound(*word)) m_objective = Objective{word, *cell};
  }
  PlayEvents unseen;
  MoveObjective(unseen);
}
