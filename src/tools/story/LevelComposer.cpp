/*
 * Builds crosswords by random trial and keeps the best. Compose asks TryLayOut for one layout at a
 * time, which puts the full word mid-grid, adds crossing words through TryPlaceAnother, checks
 * them, and may add a lone locked word and its key. A step that fails gives up the whole layout,
 * so a half-filled grid never has to be undone. All chance comes from m_random, so adding or
 * reordering draws changes every later layout.
 */
#include "tools/story/LevelComposer.h"

#include <algorithm>

#include "crossword/grid/CrossGridGenerator.h"
#include "foundation/util/Lists.h"

using enum CrossDirection;

namespace {

using Box = CrossGrid::MinMax;

// The first head lies at 12, and 9 columns reach at most 8 cells to either side of it, so words
// added later stay between x 4 and 20.
constexpr int AREA = 24;                      ///< more cells each way than any crossword may span
constexpr int MAX_COLUMNS = 9, MAX_ROWS = 7;  ///< so that the cells stay large
constexpr int SHORTEST_LOCKED_WORD = 4;
constexpr int ROOM_FOR_LOCKED_WORD = 2;  ///< columns and rows around the others

/// The box with that word in it too.
Box Extended(Box box, CrossPointer head, size_t length) {
  for (const CrossCell end : {head.cell, head.GetNext(int(length) - 1)})
    box = {std::min(box.minX, end.x), std::max(box.maxX, end.x), std::min(box.minY, end.y),
           std::max(box.maxY, end.y)};
  return box;
}

bool IsWithinLimits(const Box& box) {
  return box.GetWidth() <= MAX_COLUMNS && box.GetHeight() <= MAX_ROWS;
}

template <class Visit>
void ForEachCell(const Box& box, Visit visit) {
  // Goes row by row, which the outline in TryLayOut relies on.
  for (int y = box.minY; y <= box.maxY; ++y)
    for (int x = box.minX; x <= box.maxX; ++x) visit(CrossCell{x, y});
}

int CountCrossings(const CrossGrid& grid, const CrossWord& word) {
  return int(std::ranges::count_if(
      word.GetCells(), [&](CrossCell cell) { return grid.GetAllWordsWithCell(cell).size() > 1; }));
}

/// Shared cells count for each of their words.
float GetCrossingsPerWord(const CrossGrid& grid) {
  // With three words and two shared cells, each cell counts twice, which gives 4 / 3. The grid
  // must hold a word, or this divides by zero.
  int crossings = 0;
  for (const auto& word : grid.GetAllCrossWords()) crossings += CountCrossings(grid, *word);
  return float(crossings) / float(grid.GetAllCrossWords().size());
}

float GetLettersPerWord(const CrossGrid& grid) {
  size_t letters = 0;
  for (const auto& word : grid.GetAllCrossWords()) letters += word->word.size();
  return float(letters) / float(grid.GetAllCrossWords().size());
}

/// The cells of that place which hold the right letter already.
std::vector<CrossCell> FindCrossings(const CrossGrid& grid, CrossPointer head, const std::string& word) {
  // A cell with a wrong letter is merely left out here. The callers pass the list on to
  // CanFitWordExactly, which judges the place.
  std::vector<CrossCell> crossings;
  for (const char letter : word) {
    if (grid.GetLetter(head.cell) == letter) crossings.push_back(head.cell);
    head.MoveNext();
  }
  return crossings;
}

/// Whether the letters that `other` shares with third words would also be right for `word`.
bool FitsInPlaceOf(const CrossGrid& grid, const CrossWord& word, const CrossWord& other) {
  // Both words must be equally long, as one index serves both. If CART is crossed by a third word
  // only at its C, COLD fits there too. A word without such crossings, like the locked one, can be
  // replaced by any word of its length.
  for (size_t i = 0; i < other.word.size(); ++i)
    for (const auto& crossing : grid.GetAllWordsWithCell(other.GetCells()[i]))
      if (crossing.get() != &other && crossing.get() != &word && word.word[i] != other.word[i]) return false;
  return true;
}

/// Whoever has found two such words could not tell which goes where.
bool CanAnyTradePlaces(const CrossGrid& grid) {
  const CrossWords& words = grid.GetAllCrossWords();
  // Looks at each pair once, and a fit in one direction is enough to refuse the grid. The length
  // check has to come first, for FitsInPlaceOf.
  for (size_t i = 0; i < words.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (words[i]->word.size() == words[j]->word.size() &&
          (FitsInPlaceOf(grid, *words[i], *words[j]) || FitsInPlaceOf(grid, *words[j], *words[i])))
        return true;
  return false;
}

}  // namespace

LevelComposer::LevelComposer(Order order) : m_order(std::move(order)) {
  // Only the full word seeds the generator, so orders that differ in other ways start from the
  // same random numbers. It is read from m_order because `order` has been moved from.
  std::seed_seq sequence(m_order.fullWord.begin(), m_order.fullWord.end());
  m_random.seed(sequence);
}

auto LevelComposer::Compose(int layouts, size_t wanted) -> std::vector<Crossword> {
  std::vector<Crossword> best;
  // Failed layouts use up the count too, so there may be fewer results than wanted.
  for (; layouts > 0; --layouts) {
    std::optional<Crossword> crossword = TryLayOut();
    if (!crossword) continue;

    // `best` holds each outline once, by falling merit. A weaker twin has to go before the
    // insertion; on equal merit the earlier one stays.
    const auto twin = std::ranges::find(best, crossword->outline, &Crossword::outline);
    if (twin != best.end()) {
      if (twin->merit >= crossword->merit) continue;
      best.erase(twin);
    }
    // Merits fall, hence std::greater: a new 2 among 3, 2, 1 goes in just before the 1.
    const auto place = std::ranges::upper_bound(best, crossword->merit, std::greater(), &Crossword::merit);
    best.insert(place, *std::move(crossword));
    if (best.size() > wanted) best.pop_back();
  }
  return best;
}

auto LevelComposer::TryLayOut() -> std::optional<Crossword> {
  Crossword crossword{CrossGrid(AREA, AREA)};
  CrossGrid& grid = crossword.grid;
  grid.PlaceWord({{AREA / 2, AREA / 2}, Chance() < 0.6f ? Right : Down}, m_order.fullWord);

  const int wordCount = std::uniform_int_distribution(m_order.minWords, m_order.maxWords)(m_random);
  // A maximum of 2 gives one or two rare words, and 0 gives none.
  const int rareWords =
      std::uniform_int_distribution(std::min(1, m_order.maxRareWords), m_order.maxRareWords)(m_random);
  // Starts at 1 because the full word counts. With six words, two of them rare, rounds 1 and 2
  // place rare ones and rounds 3 to 5 familiar ones.
  for (int i = 1; i < wordCount; ++i)  // rare ones first, while there is room for others to cross them
    if (!TryPlaceAnother(grid, i <= rareWords ? m_order.rareWords : m_order.familiarWords))
      return std::nullopt;
  if (!AreAllCrossedEnough(grid)) return std::nullopt;

  // Taken before the locked word is placed, since a word without crossings would pull both
  // averages down.
  const float merit =
      0.1f * GetCrossingsPerWord(grid) + 0.06f * GetLettersPerWord(grid) + 0.12f * float(rareWords);
  // The lock comes first, because TryPlaceKey must know which word to avoid.
  if (m_order.hasLock && !(TryLockAWord(crossword) && TryPlaceKey(crossword))) return std::nullopt;
  if (CanAnyTradePlaces(grid)) return std::nullopt;

  // Measured with the locked word in place. The slash begins each row; without it, two full rows
  // of three cells would equal three full rows of two.
  const Box box = grid.GetSlotsMinMax();
  ForEachCell(box, [&](CrossCell cell) {
    crossword.outline += cell.x == box.minX ? "/" : "";
    crossword.outline += grid.HasLetter(cell) ? '#' : '.';
  });
  crossword.merit = merit + grid.GetDensity() - 0.03f * box.GetSpan();
  return crossword;
}

// --- words

/// Where it crosses the most and widens the box the least, with some chance in it.
bool LevelComposer::TryPlaceAnother(CrossGrid& grid, const Words& words) {
  const CrossGridGenerator generator(grid);
  const Box box = grid.GetSlotsMinMax();
  Placement best;
  const auto consider = [&](CrossPointer head, const std::string& word) {
    const Box after = Extended(box, head, word.size());
    const std::vector<CrossCell> crossings = FindCrossings(grid, head, word);
    // Two crossings that widen the span by 1 score 1, as does one crossing that leaves it alone;
    // chance then decides between them.
    const float merit = float(crossings.size()) + box.GetSpan() - after.GetSpan() + 1.5f * Chance();
    // The first place that fits is taken whatever its merit, as a merit can be below the initial
    // 0.
    if ((best.word.empty() || merit > best.merit) && IsWithinLimits(after) &&
        generator.CanFitWordExactly(head, word, crossings, {}, /*allowPlacementOutOfConfigSize=*/false))
      best = {head, word, merit};
  };

  for (const std::string& word : words) {
    if (grid.GetWord(word)) continue;
    for (const auto& placed : grid.GetAllCrossWords()) {
      // A new word runs across the placed one. Its head lies as many cells before the crossing as
      // the matching letter's index: for the A of TEA, two cells.
      const CrossDirection direction = placed->GetHead().direction == Right ? Down : Right;
      for (const CrossCell crossing : placed->GetCells())
        for (size_t i = 0; i < word.size(); ++i)
          if (word[i] == grid.GetLetter(crossing))
            consider({crossing.GetNeighbor(direction, -int(i)), direction}, word);
    }
  }
  return grid.PlaceWord(best.head, best.word) != nullptr;
}

/// The hardest words to find need the help of others.
bool LevelComposer::AreAllCrossedEnough(const CrossGrid& grid) const {
  return std::ranges::all_of(grid.GetAllCrossWords(), [&](const auto& word) {
    // One word crossing another shares just one cell with it, so a hard word needs two others
    // across it.
    const bool isHard = word == grid.GetFirstWord() || Contains(m_order.rareWords, word->word);
    return !isHard || CountCrossings(grid, *word) >= 2;
  });
}

// --- lock and key

/// Apart from the others, wherever one takes the least room.
bool LevelComposer::TryLockAWord(Crossword& crossword) {
  CrossGrid& grid = crossword.grid;
  const CrossGridGenerator generator(grid);
  const Box box = grid.GetSlotsMinMax();
  // Only the head has to lie in this room; the size limits bound the rest of the word.
  const Box room{box.minX - ROOM_FOR_LOCKED_WORD, box.maxX + ROOM_FOR_LOCKED_WORD,
                 box.minY - ROOM_FOR_LOCKED_WORD, box.maxY + ROOM_FOR_LOCKED_WORD};
  Placement best;
  for (const std::string& word : m_order.familiarWords) {
    if (std::ssize(word) < SHORTEST_LOCKED_WORD || grid.GetWord(word)) continue;
    // Drawn once per word, so among the places of one word only the room they take decides.
    const float taste = Chance();
    ForEachCell(room, [&](CrossCell cell) {
      for (const CrossPointer head : {CrossPointer{cell, Right}, CrossPointer{cell, Down}}) {
        const Box after = Extended(box, head, word.size());
        // A box of 8 by 6 costs 4.8 for its area and one of 7 by 7 costs 4.9, besides the span.
        const float merit = taste - after.GetSpan() - 0.1f * float(after.GetWidth() * after.GetHeight());
        // No crossings are passed, since this word must not share a cell, and neither of its ends
        // may lie diagonal to a letter.
        if ((best.word.empty() || merit > best.merit) && IsWithinLimits(after) && !grid.HasLetter(cell) &&
            generator.CanFitWordExactly(head, word, {}, {}, /*allowPlacementOutOfConfigSize=*/true) &&
            !generator.IsDiagonalToLetter(cell, {}) &&
            !generator.IsDiagonalToLetter(head.GetNext(int(word.size()) - 1), {}))
          best = {head, word, merit};
      }
    });
  }
  crossword.lockedWord = best.word;
  return grid.PlaceWord(best.head, best.word) != nullptr;
}

/// On the head of an ordinary word, through which no other runs: it must be clear which word it takes.
bool LevelComposer::TryPlaceKey(Crossword& crossword) {
  std::vector<CrossCell> heads;
  for (const std::string& word : m_order.familiarWords) {
    const auto placed = crossword.grid.GetWord(word);
    if (!placed || placed == crossword.grid.GetFirstWord() || word == crossword.lockedWord) continue;
    const CrossCell head = placed->GetHead().cell;
    if (crossword.grid.GetAllWordsWithCell(head).size() == 1) heads.push_back(head);
  }
  // Pick needs a list with something in it, as size() - 1 would wrap round at zero.
  if (heads.empty()) return false;
  crossword.key = Pick(heads);
  return true;
}
