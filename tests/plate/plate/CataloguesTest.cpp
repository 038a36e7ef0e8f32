/*
 * Feeds JSON for words and plates to a stage, has both managers read it, and checks lookups, keys,
 * sorting, used plates, lazy loading and the lines logged for bad input. The tests with invented
 * data get a small default set from the fixture's constructor and may replace files in it. Changes
 * must be made before Load, which plays the word manager's initialization to its end and then the
 * plate manager's. The last tests provide no files and so check the data of the game itself.
 */
#include <fmt/core.h>

#include "plate/plate/AlphaPlateManager.h"
#include "plate/plate/AlphaWordManager.h"
#include "stage/Expect.h"
#include "stage/Services.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A null list reads as an empty one, so a test that must tell the two apart compares the pointer
// itself. The conditional yields a temporary list, which the range-for keeps alive for the whole
// loop.
std::vector<std::string> LettersOf(const AlphaPlates* plates) {
  std::vector<std::string> letters;
  for (const auto& plate : plates ? *plates : AlphaPlates()) letters.push_back(plate->letters);
  return letters;
}

struct ShippedCatalogues : testing::Test {
  Stage stage;
  AlphaWordManager& words = AlphaWordManager::instance();
  AlphaPlateManager& plates = AlphaPlateManager::instance();

  void Load() {
    // Words go first because the plates' order by difficulty depends on the values of their words.
    PlayThrough(stage, words, words.PreInitialize());
    PlayThrough(stage, plates, plates.PreInitialize());
  }
};

struct Catalogues : ShippedCatalogues {
  // The data holds edge cases on purpose: a comment and a trailing comma in the first file, an
  // unknown field "note", an empty words_3, and the word ETA, which no word file rates.
  Catalogues() {
    SetWords(1, R"({ /** a comment */ "TEA": 0.3, "ATE": 0.2, "EAT": 0.2, "AT": 0.1, })");
    SetWords(2, R"({ "ANT": 0.1, "AN": 0.4, "SKY": 0.15 })");
    SetWords(3, "{}");
    SetPlates(3, 1,
              R"([{ "l": "TEA", "w": ["TEA", "AT", "ATE", "EAT", "ETA"] }, { "l": "SKY", "w": ["SKY"] }])");
    SetPlates(3, 2, R"([{ "l": "ANT", "w": ["AN", "ANT"], "note": 1 }])");
    SetPlates(4, 1, R"([{ "l": "NEAT", "w": ["AN", "TEA", "NEAT"] }])");
    // These sizes have a file but no plates, so their keys get no list, and their absence is not
    // an error.
    for (const int size : {5, 6, 7}) SetPlates(size, 1, "[]");
  }

  void SetWords(int number, const std::string& json) {
    stage.Provide(fmt::format("data/config/words/words_{}.json", number), json);
  }
  void SetPlates(int size, int number, const std::string& json) {
    stage.Provide(fmt::format("data/config/plates/{}_letter_plates_{}.json", size, number), json);
  }
};

}  // namespace

// --- words

TEST_F(Catalogues, ASeriesEndsAtItsFirstGapAndAnUnknownWordIsTheHardest) {
  // No words_4 is set, so words_5 is never reached and NEAT stays at 1 instead of 0.1. OWL is lost
  // in the same way, as the three-letter plates have no third file. "sky" shows that the lookup
  // minds upper and lower case.
  SetWords(5, R"({ "NEAT": 0.1 })");
  SetPlates(3, 4, R"([{ "l": "OWL", "w": ["OWL"] }])");
  Load();
  EXPECT_FLOAT_EQ(words.GetWordDifficulty("SKY"), 0.15f);
  for (const char* word : {"NEAT", "sky", ""}) {
    EXPECT_EQ(words.GetWordDifficulty(word), 1) << word;
    EXPECT_FALSE(words.HasWordDifficulty(word)) << word;
  }
  EXPECT_TRUE(HasLogged("Cannot get word difficulty; word is null or empty."));
  EXPECT_EQ(plates.GetPlate("OWL"), nullptr);
}

TEST_F(Catalogues, PointsTakeTheColourOfTheLargestThresholdNotAboveThem) {
  stage.Provide("data/config/AlphaWordsConfig.json",
                R"({ "letterPoints": { "A": 1, "B": 3 }, "textColorsForPoints":
    { "10": "#0000ff", "5": "#ff0000", "-3": "#00ff00", "7": "#00000000", "8": "no colour" } })");
  Load();
  // 9 points fall back to the red of 5, so the entries for 7 and 8 do not count. 4 points get
  // white, not the green of -3, so a negative threshold is dropped as well.
  const std::pair<int, const char*> cases[] = {{4, "white"}, {5, "#ff0000"}, {9, "#ff0000"}, {12, "#0000ff"}};
  for (const auto& [points, color] : cases)
    EXPECT_EQ(words.GetPointsTextColor(points), ParseColor(color)) << points;
  EXPECT_EQ(CountLogged("Unable to parse color for plate score "), 2);
  // A gives 1 and B gives 3, while C has no entry and the small "a" is not taken for A.
  EXPECT_EQ(words.GetWordPoints("ABCa"), 4);
}

// --- plates

TEST_F(Catalogues, PlatesStandUnderTheirKeysInTheOrderOfFilesOrOfDifficulty) {
  Load();
  // "All" and "Size_3" keep the order of the files, the longer keys sort by the words of that
  // length. For two letters TEA leads with AT at 0.1 before ANT with AN at 0.4; for three, ANT has
  // 0.1, SKY 0.15 and TEA at best 0.2. SKY has no two-letter word and is missing from
  // Size_3_HasLength_3, although it has a word of three.
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {"All", {"TEA", "SKY", "ANT", "NEAT"}},
      {"Size_3", {"TEA", "SKY", "ANT"}},
      {"ThreeLetterWithoutTwoLetter", {"ANT", "SKY", "TEA"}},
      {"Size_3_HasLength_2", {"TEA", "ANT"}},
      {"Size_3_HasLength_3", {"ANT", "TEA"}},
      {"Size_4_HasLength_4", {"NEAT"}}};
  for (const auto& [key, letters] : cases) {
    EXPECT_EQ(LettersOf(plates.GetPlates(key)), letters) << key;
    EXPECT_EQ(LettersOf(plates.GetUnusedPlates(key)), letters) << key;
  }
  EXPECT_EQ(plates.GetPlates("Size_5"), nullptr);
  EXPECT_NE(plates.GetPlates("Size_5", /*createIfEmpty=*/true), nullptr);
}

TEST_F(Catalogues, APlateKnowsItsWordsByLength) {
  Load();
  const AlphaPlateConfig& plate = *plates.GetPlate("TEA");
  EXPECT_THAT(plate.GetLengthsOfWords(), ElementsAre(3, 2));
  EXPECT_THAT(plate.GetWordsWithLength(2), ElementsAre("AT"));
  EXPECT_THAT(plate.GetWordsWithMinLength(3), ElementsAre("TEA", "ATE", "EAT", "ETA"));
  // ATE and EAT both have 0.2, and the one that stands first in the plate's list wins. ETA is
  // unrated and enters the average below as 1, which gives 1.7 / 4 = 0.425.
  EXPECT_EQ(plate.GetEasiestWord(3), "ATE");
  EXPECT_FLOAT_EQ(plate.GetAverageDifficultyWithMinLength(3), (0.3f + 0.2f + 0.2f + 1) / 4);

  // Without a word that long the average is that of the hardest word, while the minimum is the
  // largest float, so that a real difficulty compares as smaller.
  EXPECT_THAT(plate.GetWordsWithMinLength(4), IsEmpty());
  EXPECT_EQ(plate.GetEasiestWord(4), "");
  EXPECT_EQ(plate.GetAverageDifficultyWithMinLength(4), 1);
  EXPECT_EQ(plate.GetMinDifficulty(4), 3.4028235e38f);
}

TEST_F(Catalogues, APlateIsUsedUnderAllItsKeysAndComesBackUnderOne) {
  Load();
  // This takes TEA out of the unused plates under each of its keys. The next call names a key
  // under which NEAT does not stand, and changes nothing there.
  plates.UsePlate(plates.GetUnusedPlates("Size_3")->front());
  plates.UsePlate("Size_3", plates.GetPlate("NEAT"));
  EXPECT_THAT(LettersOf(plates.GetUsedPlates("Size_3")), ElementsAre("TEA"));
  EXPECT_THAT(LettersOf(plates.GetUnusedPlates("Size_3_HasLength_2")), ElementsAre("ANT"));

  // Only this key gets its plate back, in its old place at the front; under "All" TEA still counts
  // as used.
  plates.ResetUsedPlates("Size_3");
  EXPECT_THAT(LettersOf(plates.GetUnusedPlates("Size_3")), ElementsAre("TEA", "SKY", "ANT"));
  EXPECT_THAT(LettersOf(plates.GetUsedPlates("Size_3")), IsEmpty());
  EXPECT_THAT(LettersOf(plates.GetUsedPlates("All")), ElementsAre("TEA"));

  plates.ResetAllUsedPlates();
  EXPECT_EQ(plates.GetUnusedPlates("All")->size(), 4u);
}

TEST_F(Catalogues, TheSearchFindsTheLastPlateThatIsEasyEnough) {
  SetWords(3, R"({ "AA": 0.1, "BB": 0.2, "CC": 0.3, "DD": 0.4, "EE": 0.5 })");
  Load();
  AlphaPlates list;
  // Each plate has one word, so its difficulty is that of the word, and sorting gives AA, BB, CC,
  // DD, EE at 0 to 4.
  for (const char* word : {"CC", "EE", "AA", "DD", "BB"})
    list.emplace_back(std::make_shared<AlphaPlateConfig>(word, AlphaPlateConfig::Words{word}))->Initialize();
  AlphaPlateManager::SortPlatesByDifficulty(list, 2);

  // The end is inclusive and an equal difficulty is easy enough: 0.4 finds DD at 3. If even the
  // first plate is too hard the start is returned, as with 0.05 from 2. An end past the last index
  // gives -1.
  const struct {
    float difficulty;
    int start, end, found;
  } cases[] = {{0.25f, 0, 4, 1}, {0.05f, 0, 4, 0}, {0.6f, 0, 4, 4}, {0.4f, 0, 4, 3},
               {0.6f, 0, 0, 0},  {0.05f, 2, 4, 2}, {0.6f, 0, 5, -1}};
  for (const auto& [difficulty, start, end, found] : cases)
    EXPECT_EQ(AlphaPlateManager::FindMaxDifficultyIndexInList(list, difficulty, 2, start, end), found)
        << difficulty;
  EXPECT_EQ(AlphaPlateManager::FindMaxDifficultyIndexInList({}, 0.5f, 2, 0, -1), -1);
}

TEST_F(Catalogues, ALazySizeWaitsUntilItIsAskedForAndAReloadForgetsIt) {
  stage.Provide("data/config/AlphaPlatesConfig.json", R"({ "plateSizesToLazyLoad": [4] })");
  Load();
  EXPECT_EQ(plates.GetPlates("Size_4"), nullptr);

  plates.StartLazyLoad();
  // A second call during the load must not add the plates twice, hence exactly one NEAT below.
  plates.StartLazyLoad();
  stage.WaitUntil([&] { return !plates.isLazyLoading(); }, "the lazy load");
  EXPECT_THAT(LettersOf(plates.GetPlates("Size_4")), ElementsAre("NEAT"));

  const auto tea = plates.GetPlate("TEA");
  // The lazily loaded NEAT is gone afterwards, but TEA is still found as the same object.
  PlayThrough(stage, plates, plates.Reset(/*initialize=*/false));
  EXPECT_THAT(LettersOf(plates.GetPlates("All")), ElementsAre("TEA", "SKY", "ANT"));
  EXPECT_EQ(plates.GetPlate("TEA"), tea);
}

// --- bad input

TEST_F(Catalogues, ARepeatedPlateAndOneWithoutWordsAreKeptWithAWarning) {
  // Both stay in the list, but the lookup by letters keeps the first, which has one word; the
  // second would have none.
  SetPlates(4, 1, R"([{ "l": "NEAT", "w": ["NEAT"] }, { "l": "NEAT" }])");
  Load();
  EXPECT_THAT(LettersOf(plates.GetPlates("Size_4")), ElementsAre("NEAT", "NEAT"));
  EXPECT_EQ(plates.GetPlate("NEAT")->GetWordCount(), 1);
  EXPECT_TRUE(HasLogged("Duplicate plate detected NEAT") && HasLogged("NEAT plate does not have any words."));
}

TEST_F(Catalogues, EntriesWithOtherCharactersAreLeftOutWithOneLineForEachFile) {
  // Four entries fail: CAFÉ, "tea", AT with a text for its value, and the empty word. EAT behind
  // them shows that reading goes on.
  SetWords(1, R"({ "TEA": 0.3, "CAFÉ": 0.2, "tea": 0.2, "AT": "easy", "": 0.1, "EAT": 0.2 })");
  // One bad word discards its whole plate. The path in the message counts from zero, so [1].w[1]
  // is the second word of the second plate.
  SetPlates(
      4, 1,
      R"([{ "l": "NEAT", "w": ["NEAT"] }, { "l": "CAFE", "w": ["ACE", "CAFÉ"] }, { "l": "A-OK", "w": [] },
                      null, { "w": ["OWL"] }, { "l": "OWLS", "w": "OWL" }, { "l": "TEAM", "w": ["TEA"] }])");
  ExpectError("Left out 4 of the entries of config words_1, first CAFÉ: expected only the letters A to Z");
  ExpectError(
      "Left out 5 of the entries of config 4_letter_plates_1, first [1].w[1]: expected only the letters");
  Load();
  EXPECT_EQ(CountLogged("error"), 2);
  EXPECT_TRUE(words.HasWordDifficulty("EAT") && words.HasWordDifficulty("SKY") &&
              !words.HasWordDifficulty("tea"));
  EXPECT_THAT(LettersOf(plates.GetPlates("Size_4")), ElementsAre("NEAT", "TEAM"));
}

TEST_F(Catalogues, AnUnreadableOrMissingFileIsOneLineAndTheOtherSeriesLoad) {
  // The text breaks off in its second line, which the message names. The plates below are valid
  // JSON, but an object where a list belongs.
  SetWords(2, "{ \"ANT\": 0.1,\n\"AN");
  SetPlates(3, 2, R"({ "l": "ANT" })");
  // Size 8 has no file at all. A missing first file is an error, whereas a later gap just ends the
  // series.
  stage.Provide("data/config/AlphaPlatesConfig.json", R"({ "plateSizesToLazyLoad": [8] })");
  ExpectError("Failed to deserialize config words_2: line 2");
  ExpectError("Failed to deserialize config 3_letter_plates_2: expected a list");
  ExpectError("Failed to load config 8_letter_plates_1");
  Load();
  plates.StartLazyLoad();
  EXPECT_EQ(CountLogged("error"), 3);
  EXPECT_TRUE(words.HasWordDifficulty("TEA"));
  EXPECT_THAT(LettersOf(plates.GetPlates("All")), ElementsAre("TEA", "SKY", "NEAT"));
}

TEST_F(Catalogues, WithoutTheirConfigurationTheyStayEmpty) {
  stage.Provide("data/config/AlphaWordsConfig.json", "").Provide("data/config/AlphaPlatesConfig.json", "");
  ExpectError("Unable to load AlphaWordsConfig.");
  ExpectError("Unable to load AlphaPlatesConfig.");
  Load();
  plates.StartLazyLoad();
  EXPECT_EQ(words.GetWordDifficulty("TEA"), 1);
  EXPECT_EQ(words.GetLetterPoints('A'), 0);
  EXPECT_EQ(plates.GetPlates("All"), nullptr);
}

// --- what the game ships with

TEST_F(ShippedCatalogues, AcceptRareWordsButAskOnlyForFamiliarOnes) {
  Load();
  constexpr float HARDEST_ASKED = 0.4f;
  for (const char* word : {"STONE", "OWL", "AFTER", "ACORN", "NEWS", "BAKED"})
    EXPECT_LE(words.GetWordDifficulty(word), HARDEST_ASKED) << word;
  // These must rate as harder than what is asked for. An unlisted word reads as 1 and passes here
  // too, so the plate of ONSET is checked for NOTES separately.
  for (const char* word : {"NOTES", "ETA", "JOHN", "MURDER", "SEX", "GONNA"})
    EXPECT_GT(words.GetWordDifficulty(word), HARDEST_ASKED) << word;
  for (const char* word : {"STONE", "NOTES", "TONES", "ONSET", "EON", "SNOT"})
    EXPECT_THAT(plates.GetPlate("ONSET")->words, testing::Contains(word));
  EXPECT_THAT(plates.GetPlate("SHIFT")->words, testing::Not(testing::Contains("SHIT")));

  const auto isAsked = [](const auto& entry) { return entry.second <= HARDEST_ASKED; };
  EXPECT_GE(std::ranges::count_if(words.wordDifficulties(), isAsked), 11700);
  for (const char letter : std::string_view("ABCDEFGHIJKLMNOPQRSTUVWXYZ"))
    EXPECT_GT(words.GetLetterPoints(letter), 0);
}

TEST_F(ShippedCatalogues, KeepAPlateThatIsGoneForWhoeverIsStillPlayingOnIt) {
  Load();
  for (const char* letters : {"BOMB", "HATE"}) {
    // Such a plate is still found by its letters and still accepts its word, but it is not in the
    // list of all plates.
    const auto plate = plates.GetPlate(letters);
    ASSERT_TRUE(plate) << letters;
    EXPECT_THAT(plate->words, testing::Contains(letters));
    EXPECT_THAT(*plates.GetPlates(AlphaPlateManager::ALL_KEY), testing::Not(testing::Contains(plate)));
  }
}

TEST_F(ShippedCatalogues, HoldThousandsOfPlatesWithAWordOfEveryLength) {
  Load();
  // Repeated plates and plates without words log warnings, so this rules out both.
  EXPECT_EQ(CountLogged("warning"), 0);
  for (const auto& [size, least] :
       std::map<int, size_t>{{3, 614}, {4, 1080}, {5, 1800}, {6, 2600}, {7, 2800}}) {
    const size_t count = plates.GetPlates(AlphaPlateManager::GetSizeKey(size))->size();
    EXPECT_GE(count, least) << size;
    // A list for one length as long as the list for the size means that no plate lacks a word of
    // that length. Size 4 is checked for 2, 3 and 4; size 3 is exempt.
    for (int length = 2; size > 3 && length <= size; ++length)
      EXPECT_EQ(plates.GetPlates(AlphaPlateManager::GetSizeHasLengthKey(size, length))->size(), count);
  }
}
