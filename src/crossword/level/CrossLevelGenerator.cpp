/*
 * Searches for a dense crossword by trial. GenerateLevel makes attempts, each of which takes a
 * plate, chooses words from it, lays them out many times and keeps the best grid. MakeAttempt then
 * judges that result with its challenge words placed, and stores it as the level or as a fallback
 * candidate. The steps share the bucket copy and the plate size, which TryRelax loosens between
 * passes while no attempt has fitted. GetLevel has its final answer only once the routine has
 * ended.
 */
#include "crossword/level/CrossLevelGenerator.h"

#include <fmt/core.h>

#include <algorithm>
#include <limits>

#include "crossword/grid/CrossGridGenerator.h"
#include "crossword/level/CrossLevelManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"

namespace {

using Words = CrossLevelGenerator::Words;

constexpr int LARGEST_RELAXED_PLATE = 6;
constexpr int MAX_LAYOUTS_PER_PLATE = 300;
constexpr std::ptrdiff_t LEADING_WORDS = 2;  ///< the longest
constexpr float CHANCE_OF_A_WORD = 0.65f;

struct GradedWord {
  std::string word;
  float difficulty;
};

/// Words of one difficulty come in any order, so that a plate makes another level the next time.
std::vector<GradedWord> GetWordsHardestFirst(const AlphaPlateConfig& plate, int minWordLength) {
  std::vector<GradedWord> words;
  for (const std::string& word : plate.words)
    if (std::ssize(word) >= minWordLength)
      words.push_back({word, AlphaWordManager::instance().GetWordDifficulty(word)});
  Random::Shuffle(words);
  std::ranges::sort(words, std::greater(), &GradedWord::difficulty);
  return words;
}

/// A longest word, and a long one of those that came after a longer one: the backbone of the grid.
struct LongestWords {
  std::string first, second;

  explicit LongestWords(const Words& words) {
    for (const std::string& word : words) {
      // With NEST, STONE, CAT, LEAF, `first` goes from NEST to STONE and `second` from CAT to
      // LEAF; NEST is replaced, not moved down. Where no shorter word follows, `second` stays
      // empty. Ties are settled by chance.
      std::string& rival = word.size() < first.size() ? second : first;
      if (word.size() > rival.size() || (word.size() == rival.size() && Random::Value() > 0.5f)) rival = word;
    }
  }

  void TakeOutOf(Words& words) const {
    std::erase(words, first);
    std::erase(words, second);
  }
};

bool AreOfOneLength(const Words& words) {
  return std::ranges::all_of(words, [&](const std::string& word) { return word.size() == words[0].size(); });
}

/// With the challenge words where the supply is going to put them.
CrossGrid GetWholeGrid(const CrossLevelConfig& level) {
  // The entries of challenge words have no head, so these words must be placed before the grid can
  // be judged as a whole.
  CrossGrid grid(level);
  CrossGridGenerator(grid).PlaceChallengeWordsOf(level);
  return grid;
}

}  // namespace

// The plate size is drawn once; after that only TryRelax changes it.
CrossLevelGenerator::CrossLevelGenerator(const CrossLevelDifficultyConfig& bucket)
    : m_bucket(bucket), m_plateSize(Random::Range(bucket.minPlateSize, bucket.maxPlateSize + 1)) {}

// --- passes

Routine CrossLevelGenerator::GenerateLevel() {
  TargetFrameRateYielder yielder;
  do {
    // A dense level ends the pass early, and a merely fitting one still prevents relaxing. The
    // yielder is consulted between attempts, so one attempt runs through all its layouts without a
    // pause.
    for (int attempt = 1; attempt <= GetAllowedAttempts() && m_density < WANTED_DENSITY; ++attempt) {
      MakeAttempt(attempt);
      if (yielder.Check()) co_await NextFrame();
    }
  } while (!m_level && TryRelax());
}

bool CrossLevelGenerator::CanGrowPlate() const {
  return m_plateSize < LARGEST_RELAXED_PLATE;
}

bool CrossLevelGenerator::CanShrinkWords() const {
  return m_bucket.minWordLength > CrossLevelManager::instance().GetMinimumSpellLength();
}

int CrossLevelGenerator::GetAllowedAttempts() const {
  return CanGrowPlate() || CanShrinkWords() ? GENERATION_MAX_ATTEMPTS_PER_INCREMENTABLE_DIFFICULTY_CONFIG
                                            : GENERATION_MAX_ATTEMPTS_PER_NONINCREMENTALBE_DIFFICULTY_CONFIG;
}

bool CrossLevelGenerator::TryRelax() {
  if (!CanGrowPlate() && !CanShrinkWords()) return false;

  LogDetail(fmt::format("Could not generate a level of {} letters with words of {} or more.", m_plateSize,
                        m_bucket.minWordLength));
  // One step at a time: from plates of 4 letters it goes to 5, then 6, and only then shortens the
  // words, down to the minimum spell length. Both limits are fixed, so the passes come to an end.
  if (CanGrowPlate())
    ++m_plateSize;
  else
    --m_bucket.minWordLength;
  return true;
}

// --- one attempt

void CrossLevelGenerator::MakeAttempt(int number) {
  const Entry attempt = GetLevelFromUnusedPlate();
  if (!attempt) return;

  const CrossGrid grid = GetWholeGrid(*attempt.level);
  LogDetail(fmt::format("\t\tATTEMPT #{}: {}", number, Fits(grid) ? "VALID LEVEL" : "INVALID LEVEL"));
  if (!Fits(grid)) {
    // Kept although it does not fit, for a caller that ends up without a level.
    m_fallbackCandidates.push_back(attempt);
  } else if (grid.GetDensity() > m_density) {
    // Level and density change together, since the density is what the next attempt has to beat.
    m_level = attempt;
    m_density = grid.GetDensity();
  }
}

/// Whether it has as many words as the bucket asks for, in cells that are large enough.
bool CrossLevelGenerator::Fits(const CrossGrid& grid) const {
  // Challenge words do not count towards the bucket's number of words, but they do widen the span
  // that is checked below.
  const auto wordCount = std::ssize(grid.GetAllCrossWords()) - std::ssize(grid.GetChallengeCrossWords());
  return wordCount >= m_bucket.minWords && wordCount <= m_bucket.maxWords &&
         grid.GetSlotsMinMax().GetSpan() <= MAX_SPAN;
}

CrossLevelGenerator::Entry CrossLevelGenerator::GetLevelFromUnusedPlate() const {
  const auto plate = TakePlate();
  if (!plate) return {};

  const WordChoice words = ChooseWords(*plate);
  // LayOutChallenges and Describe take the first minChallengeWords challenges without checking, so
  // a shorter list must not get past this point.
  if (std::ssize(words.objectives) < std::max(m_bucket.minWords, 1) ||
      std::ssize(words.challenges) < m_bucket.minChallengeWords) {
    LogDetail("\t\tXXXXX Skipping " + plate->letters + ", which has too few words.");
    return {};
  }

  const auto level = Describe(LayOutDensely(words), words);
  level->plate = plate->letters;
  LogDetail(fmt::format("\t\t\t^^^^^ Generated a level with {} words and {} challenge words.",
                        level->objectiveWords.size(), level->challengeWords.size()));
  return {level, plate};
}

std::shared_ptr<AlphaPlateConfig> CrossLevelGenerator::TakePlate() const {
  auto& catalogue = AlphaPlateManager::instance();
  auto plates = GetEligiblePlates();
  // When this size has nothing eligible left, its used plates are released and the search is made
  // once more. If that finds nothing either, the bucket's limits rule out the plates on offer, and
  // the attempt fails.
  if (plates.empty()) {
    catalogue.ResetUsedPlates(AlphaPlateManager::GetSizeKey(m_plateSize));
    plates = GetEligiblePlates();
  }
  LogDetail(fmt::format("{} eligible plates.", plates.size()));
  if (plates.empty()) {
    Log::Warning("Cannot generate level; no eligible plates found.");
    return nullptr;
  }

  const auto plate = Random::Pick(plates);
  // Reported as used before its words are judged, so a plate that is then skipped counts as used
  // too.
  catalogue.UsePlate(plate);
  return plate;
}

std::vector<std::shared_ptr<AlphaPlateConfig>> CrossLevelGenerator::GetEligiblePlates() const {
  const auto* unused = AlphaPlateManager::instance().GetUnusedPlates(
      AlphaPlateManager::GetSizeKey(m_plateSize), /*createIfEmpty=*/false);
  // No list for this size is treated like an empty one.
  if (!unused) return {};

  std::vector<std::shared_ptr<AlphaPlateConfig>> eligible;
  for (const auto& plate : *unused) {
    if (plate->GetWordCount() < m_bucket.minWords) continue;
    const float average = plate->GetAverageDifficultyWithMinLength(m_bucket.minWordLength);
    if (average < m_bucket.minAverageWordDifficulty || average > m_bucket.maxAverageWordDifficulty) continue;
    // The word of all letters is the first that players look for.
    if (AlphaWordManager::instance().GetWordDifficulty(plate->letters) <= m_bucket.maxWordDifficulty)
      eligible.push_back(plate);
  }
  return eligible;
}

CrossLevelGenerator::WordChoice CrossLevelGenerator::ChooseWords(const AlphaPlateConfig& plate) const {
  WordChoice words;
  for (const auto& [word, difficulty] : GetWordsHardestFirst(plate, m_bucket.minWordLength)) {
    // A word above the limit is dropped unless harder challenge words are allowed. Both lists stay
    // hardest first, which ChooseChallengeWords relies on.
    if (difficulty <= m_bucket.maxWordDifficulty)
      words.objectives.push_back(word);
    else if (hasHarderChallengeWords)
      words.challenges.push_back(word);
  }
  if (words.objectives.size() < 3) {
    ChooseChallengeWords(words);
    return words;
  }

  // The longest words are set aside, so that they stay in the crossword, and then lead it. Where all words
  // are of one length there is no lead, and the level does without that word.
  const bool hasLead = !AreOfOneLength(words.objectives);
  const LongestWords longest(words.objectives);
  longest.TakeOutOf(words.objectives);
  ChooseChallengeWords(words);
  // The second goes in before the first, so that the longest ends up in front.
  if (!longest.second.empty()) words.objectives.insert(words.objectives.begin(), longest.second);
  if (hasLead) words.objectives.insert(words.objectives.begin(), longest.first);
  return words;
}

void CrossLevelGenerator::ChooseChallengeWords(WordChoice& words) const {
  const int wanted = m_bucket.minChallengeWords;
  // Moves words only if enough objectives remain: with minWords 5 and 2 wanted, 7 objectives give
  // up their first two, while 6 give up none. The caller has taken the longest words out by then,
  // so they are neither counted nor moved.
  if (std::ssize(words.challenges) < wanted && std::ssize(words.objectives) - wanted >= m_bucket.minWords) {
    const auto hardest = words.objectives.begin();
    words.challenges.insert(words.challenges.end(), hardest, hardest + wanted);
    words.objectives.erase(hardest, hardest + wanted);
  }
  // Those moved are easier than the ones already there and were added behind them, so turning the
  // list round puts the easiest first.
  std::ranges::reverse(words.challenges);
}

/// The first layout without many gaps, or else the densest of those that fit.
CrossGrid CrossLevelGenerator::LayOutDensely(const WordChoice& words) const {
  CrossGrid best;
  float bestMerit = std::numeric_limits<float>::lowest();
  for (int layouts = 0; layouts < MAX_LAYOUTS_PER_PLATE && bestMerit < WANTED_DENSITY; ++layouts) {
    CrossGrid grid = LayOutObjectives(words.objectives);
    LayOutChallenges(grid, words.challenges);
    // A layout that does not fit scores its negative span, so it loses to any that fits, and among
    // misfits the smallest wins: -13 beats -15, and a density of 0.4 beats both. The first layout
    // is taken whatever it scores, as the search starts from the lowest float.
    const float merit = Fits(grid) ? grid.GetDensity() : -grid.GetSlotsMinMax().GetSpan();
    if (merit <= bestMerit) continue;
    best = std::move(grid);
    bestMerit = merit;
  }
  return best;
}

/// Each time some of the words wait until the others lie, so that no two layouts have the same gaps.
CrossGrid CrossLevelGenerator::LayOutObjectives(Words words) const {
  const auto others = words.begin() + std::min(std::ssize(words), LEADING_WORDS);
  // The two leading words keep their places. Each other word stays in front with a chance of 0.65,
  // and the order within both groups is kept: if only C of A, B, C, D, E has to wait, the result
  // is A, B, D, E, C.
  std::stable_partition(others, words.end(),
                        [](const std::string&) { return Random::Value() < CHANCE_OF_A_WORD; });
  CrossGrid grid(GENERATION_DEFAULT_LEVEL_SIZE, GENERATION_DEFAULT_LEVEL_SIZE);
  CrossGridGenerator generator(grid);
  generator.SetObjectiveWordsList(std::move(words));
  generator.GenerateCrossPuzzle(m_bucket.maxWords);
  return grid;
}

/// Where the supply is going to put them, too.
void CrossLevelGenerator::LayOutChallenges(CrossGrid& grid, const Words& words) const {
  CrossGridGenerator generator(grid);
  // Takes the easiest ones, the same that Describe writes into the level.
  generator.SetChallengeWordsList({words.begin(), words.begin() + m_bucket.minChallengeWords});
  generator.TryPlaceChallengeWords(m_bucket.minChallengeWords, /*attemptToPlaceWordsAroundBorder=*/true);
}

std::shared_ptr<CrossLevelConfig> CrossLevelGenerator::Describe(const CrossGrid& grid,
                                                                const WordChoice& words) const {
  auto level = std::make_shared<CrossLevelConfig>();
  level->width = grid.GetWidth();
  level->height = grid.GetHeight();
  for (const auto& word : grid.GetAllCrossWords())
    if (!grid.IsChallengeWord(*word)) level->objectiveWords.push_back(CrossWordConfig::Of(*word));
  // Only the word is filled in; the entry gets no head, even though the layout had room for the
  // word.
  for (int i = 0; i < m_bucket.minChallengeWords; ++i)
    level->challengeWords.emplace_back(std::make_shared<CrossWordConfig>())->word = words.challenges[i];
  return level;
}

void CrossLevelGenerator::LogDetail(const std::string& line) const {
  if (logsDetails) Log::Info(line);
}
