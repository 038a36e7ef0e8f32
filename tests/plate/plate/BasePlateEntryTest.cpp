/*
 * Checks the plate's model without a screen: which words count, which tiles a word occupies, and
 * what filling or shuffling the plate changes. The fixture loads letter points and fills a plate
 * with APPLE, whose two equal letters show whether tiles are told apart. Words are either set
 * directly, to test the verdict alone, or spelled through the hint, which takes real tiles.
 */
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"
#include "plate/plate/BasePlateEntry.h"
#include "stage/Expect.h"
#include "stage/Services.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

// Opens up what the base class keeps to itself, so that a test can choose the hint and set a
// spelled word without any tiles.
struct HintingPlate : BasePlateEntry {
  void Hint(std::string letters) { m_hintedLetters = m_hintedWord = std::move(letters); }
  using BasePlateEntry::SetSpelledWord;
};

struct PlateModel : testing::Test {
  Stage stage;
  HintingPlate plate;

  PlateModel() {
    // L is left without points on purpose, which the test of the points relies on.
    stage.Provide("data/config/AlphaWordsConfig.json", R"({ "letterPoints": { "A": 1, "P": 3, "E": 2 } })");
    stage.Provide("data/config/words/words_1.json", "{}").Provide("data/config/words/words_2.json", "{}");
    PlayThrough(stage, AlphaWordManager::instance(), AlphaWordManager::instance().PreInitialize());
    plate.minSpellLength = 3;
    plate.maxSpellLength = 4;
    // The words are chosen around the limits of 3 and 4 letters: PA is too short, APPLE too long,
    // and "lap" is in lower case.
    plate.PopulatePlate(std::make_shared<AlphaPlateConfig>(
        "APPLE", AlphaPlateConfig::Words{"PA", "APP", "PALE", "APPLE", "lap"}));
  }

  // Finds a tile by its letter after passing over that many equal ones, so Letter('P', 1) is the
  // second P. Returns null if there are too few.
  std::shared_ptr<AlphaEntry> Letter(char letter, int skipping = 0) const {
    for (const auto& entry : plate.letters())
      if (entry->letter == letter && skipping-- == 0) return entry;
    return nullptr;
  }

  void Spell(const std::string& word) {
    plate.ResetSpelled();
    plate.Hint(word);
    plate.SpellHintedLetters();
  }
};

}  // namespace

TEST_F(PlateModel, AWordCountsWhenItIsAnUnusedOneOfThePlateWithinBothLengths) {
  // LEAP could be laid with these tiles but isn't among the plate's words, and LAP doesn't match
  // the lower-case "lap".
  const std::pair<const char*, bool> cases[] = {{"APP", true},    {"PALE", true},  {"PA", false},
                                                {"APPLE", false}, {"LEAP", false}, {"LAP", false},
                                                {"", false}};
  for (const auto& [word, isValid] : cases) {
    plate.SetSpelledWord(word);
    EXPECT_EQ(plate.IsSpelledWordValid(), isValid) << word;
  }
}

TEST_F(PlateModel, AWordIsFoundOnlyOnceUntilThePlateIsFilledAgain) {
  Spell("PALE");
  plate.MarkWordAsUsed(plate.spelledWord());
  // Marking it again is refused with a log entry and must not list the word twice.
  plate.MarkWordAsUsed("PALE");
  EXPECT_FALSE(plate.IsSpelledWordValid());
  EXPECT_THAT(plate.usedWords(), ElementsAre("PALE"));
  EXPECT_THAT(plate.unusedWords(), Not(Contains("PALE")));
  EXPECT_EQ(CountLogged("Cannot mark PALE as used; it is not an unused word."), 1);

  // Filling the plate again, even from its own configuration, frees the used words and clears
  // spelling and hint, but leaves the length limits alone.
  plate.PopulatePlate(plate.plateConfig());
  EXPECT_TRUE(plate.IsWordUnused("PALE") && !plate.IsWordUsed("PALE"));
  EXPECT_EQ(plate.spelledWord() + plate.hintedWord() + plate.GetHintedLetters(), "");
  EXPECT_EQ(plate.maxSpellLength, 4);
}

TEST_F(PlateModel, EqualLettersAreDifferentTiles) {
  EXPECT_TRUE(plate.SpellLetter(Letter('P')));
  EXPECT_FALSE(plate.SpellLetter(Letter('P')));
  EXPECT_TRUE(plate.SpellLetter(Letter('A')));
  // The second P isn't spelled yet, and the first one being spelled must not make up for it.
  EXPECT_FALSE(plate.UnspellLetter(Letter('P', 1)));
  EXPECT_TRUE(plate.SpellLetter(Letter('P', 1)));

  // Has a letter and points like the plate's own P, but is a different object, so it is no tile of
  // this plate.
  const auto stranger = std::make_shared<AlphaEntry>('P', 3);
  EXPECT_FALSE(plate.SpellLetter(stranger) || plate.UnspellLetter(stranger) || plate.SpellLetter(nullptr));
  // Takes the first P out of PAP, which leaves AP in its order.
  EXPECT_TRUE(plate.UnspellLetter(Letter('P')));
  EXPECT_EQ(plate.spelledWord(), "AP");
}

TEST_F(PlateModel, AHintTakesATileForEachLetterUpToTheLongestWord) {
  // X has no tile and is passed over. A, P, P and L then fill the longest word of 4, so E is left
  // out, and L adds no points.
  Spell("AXPPLE");
  EXPECT_THAT(plate.spelledLetters(), ElementsAre(Letter('A'), Letter('P'), Letter('P', 1), Letter('L')));
  EXPECT_TRUE(plate.IsSpelledWordMaxed());
  EXPECT_EQ(plate.GetSpelledWordPoints(), 1 + 3 + 3 + 0);
}

TEST_F(PlateModel, ShufflingReachesEveryOrderAndKeepsWhatIsSpelled) {
  plate.PopulatePlate(std::make_shared<AlphaPlateConfig>("TEA", AlphaPlateConfig::Words{"TEA"}));
  Spell("TEA");
  std::set<std::string> orders;
  // Three different letters have 3 × 2 × 1 = 6 orders, and 200 shuffles are ample to meet them
  // all.
  for (int i = 0; i < 200; ++i) {
    plate.ShuffleLetters();
    orders.insert({plate.letters()[0]->letter, plate.letters()[1]->letter, plate.letters()[2]->letter});
  }
  EXPECT_EQ(orders.size(), 6u);
  EXPECT_TRUE(plate.IsSpelledWordValid());

  // Having no configuration is a valid way to empty the plate and mustn't be logged as an issue.
  plate.PopulatePlate(nullptr);
  EXPECT_TRUE(plate.letters().empty() && plate.unusedWords().empty());
  EXPECT_FALSE(HasLogged("Issue populating plate"));
}
