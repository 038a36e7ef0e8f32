// What must hold for every level that a player can meet, shown on as many as one cares to wait for:
//
//   RINGSPELL_LEVELS=1000 build/debug/game_tests --gtest_filter='EveryLevel.*'
//
// tries so many of each bucket, and prints what they are like.

#include <fmt/core.h>

#include <cstdlib>
#include <set>

#include "crossword/grid/GridText.h"
#include "crossword/level/CrossLevelGenerator.h"
#include "crossword/level/LevelRequest.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "engine/core/Random.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "stage/Expect.h"
#include "stage/Setting.h"
#include "stage/Stage.h"

namespace {

using namespace testing;
using Words = std::multiset<std::string>;

// Applies when RINGSPELL_LEVELS is not set, to keep an ordinary run short.
constexpr int LEVELS_OF_A_BUCKET = 8;
constexpr float FAMILIAR = 0.26f;  ///< the difficulty up to which most players know a word

float DifficultyOf(const std::string& word) {
  return AlphaWordManager::instance().GetWordDifficulty(word);
}

/// Every run of two or more letters, across or down.
Words ReadRuns(const CrossGrid& grid) {
  // A multiset, so that a word standing twice in the grid also counts twice when compared with the
  // level's list.
  Words runs;
  for (int y = 0; y < grid.GetRowCount(); ++y)
    for (int x = 0; x < grid.GetColumnCount(); ++x)
      for (const CrossDirection direction : {CrossDirection::Right, CrossDirection::Down}) {
        CrossPointer pointer{{x, y}, direction};
        // Begins only at the head of a run; otherwise the tail of each word would be read as a run
        // of its own.
        if (grid.HasLetter(pointer.GetPrevious())) continue;
        std::string run;
        for (; grid.HasLetter(pointer.cell); pointer.MoveNext()) run += grid.GetLetter(pointer.cell);
        // A single letter is merely a cell of a word in the other direction.
        if (run.size() >= 2) runs.insert(run);
      }
  return runs;
}

/// The word, and all that can be reached from it over crossings.
void Gather(const CrossGrid& grid, const CrossWord& word, Words& gathered) {
  // The gathered words also mark what has been visited, which ends the recursion where crossings
  // form a loop. Words are told apart by their text, so this relies on no word standing twice.
  if (gathered.contains(word.word)) return;
  gathered.insert(word.word);
  for (const CrossCell cell : word.GetCells())
    for (const auto& crossing : grid.GetAllWordsWithCell(cell)) Gather(grid, *crossing, gathered);
}

/// Spells whatever has no lock on any of its cells, until nothing more can be spelled.
Words Solve(const CrossGrid& grid) {
  // The ids of all cells whose letters are known so far. A lock opens once the cell that holds its
  // key is among them.
  std::set<std::string> spelledCells;
  // The first slot id of an entry with a key mechanic names the cell where the key lies; at(0)
  // throws if the entry has none.
  const auto isLocked = [&](const auto& word) {
    const CrossWordConfig& entry = *word->config;
    return entry.mechanicName.starts_with("Key") && !spelledCells.contains(entry.mechanicSlotIds.at(0));
  };
  // A lock covers each cell of its word, so a word that merely crosses a locked one has to wait
  // too.
  const auto hasLock = [&](CrossCell cell) {
    return std::ranges::any_of(grid.GetAllWordsWithCell(cell), isLocked);
  };

  Words spelled;
  // A key found late in one pass can open a word that was already passed over, which then needs
  // another pass. Two challenge words allow three passes.
  for (size_t round = 0; round <= grid.GetChallengeCrossWords().size(); ++round)
    for (const auto& word : grid.GetAllCrossWords()) {
      if (spelled.contains(word->word) || std::ranges::any_of(word->GetCells(), hasLock)) continue;
      spelled.insert(word->word);
      for (const CrossCell cell : word->GetCells()) spelledCells.insert(cell.GetId());
    }
  return spelled;
}

int ScoreWithoutMistakes(int wordCount) {
  int score = 0;
  // The bonus rises by one per word up to the maximum combo. With a maximum of 2, six words give 1
  // + 2 + 3 + 3 + 3 + 3 = 15; no words give 0.
  for (int streak = 0; wordCount-- > 0;
       streak = std::min(streak + 1, CrossLevelManager::instance().GetMaxCombo()))
    score += 1 + streak;
  return score;
}

/// That the words for which the test holds stand apart, and no others.
template <class Test>
void ExpectApart(const CrossLevelConfig& level, Test isApart) {
  const CrossGrid grid(level);
  Words connected, crossword;
  // Starts from the first word, which therefore has to belong to the crossword itself. The
  // comparison fails in both directions: when a word that should stand apart touches the rest, and
  // when the crossword falls into pieces.
  Gather(grid, *grid.GetFirstWord(), connected);
  for (const auto& entry : level.objectiveWords)
    if (!isApart(*entry)) crossword.insert(entry->word);
  EXPECT_EQ(connected, crossword) << GetGridText(grid);
}

// Checks one finished level, with its ranks already set, against what the player needs: letters
// that spell each word, a grid that reads as listed, keys within reach and ranks that can be
// earned.
void ExpectSound(const CrossLevelConfig& level, float maxWordDifficulty) {
  const CrossGrid grid(level);
  SCOPED_TRACE(level.plate + '\n' + GetGridText(grid));
  const auto plate = AlphaPlateManager::instance().GetPlate(level.plate);
  // Ends this function at once, because the plate is dereferenced next.
  ASSERT_TRUE(plate) << "the catalogue has these letters in another order, or not at all";
  EXPECT_TRUE(level.CanBeSpelledFrom(*plate));

  Words words, crossword;
  for (const auto& entry : level.objectiveWords) {
    EXPECT_FALSE(words.contains(entry->word)) << entry->word << " stands twice";
    EXPECT_LE(DifficultyOf(entry->word), maxWordDifficulty) << entry->word;
    // A shorter word could not be entered by the player at all.
    EXPECT_GE(std::ssize(entry->word), CrossLevelManager::instance().GetMinimumSpellLength());
    words.insert(entry->word);
    if (!level.IsChallengeWord(*entry)) crossword.insert(entry->word);
  }
  // Also catches words laid side by side, which would form runs that the level does not list.
  EXPECT_EQ(ReadRuns(grid), words);
  EXPECT_EQ(Solve(grid), words) << "a key is out of reach";
  // The first objective must be one of the ordinary words and not a challenge.
  EXPECT_THAT(crossword, Contains(level.firstObjective));

  EXPECT_LE(grid.GetSlotsMinMax().GetSpan(), CrossLevelGenerator::MAX_SPAN) << "its cells are small";

  // An assertion, since the lines below index the ranks.
  ASSERT_THAT(level.ranks, SizeIs(3));
  // Each word scores at least 1 even without a streak, so finishing the level reaches a first rank
  // that is no higher than the word count.
  EXPECT_LE(level.ranks[0], std::ssize(words)) << "any win earns a star";
  EXPECT_TRUE(std::ranges::is_sorted(level.ranks));
  // The top rank must be within reach of a player who makes no mistake.
  EXPECT_LE(level.ranks[2], ScoreWithoutMistakes(words.size()));
}

/// What a bucket's levels are like, for whoever tunes it.
struct Survey {
  // Sums over all levels added, kept as floats so that dividing them by the level count gives
  // averages.
  float levels = 0, words = 0, unfamiliarWords = 0, locks = 0, withFullWord = 0;
  float filled = 0;  ///< of the boxes around the words
  int widest = 0, tallest = 0;

  void Add(const CrossLevelConfig& level) {
    const auto count = [&](auto test) { return std::ranges::count_if(level.objectiveWords, test); };
    ++levels;
    words += level.objectiveWords.size();
    unfamiliarWords += count([](const auto& entry) { return DifficultyOf(entry->word) > FAMILIAR; });
    locks += count([](const auto& entry) { return !entry->mechanicName.empty(); });
    // Adds one for a level with at least one such word, however many it has, so that the sum can
    // be compared with the number of levels.
    withFullWord += count([&](const auto& entry) { return entry->word.size() == level.plate.size(); }) > 0;
    const CrossGrid::MinMax box = CrossGrid(level).GetSlotsMinMax();
    filled += CrossGrid(level).GetDensity();
    widest = std::max(widest, box.GetWidth());
    tallest = std::max(tallest, box.GetHeight());
  }

  std::string ToString() const {
    // Divides by the number of levels, so at least one must have been added.
    return fmt::format(
        "{:.1f} words, {:.1f} unfamiliar, {:.1f} locked; {:.0f} % use all letters; {:.0f} % filled, up to {} "
        "x {}",
        words / levels, unfamiliarWords / levels, locks / levels, 100 * withFullWord / levels,
        100 * filled / levels, widest, tallest);
  }
};

void ProveBucket(Stage& stage, CrossMode mode, const CrossLevelDifficultyConfig& bucket) {
  // Timed buckets are told apart by their level, the others by their difficulty; the request
  // carries either as the same float.
  const float difficulty = mode == CrossMode::Timed ? bucket.level : bucket.levelDifficulty;
  LevelRequest request(mode, difficulty);
  // Generated levels get keys from the game's own placement, so that Solve has locks to work on.
  request.placeMechanics = CrossMechanicPlacement::PlaceKeys;

  Survey survey;
  // HasFailure looks at the whole running test, so the first bad level ends the loop and its
  // report is not buried under others.
  for (int i = Setting("RINGSPELL_LEVELS", LEVELS_OF_A_BUCKET); i > 0 && !Test::HasFailure(); --i) {
    const auto level = request.Supply(stage).level;
    ASSERT_TRUE(level) << difficulty;
    ExpectSound(*level, bucket.maxWordDifficulty);
    ExpectApart(*level, [&](const CrossWordConfig& entry) { return level->IsChallengeWord(entry); });
    // Generated levels hold exactly the minimum of challenge words, and these do not count towards
    // the range of ordinary words checked next.
    EXPECT_THAT(level->challengeWords, SizeIs(bucket.minChallengeWords));
    EXPECT_THAT(std::ssize(level->objectiveWords) - bucket.minChallengeWords,
                AllOf(Ge(bucket.minWords), Le(bucket.maxWords)));
    survey.Add(*level);
  }
  EXPECT_EQ(survey.withFullWord, survey.levels) << difficulty << ": the best word on the ring has no place";
  // The density is judged on average with a little leeway, so a single sparse level does not fail
  // the bucket.
  EXPECT_GE(survey.filled / survey.levels, CrossLevelGenerator::WANTED_DENSITY - 0.02f) << difficulty;
  // Falls back to 0 here, unlike in the loop above, so the survey is printed only when someone
  // asked for a number of levels.
  if (Setting("RINGSPELL_LEVELS", 0) > 0) fmt::print("{}: {}\n", difficulty, survey.ToString());
}

TEST(EveryLevel, OfEachBucketIsSound) {
  Stage stage;
  stage.Start();
  // A fixed seed makes each run try the same levels, so a failure can be repeated.
  Random::Seed(1);
  const CrossLevelsDifficultyConfig& tables = *CrossLevelManager::instance().levelsDifficultyConfig;
  // Event mode, because only the core mode hands out levels made beforehand, and here the
  // generator itself is on trial.
  for (const auto& bucket : tables.levelDifficulties) ProveBucket(stage, CrossMode::Event, *bucket);
  for (const auto& bucket : tables.timedLevelDifficulties) ProveBucket(stage, CrossMode::Timed, *bucket);
  EXPECT_FALSE(HasLogged("Cannot generate"));
}

// --- the levels of the story

bool IsRare(const std::string& word) {
  return DifficultyOf(word) > FAMILIAR;
}

// Counts any mechanic as a lock, whereas Solve looks only at those whose name starts with Key.
bool IsLocked(const CrossWordConfig& entry) {
  return !entry.mechanicName.empty();
}

/// Whether all words could still be read with the two in each other's place: a player could not tell then.
bool CanTradePlaces(const CrossLevelConfig& level, size_t first, size_t second) {
  CrossWordConfigs words;
  // Copies the entries themselves, as the level holds them by pointer and a swap would otherwise
  // change the level under test.
  for (const auto& entry : level.objectiveWords) words.push_back(std::make_shared<CrossWordConfig>(*entry));
  // Words of different length can be told apart by their number of cells.
  if (words[first]->word.size() != words[second]->word.size()) return false;
  std::swap(words[first]->word, words[second]->word);

  CrossLevelConfig traded = level;
  traded.objectiveWords = words;
  // A crossing cell holds one letter, so a swap that does not fit makes some word read wrongly.
  // CAT and CAR, each crossed only at the C, would pass and could be mistaken for each other.
  const CrossGrid grid(traded);
  return std::ranges::all_of(grid.GetAllCrossWords(),
                             [&](const auto& word) { return grid.Read(*word) == word->word; });
}

/// By how many others it is crossed.
int CountCrossings(const CrossGrid& grid, const CrossWord& word) {
  // The word itself is among those of each of its cells, so a crossing shows as more than one.
  return int(std::ranges::count_if(
      word.GetCells(), [&](CrossCell cell) { return grid.GetAllWordsWithCell(cell).size() > 1; }));
}

/// How the level looks before its first word.
std::string GetOutline(const CrossLevelConfig& level) {
  std::string text = GetGridText(CrossGrid(level));
  // Hides the letters but keeps the layout, so two levels of the same shape give the same text
  // whatever their words are.
  std::ranges::replace_if(
      text, [](char letter) { return letter >= 'A'; }, '#');
  return text;
}

void ExpectWorthSolving(const CrossLevelConfig& level) {
  const CrossGrid grid(level);
  SCOPED_TRACE(level.plate + '\n' + GetGridText(grid));
  // In the story the locked words stand apart, whereas in generated levels it is the challenge
  // words; rare words have to be crossed here.
  ExpectApart(level, IsLocked);

  const size_t wordCount = level.objectiveWords.size();
  int mostCrossings = 0;
  for (const auto& word : grid.GetAllCrossWords()) {
    const int crossings = CountCrossings(grid, *word);
    // Only words that use the whole plate count for the crossings required below: two on plates of
    // more than four letters, one on smaller ones.
    if (word->word.size() == level.plate.size()) mostCrossings = std::max(mostCrossings, crossings);
    EXPECT_EQ(level.IsChallengeWord(*word->config), IsRare(word->word)) << word->word;
    if (IsRare(word->word)) EXPECT_GE(crossings, 2) << "the others must help with " << word->word;
  }
  EXPECT_GE(mostCrossings, level.plate.size() > 4 ? 2 : 1)
      << "the word of all letters is the heart of the level";

  // Visits each pair once, since trading places works the same both ways.
  for (size_t i = 0; i < wordCount; ++i)
    for (size_t j = 0; j < i; ++j)
      EXPECT_FALSE(CanTradePlaces(level, i, j))
          << level.objectiveWords[i]->word << " and " << level.objectiveWords[j]->word;
}

TEST(EveryLevel, OfTheStoryIsWorthSolving) {
  Stage stage;
  stage.Start();
  auto& levels = CrossLevelManager::instance();
  // Shared by all keys, so a shape may not return even under another key.
  std::set<std::string> outlines;
  Survey survey;
  for (const auto& [key, file] : levels.config->levelsByKey) {
    const auto bucket = levels.levelsDifficultyConfig->GetLevelDifficultyConfigOfKey(key);
    ASSERT_TRUE(bucket) << "nobody gets the levels of " << key;
    Survey ofKey;
    for (const auto& level : levels.GetPreGeneratedLevels().GetLevels(key)) {
      SCOPED_TRACE(key);
      // Has to come before ExpectSound, which checks the ranks that are set here.
      levels.SetLevelRanksForConfig(*level);
      ExpectSound(*level, bucket->maxWordDifficulty);
      ExpectWorthSolving(*level);
      // Ties challenge words to the bucket: they appear exactly where words above the familiar
      // limit are allowed.
      EXPECT_EQ(!level->challengeWords.empty(), bucket->maxWordDifficulty > FAMILIAR) << level->plate;
      EXPECT_LE(level->challengeWords.size(), 2) << level->plate;
      EXPECT_TRUE(outlines.insert(GetOutline(*level)).second) << level->plate << " looks like another level";
      survey.Add(*level);
      ofKey.Add(*level);
    }
    // Compares locked words with levels: a key with 30 levels may have 10 locked words in total.
    EXPECT_LE(ofKey.locks, ofKey.levels / 3) << key << ": some players get all of them in a row";
  }
  EXPECT_GE(survey.levels, 380);
  EXPECT_EQ(survey.withFullWord, survey.levels);
  EXPECT_GE(survey.filled / survey.levels, 0.6f);
}

}  // namespace
