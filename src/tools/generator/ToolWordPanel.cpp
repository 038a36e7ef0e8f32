/*
 * Loads the playable words, grades them and writes them out as word files or as a header.
 * Initialize fills the blacklist first, filters the master list through it, and then joins each
 * word with its listed or estimated difficulty. The resulting entries are shared by a flat list
 * and an index by length, which the savers and the report read. Both savers set words of the
 * highest difficulty aside and pass them to one common step that lists them separately.
 */
#include "tools/generator/ToolWordPanel.h"

#include <fmt/core.h>

#include "engine/core/Describe.h"
#include "plate/plate/AlphaWordManager.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/PlateGeneratorTool.h"
#include "tools/generator/ToolFiles.h"

REGISTER_TYPE(ToolWordPanel)

using GeneratorToolUtil::CalculatePercent;

static constexpr const char* MASTER_LIST = "12dicts-6.0.2/International/3of6game.txt";
static constexpr const char* SKIPPED_WORDS_LIST = "words_with_max_difficulty.txt";
static constexpr const char* WORD_HEADER = "AlphaWordDifficultyConfig.h";

PlateGeneratorTool& ToolWordPanel::GetTool() const {
  return *Ref(GetComponentInAncestors<PlateGeneratorTool>());
}

// --- loading

Routine ToolWordPanel::Initialize() {
  // Cleared so that loading again starts afresh instead of adding each word a second time.
  m_blacklist.clear();
  m_allWords.clear();
  m_wordsListBySize.clear();

  ReportLoading("Loading blacklist...\n");
  AddToBlacklist("words_swear_jar.txt", "swear words");
  co_await NextFrame();
  AddToBlacklist("words_not_fun.txt", "not fun words");
  co_await NextFrame();

  ReportLoading("Loading 3of6game words...\n");
  // Relies on both blacklists being loaded by now, as the filter is applied while reading and not
  // repeated later.
  const auto words = LoadWordsIntoList(MASTER_LIST, /*filterBlacklist=*/true);
  ReportLoading(fmt::format("Loaded {} 3of6game words.\n\n", words.size()));
  co_await NextFrame();

  ReportLoading("Loading word difficulty...\n");
  const auto difficulties = ToolFiles::LoadWordDifficultyIntoDictionary(SCOWL_DIFFICULTY_LIST);
  ReportLoading(fmt::format("Loaded {} word difficulty pairs.\n\n", difficulties.size()));
  co_await NextFrame();

  ReportLoading("Creating word entries...\n");
  CreateWordEntries(words, difficulties);
  co_await NextFrame();
}

void ToolWordPanel::ReportLoading(const std::string& text) const {
  GetTool().AppendStatusText(text, ToolControls::RED);
}

void ToolWordPanel::AddToBlacklist(const std::string& fileName, const std::string& what) {
  // The length bounds apply by default here too, so the reported count leaves out words that could
  // never be played.
  auto words = LoadWordsIntoHashSet(fileName, /*filterBlacklist=*/false);
  ReportLoading(fmt::format("Loaded {} {}.\n\n", words.size(), what));
  // Merging moves the words out of the local set, so their number has to be reported before this.
  // Words that are already blacklisted stay behind and are discarded.
  m_blacklist.merge(words);
}

std::vector<std::string> ToolWordPanel::LoadWordsIntoList(const std::string& fileName, bool filterBlacklist,
                                                          bool respectWordSizeBounds) const {
  auto words = ToolFiles::ReadWords(fileName);
  // Either test is enough to drop a word. The blacklist lookup is exact, so both sides need the
  // same spelling and case.
  std::erase_if(words, [&](const std::string& word) {
    return (respectWordSizeBounds && !ToolFiles::HasWordLength(word)) ||
           (filterBlacklist && m_blacklist.contains(word));
  });
  return words;
}

std::unordered_set<std::string> ToolWordPanel::LoadWordsIntoHashSet(const std::string& fileName,
                                                                    bool filterBlacklist,
                                                                    bool respectWordSizeBounds) const {
  const auto words = LoadWordsIntoList(fileName, filterBlacklist, respectWordSizeBounds);
  return {words.begin(), words.end()};
}

void ToolWordPanel::CreateWordEntries(const std::vector<std::string>& words,
                                      const OrderedMap<std::string, float>& difficulties) {
  size_t predetermined = 0;
  for (const std::string& word : words) {
    const auto entry = std::make_shared<ToolWordEntry>(word);
    // The lookup is exact as well. The SCOWL list is saved in upper case, which the words must
    // match to find their grade.
    if (const auto listed = difficulties.find(word); listed != difficulties.end()) {
      entry->SetDifficulty(listed->second);
      ++predetermined;
    } else {
      // A fresh entry isn't marked as common, so the higher multiplier applies. From four letters
      // on, the estimate is clamped to 10 (0.7 * 1.5 = 1.05), and such a word is then left out of
      // the word files.
      entry->EstimateDifficulty();
    }
    // Both lists hold the same entry, not two copies of it.
    m_allWords.push_back(entry);
    m_wordsListBySize[int(word.size())].push_back(entry);
  }
  ReportLoading(fmt::format("{} of all words have a predetermined difficulty.\nCreated {} word entries.\n\n",
                            CalculatePercent(predetermined, words.size(), "white"), words.size()));
}

ToolWordEntries ToolWordPanel::GetWordListBySize(int size) const {
  // Returned by value, so callers may filter the list freely. A length without words gives an
  // empty list, not an exception.
  return m_wordsListBySize.contains(size) ? m_wordsListBySize.at(size) : ToolWordEntries();
}

void ToolWordPanel::RequireWords() const {
  if (m_allWords.empty()) ToolFiles::Fail("No words are loaded.");
}

// --- the word files

void ToolWordPanel::OnSaveAllWordsClicked() {
  GetTool().Perform(SaveAllWords(/*useEntryLimit=*/false));
}

Routine ToolWordPanel::SaveAllWords(bool useEntryLimit) {
  // Comes before any file is touched, so a save without loaded words fails and leaves the old
  // files in place.
  RequireWords();
  ToolFiles::Series files(GeneratorToolUtil::GetWordsConfigFilePath(), [](int number) {
    return GeneratorToolUtil::GetWordsConfigFilename(number, /*includeExtension=*/true);
  });

  ToolWordEntries skipped;
  // Each pass makes one file. handled counts the words looked at, including those set aside, and
  // carries over to the next pass.
  for (size_t handled = 0; handled < m_allWords.size();) {
    GetTool().DisplayStatusText(
        fmt::format("Saving {} words...\nSaved {} words.\n", m_allWords.size(), handled));
    co_await NextFrame();

    // The counts by length describe the whole list, so they go into the first file only.
    std::string text = "{\n" + (handled == 0 ? GetLengthComments() : "");
    // first is fixed at the start of this file while handled moves on. With the entry limit, words
    // set aside use up places too, so a file may hold fewer than 5000 entries.
    const auto isFull = [&, first = handled] {
      return useEntryLimit ? handled - first >= ENTRY_LIMIT_PER_FILE
                           : text.size() >= files.SIZE_LIMIT_PER_FILE;
    };
    for (; handled < m_allWords.size() && !isFull(); ++handled) {
      const auto& entry = m_allWords[handled];
      // An estimated word can reach the maximum just like a listed one, and both are set aside in
      // the same way.
      if (entry->difficulty() < ToolWordEntry::DIFFICULTY_MAX)
        text += entry->Serialize();
      else
        skipped.push_back(entry);
    }
    files.WriteNext(text + "}");
  }
  files.Finish();

  // The closing message depends on the nested routine's result, so it appears only once the
  // skipped words are written too.
  if (co_await SavedSkippedWords(std::move(skipped))) GetTool().AppendStatusText("\nSAVE COMPLETE!");
}

Routine ToolWordPanel::SaveAllWordsToClass() {
  RequireWords();
  GetTool().DisplayStatusText(fmt::format("Saving {} words...\n", m_allWords.size()));
  co_await NextFrame();

  std::string lines;
  ToolWordEntries skipped;
  for (const auto& entry : m_allWords) {
    if (entry->difficulty() < ToolWordEntry::DIFFICULTY_MAX)
      lines += entry->SerializeToClass();
    else
      skipped.push_back(entry);
  }
  // Doubled braces come out as single ones. The four placeholders take the total, the comments by
  // length, the number skipped and the entries. The second and the last stand directly before
  // other text because their contents already end in a line break.
  ToolFiles::WriteList(WORD_HEADER,
                       fmt::format(R"(#pragma once

#include <map>
#include <string_view>

/** {} words total */
{}/** {} words skipped due to max difficulty */
struct AlphaWordDifficultyConfig {{
  static inline const std::map<std::string_view, float> wordDifficulties = {{
{}}};
}};
)",
                                   m_allWords.size(), GetLengthComments(), skipped.size(), lines));
  Log::Info(fmt::format("Wrote to {}", WORD_HEADER));
  // The list is moved away here, so its size must have gone into the header before this.
  if (co_await SavedSkippedWords(std::move(skipped))) GetTool().AppendStatusText("\nSAVE COMPLETE!");
}

std::string ToolWordPanel::GetLengthComments() const {
  std::string comments;
  // Counts all loaded words of a length, including those that the savers leave out.
  for (const auto& [length, words] : m_wordsListBySize)
    comments += fmt::format("/** {} {}-letter words */\n", words.size(), length);
  return comments;
}

// Takes the list by value because it is still needed after the wait for the next frame, when a
// reference to the caller's list could have expired.
Routine ToolWordPanel::SavedSkippedWords(ToolWordEntries skippedWords) {
  GetTool().AppendStatusText(
      fmt::format("\n{} skipped due to max difficulty.\nSaving skipped words to {}...\n", skippedWords.size(),
                  SKIPPED_WORDS_LIST));
  co_await NextFrame();

  std::string text;
  for (const auto& entry : skippedWords) text += entry->word + '\n';
  // Replaces the former list, even when nothing was skipped, so it matches the latest save.
  ToolFiles::WriteList(SKIPPED_WORDS_LIST, text);
}

// --- the report

static std::string DescribeGroup(int difficulty, size_t size) {
  // The top of the scale has no range above it. Lower groups read like "3 to <4 diff".
  if (difficulty == ToolWordEntry::DIFFICULTY_MAX) return fmt::format("{} diff: {}", difficulty, size);
  return fmt::format("{} to <{} diff: {}", difficulty, difficulty + 1, size);
}

static std::string DescribeLength(int length, const ToolWordEntries& words, size_t total) {
  std::string text = fmt::format("\n{}-letter info:\ncount: {} {}\n", length, words.size(),
                                 CalculatePercent(words.size(), total, "white"));
  // Yellow is the share among words of this length, green the share of all words. With 200
  // four-letter words out of 1000, a group of 50 shows a quarter and a twentieth.
  for (const auto& [difficulty, group] : GeneratorToolUtil::GetDifficultyDictionary(words))
    text += fmt::format("{} {} {}\n", DescribeGroup(difficulty, group.size()),
                        CalculatePercent(group.size(), words.size(), "yellow"),
                        CalculatePercent(group.size(), total, "green"));
  return text;
}

void ToolWordPanel::ShowWordsInfo() {
  const size_t total = m_allWords.size();
  std::string text = fmt::format("Total words: {}\n", total);
  for (const auto& [difficulty, group] : GeneratorToolUtil::GetDifficultyDictionary(m_allWords))
    text += fmt::format("{} {}\n", DescribeGroup(difficulty, group.size()),
                        CalculatePercent(group.size(), total, "green"));
  // Walks the playable lengths in rising order, so the report doesn't depend on the order of the
  // index. Lengths without words get no section.
  for (int length = AlphaWordManager::WORD_LENGTH_MIN; length <= AlphaWordManager::WORD_LENGTH_MAX; ++length)
    if (m_wordsListBySize.contains(length))
      text += DescribeLength(length, m_wordsListBySize.at(length), total);
  GetTool().DisplayStatusText(text);
}
