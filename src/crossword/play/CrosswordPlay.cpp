/*
 * Keeps the whole state of a crossword in play and changes it by its rules. Spelled words and
 * hints both go through ShowLetter, which marks the cell and sets off its mechanic; then words
 * without a blank are found as well, and the objective moves on. Each step is applied at once and
 * appended to the caller's list of events, so their order is the order of the changes. Cells
 * missing from the state map are blank, and those missing from the mechanic map have none, or none
 * any more.
 */
#include "crossword/play/CrosswordPlay.h"

#include <fmt/format.h>

#include <algorithm>
#include <cassert>

#include "crossword/level/CrossLevelConfig.h"
#include "crossword/mechanics/ICrossMechanic.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/util/Lists.h"
#include "plate/mechanics/MechanicManager.h"

using Kind = PlayEvent::Kind;

namespace {

/// The first cell of the word from `start` on that passes the test.
template <class Test>
std::optional<CrossCell> FindCell(const CrossWord& word, CrossCell start, Test test) {
  const auto& cells = word.GetCells();
  // It never looks before `start`. A `start` that is not in the word gives an empty result.
  const auto found = std::find_if(std::ranges::find(cells, start), cells.end(), test);
  return found == cells.end() ? std::nullopt : std::optional(*found);
}

// Works on its own copy and keeps the order, so the front of the result is still the earliest in
// the list.
template <class Test>
CrossWords Filtered(CrossWords words, Test test) {
  std::erase_if(words, [&](const auto& word) { return !test(*word); });
  return words;
}

}  // namespace

CrosswordPlay::CrosswordPlay(const CrossLevelConfig& level, const Rules& rules,
                             const MechanicSource& mechanics)
    : m_rules(rules), m_grid(level) {
  // Has to come before BeginObjectives, which looks for a cell without a mechanic.
  PlaceMechanics(mechanics);
  const auto first = m_grid.GetWord(level.firstObjective);
  // Written directly, not through ShowLetter: a mechanic on this cell stays, and there is no
  // event. It comes before BeginObjectives so that the objective starts on a later letter.
  if (first && rules.showsFirstLetter) m_states[first->GetHead().cell] = CellState::Found;
  if (rules.hintsBeginWithObjective) m_hintingWord = first;
  if (rules.hasObjective) BeginObjectives(first);
}

// --- how it stands

auto CrosswordPlay::GetState(CrossCell cell) const -> CellState {
  const auto state = m_states.find(cell);
  return state == m_states.end() ? CellState::Blank : state->second;
}

auto CrosswordPlay::GetMechanic(CrossCell cell) const -> const CellMechanic* {
  const auto mechanic = m_mechanics.find(cell);
  return mechanic == m_mechanics.end() ? nullptr : &mechanic->second;
}

// Compares heads, not texts, so two words with the same text in different places are found
// separately.
bool CrosswordPlay::IsFound(const CrossWord& word) const {
  return std::ranges::count(m_foundWords, word.GetHead(), &CrossWord::GetHead) > 0;
}

bool CrosswordPlay::CanSpell(const CrossWord& word) const {
  return !FindLock(word);
}

// An empty grid is not solved. Comparing the sizes works only while no word enters m_foundWords
// twice, so whoever adds one has to check IsFound first.
bool CrosswordPlay::IsSolved() const {
  return !m_foundWords.empty() && m_foundWords.size() == m_grid.GetAllCrossWords().size();
}

void CrosswordPlay::RaiseScore(int score) {
  m_score = std::max(m_score, score);
}

// --- words

int CrosswordPlay::PointsInARow(int words, int maxStreak) {
  // Follows the scoring in FindWord: four words with a maxStreak of 2 have the streaks 0, 1, 2, 2
  // and bring 1 + 2 + 3 + 3 = 9 points.
  int points = 0;
  for (int streak = 0; streak < words; ++streak) points += PointsOfWord(std::min(maxStreak, streak));
  return points;
}

auto CrosswordPlay::Judge(const std::string& text) const -> Answer {
  // Asked before the grid, so a text once spelled is Repeated even if a second word with that text
  // is still open.
  if (Contains(m_spelledWords, text) || Contains(m_extraWords, text)) return Answer::Repeated;
  const auto word = GetWordToFind(text);
  if (!word) return Answer::OffTheGrid;
  return CanSpell(*word) ? Answer::New : Answer::Locked;
}

/// Of several with that text the last one, and a challenge word before an ordinary one.
std::shared_ptr<CrossWord> CrosswordPlay::GetWordToFind(const std::string& text) const {
  // Each match replaces the one before, and the challenge words are searched last. Judge, Spell
  // and FindKeyTo all ask here, so they mean the same word.
  std::shared_ptr<CrossWord> found;
  for (const CrossWords* words : {&m_grid.GetObjectiveCrossWords(), &m_grid.GetChallengeCrossWords()})
    for (const auto& word : *words)
      if (word->word == text && !IsFound(*word)) found = word;
  return found;
}

// The lengths have to agree, a blank cell takes any letter, and a shown one only its own. With
// just the T of a five-letter STONE showing, STARE fits and SPARE does not. Locks play no part.
bool CrosswordPlay::CouldFill(const std::string& text) const {
  return std::ranges::any_of(GetWordsToFind(), [&](const auto& word) {
    return std::ranges::equal(text, word->GetCells(), [this](char letter, CrossCell cell) {
      return GetState(cell) == CellState::Blank || m_grid.GetLetter(cell) == letter;
    });
  });
}

PlayEvents CrosswordPlay::Spell(const std::string& text) {
  PlayEvents events;
  if (Judge(text) != Answer::New) return events;
  // The spelled word goes first, then those it completes, each raising the streak. From a streak
  // of 0, with wordsScore and a maxStreak of 5, the spelled word is worth 1 and one found after it
  // by FindCompletedWords 2.
  FindWord(GetWordToFind(text), events);
  FindCompletedWords(events);
  return events;
}

void CrosswordPlay::FindWord(const std::shared_ptr<CrossWord>& word, PlayEvents& events) {
  assert(word && !IsFound(*word));
  // Reckoned before the streak goes up: with a maxStreak of 5 the first word is worth 1, the sixth
  // and all later ones 6.
  const int points = m_rules.wordsScore ? PointsOfWord(m_streak) : 0;
  m_streak = std::min(m_rules.maxStreak, m_streak + 1);
  events.push_back({.kind = Kind::WordBegun, .word = word, .amount = m_streak});
  for (const CrossCell cell : word->GetCells()) ShowLetter(cell, CellState::Found, events);

  // Has to be listed before ResolveObjective runs, or RetireFoundObjectives would add the word a
  // second time.
  m_foundWords.push_back(word);
  if (!Contains(m_spelledWords, word->word)) m_spelledWords.push_back(word->word);
  m_score += points;
  events.push_back({.kind = Kind::WordFound, .word = word, .amount = points});
  ResolveObjective(*word, events);
}

/// Those that have no blank left, be it through crossing words or through hints.
void CrosswordPlay::FindCompletedWords(PlayEvents& events) {
  // One pass is enough: a word found here has no blank cell, so finding it fills none for another
  // word.
  for (const auto& word : m_grid.GetAllCrossWords())
    if (!IsFound(*word) && !GetFirstBlankCell(*word)) FindWord(word, events);
}

void CrosswordPlay::ShowLetter(CrossCell cell, CellState state, PlayEvents& events) {
  assert(m_grid.HasLetter(cell) && state != CellState::Blank);
  m_states[cell] = state;
  // Goes before the letter's own event, so the screen hears of the mechanic first. Hints come
  // through here too, which is how a hint opens a lock.
  TriggerMechanic(cell, /*turn=*/0, events);
  events.push_back(
      {.kind = state == CellState::Found ? Kind::LetterFound : Kind::LetterHinted, .cell = cell});
}

// --- mechanics

std::shared_ptr<ICrossMechanic> CrosswordPlay::FindMechanic(const std::string& name) {
  return MechanicManager::instance().GetCrossMechanic(name);
}

/// A cell keeps the first one that it gets.
void CrosswordPlay::PlaceMechanics(const MechanicSource& mechanics) {
  for (const auto& word : m_grid.GetAllCrossWords()) {
    const CrossWordConfig& config = *word->config;
    if (config.mechanicName.empty() || config.mechanicSlotIds.empty()) continue;
    const auto mechanic = mechanics(config.mechanicName);
    if (!mechanic) continue;

    for (const std::string& id : config.mechanicSlotIds) {
      // Ids that can't be read, or that name a cell without a letter, are passed over.
      const std::optional<CrossCell> cell = CrossCell::FromId(id);
      if (!cell || !m_grid.HasLetter(*cell)) continue;
      // A key that finds its cell taken sets no locks either, since nothing there could open them.
      const bool isPlaced = m_mechanics.try_emplace(*cell, CellMechanic{mechanic, word}).second;
      if (isPlaced && mechanic->IsKey()) LockWord(word, *cell, mechanics(mechanic->GetLockName()));
    }
  }
}

void CrosswordPlay::LockWord(const std::shared_ptr<CrossWord>& word, CrossCell key,
                             const std::shared_ptr<ICrossMechanic>& lock) {
  // Cells that have a mechanic already keep it: a word of five letters with one such cell gets
  // four locks. Without a lock to place, the word stays open.
  for (const CrossCell cell : word->GetCells())
    if (lock) m_mechanics.try_emplace(cell, CellMechanic{lock, word, key});
}

// Gives the first in the order of the cells. It may have been placed for a crossing word, and it
// blocks this one all the same.
auto CrosswordPlay::FindLock(const CrossWord& word) const -> const CellMechanic* {
  for (const CrossCell cell : word.GetCells())
    if (const CellMechanic* placed = GetMechanic(cell); placed && placed->mechanic->IsBlocking())
      return placed;
  return nullptr;
}

std::optional<CrossCell> CrosswordPlay::FindKeyTo(const std::string& text) const {
  const auto word = GetWordToFind(text);
  const CellMechanic* lock = word ? FindLock(*word) : nullptr;
  // Belongs to the first lock only; a word with locks of several keys names the next one once this
  // is open. A blocking mechanic that the level places by itself has no key.
  return lock ? lock->key : std::nullopt;
}

/// A key sets off whatever lies on its word, not only its locks.
void CrosswordPlay::TriggerMechanic(CrossCell cell, int turn, PlayEvents& events) {
  // Taken out before anything else is set off, so a key whose word leads back to its own cell
  // finds nothing there and the recursion ends. The node also keeps the mechanic and word alive
  // until the return.
  const auto taken = m_mechanics.extract(cell);
  if (!taken) return;
  ++m_triggeredMechanics;
  const auto& [mechanic, word, key] = taken.mapped();
  events.push_back({Kind::MechanicTriggered, word, cell, turn, mechanic});
  if (!mechanic->IsKey()) return;
  // The turn counts cells, not mechanics: for a key at turn 0, locks on the first and third cell
  // of its word get the turns 0 and 2.
  for (const CrossCell guarded : word->GetCells()) TriggerMechanic(guarded, turn++, events);
}

// --- hints

CrossWords CrosswordPlay::GetWordsToFind() const {
  return Filtered(m_grid.GetAllCrossWords(), [this](const auto& word) { return !IsFound(word); });
}

std::shared_ptr<CrossWord> CrosswordPlay::GetHintingWord() {
  const CrossWords candidates = GetWordsToFind();
  // Neither null nor a word found since is among the candidates, so only then is a new one drawn.
  if (!Contains(candidates, m_hintingWord))
    m_hintingWord = candidates.empty() ? nullptr : Random::Pick(candidates);
  return m_hintingWord;
}

// Cells in `taken` count as filled, which lets a caller gather several before any is shown.
std::optional<CrossCell> CrosswordPlay::GetFirstBlankCell(const CrossWord& word, const Cells& taken) const {
  return FindCell(word, word.GetHead().cell, [&](CrossCell cell) {
    return GetState(cell) == CellState::Blank && !Contains(taken, cell);
  });
}

auto CrosswordPlay::GetFirstBlankCells() const -> Cells {
  Cells cells;
  // Two words that share their first blank cell yield two cells: the second word gives its next
  // blank one, or none if it has no other.
  for (const auto& word : m_grid.GetAllCrossWords())
    if (const auto cell = GetFirstBlankCell(*word, cells)) cells.push_back(*cell);
  return cells;
}

auto CrosswordPlay::GetBlankCells() const -> Cells {
  Cells cells;
  // Every cell found joins `cells` and is skipped from then on, so the loop ends and a crossing is
  // listed once.
  for (const auto& word : m_grid.GetAllCrossWords())
    while (const auto cell = GetFirstBlankCell(*word, cells)) cells.push_back(*cell);
  return cells;
}

PlayEvents CrosswordPlay::Hint(const Cells& cells) {
  PlayEvents events;
  // A cell given twice is shown once, as it is no longer blank the second time.
  for (const CrossCell cell : cells)
    if (m_grid.HasLetter(cell) && GetState(cell) == CellState::Blank)
      ShowLetter(cell, CellState::Hinted, events);
  if (events.empty()) return events;

  // Comes before FindCompletedWords, so words that this very hint completes are counted too. With
  // three words left, one call adds 3 to the hints used, however many cells it shows.
  for (const auto& word : GetWordsToFind()) DidUseHint(word->word);
  FindCompletedWords(events);
  // Needed even when no word was completed, for the hint may have uncovered the objective's cell.
  MoveObjective(events);
  return events;
}

void CrosswordPlay::DidUseHint(const std::string& hintedWord) {
  if (!Contains(m_hintedWords, hintedWord)) m_hintedWords.push_back(hintedWord);
  ++m_hintsUsed;
}

// --- the objective

void CrosswordPlay::BeginObjectives(const std::shared_ptr<CrossWord>& first) {
  m_remainingObjectives = m_grid.GetAllCrossWords();
  if (first) BeginObjective(first);
  PlayEvents unseen;
  // Finds another word if the first is missing or has no suitable cell.
  MoveObjective(unseen);
}

/// It is collected with the last letter of its word, or by a word that crosses that one where it sits.
void CrosswordPlay::ResolveObjective(const CrossWord& found, PlayEvents& events) {
  RetireFoundObjectives();
  if (!m_objective) return;

  // Its word has just been retired, so all its letters are found. The other branch is for a word
  // that merely crosses it.
  if (!Contains(m_remainingObjectives, m_objective->word))
    CollectObjective(events);
  else if (found.Contains(m_objective->cell))
    for (const auto& word : m_remainingObjectives)
      if (word->Contains(m_objective->cell) && word->word != found.word) CollectObjective(events);
  // Only after collecting, which still needs the old place.
  MoveObjective(events);
}

/// A word that crossings have completed counts as found here, without points of its own.
void CrosswordPlay::RetireFoundObjectives() {
  std::erase_if(m_remainingObjectives, [this](const auto& word) {
    // A hinted letter is not enough here, unlike in FindCompletedWords; FindWord turns it into a
    // found one first.
    const auto isFound = [this](CrossCell cell) { return GetState(cell) == CellState::Found; };
    if (!std::ranges::all_of(word->GetCells(), isFound)) return false;
    if (!IsFound(*word)) m_foundWords.push_back(word);
    return true;
  });
}

// Needs an objective and leaves it in place; the caller moves it on.
void CrosswordPlay::CollectObjective(PlayEvents& events) {
  ++m_score;
  events.push_back({Kind::ObjectiveCollected, m_objective->word, m_objective->cell, /*amount=*/1});
}

/// On to the next letter that is still to be found, in its word or in another.
void CrosswordPlay::MoveObjective(PlayEvents& events) {
  const std::optional<Objective> before = m_objective;
  if (m_objective)
    PutObjective(m_objective->word, FindCell(*m_objective->word, m_objective->cell, [this](CrossCell cell) {
                   // Stays where it is while its letter is not found, and otherwise only goes
                   // forward: once the letters from its cell to the end are found, the word is
                   // given up, even with gaps before it.
                   return GetState(cell) != CellState::Found;
                 }));
  while (!m_objective && !m_remainingObjectives.empty()) BeginObjective(ChooseNextObjective());
  if (m_objective) StepOffHint();

  // No event unless word or cell has changed. When the last objective is gone, the event carries a
  // null word.
  if (m_objective == before) return;
  const Objective now = m_objective.value_or(Objective{});
  events.push_back({.kind = Kind::ObjectiveMoved, .word = now.word, .cell = now.cell});
}

// A word without such a cell is struck off by PutObjective, which is what brings the loop in
// MoveObjective to its end.
void CrosswordPlay::BeginObjective(const std::shared_ptr<CrossWord>& word) {
  PutObjective(word, FindCell(*word, word->GetHead().cell, [this](CrossCell cell) {
                 return GetState(cell) != CellState::Found && !GetMechanic(cell);
               }));
}

/// Without a cell there is no place for it in that word any more.
void CrosswordPlay::PutObjective(std::shared_ptr<CrossWord> word, std::optional<CrossCell> cell) {
  // `word` has to be a copy: MoveObjective passes the word of the very objective that is cleared
  // here.
  m_objective.reset();
  if (cell)
    m_objective = Objective{std::move(word), *cell};
  else
    std::erase(m_remainingObjectives, word);
}

/// It would cover the letter, so it goes on to the next blank cell, if its word has one.
void CrosswordPlay::StepOffHint() {
  // Hinted second letter, found third, blank fourth: it goes to the fourth. With no blank from its
  // cell on, it stays on the hint.
  m_objective->cell = FindCell(*m_objective->word, m_objective->cell, [this](CrossCell cell) {
                        return GetState(cell) == CellState::Blank;
                      }).value_or(m_objective->cell);
}

/// The easiest word: one that is begun, else an ordinary one; and if possible one without keys and locks.
std::shared_ptr<CrossWord> CrosswordPlay::ChooseNextObjective() const {
  // Needs at least one remaining objective, as it may return the front of that list. Only found
  // letters make a word begun, not hinted ones.
  const auto isFound = [this](CrossCell cell) { return GetState(cell) == CellState::Found; };
  const CrossWords& all = m_remainingObjectives;
  const CrossWords begun =
      Filtered(all, [&](const auto& word) { return std::ranges::any_of(word.GetCells(), isFound); });
  const CrossWords ordinary =
      Filtered(all, [this](const auto& word) { return !m_grid.IsChallengeWord(word); });
  Log::Info(fmt::format("Choosing next object from {} partially visible, {} non-challenge objectives",
                        begun.size(), ordinary.size()));

  // A begun challenge word thus goes before an ordinary one that is untouched.
  const CrossWords& candidates = !begun.empty() ? begun : !ordinary.empty() ? ordinary : all;
  const CrossWords plain = Filtered(candidates, [this](const auto& word) {
    return std::ranges::none_of(word.GetCells(), [this](CrossCell cell) { return GetMechanic(cell); });
  });
  return plain.empty() ? candidates.front() : plain.front();
}
