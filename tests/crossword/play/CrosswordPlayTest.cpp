/*
 * Plays CrosswordPlay without a screen: moves go in, and the events that come back are written as
 * a line of text and compared. A table of games is used twice, first as it is written and then as
 * levels and rules for random play, where a second play is rebuilt from its model before each move
 * and has to keep step with the first. The other tests cover changed rules, judging, locks,
 * streaks and the choice of hints, on levels sketched from pictures.
 */
#include <fmt/ranges.h>

#include "crossword/level/CrossLevelModel.h"
#include "crossword/mechanics/KeyCrossMechanic.h"
#include "crossword/mechanics/LockCrossMechanic.h"
#include "crossword/mechanics/ResourceCrossMechanic.h"
#include "crossword/play/CrosswordPlay.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "stage/Expect.h"

namespace {

using testing::ElementsAre;
using Answer = CrosswordPlay::Answer;
using Cells = CrosswordPlay::Cells;
using Rules = CrosswordPlay::Rules;

/// STONE, NOES and the challenge word NEST across; SENT and ONE down.
constexpr char LADDER[] = "STONE/E.N../NOES./T..../...../.NEST";
/// NET, SON and EON, which run down, leave no letter of TEN to be found. STONE stands apart.
constexpr char COMB[] = "N.S../E.O../TEN../.O.../.N.../...../STONE";

// The cap cuts nothing here: LADDER and COMB have five words each, and the fifth in a row is worth
// 5.
constexpr Rules COMBOS{.wordsScore = true, .maxStreak = 5, .hintsBeginWithObjective = true};
constexpr Rules OBJECTIVES{.hasObjective = true};

// The start of the name picks the class; whatever is neither a key nor a lock, such as Gem,
// becomes a resource.
std::shared_ptr<ICrossMechanic> FindMechanic(const std::string& name) {
  std::shared_ptr<BaseCrossMechanic> mechanic;
  if (name.starts_with("Key"))
    mechanic = std::make_shared<KeyCrossMechanic>();
  else if (name.starts_with("Lock"))
    mechanic = std::make_shared<LockCrossMechanic>();
  else
    mechanic = std::make_shared<ResourceCrossMechanic>();
  mechanic->name = name;
  return mechanic;
}

/// NEST is locked, and its key lies on the N of NOES.
std::shared_ptr<CrossLevelConfig> LockedLadder() {
  const auto level = Crossword::Sketch(LADDER);
  Crossword::Lock(*level, "NEST", "NOES");
  return level;
}

CrosswordPlay Begin(const CrossLevelConfig& level, const Rules& rules) {
  return CrosswordPlay(level, rules, FindMechanic);
}
// The sketched level is let go when this returns, so the play must not hold a reference to it.
CrosswordPlay Begin(const char* picture, const Rules& rules) {
  return Begin(*Crossword::Sketch(picture), rules);
}

CrossCell CellOf(const CrosswordPlay& play, const std::string& word, int index) {
  return play.grid().GetWord(word)->GetCells().at(index);
}

/// "STONE" is a word; "@STONE2" a hint at its third letter.
PlayEvents Make(CrosswordPlay& play, const std::string& move) {
  if (!move.starts_with('@')) return play.Spell(move);
  // The last character is the index and the rest is the word, so only the indices 0 to 9 can be
  // written.
  return play.Hint({CellOf(play, move.substr(1, move.size() - 2), move.back() - '0')});
}

// The notation of the table: "STONE:" begins a word, a capital is a letter found and a small one a
// letter hinted, "+2" is what a word scores, "*1" what is collected, and ">STONET" an objective
// that now lies on the T of STONE. A bare ">" means that it has nowhere left to go.
std::string Describe(const CrosswordPlay& play, const PlayEvent& event) {
  const std::string letter(1, play.grid().GetLetter(event.cell));
  switch (event.kind) {
    case PlayEvent::Kind::WordBegun:
      return fmt::format("{}:", event.word->word);
    case PlayEvent::Kind::MechanicTriggered:
      return fmt::format("({}@{})", event.mechanic->GetName(), event.amount);
    case PlayEvent::Kind::LetterFound:
      return letter;
    case PlayEvent::Kind::LetterHinted:
      return std::string(1, char(std::tolower(letter[0])));
    case PlayEvent::Kind::WordFound:
      return fmt::format("+{}", event.amount);
    case PlayEvent::Kind::ObjectiveCollected:
      return fmt::format("*{}", event.amount);
    case PlayEvent::Kind::ObjectiveMoved:
      return event.word ? fmt::format(">{}{}", event.word->word, letter) : ">";
  }
  return "?";
}

std::string Describe(const CrosswordPlay& play, const PlayEvents& events) {
  std::vector<std::string> texts;
  for (const PlayEvent& event : events) texts.push_back(Describe(play, event));
  return fmt::format("{}", fmt::join(texts, " "));
}

// --- words in, events out

struct Game {
  const char* name;
  std::shared_ptr<CrossLevelConfig> level;
  Rules rules;
  std::vector<std::pair<const char*, const char*>> moves;  ///< each with what comes of it
};

// Moves build on one another, and an empty text is a move without effect. With a cap of 2 a word
// is worth 1 plus the streak before it: 1, 2, 3 and 3 again. When a key opens locks, their numbers
// are places in the locked word, so after a hint on the third letter of NEST only 0, 1 and 3 are
// left. In the locked level the objective goes on to ONE, as NEST is locked and NOES and SENT
// share the cell of the key.
const std::vector<Game>& Games() {
  static const std::vector<Game> games{
      {"the streak makes words worth more, up to its cap",
       Crossword::Sketch(LADDER),
       {.wordsScore = true, .maxStreak = 2},
       {{"STONE", "STONE: S T O N E +1"},
        {"STONE", ""},
        {"NOES", "NOES: N O E S +2"},
        {"NEST", "NEST: N E S T +3"},
        {"SENT", "SENT: S E N T +3"}}},
      {"without a streak each is worth one",
       Crossword::Sketch(LADDER),
       {.wordsScore = true},
       {{"STONE", "STONE: S T O N E +1"}, {"NOES", "NOES: N O E S +1"}}},
      {"where words score nothing", Crossword::Sketch(LADDER), {}, {{"NOES", "NOES: N O E S +0"}}},
      {"crossings complete a word",
       Crossword::Sketch(COMB),
       COMBOS,
       {{"NET", "NET: N E T +1"}, {"SON", "SON: S O N +2"}, {"EON", "EON: E O N +3 TEN: T E N +4"}}},
      {"hints complete a word",
       Crossword::Sketch(LADDER),
       COMBOS,
       {{"@ONE1", "n"}, {"@ONE2", "e"}, {"@ONE2", ""}, {"@ONE0", "o ONE: O N E +1"}}},
      {"a word fills the gap that hints have left",
       Crossword::Sketch(LADDER),
       COMBOS,
       {{"@ONE1", "n"}, {"@ONE2", "e"}, {"STONE", "STONE: S T O N E +1 ONE: O N E +2"}}},
      {"a key opens its word, lock by lock",
       LockedLadder(),
       COMBOS,
       {{"NEST", ""},
        {"SENT", "SENT: S E (Key1@0) (Lock_Key1@0) (Lock_Key1@1) (Lock_Key1@2) (Lock_Key1@3) N T +1"},
        {"NEST", "NEST: N E S T +2"}}},
      {"a hint opens only the lock on its cell, and turns a key",
       LockedLadder(),
       COMBOS,
       {{"@NEST2", "(Lock_Key1@0) s"},
        {"NEST", ""},
        {"@NOES0", "(Key1@0) (Lock_Key1@0) (Lock_Key1@1) (Lock_Key1@3) n"},
        {"NEST", "NEST: N E S T +1"}}},
      {"the objective is collected by crossing its letter or with its word",
       Crossword::Sketch(LADDER),
       OBJECTIVES,
       {{"SENT", "SENT: S E N T +0 *1 >STONET"},
        {"STONE", "STONE: S T O N E +0 *1 >NOESO"},
        {"ONE", "ONE: O N E +0"},
        {"NOES", "NOES: N O E S +0 *1 >NESTN"},
        {"NEST", "NEST: N E S T +0 *1 >"}}},
      {"the objective keeps off hints, keys and locks",
       LockedLadder(),
       OBJECTIVES,
       {{"@STONE0", "s >STONET"}, {"STONE", "STONE: S T O N E +0 *1 >ONEN"}}},
      {"a word that is crossed all over collects, but is not spelled",
       Crossword::Sketch(COMB),
       OBJECTIVES,
       {{"NET", "NET: N E T +0 *1 >TENE"},
        {"EON", "EON: E O N +0 *1 >TENN"},
        {"SON", "SON: S O N +0 *1 >STONES"}}},
  };
  return games;
}

TEST(CrosswordPlay, AnswersEachMoveWithAllThatComesOfIt) {
  for (const Game& game : Games()) {
    SCOPED_TRACE(game.name);
    CrosswordPlay play = Begin(*game.level, game.rules);
    for (const auto& [move, events] : game.moves) EXPECT_EQ(Describe(play, Make(play, move)), events) << move;
  }
}

// --- as it was left

std::string Save(const CrosswordPlay& play) {
  CrossLevelModel model;
  play.WriteTo(model);
  return WriteJson(model);
}

CrosswordPlay Resume(const CrosswordPlay& play, const std::shared_ptr<CrossLevelConfig>& level,
                     const Rules& rules) {
  // Only the level and what WriteTo stores reach the new play, so state that WriteTo leaves out is
  // lost here and shows up as a difference.
  CrossLevelModel model;
  model.levelConfig = level;
  play.WriteTo(model);
  return CrosswordPlay(model, rules, FindMechanic);
}

// Two plays take the same random moves. One runs on untouched, the other goes through its model
// before each move, so that small losses would add up. Events, saved model and the number of found
// words have to agree every time.
TEST(CrosswordPlay, GoesOnFromItsModelAsIfItHadNeverStopped) {
  for (const Game& game : Games()) {
    SCOPED_TRACE(game.name);
    for (int seed = 0; seed < 20; ++seed) {
      Random::Seed(seed);
      CrosswordPlay play = Begin(*game.level, game.rules);
      CrosswordPlay resumed = play;
      while (!play.IsSolved()) {
        const auto word = Random::Pick(play.grid().GetAllCrossWords());
        // About one move in three is a hint. Found and locked words are drawn too, and both plays
        // must turn them down alike.
        const std::string move =
            Random::Range(0, 3) == 0
                ? fmt::format("@{}{}", word->word, Random::Range(0, int(word->word.size())))
                : word->word;
        const std::string expected = Describe(play, Make(play, move));
        resumed = Resume(resumed, game.level, game.rules);
        ASSERT_EQ(Describe(resumed, Make(resumed, move)), expected) << move;
        ASSERT_EQ(Save(resumed), Save(play)) << move;
        ASSERT_EQ(resumed.foundWords().size(), play.foundWords().size()) << move;
      }
      EXPECT_TRUE(resumed.IsSolved());
    }
  }
}

/// Those who run the game may change its style between any two words, and change it back.
TEST(CrosswordPlay, GoesOnInAnotherStyle) {
  const auto level = Crossword::Sketch(LADDER);
  for (const auto& [before, after] : {std::pair(COMBOS, OBJECTIVES), std::pair(OBJECTIVES, COMBOS)}) {
    CrosswordPlay play = Resume(Begin(*level, before), level, after);
    EXPECT_EQ(play.objective().has_value(), after.hasObjective);
    EXPECT_EQ(play.score(), 0);
    play.Spell("STONE");
    play = Resume(play, level, before);
    play.Spell("NOES");
    play = Resume(play, level, after);
    // As if both had come in this style, without a slip.
    EXPECT_EQ(play.score(), after.wordsScore ? 1 + 2 : 2);
    EXPECT_EQ(play.streak(), after.wordsScore ? 2 : 0);

    while (!play.IsSolved()) play.Spell(play.GetHintingWord()->word);
    EXPECT_FALSE(play.objective());
  }
}

// SWEET is spelled and the two letters below its S are hinted, so SEE is complete, yet the model
// does not list it. The constructor has to find it and score it: with the streak at 1 it adds 2 to
// the score of 1.
TEST(CrosswordPlay, FindsAWordThatAnEarlierVersionLeftWhileItAppeared) {
  CrossLevelModel model;
  model.levelConfig = Crossword::Sketch("SWEET/E..../E....");
  model.spelledWords = std::make_shared<CrossLevelModel::Words>(CrossLevelModel::Words{"SWEET"});
  model.hintedCells = {"0001", "0002"};
  model.score = model.spellStreak = 1;
  const CrosswordPlay play(model, COMBOS, FindMechanic);
  EXPECT_TRUE(play.IsSolved());
  EXPECT_EQ(play.score(), 1 + 2);
}

// --- one rule each

TEST(CrosswordPlay, JudgesAWordBeforeItIsPlayed) {
  CrosswordPlay play = Begin(*LockedLadder(), COMBOS);
  play.Spell("STONE");
  play.KeepExtraWord("TON");
  for (const auto& [word, answer] : {std::pair{"NOES", Answer::New},
                                     {"NEST", Answer::Locked},
                                     {"STONE", Answer::Repeated},
                                     {"TON", Answer::Repeated},
                                     {"SON", Answer::OffTheGrid}})
    EXPECT_EQ(play.Judge(word), answer) << word;
  EXPECT_EQ(play.FindKeyTo("NEST"), CellOf(play, "NOES", 0));

  // The three words leave no blank in TEN, but under these rules it does not count as spelled and
  // is judged like a word the grid lacks. Under COMBOS the same words complete and score it.
  play = Begin(COMB, OBJECTIVES);
  for (const char* word : {"NET", "SON", "EON"}) play.Spell(word);
  EXPECT_EQ(play.Judge("TEN"), Answer::OffTheGrid) << "crossed all over, and still good for the jar";
}

// STONE begins on the S of the locked SENT, so it is refused as well until NEST, which holds the
// key on its N, has been spelled.
TEST(CrosswordPlay, ALockHoldsTheWordsThatCrossItToo) {
  const auto level = Crossword::Sketch(LADDER);
  Crossword::Lock(*level, "SENT", "NEST");
  CrosswordPlay play = Begin(*level, COMBOS);
  EXPECT_EQ(play.Judge("STONE"), Answer::Locked);
  play.Spell("NEST");
  EXPECT_EQ(play.Judge("STONE"), Answer::New);
}

TEST(CrosswordPlay, AKeySetsOffWhateverLiesOnItsWord) {
  const auto level = LockedLadder();
  level->objectiveWords[0]->mechanicName = "Gem";
  // Column 2 of row 5 is the E of NEST. A mechanic lies on the cells that its entry names, not on
  // the word of that entry: this gem is listed with STONE, but takes the place of the second lock
  // of NEST.
  level->objectiveWords[0]->mechanicSlotIds = {CrossCell{2, 5}.GetId()};
  CrosswordPlay play = Begin(*level, {});
  EXPECT_EQ(Describe(play, play.Hint({CellOf(play, "NOES", 0)})),
            "(Key1@0) (Lock_Key1@0) (Gem@1) (Lock_Key1@2) (Lock_Key1@3) n");
}

TEST(CrosswordPlay, ASlipEndsTheStreak) {
  CrosswordPlay play = Begin(LADDER, COMBOS);
  play.Spell("STONE");
  play.Spell("NOES");
  play.BreakStreak();
  play.Spell("NEST");
  // STONE gives 1 and NOES 2; after the slip the streak starts over, so NEST gives 1 and not 3.
  EXPECT_EQ(play.score(), 1 + 2 + 1);
}

TEST(CrosswordPlay, ChoosesWhatAHintShows) {
  CrosswordPlay play = Begin(LADDER, COMBOS);
  const auto letters = [&](const Cells& cells) {
    std::string text;
    for (const CrossCell cell : cells) text += play.grid().GetLetter(cell);
    return text;
  };
  EXPECT_EQ(play.GetHintingWord()->word, "STONE");
  // In the order of the words: S for STONE, N for NOES, N for NEST, E for SENT, whose S is taken
  // by STONE, and O for ONE.
  EXPECT_EQ(letters(play.GetFirstBlankCells()), "SNNEO") << "each word has one of its own";
  EXPECT_EQ(play.GetBlankCells().size(), 16u);

  // Five cells shown in one call count 5 and not 25: the words left are counted once for each
  // call.
  play.Hint(play.GetFirstBlankCells());
  EXPECT_EQ(play.hintsUsed(), 5) << "it counts for every word that is left";
  play.Spell("STONE");
  EXPECT_NE(play.GetHintingWord()->word, "STONE");
  play.Hint({CellOf(play, "NEST", 1)});
  EXPECT_EQ(play.hintsUsed(), 5 + 4);
  EXPECT_THAT(play.hintedWords(), ElementsAre("STONE", "NOES", "NEST", "SENT", "ONE"));
}

// These rules do not make hints begin with the objective, so the seeds can lead to different
// words. The rebuilt play has to return to the word that has the hint, or the next one would start
// another.
TEST(CrosswordPlay, HintsStayWithTheirWordWhenItIsTakenUpAgain) {
  const auto level = Crossword::Sketch(LADDER);
  for (int seed = 0; seed < 10; ++seed) {
    Random::Seed(seed);
    CrosswordPlay play = Begin(*level, {});
    const std::string word = play.GetHintingWord()->word;
    play.Hint({CellOf(play, word, 0)});
    EXPECT_EQ(Resume(play, level, {}).GetHintingWord()->word, word);
  }
}

TEST(CrosswordPlay, TheFirstLetterIsShownWithoutAWord) {
  const CrosswordPlay play = Begin(LADDER, {.hasObjective = true, .showsFirstLetter = true});
  EXPECT_EQ(play.GetState(CellOf(play, "STONE", 0)), CrosswordPlay::CellState::Found);
  // The objective would start on the S, but that is found already, so it starts on the next
  // letter.
  EXPECT_EQ(play.objective()->cell, CellOf(play, "STONE", 1));
}

}  // namespace
