/*
 * Finds a level for a screen and makes it ready to play. The screen's mode selects a difficulty
 * bucket. A core screen tries the pre-generated stock first; if that gives nothing, or in another
 * mode, a level is generated and then finished with a first objective, challenge words, ranks and
 * mechanics. The outcome travels through the shared Entry, which stays empty on failure. Choosing
 * a core bucket can also raise a user counter, so it is more than a lookup.
 */
#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "crossword/grid/CrossGridGenerator.h"
#include "crossword/level/CrossLevelGenerator.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/play/CrosswordPlay.h"
#include "engine/core/Random.h"
#include "foundation/interpolation/IInterpolation.h"
#include "foundation/text/Numbers.h"
#include "foundation/util/Lists.h"
#include "foundation/util/ScopeExit.h"
#include "plate/plate/AlphaPlateManager.h"
#include "save/user/UserManager.h"

// How CrossLevelManager finds a level for a mode.

namespace {

// The offset's name is appended, which gives each named offset a counter of its own.
constexpr const char* OFFSET_COUNTER_PREFIX = "CoreCrossDifficultyOffset_";

// A cell can carry a mechanic through a crossing word, so the slots of all objective words are
// searched, not just those of the word at hand.
bool CarriesMechanic(const CrossLevelConfig& level, CrossCell cell) {
  return std::ranges::any_of(level.objectiveWords, [id = cell.GetId()](const auto& entry) {
    return Contains(entry->mechanicSlotIds, id);
  });
}

/// The marker and the first hint need two free cells at the word's head.
void PlaceFirstObjective(CrossLevelConfig& level, const CrossGrid& grid) {
  std::vector<std::string> candidates;
  for (const auto& word : grid.GetAllCrossWords()) {
    const auto& cells = word->GetCells();
    const bool isPlain = !grid.IsChallengeWord(*word) && word->config->mechanicName.empty() &&
                         word->config->mechanicSlotIds.empty();
    if (isPlain && cells.size() >= 2 && !CarriesMechanic(level, cells[0]) &&
        !CarriesMechanic(level, cells[1]))
      candidates.push_back(word->word);
  }
  // With no candidate, the level keeps the firstObjective it came with.
  if (!candidates.empty()) level.firstObjective = Random::Pick(candidates);
}

/// Those that find no place leave the level.
void PlaceChallengeWords(CrossLevelConfig& level, CrossGrid& grid) {
  CrossGridGenerator(grid).PlaceChallengeWordsOf(level);
  // Emptied only after the placing, then refilled from the grid: if two of three challenge words
  // found a place, two remain. Their new configs are shared by both lists, so these words also
  // count towards finishing the level.
  level.challengeWords.clear();
  for (const auto& word : grid.GetChallengeCrossWords()) {
    word->config = CrossWordConfig::Of(*word);
    level.objectiveWords.push_back(word->config);
    level.challengeWords.push_back(word->config);
  }
}

/// A challenge word counts once, though it stands in both lists when it is on the grid.
int CountWords(const CrossLevelConfig& level) {
  // Eight objective words, two of them also in the challenge list, give 8 and not 10.
  std::set<std::string> words;
  for (const auto* entries : {&level.objectiveWords, &level.challengeWords})
    for (const auto& entry : *entries)
      if (entry) words.insert(entry->word);
  return int(words.size());
}

}  // namespace

// --- the supply

Routine CrossLevelManager::GetCrossword(Ref<ICrossLevelScreen> screen, std::shared_ptr<Entry> result) {
  if (screen && result)
    co_await SupplyLevel(screen, result);
  else
    Log::Warning("Null result, cannot generate a level.", this);
  co_await NextFrame();
}

Routine CrossLevelManager::SupplyLevel(Ref<ICrossLevelScreen> screen, std::shared_ptr<Entry> result) {
  m_generatingLevel = true;
  // Also when the screen takes the routine along.
  const ScopeExit done([this] { m_generatingLevel = false; });
  *result = {};

  const Bucket bucket = GetLevelDifficultyConfigByScreen(*screen);
  if (!bucket && DEBUG_MODE) Log::Info("Could not get a difficulty config.", this);
  if (bucket && screen->GetCrossMode() == CrossMode::Core) *result = GetPreGeneratedLevel(*bucket);
  if (bucket && !*result) co_await GenerateLevel(bucket, screen, result);

  if (*result) {
    // A filled result implies a bucket, as both sources above run only with one.
    result->level->difficulty = bucket->levelDifficulty;
    AlphaPlateManager::instance().UsePlate(result->plate);
  } else {
    Log::Info("Could not get a level!", this);
  }
  // Null after a failure. GetPreGeneratedLevel hands this level's plate to the next Take.
  m_lastReturnedLevelConfig = result->level;
}

CrossLevelManager::Entry CrossLevelManager::GetPreGeneratedLevel(const CrossLevelDifficultyConfig& bucket) {
  const Entry taken =
      m_preGeneratedLevels.Take(bucket, m_lastReturnedLevelConfig ? m_lastReturnedLevelConfig->plate : "");
  // Ranks depend on the combo settings, so in combo mode even ranks that came with the level are
  // worked out again; otherwise they are kept.
  if (taken && (IsComboMode() || !taken.level->HasRanks())) SetLevelRanksForConfig(*taken.level);
  return taken;
}

Routine CrossLevelManager::GenerateLevel(Bucket bucket, Ref<ICrossLevelScreen> screen,
                                         std::shared_ptr<Entry> result) {
  CrossLevelGenerator generator(*bucket);
  generator.logsDetails = DEBUG_MODE;
  generator.hasHarderChallengeWords = HIGHER_DIFFICULTY_CHALLENGE_WORDS;
  co_await generator.GenerateLevel();
  // The screen may have gone during the wait. FinishLevel needs it, so the result then stays
  // empty.
  if (!screen) co_return;

  Entry generated = generator.GetLevel();
  if (generated)
    m_lastGeneratedLevelConfig = generated.level;
  else if (!generator.GetFallbackCandidates().empty())
    generated = Random::Pick(generator.GetFallbackCandidates());
  else
    co_return;

  FinishLevel(*generated.level, *screen);
  *result = generated;
}

void CrossLevelManager::FinishLevel(CrossLevelConfig& level, ICrossLevelScreen& screen) const {
  // The steps share one grid: the first objective is picked before the challenge words join it,
  // and the mechanics come last, when the words are in place.
  CrossGrid grid(level);
  PlaceFirstObjective(level, grid);
  PlaceChallengeWords(level, grid);
  SetLevelRanksForConfig(level);  // only now: a challenge word that found no place can't be scored
  screen.PlaceMechanics(level, grid);
}

void CrossLevelManager::SetLevelRanksForConfig(CrossLevelConfig& level) const {
  // Without three percentages the level's ranks stay as they were.
  if (!config || config->levelRankPercentages.size() < 3) return;
  const std::vector<float>& percentages = config->levelRankPercentages;
  const int wordCount = CountWords(level);

  // Without combos the upper two come out as -1 and 0, which any score reaches.
  level.maxRank = IsComboMode() ? CrosswordPlay::PointsInARow(wordCount, GetMaxCombo()) : 0;
  const int first = IsComboMode() ? wordCount : std::max(1, RoundToInt(wordCount * percentages[0]));
  // With a maxRank of 20 and shares of 0.5 and 0.75, second becomes 10 and third 15. Fractions
  // round up.
  const int third = ToInt(std::ceil(level.maxRank * percentages[2]));
  int second = ToInt(std::ceil(level.maxRank * percentages[1]));
  // Moves second off a tie: 8, 8, 15 becomes 8, 9, 15, and 8, 15, 15 becomes 8, 14, 15.
  if (second == first) ++second;
  if (second == third) --second;

  level.ranks = {first, second, third};
  Log::Info(fmt::format("Level Ranks: {}, {}, {}", first, second, third), this);
}

// --- difficulty

CrossLevelManager::Bucket CrossLevelManager::GetLevelDifficultyConfigByScreen(ICrossLevelScreen& screen) {
  if (!levelsDifficultyConfig) return nullptr;
  const CrossLevelsDifficultyConfig& tables = *levelsDifficultyConfig;

  // Core difficulty follows the player's progress. The other modes take theirs from the screen,
  // converted to an integer except for events.
  switch (screen.GetCrossMode()) {
    case CrossMode::Core:
      return GetCurrentCoreLevelDifficultyConfig();
    case CrossMode::League:
      return tables.GetLeagueLevelDifficultyConfig(ToInt(screen.GetLevelDifficulty()));
    case CrossMode::Timed:
      return tables.GetTimedLevelDifficultyConfig(ToInt(screen.GetLevelDifficulty()));
    case CrossMode::Event:
      return tables.GetLevelDifficultyConfig(screen.GetLevelDifficulty());
  }
  return nullptr;
}

CrossLevelManager::Bucket CrossLevelManager::GetCurrentCoreLevelDifficultyConfig() {
  // Also guards the next line: without difficulty tables there is no stage config either.
  if (!GetCurrentStageDifficultyConfig()) return nullptr;
  const auto& curve = levelsDifficultyConfig->levelDifficultyByLevelInterpolation;
  if (!curve) return nullptr;

  // The level about to be played is one past those completed: after 12, the curve is read at 13.
  float difficulty = curve->Interpolate(float(GetCoreLevelsCompleted()) + 1);
  const auto offset = levelsDifficultyConfig->GetOffsetDifficultyConfig();
  if (offset && !offset->name.empty()) {
    difficulty += offset->offset;
    // The offset applies either way; only the count under its name depends on this test.
    if (!ProgressionManager::instance().IsUsingLevelsAsMarks())
      UserManager::instance().IncrementCounter(OFFSET_COUNTER_PREFIX + offset->name);
  }
  return levelsDifficultyConfig->GetLevelDifficultyConfig(difficulty);
}

std::shared_ptr<StageDifficultyConfig> CrossLevelManager::GetCurrentStageDifficultyConfig() const {
  if (!levelsDifficultyConfig) return nullptr;
  const auto [world, scene, stage] = ProgressionManager::instance().GetPosition();
  return levelsDifficultyConfig->GetStageDifficultyConfig(world, scene, stage);
}

// Without difficulty tables the delta is 0, whatever the stars.
float CrossLevelManager::GetDifficultyDelta(int stars) const {
  return levelsDifficultyConfig ? levelsDifficultyConfig->GetDifficultyDelta(stars) : 0;
}
