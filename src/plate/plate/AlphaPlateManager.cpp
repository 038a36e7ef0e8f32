/*
 * Loads the plates file by file, lists them under string keys and keeps track of which have been
 * used under each key. Beside the full list of a key stand its unused and its used plates:
 * UsePlate moves a plate from one to the other, and a reset copies the full list back. PickPlate
 * only chooses; it doesn't mark the plate as used. LoadSize sorts the lists by word length once a
 * size is complete, and FindMaxDifficultyIndexInList needs that order for its binary search.
 */
#include "plate/plate/AlphaPlateManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "economy/conditions/RegisterFeature.h"
#include "engine/core/Random.h"
#include "foundation/performance/TargetFrameRateYielder.h"
#include "foundation/util/Lists.h"
#include "plate/plate/AlphaWordManager.h"
#include "plate/plate/CatalogueFiles.h"

REGISTER_TYPE(AlphaPlatesConfig)
REGISTER_FEATURE(AlphaPlateManager)

std::string AlphaPlateManager::GetSizeKey(int plateSize) {
  return fmt::format("Size_{}", plateSize);
}

std::string AlphaPlateManager::GetSizeHasLengthKey(int plateSize, int wordLength) {
  return fmt::format("Size_{}_HasLength_{}", plateSize, wordLength);
}

// --- loading

void AlphaPlateManager::ReadConfig() {
  // Loading appends to the lists, so anything left from an earlier load would make plates appear
  // twice.
  m_platesByLetters.clear();
  for (PlatesByKey* lists : {&m_platesByKey, &m_unusedPlatesByKey, &m_usedPlatesByKey}) lists->clear();
}

Routine AlphaPlateManager::ReadFiles() {
  for (int plateSize = PLATE_SIZE_MIN; plateSize <= PLATE_SIZE_MAX; ++plateSize)
    if (!Contains(m_config->plateSizesToLazyLoad, plateSize)) co_await LoadSize(plateSize);
  // Comes after the sizes above because the first plate with the same letters stays: a retired one
  // doesn't displace one of theirs.
  LoadRetired();
}

void AlphaPlateManager::StartLazyLoad() {
  // A second load beside a running one would add the same plates again.
  if (m_config && !isLazyLoading()) m_lazyLoad = StartRoutine(LoadLazySizes());
}

Routine AlphaPlateManager::LoadLazySizes() {
  for (const int plateSize : m_config->plateSizesToLazyLoad) co_await LoadSize(plateSize);
}

Routine AlphaPlateManager::LoadSize(int plateSize) {
  TargetFrameRateYielder yielder;
  // Files are numbered from 1 without gaps, as the first one that fails to load ends the loop:
  // with files 1, 2 and 4, the last is not read.
  for (int number = 1; LoadPlateFile(plateSize, number); ++number) {
    if (yielder.Check()) co_await NextFrame();
    // At least one frame passes after each file, and two when the yielder asks for a pause.
    co_await NextFrame();
  }
  co_await NextFrame();

  // Waits until all files of the size are in, since each file appends its plates and would break
  // the order.
  for (int length = AlphaWordManager::WORD_LENGTH_MIN; length <= AlphaWordManager::WORD_LENGTH_MAX; ++length)
    SortKey(GetSizeHasLengthKey(plateSize, length), length);
  if (plateSize == 3) SortKey(THREE_LETTER_WITHOUT_TWO_LETTER_KEY, 3);
}

/// Under no key, so that they are only found by who asks for their letters: a level in progress does.
void AlphaPlateManager::LoadRetired() {
  const auto file = PlateFile::LoadRetired();
  if (!file) return;
  for (const auto& plate : file->plates) {
    plate->Initialize();
    m_platesByLetters.try_emplace(plate->letters, plate);
  }
}

// False tells LoadSize to stop. A file without plates still gives true, so the numbering goes on.
bool AlphaPlateManager::LoadPlateFile(int plateSize, int number) {
  const auto file = PlateFile::Load(plateSize, number);
  if (file) IndexPlates(file->plates, plateSize);
  return file != nullptr;
}

void AlphaPlateManager::IndexPlates(const AlphaPlates& plates, int plateSize) {
  // Gathered by length first, so that a key is built once for a file and not again for each plate.
  std::map<int, AlphaPlates> platesByWordLength;
  for (const auto& plate : plates) {
    // Has to come before GetLengthsOfWords below, which is empty until then.
    plate->Initialize();
    // GetPlate keeps finding the first plate with these letters; the later one still goes into the
    // lists.
    if (!m_platesByLetters.try_emplace(plate->letters, plate).second)
      Log::Warning("Duplicate plate detected " + plate->letters, this);
    // Such a plate stays out of the HasLength keys alone: with only a three-letter word it is in
    // Size_3 but not in Size_3_HasLength_3.
    if (plateSize == 3 && plate->GetWordCountWithLength(2) == 0) continue;
    for (const int length : plate->GetLengthsOfWords()) platesByWordLength[length].push_back(plate);
  }

  AddPlates(ALL_KEY, plates);
  AddPlates(GetSizeKey(plateSize), plates);
  // Holds all plates of size 3, with or without a two-letter word.
  if (plateSize == 3) AddPlates(THREE_LETTER_WITHOUT_TWO_LETTER_KEY, plates);
  for (const auto& [length, having] : platesByWordLength)
    AddPlates(GetSizeHasLengthKey(plateSize, length), having);
}

void AlphaPlateManager::AddPlates(const std::string& key, const AlphaPlates& plates) {
  // Otherwise the [] below would create the key with an empty list.
  if (plates.empty()) return;
  for (AlphaPlates* list : {&m_platesByKey[key], &m_unusedPlatesByKey[key]})
    list->insert(list->end(), plates.begin(), plates.end());
}

void AlphaPlateManager::SortKey(const std::string& key, int wordLength) {
  AlphaPlates* plates = GetPlates(key);
  if (!plates) return;
  SortPlatesByDifficulty(*plates, wordLength);
  // Only the full list was sorted. The reset copies the new order to the unused list, and also
  // forgets which plates were used under this key.
  ResetUsedPlates(key);
}

// --- looking up

std::shared_ptr<AlphaPlateConfig> AlphaPlateManager::GetPlate(const std::string& letters) const {
  const auto found = m_platesByLetters.find(letters);
  return found == m_platesByLetters.end() ? nullptr : found->second;
}

AlphaPlates* AlphaPlateManager::GetPlates(const std::string& key, bool createIfEmpty) {
  return FindList(m_platesByKey, "plates", key, createIfEmpty);
}

AlphaPlates* AlphaPlateManager::GetUnusedPlates(const std::string& key, bool createIfEmpty) {
  return FindList(m_unusedPlatesByKey, "unused plates", key, createIfEmpty);
}

AlphaPlates* AlphaPlateManager::GetUsedPlates(const std::string& key, bool createIfEmpty) {
  return FindList(m_usedPlatesByKey, "used plates", key, createIfEmpty);
}

// The result points into the map itself, so callers can change the list in place, and ReadConfig
// ends its validity. An unknown key gets an empty list with createIfEmpty and null without it.
AlphaPlates* AlphaPlateManager::FindList(PlatesByKey& lists, const char* what, const std::string& key,
                                         bool createIfEmpty) const {
  if (key.empty()) {
    Log::Warning(fmt::format("Cannot get {}; key is null or empty.", what), this);
    return nullptr;
  }
  return createIfEmpty || lists.contains(key) ? &lists[key] : nullptr;
}

// --- handing out

std::shared_ptr<AlphaPlateConfig> AlphaPlateManager::PickPlate(
    const std::string& key, const std::function<AlphaPlates()>& getEligible) {
  AlphaPlates eligible = getEligible();
  if (eligible.empty()) {
    // The key starts over with its full list. getEligible has to be asked again, as its first
    // answer dates from before the reset; if its conditions fit no plate at all, the second answer
    // is empty too.
    ResetUsedPlates(key);
    eligible = getEligible();
  }
  if (!eligible.empty()) return Random::Pick(eligible);
  Log::Warning("Cannot get random plate; no eligible plates found.");
  return nullptr;
}

void AlphaPlateManager::UsePlate(const std::string& key, std::shared_ptr<AlphaPlateConfig> plate) {
  if (key.empty()) return Log::Warning("Cannot use plate; key is null or empty.", this);
  if (!plate) return Log::Warning("Cannot use plate; plate is null.", this);
  // Compares pointers, not letters. A plate that isn't under this key, or is used already, stops
  // here and never enters the used list; the overload below relies on that when it tries all keys.
  if (std::erase(m_unusedPlatesByKey[key], plate) == 0) return;

  AlphaPlates& used = m_usedPlatesByKey[key];
  if (!Contains(used, plate)) used.push_back(std::move(plate));
}

void AlphaPlateManager::UsePlate(std::shared_ptr<AlphaPlateConfig> plate) {
  if (!plate) return Log::Warning("Cannot use plate; plate is null.", this);
  // A plate of size 4 with words of 3 and 4 letters is under ALL_KEY, Size_4, Size_4_HasLength_3
  // and Size_4_HasLength_4, and is used up under all of them. The call changes only the other two
  // maps, so this loop stays valid.
  for (const auto& [key, plates] : m_platesByKey) UsePlate(key, plate);
}

void AlphaPlateManager::ResetUsedPlates(const std::string& key) {
  if (key.empty()) return Log::Warning("Cannot reset used plates; key is null or empty.", this);
  // A copy, since UsePlate shrinks the unused list while the full one has to stay whole.
  if (const AlphaPlates* plates = GetPlates(key)) m_unusedPlatesByKey[key] = *plates;
  if (AlphaPlates* used = GetUsedPlates(key)) used->clear();
}

void AlphaPlateManager::ResetAllUsedPlates() {
  for (const auto& [key, plates] : m_platesByKey) ResetUsedPlates(key);
}

// --- by the easiest word of a length

void AlphaPlateManager::SortPlatesByDifficulty(AlphaPlates& plates, int wordLength) {
  // Thousands of plates share a handful of difficulties: dealing them onto piles is quicker than comparing
  // them.
  std::map<float, AlphaPlates> piles;
  for (auto& plate : plates) {
    // A null plate is dealt as difficulty 0, so that the list keeps its size.
    const float difficulty = plate ? plate->GetMinDifficulty(wordLength) : 0;
    piles[difficulty].push_back(std::move(plate));
  }
  auto next = plates.begin();
  // The map goes from low to high, and a pile keeps the order of its plates: A, B and C with
  // difficulties 2, 1 and 2 become B, A, C. This std::move returns the place behind the last plate
  // written, where the next pile continues.
  for (auto& [difficulty, pile] : piles) next = std::move(pile.begin(), pile.end(), next);
}

// Finds the last plate within the limit in a list sorted for this wordLength. Difficulties 1, 2,
// 2, 5 with limit 2, searched from 0 to 3: index 2 fits and becomes the start, index 3 doesn't, so
// the answer is 2. startIndex also comes back when no plate fits, and an empty list gives -1.
int AlphaPlateManager::FindMaxDifficultyIndexInList(const AlphaPlates& plates, float normalizedDifficulty,
                                                    int wordLength, int startIndex, int endIndex) {
  while (true) {
    const int span = endIndex - startIndex;
    // Rounded up so that with two neighbours left the test falls on endIndex, which decides
    // between them. With a wider span the middle lies strictly inside, so the range shrinks each
    // time and the loop ends.
    const int middle = startIndex + int(std::ceil(span / 2.0));
    if (middle < 0 || middle >= std::ssize(plates) || !plates[middle]) return -1;

    const bool isEasyEnough = plates[middle]->GetMinDifficulty(wordLength) <= normalizedDifficulty;
    if (span < 2) return isEasyEnough ? endIndex : startIndex;
    (isEasyEnough ? startIndex : endIndex) = middle;
  }
}
