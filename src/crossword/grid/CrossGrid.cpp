/*
 * Keeps a crossword as two views of the same state: one row-major string of letters, padding
 * included, and a list of shared words in the order of placing. PlaceWord, MoveWord and ClearWord
 * keep the two in step through WriteLetters and EraseOwnLetters, and the queries read whichever
 * view is handier. Challenge words stand in a second list as well, so adding or removing one has
 * to touch both lists.
 */
#include "crossword/grid/CrossGrid.h"

#include <algorithm>
#include <cassert>

#include "crossword/level/CrossLevelConfig.h"

namespace {

template <class Test>
CrossWords Filtered(const CrossWords& words, Test test) {
  CrossWords found;
  for (const auto& word : words)
    if (test(*word)) found.push_back(word);
  return found;
}

}  // namespace

// The row and column counts come from m_width and m_height, so these have to be declared before
// m_letters. Where the clamp leaves 14 by 14 as it is, the string holds 20 by 20 cells.
CrossGrid::CrossGrid(int width, int height)
    : m_width(std::clamp(width, 0, CrossLevelConfig::MAX_SIZE)),
      m_height(std::clamp(height, 0, CrossLevelConfig::MAX_SIZE)),
      m_letters(GetColumnCount() * GetRowCount(), NO_LETTER) {}

CrossGrid::CrossGrid(const CrossLevelConfig& level) : CrossGrid(level.width, level.height) {
  PlaceConfiguredWords(level);
}

void CrossGrid::PlaceConfiguredWords(const CrossLevelConfig& level) {
  for (const auto& entry : level.objectiveWords) {
    if (!entry || !entry->head) continue;
    const std::optional<CrossCell> cell = CrossCell::FromId(entry->head->cellId);
    if (!cell) continue;

    const WordKind kind = level.IsChallengeWord(*entry) ? WordKind::Challenge : WordKind::Plain;
    if (const auto word = PlaceWord({*cell, entry->head->direction}, entry->word, kind)) word->config = entry;
  }
}

bool CrossGrid::Contains(CrossCell cell) const {
  return cell.x >= 0 && cell.y >= 0 && cell.x < GetColumnCount() && cell.y < GetRowCount();
}

bool CrossGrid::IsCellWithinConfigSize(CrossCell cell) const {
  return Contains(cell) && cell.x < m_width && cell.y < m_height;
}

char CrossGrid::GetLetter(CrossCell cell) const {
  return Contains(cell) ? m_letters[IndexOf(cell)] : NO_LETTER;
}

std::string CrossGrid::Read(const CrossWord& word) const {
  std::string letters;
  for (const CrossCell cell : word.GetCells()) letters += GetLetter(cell);
  return letters;
}

CrossGrid::MinMax CrossGrid::GetSlotsMinMax() const {
  if (m_allCrossWords.empty()) return {};

  // Starts inside out so that the first word sets the edges. The two ends of a straight word are
  // enough: five letters running Right from column 2, row 3 give columns 2 to 6 and row 3.
  MinMax box{GetColumnCount(), 0, GetRowCount(), 0};
  for (const auto& word : m_allCrossWords)
    for (const CrossCell end : {word->GetCells().front(), word->GetCells().back()})
      box = {std::min(box.minX, end.x), std::max(box.maxX, end.x), std::min(box.minY, end.y),
             std::max(box.maxY, end.y)};
  return box;
}

float CrossGrid::GetDensity() const {
  const MinMax box = GetSlotsMinMax();
  // A letter shared by two words counts once: words of five and three letters that cross in a 5 by
  // 3 box make 7 / 15, about 0.47.
  const auto letters = m_letters.size() - std::ranges::count(m_letters, NO_LETTER);
  return m_allCrossWords.empty() ? 0 : float(letters) / float(box.GetWidth() * box.GetHeight());
}

bool CrossGrid::IsChallengeWord(const CrossWord& word) const {
  return std::ranges::any_of(m_challengeCrossWords, [&](const auto& other) { return other.get() == &word; });
}

std::shared_ptr<CrossWord> CrossGrid::GetFirstWord() const {
  return m_allCrossWords.empty() ? nullptr : m_allCrossWords.front();
}

std::shared_ptr<CrossWord> CrossGrid::GetWord(std::string_view word) const {
  for (const auto& placed : m_allCrossWords)
    if (placed->word == word) return placed;
  return nullptr;
}

CrossWords CrossGrid::GetAllWordsWithCell(CrossCell cell) const {
  return Filtered(m_allCrossWords, [&](const CrossWord& word) { return word.Contains(cell); });
}

CrossWords CrossGrid::GetAllWordsWithHead(CrossCell cell) const {
  return Filtered(m_allCrossWords, [&](const CrossWord& word) { return word.GetHead().cell == cell; });
}

std::shared_ptr<CrossWord> CrossGrid::PlaceWord(CrossPointer head, std::string word, WordKind kind) {
  if (word.empty() || !Contains(head.cell)) return nullptr;

  // Counts the cells that lie on the grid. With 20 columns, a five-letter word running Right from
  // column 17 gets length 3.
  int length = 1;
  while (length < std::ssize(word) && Contains(head.GetNext(length))) ++length;

  const auto placed = std::make_shared<CrossWord>(head, std::move(word), length);
  WriteLetters(*placed);
  m_allCrossWords.push_back(placed);
  if (kind == WordKind::Challenge) m_challengeCrossWords.push_back(placed);
  return placed;
}

void CrossGrid::MoveWord(CrossWord& word, CrossCell head) {
  assert(GetWord(word.word) && Contains(head));
  // Has to come before SetHead, as the cells to empty are found from the old head.
  EraseOwnLetters(word);
  word.SetHead({head, word.GetHead().direction});
  WriteLetters(word);
}

void CrossGrid::ClearWord(const CrossWord& word) {
  // Comes before the lists change: EraseOwnLetters counts the word itself among those at a cell,
  // and dropping the last pointer to it would destroy the word.
  EraseOwnLetters(word);
  const auto isIt = [address = &word](const auto& other) { return other.get() == address; };
  std::erase_if(m_challengeCrossWords, isIt);
  std::erase_if(m_allCrossWords, isIt);
}

void CrossGrid::WriteLetters(const CrossWord& word) {
  assert(word.GetCells().size() <= word.word.size());
  auto letter = word.word.begin();
  for (const CrossCell cell : word.GetCells()) m_letters.at(IndexOf(cell)) = *letter++;
}

void CrossGrid::EraseOwnLetters(const CrossWord& word) {
  for (const CrossCell cell : word.GetCells())
    if (GetAllWordsWithCell(cell).size() == 1) m_letters.at(IndexOf(cell)) = NO_LETTER;
}
