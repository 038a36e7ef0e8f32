/*
 * Tests the tool that makes crossword puzzles, from its word grading up to a level played in the
 * game. The first tests work on CrossToolWords and CrossPuzzleDraft directly, with small lists;
 * the scene tests open the tool itself and steer it by keys, buttons and clicks. Lists and written
 * puzzles share one temporary folder, and the last test feeds such a puzzle to the game as a
 * level.
 */
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Random.h"
#include "engine/drawing/Image.h"
#include "engine/system/App.h"
#include "engine/system/Files.h"
#include "engine/text/Label.h"
#include "engine/widgets/TextInput.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "tools/crossword/CrossGeneratorTool.h"
#include "ui/home/Home.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::UnorderedElementsAre;
using enum CrossGrid::WordKind;

namespace {

std::vector<std::string> TextsOf(const CrossWords& words) {
  std::vector<std::string> texts;
  for (const auto& word : words) texts.push_back(word->word);
  return texts;
}

std::shared_ptr<AlphaPlateConfig> Plate(std::string letters, AlphaPlateConfig::Words words) {
  return std::make_shared<AlphaPlateConfig>(std::move(letters), std::move(words));
}

struct CrossTool : testing::Test {
  CrossTool() {
    App::SetParameter("tool-data", folder.path);
    App::SetParameter("config", folder.path);
  }
  void Grade(const std::string& lines) {
    folder.Write("difficulty_9k.txt", lines);
    words.LoadWordDifficulty();
  }

  TempFolder folder;
  CrossToolWords words;
};

TEST_F(CrossTool, GradesAWordByItsListsOrElseByItsLength) {
  folder.Write("words_swear_jar.txt", "DARN\n");
  folder.Write("words_common.txt", "AT\nDARN\nELEPHANT\n\nMOON\n");
  words.LoadSwearWords();
  EXPECT_EQ(words.LoadCommonWords(), 1u);
  // Grades are divided by 10, so CAT's 3.5 gives 0.35. AT's -1 is not taken as a grade, and the
  // word falls back on 0.2925. DARN gets 1 although it is in the common list, and so does MOON,
  // which stands after the empty line.
  Grade("CAT,3.5\nDOG 2\nAT,-1\n");
  for (const auto& [word, difficulty] :
       {std::pair{"CAT", 0.35f}, {"DOG", 0.2f}, {"AT", 0.2925f}, {"DARN", 1.f}, {"MOON", 1.f}})
    EXPECT_FLOAT_EQ(words.GetWordDiff(word), difficulty) << word;
}

TEST_F(CrossTool, DrawsOnlyPlatesWhoseLongestWordIsEasyEnough) {
  Grade("TEA,8\nEAT,1\nOWL,7.9\n");
  const auto hard = Plate("TEA", {"EAT", "TEA"}), easy = Plate("LWO", {"OW", "OWL"});
  // TEA at 0.8 is too hard and its plate is refused, although EAT is easy; OWL at 0.79 passes
  // below. A plate without words is no choice either, so nothing is drawn here.
  EXPECT_FALSE(CrossPuzzleDraft::DrawPlate({hard, Plate("XYZ", {})}, words));
  for (int i = 0; i < 10; ++i) EXPECT_EQ(CrossPuzzleDraft::DrawPlate({hard, easy}, words), easy);
}

TEST_F(CrossTool, TakesTheEasiestWordsThatCanBeSpelled) {
  Grade("STONE,5\nNO,0\nNET,1\nTON,3\n");
  const CrossPuzzleDraft draft(*Plate("STONE", {"NO", "TON", "NET", "STONE"}), words, 3);
  // Three of the four words are taken. NO stays out although its grade is the lowest, and STONE is
  // in although its grade is the highest.
  EXPECT_THAT(TextsOf(draft.grid().GetAllCrossWords()), UnorderedElementsAre("STONE", "NET", "TON"));
  EXPECT_THAT(draft.ToJson(),
              testing::StartsWith("\t"
                                  R"({ "plate": "STONE", "width": 10, "height": 10, "objectiveWords": [)"
                                  R"({"word":"STONE","head":{"cellId":"0305","direction":"Right"}}, {)"));
  EXPECT_THAT(draft.ToJson(), testing::EndsWith(R"(}}], "challengeWords": [], "difficulty": 0.05 })"));
}

TEST_F(CrossTool, AClickTakesWordsAwayOrPlacesOneThatIsNotThereYet) {
  CrossPuzzleDraft draft(*Plate("STONE", {"STONE", "SET"}), words, 3);
  const CrossGrid& grid = draft.grid();
  const auto set = grid.GetWord("SET");
  // STONE lies on row 5, so the cell of SET in that row is the one they share. A click on an end
  // of SET outside it takes away SET alone.
  const CrossCell crossing = *std::ranges::find(set->GetCells(), 5, &CrossCell::y);
  draft.Click(set->GetCells().front() == crossing ? set->GetCells().back() : set->GetCells().front(), Plain);
  EXPECT_THAT(TextsOf(grid.GetAllCrossWords()), ElementsAre("STONE"));
  EXPECT_TRUE(grid.HasLetter(crossing));

  draft.Click({9, 9}, Plain);  // nothing fits there
  draft.Click({0, 0}, Challenge);
  // Both words are in the grid by now, so this click has nothing left to place.
  draft.Click({0, 9}, Plain);
  EXPECT_THAT(TextsOf(grid.GetAllCrossWords()), ElementsAre("STONE", "SET"));
  EXPECT_THAT(TextsOf(grid.GetChallengeCrossWords()), ElementsAre("SET"));

  draft.Click({0, 0}, Plain);
  draft.Click({7, 4}, Plain);
  EXPECT_EQ(grid.GetAllWordsWithCell({7, 5}).size(), 2u);
  // The E in this cell belongs to both words, so one click empties the grid.
  draft.Click({7, 5}, Plain);
  EXPECT_FALSE(grid.GetFirstWord());
  EXPECT_FALSE(grid.HasLetter({7, 5}));
}

struct CrossToolScene : CrossTool {
  CrossGeneratorTool& Open() {
    stage.Load("CrossGeneratorScene");
    auto& tool = stage.WaitFor<CrossGeneratorTool>();
    stage.WaitUntil([&] { return tool.hasInit(); }, "the catalogues");
    return tool;
  }
  std::string Written(const std::string& name) {
    return Files::Read(folder.path + "/cross_levels/" + name).value_or("");
  }

  // Built after the base's constructor has set the parameters, and gone before the folder is.
  Stage stage;
};

TEST_F(CrossToolScene, WritesThePuzzlesThatWereMarked) {
  auto& tool = Open();
  // Down marks, Right goes on to the next puzzle and Space writes, like the buttons tapped below.
  // With nothing marked, nothing is written.
  stage.Key(Key::Down).Key(Key::Right).Key(Key::Space);  // marks a puzzle that is not there yet
  EXPECT_FALSE(Files::Exists(folder.path + "/cross_levels"));

  const std::string first = tool.puzzle()->ToJson();
  stage.Key(Key::Down);
  EXPECT_EQ(tool.crossPanelBackgroundImage->GetColor(), CrossGeneratorTool::MARKED);
  // The first Right keeps the marked puzzle, the second passes over an unmarked one, which must
  // not turn up in the file.
  stage.Key(Key::Right).Key(Key::Right);
  const std::string second = tool.puzzle()->ToJson();
  EXPECT_LE(tool.puzzle()->grid().GetAllCrossWords().size(), 8u);
  stage.Tap("MarkButton").Tap("NextButton").Tap("WriteButton");
  EXPECT_EQ(Written("5_cross_puzzles_2.json"), "[\n" + first + ",\n" + second + "\n]");

  folder.Write("file", "");
  tool.inputPuzzleDestinationFilePath->SetText(folder.path + "/file/");
  ExpectError("Cannot write");
  stage.Key(Key::Space);
  EXPECT_THAT(tool.textStatus->GetText(), HasSubstr("Cannot write"));
}

TEST_F(CrossToolScene, APuzzleWithTouchingLettersThatAreNoWordIsNotKept) {
  auto& tool = Open();
  const auto hasStrays = [&] { return tool.puzzle() && !tool.puzzle()->GetStrayLetters().empty(); };
  Random::Seed(1);
  // Clicks at random until letters touch that form no word, with a new puzzle at clicks 0, 50, 100
  // and so on. The fixed seed makes the clicks repeatable.
  for (int click = 0; click < 10'000 && !hasStrays(); ++click) {
    if (click % 50 == 0) tool.OnGeneratePress();
    tool.OnCellClick({Random::Range(0, 10), Random::Range(0, 10)});
  }
  ASSERT_TRUE(hasStrays());
  const std::string puzzle = tool.puzzle()->ToJson();
  stage.Key(Key::Down).Key(Key::Right);
  EXPECT_THAT(tool.textStatus->GetText(), HasSubstr(tool.puzzle()->GetStrayLetters().front()));
  EXPECT_EQ(tool.puzzle()->ToJson(), puzzle) << "it can still be mended";
}

TEST_F(CrossToolScene, ASizeWithoutPlatesLeavesThePuzzleAsItIs) {
  auto& tool = Open();
  tool.inputPlateSize->SetText("4.9");
  // While the size is being typed, Right makes no puzzle. The button then does, and 4.9 counts as
  // 4.
  stage.Tap("PlateSizeInput").Type("x").Key(Key::Right);
  EXPECT_FALSE(tool.puzzle());
  stage.Tap("GenerateButton");
  const std::string puzzle = tool.puzzle()->ToJson();
  EXPECT_THAT(tool.textPlateLetters->GetText(), MatchesRegex("[A-Z]{4}"));

  for (const char* size : {"", "five", "9", "1e30"}) {
    tool.inputPlateSize->SetText(size);
    stage.Key(Key::Right);
    EXPECT_EQ(tool.puzzle()->ToJson(), puzzle) << size;
  }
}

struct CrossToolLevel : CrossToolScene, testing::WithParamInterface<const char*> {};

TEST_P(CrossToolLevel, CanBePlayedAndWon) {
  auto& tool = Open();
  // Ctrl makes the click ask for a challenge word. A puzzle may have none that fits in the corner,
  // so up to 20 are tried.
  for (int tries = 0;
       tries < 20 && (!tool.puzzle() || tool.puzzle()->grid().GetChallengeCrossWords().empty()); ++tries) {
    stage.Tap("GenerateButton");
    Input::KeyDown(Key::LeftControl);
    stage.Tap("Grid/0000");
    Input::KeyUp(Key::LeftControl);
  }
  const auto made = TextsOf(tool.puzzle()->grid().GetAllCrossWords());
  stage.Key(Key::Down).Key(Key::Right).Key(Key::Space);

  // Must come before the game loads, which then plays the tool's puzzle as a level.
  stage.Provide("data/config/cross_levels/opening_1.json", Written("5_cross_puzzles_1.json"));
  AssignVariant("PlayStyle", GetParam());
  stage.Load("Main");
  Home::SkipOpening(stage.WaitUntilReady());
  const auto& screen = Crossword::Play(stage);
  EXPECT_EQ(TextsOf(screen.slotPanel->allCrossWords()), made);
  EXPECT_EQ(screen.slotPanel->grid().GetChallengeCrossWords().size(), 1u);

  Crossword::Solve(stage);
  stage.WaitFor("CrossLevelCompleteDialog");
  const auto& progression = ProgressionManager::instance();
  // One level won is one mark where levels count as marks, and three otherwise.
  EXPECT_EQ(progression.GetTotalMarks(), progression.IsUsingLevelsAsMarks() ? 1 : 3);
}

INSTANTIATE_TEST_SUITE_P(Styles, CrossToolLevel, testing::Values("Combos", "Collect"));

}  // namespace
