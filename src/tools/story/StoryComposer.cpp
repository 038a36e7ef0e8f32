/*
 * Turns a plan into the text of level files. ReadPlan splits the plan into chapters, GetOrders
 * turns each level's word into the limits for a LevelComposer, and Compose lays the levels out on
 * several threads, then chooses and writes them one after another. The outlines chosen stay in
 * m_outlines across chapters, so the result of a Compose call depends on the calls before it. The
 * text has `//` drawings between its JSON, so its reader must accept comments.
 */
#include "tools/story/StoryComposer.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "crossword/level/CrossLevelsConfig.h"
#include "crossword/level/CrossLevelsDifficultyConfig.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"

namespace {

constexpr float RARE = 0.26f;  ///< words above this difficulty take most players a moment
constexpr int SHORTEST_RARE_WORD = 4;
constexpr int WORKERS = 4;
constexpr size_t SPARE_OUTLINES = 12;  ///< of a level, in case that others have its best ones

// Gives words of the same letters one key: TEA and EAT both become AET.
std::string Sorted(std::string letters) {
  std::ranges::sort(letters);
  return letters;
}

std::string ToUpper(std::string word) {
  // Clears the bit that sets small ASCII letters apart, so 0x61 (a) becomes 0x41 (A). It suits
  // letters only: the digit 0x31 would turn into 0x11.
  for (char& letter : word) letter = char(letter & ~0x20);
  return word;
}

/// The crosswords are only data, so they may be laid out side by side.
template <class Work>
void ForEachInParallel(size_t count, Work work) {
  // Each worker takes the next free index until they run out, so slow items don't hold up the
  // others. `work` runs on several threads at once and must not throw, since an exception leaving
  // a thread ends the program.
  std::atomic<size_t> next = 0;
  // Declared after `next`, so that it is destroyed first: the destructors of the jthreads wait for
  // the work while the counter still exists.
  std::vector<std::jthread> workers;
  for (int i = 0; i < WORKERS; ++i)
    workers.emplace_back([&] {
      for (size_t index = next++; index < count; index = next++) work(index);
    });
}

std::string Draw(const CrossGrid& grid, const CrossGrid::MinMax& box) {
  std::string lines;
  for (int y = box.minY; y <= box.maxY; ++y) {
    lines += "  // ";
    for (int x = box.minX; x <= box.maxX; ++x)
      lines += fmt::format(" {}", grid.HasLetter({x, y}) ? grid.GetLetter({x, y}) : '.');
    lines += '\n';
  }
  return lines;
}

}  // namespace

StoryComposer::StoryComposer() {
  auto& configs = ConfigManager::instance();
  // Has to be read first, as it names the difficulty config.
  m_config = configs.GetConfig<CrossLevelsConfig>("config", "CrossLevelsConfig");
  m_difficulties =
      configs.GetConfig<CrossLevelsDifficultyConfig>("config/cross_levels", m_config->levelDifficultyConfig);
  // If two plates have the same letters, the later one replaces the earlier.
  for (const auto& plate : *AlphaPlateManager::instance().GetPlates(AlphaPlateManager::ALL_KEY))
    m_platesBySortedLetters[Sorted(plate->letters)] = plate;
}

std::vector<StoryChapter> StoryComposer::ReadPlan(const std::string& text) {
  std::vector<StoryChapter> chapters;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    // Without a `#`, find gives npos and substr keeps the whole line.
    std::istringstream words(line.substr(0, line.find('#')));
    std::string key;
    if (!(words >> key)) continue;
    // Lines in a row with one key share a chapter. A key that returns after another begins a new
    // one.
    if (chapters.empty() || chapters.back().key != key) chapters.push_back({key});
    for (std::string word; words >> word;) {
      // The star is removed before the word is stored: `tea*` becomes TEA with a lock.
      const bool hasLock = word.ends_with('*');
      if (hasLock) word.pop_back();
      chapters.back().levels.push_back({ToUpper(word), hasLock});
    }
  }
  return chapters;
}

std::string StoryComposer::GetFileName(const StoryChapter& chapter) const {
  if (!m_config->levelsByKey.contains(chapter.key))
    throw std::runtime_error(chapter.key + " is not among the levelsByKey.");
  return m_config->levelsByKey.at(chapter.key);
}

/// Where there are rare words, the others are those of easier levels.
float StoryComposer::GetFamiliarDifficulty(const CrossLevelDifficultyConfig& bucket) const {
  // The last match in the list's order wins, not the highest. With limits of 0.1, 0.2 and 0.4 on
  // rising levels, the third gets 0.2, while the second keeps its own. Without a match it is 0.
  float familiar = 0;
  for (const auto& easier : m_difficulties->levelDifficulties)
    if (easier->levelDifficulty <= bucket.levelDifficulty && easier->maxWordDifficulty <= RARE)
      familiar = easier->maxWordDifficulty;
  return familiar;
}

std::shared_ptr<AlphaPlateConfig> StoryComposer::FindPlate(const std::string& word) const {
  const auto found = m_platesBySortedLetters.find(Sorted(word));
  if (found == m_platesBySortedLetters.end()) throw std::runtime_error("There is no plate for " + word + ".");
  return found->second;
}

LevelComposer::Order StoryComposer::GetOrder(const std::string& key, const StoryChapter::Level& level) const {
  const auto found = m_difficulties->GetLevelDifficultyConfigOfKey(key);
  if (!found) throw std::runtime_error("No difficulty has levels of " + key + ".");
  const CrossLevelDifficultyConfig& bucket = *found;
  LevelComposer::Order order{level.word};
  // The returned pointer is a temporary that may be gone before the loop runs;
  // m_platesBySortedLetters keeps the plate alive.
  for (const std::string& word : FindPlate(level.word)->words) {
    const float difficulty = AlphaWordManager::instance().GetWordDifficulty(word);
    if (std::ssize(word) < bucket.minWordLength || difficulty > bucket.maxWordDifficulty) continue;
    // Words in between go into neither list. With a familiar limit of 0.2, a word of 0.23 is
    // dropped, and one of 0.3 counts as rare if it has four letters or more.
    if (difficulty <= GetFamiliarDifficulty(bucket))
      order.familiarWords.push_back(word);
    else if (difficulty > RARE && std::ssize(word) >= SHORTEST_RARE_WORD)
      order.rareWords.push_back(word);
  }
  // The level's own word has to pass the same filters as the rest, length included.
  if (!Contains(order.familiarWords, level.word))
    throw std::runtime_error(level.word + " is not familiar enough for " + key + ".");
  order.minWords = bucket.minWords;
  order.maxWords = bucket.maxWords;
  order.maxRareWords = bucket.maxWordDifficulty > RARE ? MAX_RARE_WORDS : 0;
  order.hasLock = level.hasLock;
  return order;
}

std::vector<LevelComposer::Order> StoryComposer::GetOrders(const StoryChapter& chapter) const {
  std::vector<LevelComposer::Order> orders;
  for (const StoryChapter::Level& level : chapter.levels) orders.push_back(GetOrder(chapter.key, level));
  return orders;
}

std::string StoryComposer::Compose(const StoryChapter& chapter) {
  // Made before any thread starts, so that a mistake in the plan throws here and not in a worker.
  const std::vector<LevelComposer::Order> orders = GetOrders(chapter);
  // Sized beforehand, so each worker writes to its own element and no lock is needed.
  std::vector<Crosswords> choices(orders.size());
  ForEachInParallel(orders.size(), [&](size_t i) {
    choices[i] = LevelComposer(orders[i]).Compose(LAYOUTS_OF_A_LEVEL, SPARE_OUTLINES);
  });

  std::vector<std::string> levels;
  for (size_t i = 0; i < orders.size(); ++i) {
    // The test also records: insert succeeds only for a new outline, and the search stops there,
    // so outlines further down stay free for other levels. This must remain on one thread, as
    // m_outlines has no lock.
    const auto chosen = std::ranges::find_if(
        choices[i], [&](const auto& crossword) { return m_outlines.insert(crossword.outline).second; });
    if (chosen == choices[i].end())
      throw std::runtime_error(
          fmt::format("{}: the letters of {} make no such level.", chapter.key, orders[i].fullWord));
    levels.push_back(Write(*chosen, orders[i]));
  }
  return fmt::format("[\n{}\n]\n", fmt::join(levels, ",\n\n"));
}

std::string StoryComposer::Write(const LevelComposer::Crossword& crossword,
                                 const LevelComposer::Order& order) const {
  const CrossGrid& grid = crossword.grid;
  const CrossGrid::MinMax box = grid.GetSlotsMinMax();
  // Ids count from the corner of the box: with its minimum at 12, 11, the cell 14, 12 becomes 2,
  // 1.
  const auto getId = [&](CrossCell cell) { return CrossCell{cell.x - box.minX, cell.y - box.minY}.GetId(); };

  std::vector<std::string> entries, challenges;
  for (const auto& word : grid.GetAllCrossWords()) {
    const auto& [cell, direction] = word->GetHead();
    // Only the locked word's entry names the key's cell.
    const std::string lock =
        word->word == crossword.lockedWord
            ? fmt::format(R"(, "mechanicName": "Key1", "mechanicSlotIds": ["{}"])", getId(crossword.key))
            : "";
    // Doubled braces are how fmt writes a single one.
    entries.push_back(
        fmt::format(R"(      {{ "word": "{}", "head": {{ "cellId": "{}", "direction": "{}" }}{} }})",
                    word->word, getId(cell), direction == CrossDirection::Right ? "Right" : "Down", lock));
    if (Contains(order.rareWords, word->word))
      challenges.push_back(fmt::format(R"({{ "word": "{}" }})", word->word));
  }
  return fmt::format(
      "{}  {{ \"plate\": \"{}\", \"width\": {}, \"height\": {}, \"firstObjective\": \"{}\",{}\n"
      "    \"objectiveWords\": [\n{} ] }}",
      Draw(grid, box), FindPlate(order.fullWord)->letters, box.GetWidth(), box.GetHeight(),
      ChooseFirstObjective(crossword, order),
      challenges.empty() ? "" : fmt::format(" \"challengeWords\": [{}],", fmt::join(challenges, ", ")),
      fmt::join(entries, ",\n"));
}

/// The easiest word of those whose first cells are free: the marker and the first hint begin there.
std::string StoryComposer::ChooseFirstObjective(const LevelComposer::Crossword& crossword,
                                                const LevelComposer::Order& order) {
  std::string first;
  // Only difficulties below 1 can win, and on a tie the earlier word stays. If no word qualifies,
  // the result is empty.
  float least = 1;
  for (const auto& word : crossword.grid.GetAllCrossWords()) {
    const float difficulty = AlphaWordManager::instance().GetWordDifficulty(word->word);
    // The key may lie on neither of the first two cells, so each word needs at least two letters.
    const bool isFree = word->word != crossword.lockedWord && word->GetCells()[0] != crossword.key &&
                        word->GetCells()[1] != crossword.key;
    if (!isFree || Contains(order.rareWords, word->word) || difficulty >= least) continue;
    first = word->word;
    least = difficulty;
  }
  return first;
}
