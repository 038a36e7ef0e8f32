/*
 * Places words by trial: apart from the first objective word, a head has to pass the fit test
 * before anything is written to the shared CrossGrid. Each objective word placed adds its cells to
 * m_crossingsByLetter, where FindCrossing looks for places for later words, and failures wait in
 * m_unplacedList for new crossings. Challenge words look for room around what already lies there,
 * and each is then drawn step by step towards the first word of the grid.
 */
#include "crossword/grid/CrossGridGenerator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "crossword/level/CrossLevelConfig.h"
#include "engine/core/Random.h"
#include "foundation/util/Lists.h"

using enum CrossDirection;

namespace {

/// Of the rows below the level's area. The very last stays free.
constexpr int BOTTOM_ROWS = CrossGrid::CELL_PADDING - 1;

/// The direction that lessens a displacement along one axis.
CrossDirection Against(float displacement, CrossDirection whenPositive) {
  if (displacement == 0) return None;
  return displacement > 0 ? whenPositive : CrossPointer::GetOppositeDirection(whenPositive);
}

}  // namespace

// --- the fit test

bool CrossGridGenerator::CanFitWordExactly(CrossPointer pointer, std::string_view word,
                                           Cells skipNormalCheckCells, Cells ignoreCells,
                                           bool allowPlacementOutOfConfigSize) const {
  // The cells before the head and after the last letter have to be empty, or the word would read
  // as part of a longer one, as TEN after an S. Cells beside the grid count as empty.
  if (!m_grid.Contains(pointer.cell) || IsTaken(pointer.GetPrevious(), ignoreCells)) return false;

  for (const char letter : word) {
    const CrossCell cell = pointer.cell;
    if (!(allowPlacementOutOfConfigSize ? m_grid.Contains(cell) : m_grid.IsCellWithinConfigSize(cell)))
      return false;
    if (IsTaken(cell, ignoreCells) && m_grid.GetLetter(cell) != letter) return false;
    if (RunsAlongAnotherWord(pointer, word)) return false;
    // A letter at the side would form a word that nobody placed. At a crossing the neighbours
    // belong to the crossed word, so the cells to skip are excused.
    if (!Contains(skipNormalCheckCells, cell) && HasLetterAtItsSide(pointer, ignoreCells)) return false;
    pointer.MoveNext();
  }
  return !IsTaken(pointer.cell, ignoreCells);
}

bool CrossGridGenerator::IsTaken(CrossCell cell, Cells ignoreCells) const {
  return m_grid.HasLetter(cell) && !Contains(ignoreCells, cell);
}

bool CrossGridGenerator::RunsAlongAnotherWord(CrossPointer pointer, std::string_view word) const {
  if (!m_grid.HasLetter(pointer.cell)) return false;
  // The first word found on the cell decides. The same text is let through because a word that
  // TryMoveWordTowardsWord shifts still lies on the grid and may overlap its own new place.
  for (const auto& other : m_grid.GetAllCrossWords())
    if (other->Contains(pointer.cell))
      return other->word != word && other->GetHead().direction == pointer.direction;
  return false;
}

bool CrossGridGenerator::HasLetterAtItsSide(CrossPointer pointer, Cells ignoreCells) const {
  if (pointer.direction == Right)
    pointer.direction = Down;
  else if (pointer.direction == Down)
    pointer.direction = Right;
  return IsTaken(pointer.GetNext(), ignoreCells) || IsTaken(pointer.GetPrevious(), ignoreCells);
}

bool CrossGridGenerator::IsDiagonalToLetter(CrossCell cell, Cells ignoreCells) const {
  for (const CrossDirection vertical : {Up, Down})
    for (const CrossDirection horizontal : {Left, Right})
      if (IsTaken(cell.GetNeighbor(vertical).GetNeighbor(horizontal), ignoreCells)) return true;
  return false;
}

// --- objective words

void CrossGridGenerator::GenerateCrossPuzzle(int desiredObjectives) {
  if (m_objectiveWordsList.empty()) return;
  m_unplacedList.clear();
  m_crossingsByLetter.clear();

  // Left of the centre by a quarter of the width, so that the word spreads over it: a 14 by 14
  // grid gives column 7 - 3 = 4, row 7.
  const CrossCell middle{m_grid.GetWidth() / 2 - m_grid.GetWidth() / 4, m_grid.GetHeight() / 2};
  const auto firstWord = m_grid.PlaceWord({middle, Right}, m_objectiveWordsList.front());
  m_objectiveWordsList.erase(m_objectiveWordsList.begin());
  if (!firstWord) return;

  AddCrossings(*firstWord);
  PlaceObjectiveWords(desiredObjectives);
}

void CrossGridGenerator::PlaceObjectiveWords(int desiredObjectiveWords) {
  while (!m_objectiveWordsList.empty() && std::ssize(m_grid.GetAllCrossWords()) < desiredObjectiveWords) {
    // Earlier failures go first, as the last word placed may have opened a crossing for them. Both
    // calls can place words in one round, so the limit only decides whether a round starts.
    TryPlaceUnplacedObjectiveWords();
    TryPlaceObjectiveWord(m_objectiveWordsList.front());
    m_objectiveWordsList.erase(m_objectiveWordsList.begin());
  }
}

void CrossGridGenerator::TryPlaceUnplacedObjectiveWords() {
  // The list is emptied first because TryPlaceObjectiveWord puts words that fail again back on it
  // during the loop.
  for (const std::string& word : std::exchange(m_unplacedList, {})) TryPlaceObjectiveWord(word);
}

void CrossGridGenerator::TryPlaceObjectiveWord(const std::string& word) {
  if (const std::optional<CrossPointer> head = FindCrossing(word))
    AddCrossings(*m_grid.PlaceWord(*head, word));
  else if (!Contains(m_unplacedList, word))
    m_unplacedList.push_back(word);
}

std::optional<CrossPointer> CrossGridGenerator::FindCrossing(const std::string& word) const {
  std::vector<char> letters(word.begin(), word.end());
  Random::Shuffle(letters);

  for (const char letter : letters) {
    const auto crossings = m_crossingsByLetter.find(letter);
    if (crossings == m_crossingsByLetter.end()) continue;

    // Steps back from the crossing to the head. For the T of NOTE this is 2, so a crossing at
    // column 6, row 4 with direction Down puts the head at row 2. A repeated letter counts by its
    // first place.
    const int lettersBefore = int(word.find(letter));
    for (const CrossPointer& crossing : crossings->second) {
      const CrossPointer head{crossing.GetNext(-lettersBefore), crossing.direction};
      if (CanFitWordExactly(head, word, {&crossing.cell, 1}, {}, /*allowPlacementOutOfConfigSize=*/false))
        return head;
    }
  }
  return std::nullopt;
}

void CrossGridGenerator::AddCrossings(const CrossWord& word) {
  const CrossDirection across = word.GetHead().direction == Right ? Down : Right;
  for (const CrossCell cell : word.GetCells())
    m_crossingsByLetter[m_grid.GetLetter(cell)].push_back({cell, across});
}

// --- challenge words

void CrossGridGenerator::PlaceChallengeWordsOf(const CrossLevelConfig& level) {
  m_challengeWordsList.clear();
  for (const auto& entry : level.challengeWords) m_challengeWordsList.push_back(entry->word);
  TryPlaceChallengeWords(int(level.challengeWords.size()), /*attemptToPlaceWordsAroundBorder=*/true);
}

void CrossGridGenerator::TryPlaceChallengeWords(int maxChallengeWords, bool attemptToPlaceWordsAroundBorder) {
  m_currentChallengePlacementPreference = DEFAULT_CHALLENGE_WORD_PLACEMENT_PREFERENCE_SIDE;

  // The limits are totals for the grid, not for each pass. With 3 allowed, this pass stops at one
  // word, the border pass may go up to 3, and the last pass tries the bottom again with what is
  // left.
  PlaceChallengeWords(&CrossGridGenerator::TryPlaceChallengeWordAtBottom,
                      std::min(maxChallengeWords, PREFFERED_MAX_BOTTOM_CHALLENGE_WORDS));
  if (attemptToPlaceWordsAroundBorder)
    PlaceChallengeWords(&CrossGridGenerator::TryPlaceChallengeWordAroundBorder, maxChallengeWords);
  PlaceChallengeWords(&CrossGridGenerator::TryPlaceChallengeWordAtBottom, maxChallengeWords);
}

void CrossGridGenerator::PlaceChallengeWords(Placement placement, int maxChallengeWords) {
  for (const std::string& text : Words(m_challengeWordsList)) {  // a copy: placing takes words off the list
    if (std::ssize(m_grid.GetChallengeCrossWords()) >= maxChallengeWords) return;
    const auto word = (this->*placement)(text);
    if (!word) continue;

    for (int moves = 0; moves < MAX_CHALLENGE_WORD_PLACEMENT_MOVE_ATTEMPTS; ++moves)
      if (!TryMoveWordTowardsWord(*word, *m_grid.GetFirstWord())) break;
  }
}

std::shared_ptr<CrossWord> CrossGridGenerator::TryPlaceChallengeWordAtBottom(const std::string& word) {
  const bool fromRight = m_currentChallengePlacementPreference == Right;
  // A width of 14 and a five-letter word give heads from column 9 leftwards, or from 0 up to 12,
  // where the word reaches into the padding. Each success swaps the side for the next word.
  const int lastColumn = m_grid.GetWidth() - (fromRight ? int(word.size()) : 2);

  for (int y = m_grid.GetHeight(); y < m_grid.GetHeight() + BOTTOM_ROWS; ++y)
    for (int column = 0; column <= lastColumn; ++column) {
      const auto placed =
          TryPlaceChallengeWordAt({{fromRight ? lastColumn - column : column, y}, Right}, word);
      if (!placed) continue;
      m_currentChallengePlacementPreference = fromRight ? Left : Right;
      return placed;
    }
  return nullptr;
}

std::shared_ptr<CrossWord> CrossGridGenerator::TryPlaceChallengeWordAroundBorder(const std::string& word) {
  const int length = int(word.size());
  // Leaves one free column beside the area. Height 20 and five letters try rows 9 down to 5; a
  // height below 6 + 2 * length gives no tries.
  for (int y = m_grid.GetHeight() - CrossGrid::CELL_PADDING - length; y >= length; --y)
    if (const auto placed = TryPlaceChallengeWordAt({{m_grid.GetWidth() + 1, y}, Down}, word)) return placed;
  return nullptr;
}

std::shared_ptr<CrossWord> CrossGridGenerator::TryPlaceChallengeWordAt(CrossPointer head,
                                                                       const std::string& word) {
  if (m_grid.HasLetter(head.cell) || !CanStandApart(head, word, {})) return nullptr;

  const auto placed = m_grid.PlaceWord(head, word, CrossGrid::WordKind::Challenge);
  // Compares with the placed word's own text, since the parameter may refer to an element of this
  // very list.
  if (placed) std::erase(m_challengeWordsList, placed->word);
  return placed;
}

bool CrossGridGenerator::CanStandApart(CrossPointer head, std::string_view word, Cells ignoreCells) const {
  // The side checks already cover the diagonals of the inner cells, so only the two ends need a
  // test of their own.
  return CanFitWordExactly(head, word, {}, ignoreCells, /*allowPlacementOutOfConfigSize=*/true) &&
         !IsDiagonalToLetter(head.cell, ignoreCells) &&
         !IsDiagonalToLetter(head.GetNext(int(word.size()) - 1), ignoreCells);
}

bool CrossGridGenerator::TryMoveWordTowardsWord(CrossWord& word, const CrossWord& target) {
  const CrossPointer head = word.GetHead();
  const Vector2 displacement = word.GetDisplacementToWord(target);
  CrossDirection primary = Against(displacement.y, Up), secondary = Against(displacement.x, Left);
  if (std::abs(displacement.x) > std::abs(displacement.y)) std::swap(primary, secondary);

  std::optional<CrossCell> best;
  float bestDistance = displacement.Length();
  const auto tryCell = [&](CrossCell cell) {
    // With a displacement of (2, 5), length 5.39, the diagonal step leaves (1, 4), 4.12, and Up
    // alone leaves (2, 4), 4.47. Only a strictly shorter distance counts, so the word cannot move
    // back and forth.
    const float distance = (displacement + Vector2(cell.x - head.cell.x, cell.y - head.cell.y)).Length();
    if (distance >= bestDistance || !CanStandApart({cell, head.direction}, word.word, word.GetCells()))
      return;
    best = cell;
    bestDistance = distance;
  };

  const bool hasSecondary = secondary != None;
  if (hasSecondary) tryCell(head.cell.GetNeighbor(primary).GetNeighbor(secondary));
  if (!best) {
    tryCell(head.cell.GetNeighbor(primary));
    if (hasSecondary) tryCell(head.cell.GetNeighbor(secondary));
  }
  if (best) m_grid.MoveWord(word, *best);
  return best.has_value();
}
