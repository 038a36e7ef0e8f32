/*
 * Runs the plate generator scene against small word lists in a temporary folder and compares the
 * files it writes with the expected text. The fixture lays out default lists, a test may replace
 * some of them, and Open() then loads the scene, so lists have to be in place before that call.
 * Steps are started by a button, a text field or Perform, and Finish() waits for them before a
 * status or file is read. The signature helpers are tested on their own, without a scene.
 */
#include <filesystem>

#include "engine/system/App.h"
#include "engine/system/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextInput.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "tools/generator/GeneratorToolUtil.h"
#include "tools/generator/PlateGeneratorTool.h"
#include "tools/generator/ToolPlatePanel.h"
#include "tools/generator/ToolWordPanel.h"

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

constexpr const char* MASTER_LIST = "12dicts-6.0.2/International/3of6game.txt";

struct Generator : testing::Test {
  Stage stage;
  TempFolder folder;
  Ref<PlateGeneratorTool> tool;

  Generator() {
    App::SetParameter("tool-data", folder.path);
    App::SetParameter("config", folder.path + "/config");
    folder.Write("words_swear_jar.txt", "darn\nDARN\nx\n");
    folder.Write("words_not_fun.txt", "la\n");
    // Ten of these words become entries. LA and DARN are on the excluded lists, IT'S has an
    // apostrophe, ABSOLUTE is too long, and APE comes after the blank line, which ends the list.
    // The carriage return and the spaces around "pale" are trimmed.
    folder.Write(
        MASTER_LIST,
        "leap\r\n pale \npeal\npa\nlap\nla\ndarn\nit's\nabsolute\nsky\ninch\nchin\nin\nplea\n \nape\n");
    // A comma or a space may separate word and difficulty. The lower-case "sky" is not matched, so
    // SKY counts as unlisted and gets an estimate.
    folder.Write("difficulty_scowl.txt",
                 "LEAP,3.5\nPALE 2\nPA,1\nLAP,1\nINCH,2\nCHIN,2\nsky,1\nno such pair,1\n");
  }

  void Open() {
    stage.Load("PlateGeneratorScene");
    tool = stage.WaitFor<PlateGeneratorTool>();
    // Finish() only looks at whether the tool is busy, so the loading is given a moment to begin.
    stage.Wait(0.05f);
    Finish();
  }
  // Also checks that the controls are usable again, which must hold after a failed step as well as
  // after a successful one.
  void Finish() {
    stage.WaitUntil([&] { return !tool->IsBusy(); }, "the step to end");
    EXPECT_TRUE(stage.Find<Button>("SaveWordsButton").IsInteractable());
  }
  void Run(const std::string& button) {
    stage.Tap(button);
    Finish();
  }
  void Submit(const std::string& field, const std::string& text) {
    // Rejected text stays in its field, so it is cleared before typing or the new text would be
    // added to it.
    stage.Find<TextInput>(field).SetText("");
    stage.Tap(field).Type(text).Key(Key::Enter);
    Finish();
  }

  const std::string& Status() const { return tool->statusText->GetText(); }
  // A file that does not exist reads as "missing", which lets tests join two results and expect
  // "missingmissing".
  std::string Read(const std::string& file) const {
    return Files::Read(folder.path + '/' + file).value_or("missing");
  }
};

}  // namespace

TEST(GeneratorToolUtil, ASignatureCountsEachLetter) {
  using namespace GeneratorToolUtil;
  EXPECT_EQ(HashWord("PLATE"), "10001000000100010001000000");
  // The 26 digits count the letters A to Z, so the second P makes the sixteenth digit a 2. The
  // hyphen has no place among them: it is logged and left out.
  EXPECT_EQ(HashWord("APP-LE"), "10001000000100020000000000");
  EXPECT_TRUE(HasLogged("-1 index for - -1"));
  EXPECT_TRUE(CompareLetterHashToWordHash(HashWord("PLATE"), HashWord("LEAP")));
  // The first signature must have at least as many of each letter as the second. PLATE has one P
  // and APPLE needs two.
  EXPECT_FALSE(CompareLetterHashToWordHash(HashWord("PLATE"), HashWord("APPLE")));
  // Ten of a letter no longer fit in one digit, yet they must still cover nine.
  EXPECT_TRUE(CompareLetterHashToWordHash(HashWord(std::string(10, 'A')), HashWord(std::string(9, 'A'))));
  EXPECT_EQ(GetDictionaryAsString({{2, 96}, {3, 7}}, /*keysAsString=*/true), R"({"2": 96, "3": 7})");
  EXPECT_EQ(GetListAsFormattedString<std::string>({"PEA", "TEA"}, /*elementsAsStrings=*/true),
            R"(["PEA", "TEA"])");
  EXPECT_EQ(GetListAsFormattedString<int>({3, 4}, /*elementsAsStrings=*/false), "[3, 4]");
}

// --- words

TEST_F(Generator, WordFilesHoldTheMasterListWithListedOrEstimatedDifficulties) {
  Open();
  EXPECT_THAT(Status(), HasSubstr("Loaded 1 swear words.\n\nLoaded 1 not fun words."));
  // Six of the ten entries have a listed difficulty: LEAP, PALE, PA, LAP, INCH and CHIN.
  EXPECT_THAT(
      Status(),
      EndsWith(
          "(60%)</color> of all words have a predetermined difficulty.\nCreated 10 word entries.\n\nReady!"));

  Run("SaveWordsButton");
  // Difficulties are written as a tenth of their value, so 3.5 becomes 0.35. PEAL and PLEA reach
  // the maximum of 10 and go to the separate file instead, although the counts at the top include
  // them.
  EXPECT_EQ(Read("config/words/words_1.json"), R"({
/** 6 4-letter words */
/** 2 2-letter words */
/** 2 3-letter words */
"LEAP":0.35,
"PALE":0.2,
"PA":0.1,
"LAP":0.1,
"SKY":0.8625,
"INCH":0.2,
"CHIN":0.2,
"IN":0.675,
})");
  EXPECT_EQ(Read("words_with_max_difficulty.txt"), "PEAL\nPLEA\n");
  EXPECT_THAT(Status(), EndsWith("SAVE COMPLETE!"));

  Run("WordsInfoButton");
  EXPECT_THAT(Status(), StartsWith("Total words: 10\n1 to <2 diff: 2 <color=green>(20%)</color>\n"));
  EXPECT_THAT(Status(), EndsWith("10 diff: 2 <color=yellow>(33.33%)</color> <color=green>(20%)</color>\n"));
}

TEST_F(Generator, AHeaderHoldsWhatTheWordFilesHold) {
  folder.Write(MASTER_LIST, "leap\nat\npeal\n");
  // PEAL has no listing here and ends up at the maximum, so the header counts it among three words
  // but holds only two. AT shows that a difficulty of 0 is a value like others, not a missing one.
  folder.Write("difficulty_scowl.txt", "LEAP,3.5\nAT,0\n");
  Open();
  tool->Perform(tool->wordPanel->SaveAllWordsToClass());
  Finish();
  EXPECT_EQ(Read("AlphaWordDifficultyConfig.h"), R"(#pragma once

#include <map>
#include <string_view>

/** 3 words total */
/** 2 4-letter words */
/** 1 2-letter words */
/** 1 words skipped due to max difficulty */
struct AlphaWordDifficultyConfig {
  static inline const std::map<std::string_view, float> wordDifficulties = {
{"LEAP",0.35f},
{"AT",0.0f},
};
};
)");
  EXPECT_EQ(Read("words_with_max_difficulty.txt"), "PEAL\n");
}

TEST_F(Generator, LongListsAreSplitAndAShorterRunLeavesNoStaleFile) {
  std::string words;
  // Spells 6000 different three-letter words by counting in base 26, the first letter changing
  // fastest: 0 is "aaa", 1 is "baa", 26 is "aba".
  for (int i = 0; i < 6000; ++i)
    words += {char('a' + i % 26), char('a' + i / 26 % 26), char('a' + i / 676), '\n'};
  folder.Write(MASTER_LIST, words);
  for (const char* stale :
       {"words/words_3", "words/words_4", "plates/3_letter_plates_2", "plates/5_letter_plates_1"})
    folder.Write("config/" + std::string(stale) + ".json", "stale");
  Open();

  Run("SaveWordsButton");
  EXPECT_NEAR(Read("config/words/words_1.json").size(), 80008, 8);
  EXPECT_THAT(Read("config/words/words_2.json"), Not(HasSubstr("/**")));
  EXPECT_EQ(Read("config/words/words_3.json") + Read("config/words/words_4.json"), "missingmissing");

  tool->Perform(tool->wordPanel->SaveAllWords(/*useEntryLimit=*/true));
  Finish();
  // There is one colon per entry. With the entry limit the second file has 1000 of the 6000 words,
  // so 5000 went before it.
  EXPECT_EQ(std::ranges::count(Read("config/words/words_2.json"), ':'), 1000);

  ToolPlatePanel::SavePlates(3, {ToolPlateEntry(ToolWordEntry("OWL"))}, 0, /*useEntryLimit=*/true);
  // No word has five letters, so this run makes no plates, but it must still remove the old file
  // for that size.
  Submit("PlateSizeInput", "5");
  EXPECT_EQ(Read("config/plates/3_letter_plates_2.json") + Read("config/plates/5_letter_plates_1.json"),
            "missingmissing");
}

// --- difficulty lists

TEST_F(Generator, AGradedWordKeepsItsFirstListing) {
  folder.Write("scowl-2017.08.24/american-words.50.txt", "color\nit's\n pad\n");
  folder.Write("scowl-2017.08.24/english-words.10.txt", "color\nzoo\n\nlost\n");
  folder.Write("scowl-2017.08.24/english-words.35.txt", "zoo\nAcre\n");
  Open();
  Run("ScowlButton");
  EXPECT_EQ(Read("difficulty_scowl.txt"), "ACRE,3.5\nCOLOR,5\nZOO,1\n");
}

TEST_F(Generator, FrequenciesArePlacedOnTheirCurveAndTheEasiestGradeWins) {
  folder.Write("b1290-coca.txt", "rare,10\nthe 25000\nTHE,750\nthe 5000\nabsolute 9\nit's 9\n");
  folder.Write("difficulty_9k.txt", "RARE,4\nTHE,2\nOWL,3\n");
  folder.Write("google-books-common-words.txt", "OWL\t50000000\n");
  Open();

  // The order matters: consolidating reads the difficulty files that the runs before it have
  // written. THE then has 1.5, 3.5 and 2 to choose from and takes 1.5, while RARE takes 4 over
  // 9.5.
  Run("CocaButton");
  EXPECT_EQ(Read("difficulty_coca.txt"), "THE,1.5\nTHE,3.5\nRARE,9.5\n");
  EXPECT_THAT(
      Status(),
      HasSubstr("Difficulty [9-10] = 1\n\n1 words were out of range, ignored.\n1 words were duplicates, "
                "ignored.\n1 words were invalid, ignored.\n3 words loaded.\n\nSorting"));
  Run("GoogleButton");
  Run("ConsolidateButton");
  EXPECT_EQ(Read("difficulty_master.txt"), "THE,1.5\nOWL,3\nRARE,4\n");
  EXPECT_THAT(Status(),
              HasSubstr("Added 0 word difficulties.\nReplaced 1 word difficulties.\nIgnored 1 word"));
}

// --- plates

TEST_F(Generator, EachSetOfLettersGetsOnePlateIfItHasAWordOfEveryLength) {
  Open();
  Run("AllPlatesButton");
  EXPECT_EQ(Read("config/plates/3_letter_plates_1.json"),
            "[\t/** 2 generated plates, 0 rejected plates */\n"
            R"({"l":"LAP","w":["PA","LAP"]},)"
            "\n"
            R"({"l":"SKY","w":["SKY"]})"
            "\n]");
  EXPECT_EQ(Read("config/plates/4_letter_plates_1.json"),
            "[\t/** 1 generated plates, 2 rejected plates */\n"
            R"({"l":"LEAP","w":["LEAP","PALE","PEAL","PA","LAP","PLEA"]})"
            "\n]");
  EXPECT_TRUE(HasLogged("CHIN does not have any words with length 3."));
  EXPECT_EQ(Read("config/plates/5_letter_plates_1.json"), "missing");
}

// LAP is generated again and is not retired, even though its word list has changed. SKY is gone
// from the master list, so its old line is added to the retired file behind the existing entry and
// note. GetRetiredPlates() names only what this run retired, not OLD.
TEST_F(Generator, APlateThatGoesIsKeptForLevelsInProgress) {
  const std::string lap = R"({"l":"LAP","w":["PA","LAP","ALP"]},)", sky = R"({"l":"SKY","w":["SKY"]})";
  const std::string old = R"({"l":"OLD","w":["OLD"]},)";
  folder.Write("config/plates/retired_plates.json", "[  // a note\n" + old + "\n]\n");
  folder.Write("config/plates/3_letter_plates_1.json", "[\n" + lap + "\n" + sky + "\n]");
  folder.Write(MASTER_LIST, "lap\n");
  Open();
  Submit("PlateSizeInput", "3");
  EXPECT_EQ(Read("config/plates/retired_plates.json"), "[  // a note\n" + old + "\n" + sky + ",\n]\n");
  EXPECT_THAT(tool->platePanel->GetRetiredPlates(), testing::ElementsAre("SKY"));
}

TEST_F(Generator, TheFieldsCheckWhatIsTyped) {
  Open();
  const struct {
    const char *field, *typed, *status, *left;
  } cases[] = {
      {"LettersInput", "tea", "Plate = TEA", ""},
      {"LettersInput", "leap", "Plate = LEAP", ""},
      {"LettersInput", "chin", "CHIN makes no plate: it needs a word of every length.", ""},
      {"LettersInput", "ab", "Input letters has invalid length!", "ab"},
      {"PlateSizeInput", "8", "Plate size is invalid!", "8"},
      {"PlateSizeInput", "4", "Generated 1 plates.\nRejected 2 plates.\n\nGENERATION COMPLETE!", "4"},
      {"PlateSizeInput", "4x", "Plate size is invalid!", "4x"}};
  for (const auto& [field, typed, status, left] : cases) {
    Submit(field, typed);
    EXPECT_THAT(Status(), EndsWith(status));
    EXPECT_EQ(stage.Find<TextInput>(field).GetText(), left);
  }
}

// --- bad input

TEST_F(Generator, ABadInputShowsInTheStatusAndGivesTheControlsBack) {
  folder.Write("b1290-coca.txt", "the 100\nalone\n");
  folder.Write("difficulty_9k.txt", "THE,1\nOWL,easy\n");
  // With a file in place of the folder, saving words_1.json must fail.
  folder.Write("config/words", "a file in the folder's place");
  Open();
  const std::pair<const char*, const char*> cases[] = {
      {"GoogleButton", "google-books-common-words.txt."},
      {"CocaButton", "b1290-coca.txt, line 2: expected a word and its count."},
      {"ConsolidateButton", "difficulty_9k.txt, line 2: \"easy\" is no number."},
      {"ScowlButton", "There are no graded lists"},
      {"SaveWordsButton", "words_1.json"}};
  for (const auto& [button, reason] : cases) {
    ExpectError(reason);
    Run(button);
    EXPECT_TRUE(tool->HasFailed());
    EXPECT_THAT(Status(), HasSubstr(reason));
  }
  // A later step that succeeds clears the failure left by the earlier ones.
  Run("AllPlatesButton");
  EXPECT_FALSE(tool->HasFailed());
}

// When loading fails there are no words, and saving then must not replace good files with empty
// ones. Once a graded list exists, GenerateEverything() recovers without a new scene: LAP has
// grade 1 from the list numbered 10, written as 0.1.
TEST_F(Generator, WithoutItsListsItKeepsTheGamesFiles) {
  std::filesystem::remove(folder.path + "/difficulty_scowl.txt");
  folder.Write("config/words/words_1.json", "kept");
  folder.Write("config/plates/3_letter_plates_1.json", "kept");
  ExpectError("difficulty_scowl.txt");
  Open();
  EXPECT_THAT(Status(), Not(HasSubstr("Ready!")));

  ExpectError("No words are loaded.");
  Run("SaveWordsButton");
  Run("AllPlatesButton");
  EXPECT_EQ(Read("config/words/words_1.json") + Read("config/plates/3_letter_plates_1.json"), "keptkept");

  folder.Write("scowl-2017.08.24/english-words.10.txt", "lap\n");
  tool->Perform(tool->GenerateEverything());
  Finish();
  EXPECT_THAT(Read("config/words/words_1.json"), HasSubstr("\"LAP\":0.1,"));
  EXPECT_THAT(Read("config/plates/3_letter_plates_1.json"), HasSubstr("\"l\":\"LAP\""));
}
