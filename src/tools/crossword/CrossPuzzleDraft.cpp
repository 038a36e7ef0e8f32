/*
 * Lays out a crossword from the words of one plate, lets clicks change it and writes it as JSON.
 * The constructor sets the longest word apart, sorts the others by difficulty, and gives the
 * chosen ones to a generator that works on m_grid. Later clicks remove words from that same grid
 * or place one of the other words there. Before a draft is written, its caller can ask for stray
 * letters that such changes left behind.
 */
#include "tools/crossword/CrossPuzzleDraft.h"

#include <fmt/format.h>

#include <algorithm>
#include <climits>

#include "crossword/grid/CrossGridGenerator.h"
#include "crossword/level/CrossLevelConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/config/JsonUtil.h"
#include "foundation/text/Numbers.h"
#include "foundation/util/Lists.h"
#include "tools/crossword/CrossToolWords.h"

namespace {

std::string GetLongestWord(const AlphaPlateConfig& plate) {
  // A word that uses all the plate's letters can't be beaten, so it wins at once. Otherwise the
  // first of the longest is taken, which needs a plate with at least one word; DrawPlate() passes
  // over plates without any.
  if (Contains(plate.words, plate.letters)) return plate.letters;
  return std::ranges::max(plate.words, {}, [](const std::string& word) { return word.size(); });
}

/// Not the whole CrossWordConfig, whose empty mechanic would be written too.
std::string GetCrossWordAsConfigString(const CrossWord& placedWord) {
  const std::string head = JsonUtil::SerializeObject(*CrossWordConfig::Of(placedWord)->head);
  // The doubled braces are fmt's escape for single ones, and the head is inserted as JSON that is
  // already serialised.
  return fmt::format(R"({{"word":"{}","head":{}}})", placedWord.word, head);
}

std::string GetCrossWordsAsConfigString(const CrossWords& words) {
  std::vector<std::string> entries;
  for (const auto& word : words) entries.push_back(GetCrossWordAsConfigString(*word));
  return fmt::format("[{}]", fmt::join(entries, ", "));
}

}  // namespace

// --- generating

std::shared_ptr<AlphaPlateConfig> CrossPuzzleDraft::DrawPlate(const AlphaPlates& plates,
                                                              const CrossToolWords& words) {
  AlphaPlates accepted;
  // The limit itself is excluded: a longest word graded 0.75 lets its plate in, one graded 0.8
  // does not.
  for (const auto& plate : plates)
    if (!plate->words.empty() && words.GetWordDiff(GetLongestWord(*plate)) < LONGEST_WORD_DIFFICULTY_LIMIT)
      accepted.push_back(plate);
  return accepted.empty() ? nullptr : Random::Pick(accepted);
}

CrossPuzzleDraft::CrossPuzzleDraft(const AlphaPlateConfig& plate, const CrossToolWords& words,
                                   int minimumSpellLength)
    : m_lettersAsWord(plate.letters), m_otherWords(plate.GetWordsWithMinLength(minimumSpellLength)) {
  const std::string longestWord = GetLongestWord(plate);
  // The longest word is placed in any case, so it must not be chosen a second time from the
  // others.
  std::erase(m_otherWords, longestWord);
  // ChooseWords() takes words from the front, so this order is what makes the puzzle use the
  // easiest. Words of equal difficulty keep the plate's order.
  std::ranges::stable_sort(m_otherWords, {},
                           [&](const std::string& word) { return words.GetWordDiff(word); });

  CrossGridGenerator generator(m_grid);
  generator.SetObjectiveWordsList(ChooseWords(longestWord, words));
  generator.GenerateCrossPuzzle(INT_MAX);

  std::string lines = "WORDS: \n";
  for (const std::string& word : m_otherWords)
    lines += fmt::format("{} ({}) \n", word, PlainText(words.GetWordDiff(word)));
  Log::Info(lines);
  Log::Info("ESTIMATED PUZZLE DIFF: " + PlainText(m_puzzleDifficulty));
}

/// The longest first. The difficulty is that of the others, spread over a full puzzle however many they are.
std::vector<std::string> CrossPuzzleDraft::ChooseWords(const std::string& longestWord,
                                                       const CrossToolWords& words) {
  std::vector<std::string> chosen{longestWord};
  for (const std::string& word : m_otherWords) {
    if (std::ssize(chosen) == WORD_COUNT) break;
    chosen.push_back(word);
    // Always divided by 8, not by the number of words found: seven others graded 0.4 add up to
    // 0.35, but three of them only to 0.15.
    m_puzzleDifficulty += words.GetWordDiff(word) / WORD_COUNT;
  }
  // The sort is stable, so among words of one length the easier stay ahead.
  std::ranges::stable_sort(chosen, std::greater(), [](const std::string& word) { return word.size(); });
  return chosen;
}

// --- changing

void CrossPuzzleDraft::Click(CrossCell cell, CrossGrid::WordKind kind) {
  Log::Info("Clicked on " + cell.GetId());
  const CrossWords clickedOnWords = m_grid.GetAllWordsWithCell(cell);
  for (const auto& word : clickedOnWords) Log::Info("Clicked on word: " + word->word);
  if (clickedOnWords.empty())
    TryPlaceRandomWord(cell, kind);
  else
    RemoveCrossWords(clickedOnWords);
}

void CrossPuzzleDraft::RemoveCrossWords(const CrossWords& clickedOnWords) {
  for (const auto& word : clickedOnWords) m_grid.ClearWord(*word);
}

void CrossPuzzleDraft::TryPlaceRandomWord(CrossCell cell, CrossGrid::WordKind kind) {
  const std::vector<Candidate> candidates = FindCandidates(cell);
  for (const auto& [head, word] : candidates)
    Log::Info(fmt::format("  *** {}  {}", word, head.direction == CrossDirection::Down ? "Down" : "Right"));

  if (!candidates.empty()) {
    // A word that fits both down and across is listed twice, and so is twice as likely to be
    // picked as one that fits a single way.
    const auto& [head, word] = Random::Pick(candidates);
    m_grid.PlaceWord(head, word, kind);
    const char* kindName = kind == CrossGrid::WordKind::Challenge ? "CHALLANGE" : "OBJECTIVE";
    Log::Info(fmt::format("PLACED {} WORD: {} AT {}", kindName, word, cell.GetId()));
  }
  for (const auto& word : m_grid.GetChallengeCrossWords()) Log::Info("\t\tCW: " + word->word);
}

auto CrossPuzzleDraft::FindCandidates(CrossCell cell) -> std::vector<Candidate> {
  const CrossGridGenerator generator(m_grid);
  std::vector<Candidate> candidates;
  for (const std::string& word : m_otherWords) {
    // A word stands in the grid once at most, so those already placed are passed over.
    if (m_grid.GetWord(word)) continue;
    for (const CrossDirection direction : {CrossDirection::Down, CrossDirection::Right}) {
      const CrossPointer head{cell, direction};
      // The new word would start at the clicked cell, and the first letter ahead of it is where it
      // could cross a word that is already there.
      const std::optional<CrossCell> crossing = FindCrossing(head);
      const auto skipped = crossing ? CrossGridGenerator::Cells(&*crossing, 1) : CrossGridGenerator::Cells();
      if (generator.CanFitWordExactly(head, word, skipped, {}, /*allowPlacementOutOfConfigSize=*/false))
        candidates.push_back({head, word});
    }
  }
  return candidates;
}

std::optional<CrossCell> CrossPuzzleDraft::FindCrossing(CrossPointer head) const {
  if (m_grid.HasLetter(head.cell)) return std::nullopt;
  // Head is a copy, so walking it leaves the caller's pointer alone. Starting at {2, 4} and going
  // right, with the first letter at {5, 4}, this returns {5, 4}; if the edge comes first, there is
  // no crossing.
  for (; m_grid.Contains(head.cell); head.MoveNext())
    if (m_grid.HasLetter(head.cell)) return head.cell;
  return std::nullopt;
}

// --- writing

std::vector<std::string> CrossPuzzleDraft::GetStrayLetters() const {
  std::vector<std::string> strays;
  for (int y = 0; y < m_grid.GetRowCount(); ++y)
    for (int x = 0; x < m_grid.GetColumnCount(); ++x)
      for (const CrossDirection direction : {CrossDirection::Right, CrossDirection::Down}) {
        CrossPointer pointer{{x, y}, direction};
        // Only the first cell of a run is followed, or the tail of each run would be reported too.
        // At the border this asks about a cell outside the grid, which has to count as having no
        // letter.
        if (m_grid.HasLetter(pointer.GetPrevious())) continue;
        std::string run;
        for (; m_grid.HasLetter(pointer.cell); pointer.MoveNext()) run += m_grid.GetLetter(pointer.cell);
        // A single letter is no run: it is usually part of a word in the other direction.
        if (run.size() > 1 && !m_grid.GetWord(run)) strays.push_back(run);
      }
  return strays;
}

std::string CrossPuzzleDraft::ToJson() const {
  CrossWords objectiveWords = m_grid.GetAllCrossWords();
  // Plain words go first and challenge words after them, each group in its former order. Only the
  // local list is rearranged.
  std::ranges::stable_partition(objectiveWords,
                                [&](const auto& word) { return !m_grid.IsChallengeWord(*word); });
  return fmt::format(
      "\t{{ \"plate\": \"{0}\", \"width\": {1}, \"height\": {1}, \"objectiveWords\": {2}, "
      "\"challengeWords\": {3}, \"difficulty\": {4} }}",
      m_lettersAsWord, SIZE, GetCrossWordsAsConfigString(objectiveWords),
      GetCrossWordsAsConfigString(m_grid.GetChallengeCrossWords()), PlainText(m_puzzleDifficulty));
}
