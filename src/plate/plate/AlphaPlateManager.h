#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/FeatureManager.h"
#include "plate/plate/AlphaPlateConfig.h"

struct AlphaPlatesConfig {
  std::vector<int> plateSizesToLazyLoad;  ///< left out at start-up
  /// Factors on the size of the tiles and on the radius of their ring, by the number of letters.
  std::map<int, float> plateTileScaleByPlateSize, plateTileRadiusScaleByPlateSize;

  BOOST_DESCRIBE_CLASS(AlphaPlatesConfig, (),
                       (plateSizesToLazyLoad, plateTileScaleByPlateSize, plateTileRadiusScaleByPlateSize), (),
                       ())
};

/// The plate catalogue: all plates under a few keys, and for each key those that were handed out in this run
/// of the game. A mode picks from the unused ones; when none is left that it likes, it resets the key and
/// tries once more.
///
///   const std::string key = AlphaPlateManager::GetSizeKey(5);
///   auto plate = Random::Pick(*catalogue.GetUnusedPlates(key, /*createIfEmpty=*/true));
///   catalogue.UsePlate(key, plate);
class AlphaPlateManager : public FeatureManager<AlphaPlateManager, AlphaPlatesConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load AlphaPlatesConfig.";

  static constexpr int PLATE_SIZE_MIN = 3, PLATE_SIZE_MAX = 7;

  // --- keys
  static constexpr const char* ALL_KEY = "All";
  /// Every plate of three letters, those without a word of two included; the easiest word of three first.
  static constexpr const char* THREE_LETTER_WITHOUT_TWO_LETTER_KEY = "ThreeLetterWithoutTwoLetter";
  static std::string GetSizeKey(int plateSize);  ///< in the order of the files
  /// The plates that have a word of that length, the easiest such word first. Those of three letters are only
  /// listed when they have a word of two.
  static std::string GetSizeHasLengthKey(int plateSize, int wordLength);

  void StartLazyLoad();  ///< of the sizes that start-up has left out
  bool isLazyLoading() const { return m_lazyLoad.IsRunning(); }

  // --- looking up
  std::shared_ptr<AlphaPlateConfig> GetPlate(const std::string& letters) const;  ///< as its file has them
  /// The catalogue's own lists, which change as plates are used; null for a key that has none.
  AlphaPlates* GetPlates(const std::string& key, bool createIfEmpty = false);
  AlphaPlates* GetUnusedPlates(const std::string& key, bool createIfEmpty = false);
  AlphaPlates* GetUsedPlates(const std::string& key, bool createIfEmpty = false);
  const OrderedMap<std::string, AlphaPlates>& platesByKey() const { return m_platesByKey; }

  // --- handing out
  /// One of the unused plates of that key which `getEligible` gives, by chance. When it gives none, the key
  /// is reset and it is asked once more; after that none, with a warning.
  std::shared_ptr<AlphaPlateConfig> PickPlate(const std::string& key,
                                              const std::function<AlphaPlates()>& getEligible);
  void UsePlate(const std::string& key, std::shared_ptr<AlphaPlateConfig> plate);
  void UsePlate(std::shared_ptr<AlphaPlateConfig> plate);  ///< under all its keys
  void ResetUsedPlates(const std::string& key);
  void ResetAllUsedPlates();

  // --- by the easiest word of a length
  static void SortPlatesByDifficulty(AlphaPlates& plates, int wordLength);
  /// In a sorted list, the last plate between the two indices that is no harder than that; the first one when
  /// all are. -1 when it meets no plate.
  static int FindMaxDifficultyIndexInList(const AlphaPlates& plates, float normalizedDifficulty,
                                          int wordLength, int startIndex, int endIndex);

  BOOST_DESCRIBE_CLASS(AlphaPlateManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  Routine ReadFiles() override;

  using PlatesByKey = OrderedMap<std::string, AlphaPlates>;

  Routine LoadLazySizes();
  Routine LoadSize(int plateSize);
  void LoadRetired();
  bool LoadPlateFile(int plateSize, int number);
  void IndexPlates(const AlphaPlates& plates, int plateSize);
  void AddPlates(const std::string& key, const AlphaPlates& plates);
  void SortKey(const std::string& key, int wordLength);
  AlphaPlates* FindList(PlatesByKey& lists, const char* what, const std::string& key,
                        bool createIfEmpty) const;

  OrderedMap<std::string, std::shared_ptr<AlphaPlateConfig>> m_platesByLetters;
  PlatesByKey m_platesByKey, m_unusedPlatesByKey, m_usedPlatesByKey;
  RoutineHandle m_lazyLoad;
};
