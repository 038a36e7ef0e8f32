/*
 * Checks how screen mechanics are loaded, applied to a level and triggered. Small levels take the
 * place of real screens and write down each call that reaches them, so the tests compare plain
 * lists of strings. A mechanic comes from the registry or is made by hand, gets an applicator that
 * ties it to a level, and acts through a routine that is played to its end. Tests that look up the
 * built-in mechanics need the registry filled first, by starting the stage or by LoadRegistry().
 */
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "plate/level/LevelScreenCore.h"
#include "plate/mechanics/ApplyLootBlitzWordMechanicScreenMechanic.h"
#include "plate/mechanics/BaseHintScreenMechanic.h"
#include "plate/mechanics/BaseScreenMechanicApplicator.h"
#include "plate/mechanics/IBlitzHintTarget.h"
#include "plate/mechanics/IBlitzLootTarget.h"
#include "plate/mechanics/ICrossHintTarget.h"
#include "plate/mechanics/MechanicManager.h"
#include "stage/Expect.h"
#include "stage/Services.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Implements none of the hint or loot interfaces, so it also serves as the screen on which such a
// mechanic finds no target.
struct BareLevel : LevelScreenCore {
  using LevelScreenCore::TriggerMechanics;
  std::vector<std::string> calls;
  int hidden = 2;  // cells, words or slots

  // Returns whether there was anything to reveal, which the hint methods pass on as their success.
  // It never lowers hidden, so a test controls that number alone.
  bool Note(const std::string& call) {
    calls.push_back(call);
    return hidden > 0;
  }
  BOOST_DESCRIBE_CLASS(BareLevel, (LevelScreenCore), (), (), ())
};

// A single number answers each question about what is left, whether it is asked in words or in
// cells.
struct GridLevel : BareLevel, ICrossHintTarget {
  bool HasUnspelledWords() const override { return hidden > 0; }
  int CountCellsToHint(const BaseHintScreenMechanic&) const override { return hidden; }
  bool TryHintNextCell(const std::string&) override { return Note("next"); }
  bool TryHintCandidateCells(const BaseHintScreenMechanic&, const std::string&) override {
    return Note("all");
  }
  bool TryHintChosenCell(const std::string&) override { return Note("chosen"); }
  BOOST_DESCRIBE_CLASS(GridLevel, (BareLevel), (), (), ())
};

struct WordListLevel : BareLevel, IBlitzHintTarget, IBlitzLootTarget {
  // While this is true the level claims to be in the middle of handling a spelled word, which
  // changes what hints may do.
  bool resolving = false;

  bool CanUseHint() override { return hidden > 0; }
  bool TryGenerateHint() override { return Note("generate"); }
  bool IsResolvingWordSpelled() const override { return resolving; }
  int CountUnusedWords() const override { return hidden; }
  int CountHiddenSlots() const override { return hidden; }
  void ShowHintedWord() override { Note("show"); }
  bool TryHintAllWords() override { return Note("all"); }
  bool TryHintChosenSlot() override { return Note("chosen"); }
  void RefreshCanUseHintButtons() override { Note("refresh"); }
  int CountFreeWords() const override { return hidden; }
  // Records name and index together, so Gift on the third free word becomes "Gift2".
  void ApplyMechanicToFreeWord(int index, std::shared_ptr<INamedMechanic> mechanic) override {
    Note(mechanic->GetName() + std::to_string(index));
  }
  BOOST_DESCRIBE_CLASS(WordListLevel, (BareLevel), (), (), ())
};

/// Takes half a second at the start of a level.
struct Fanfare : BaseScreenMechanic {
  bool ShouldTriggerEffectOnLevelStart(const IScreenMechanicApplicator&) const override { return true; }
  // The applicator is taken by value, so the coroutine holds its own reference across the wait.
  // The two notes around the wait would interleave if two fanfares ran at the same time.
  Routine TriggerEffect(std::shared_ptr<IScreenMechanicApplicator> applicator) override {
    auto& level = dynamic_cast<BareLevel&>(*applicator->screen());
    level.Note(name + " begins");
    co_await Seconds(0.5f);
    level.Note(name + " ends");
  }
  BOOST_DESCRIBE_CLASS(Fanfare, (BaseScreenMechanic), (), (), ())
};

struct ScreenMechanics : testing::Test {
  template <class T>
  T& MakeLevel() {
    return SceneObject::Create("Level").AddComponent<T>();
  }
  static auto Hint(const std::string& name) {
    return MechanicManager::instance().GetScreenMechanic<BaseHintScreenMechanic>(name);
  }
  // Goes straight to the effect without asking CanTrigger(), so a test can also see what happens
  // when a hint has nothing to reveal.
  void Trigger(std::shared_ptr<IScreenMechanic> mechanic, BareLevel& level) {
    PlayThrough(stage, level, mechanic->TriggerEffect(mechanic->GetApplicator(mechanic, level)));
  }
  void StartLevel(BareLevel& level) {
    PlayThrough(stage, level, level.TriggerMechanics(&IScreenMechanicApplicator::OnLevelStart));
  }
  // The document has to be in place before PreInitialize(), which reads it.
  void LoadRegistry(const std::string& config) {
    stage.Provide("data/config/MechanicsConfig.json", config);
    PlayThrough(stage, MechanicManager::instance(), MechanicManager::instance().PreInitialize());
  }

  Stage stage;
};

}  // namespace

// The documents below name Fanfare in "$type", so the reader has to know it by that name.
REGISTER_TYPE(BareLevel)
REGISTER_TYPE(GridLevel)
REGISTER_TYPE(WordListLevel)
REGISTER_TYPE(Fanfare)

TEST_F(ScreenMechanics, TheRegistryKeepsWhatItCanOfAFaultyDocument) {
  // Of the four screen mechanics only the first survives: the others are null, nameless and a
  // duplicate. The cross mechanic may be called Hint as well, because names need to be unique only
  // within their own list.
  LoadRegistry(R"({ "scorePerGoal": 7,
    "screenMechanics": [ { "$type": "HintScreenMechanic", "name": "Hint" }, null, { "$type": "Fanfare" },
                         { "$type": "Fanfare", "name": "Hint" } ],
    "crossMechanics": [ { "$type": "Fanfare", "name": "Hint" } ] })");
  const MechanicManager& registry = MechanicManager::instance();
  EXPECT_TRUE(Hint("Hint"));
  EXPECT_TRUE(registry.GetCrossMechanic<Fanfare>("Hint"));
  // Names are matched with their case, so "hint" doesn't find "Hint".
  EXPECT_FALSE(registry.GetScreenMechanic("hint"));
  EXPECT_FALSE(registry.GetScreenMechanic(""));
  EXPECT_EQ(registry.GetScorePerGoal(), 7);
  // Each fault is logged exactly once, including the list that the document leaves out altogether.
  // The last two warnings come from the lookups above and not from loading.
  for (const char* warning :
       {"Cannot add screen mechanic; mechanic is null.", "Cannot add screen mechanic; name is null.",
        "Cannot add screen mechanic; duplicate name Hint.",
        "Cannot add puzzle tile mechanics; mechanics is null.",
        "Cannot get screen mechanic; mechanic not found hint.",
        "Cannot get screen mechanic; mechanicName is null or empty."})
    EXPECT_EQ(CountLogged(warning), 1) << warning;
}

TEST_F(ScreenMechanics, WithoutADocumentTheRegistryIsEmpty) {
  // Without its first letter the text fits both "Mechanics" and "mechanics".
  ExpectError("echanics");
  LoadRegistry("");
  EXPECT_TRUE(HasLogged("Unable to load mechanics config."));
  EXPECT_FALSE(Hint("Hint"));
  EXPECT_EQ(MechanicManager::instance().GetScorePerGoal(), 0);
}

TEST_F(ScreenMechanics, AppliedOnesActInTurnAndOnlyAtTheirMoment) {
  auto& level = MakeLevel<BareLevel>();
  for (const char* name : {"horn", "drum"}) {
    auto fanfare = std::make_shared<Fanfare>();
    fanfare->name = name;
    level.ApplyMechanic(fanfare);
  }
  // Fanfare answers only to the start of a level, so this moment must add nothing to the calls. At
  // the start, the drum waits until the horn has ended, in the order in which they were applied.
  PlayThrough(stage, level, level.TriggerMechanics(&IScreenMechanicApplicator::OnPlateRerolled));
  StartLevel(level);
  EXPECT_THAT(level.calls, ElementsAre("horn begins", "horn ends", "drum begins", "drum ends"));

  // The copied pointer keeps the applicator alive after its removal. ApplyMechanic() has applied
  // it already, so the Apply() below just logs, as does the second removal, and the drum stays on
  // the level.
  const auto horn = level.mechanicApplicators()[0];
  horn->Apply();
  level.RemoveMechanic(horn);
  level.RemoveMechanic(horn);
  EXPECT_FALSE(horn->applied());
  EXPECT_EQ(level.mechanicApplicators().size(), 1u);
  EXPECT_THAT(LoggedLines(), ElementsAre(testing::HasSubstr("Cannot apply; already applied."),
                                         testing::HasSubstr("Cannot remove; not applied.")));
}

TEST_F(ScreenMechanics, AnApplicatorWithoutAScreenDoesNothing) {
  // The missing screen is reported on construction. Starting the level afterwards yields a routine
  // that is over at once instead of reaching for the null screen.
  const auto applicator =
      std::make_shared<BaseScreenMechanicApplicator>(std::make_shared<Fanfare>(), nullptr);
  EXPECT_TRUE(HasLogged(R"(Cannot apply BaseScreenMechanicApplicator; "screen" field is invalid.)"));
  EXPECT_FALSE(MakeLevel<BareLevel>().StartRoutine(applicator->OnLevelStart()).IsRunning());
}

TEST_F(ScreenMechanics, OnlyTheSingleHintIsOfferedForTheLastLetter) {
  stage.Start();
  auto& words = MakeLevel<WordListLevel>();
  // The two levels have different types, so the list spells out their common base. With one thing
  // hidden, the wider hints would do no more than the single one, so they need at least two.
  for (BareLevel* level : std::initializer_list<BareLevel*>{&MakeLevel<GridLevel>(), &words}) {
    for (level->hidden = 0; level->hidden <= 2; ++level->hidden) {
      EXPECT_EQ(Hint("Hint")->CanTrigger(*level), level->hidden > 0);
      EXPECT_EQ(Hint("HintAllWords")->CanTrigger(*level), level->hidden > 1);
      EXPECT_EQ(Hint("HintChooseSlot")->CanTrigger(*level), level->hidden > 1);
    }
  }
  // The loop has left hidden at 3, so there is plenty to reveal and only the word being resolved
  // stands in the way.
  words.resolving = true;
  EXPECT_FALSE(Hint("HintAllWords")->CanTrigger(words));
}

TEST_F(ScreenMechanics, HintsActAsTheScreenNeedsAndCountOnlyWhenTheyRevealSomething) {
  stage.Start();
  auto& grid = MakeLevel<GridLevel>();
  auto& words = MakeLevel<WordListLevel>();
  for (const char* hint : {"Hint", "HintAllWords", "HintChooseSlot"}) {
    Trigger(Hint(hint), grid);
    Trigger(Hint(hint), words);
    // From the second hint on a word is being resolved, and the list gets neither "show" nor
    // "refresh" any more.
    words.resolving = true;
  }
  EXPECT_THAT(grid.calls, ElementsAre("next", "all", "chosen"));
  EXPECT_THAT(words.calls, ElementsAre("generate", "show", "refresh", "all", "chosen"));

  // The grid now reports failure and the bare level has no target at all. The statistic therefore
  // stays at 6, from three kinds of hint on two screens, all counted under one name.
  grid.hidden = 0;
  Trigger(Hint("Hint"), grid);
  Trigger(Hint("Hint"), MakeLevel<BareLevel>());
  EXPECT_EQ(StatisticManager::instance().GetStatisticValue("Hint_MechanicUsed"), 6);
}

TEST_F(ScreenMechanics, ARerollFailsOnAScreenThatDealsNoPlates) {
  stage.Start();
  ExpectError("ForceRerollPlate is not implemented on this screen.");
  Trigger(MechanicManager::instance().GetScreenMechanic("RerollPlate"), MakeLevel<BareLevel>());
}

TEST_F(ScreenMechanics, LootGoesOnOneFreeWordAndThenLeavesTheScreen) {
  // Each table has a single entry, so the roll is certain: Gifts yields the mechanic Gift, and
  // Blanks a loot that names no mechanic.
  stage.Provide("data/config/LootsConfig.json", R"({ "lootTables": [
    { "name": "Gifts", "lootOdds": [ { "odds": 1, "loot": { "$type": "MechanicLoot", "mechanicName": "Gift" } } ] },
    { "name": "Blanks", "lootOdds": [ { "odds": 1, "loot": { "$type": "MechanicLoot" } } ] } ] })");
  stage.Amend("data/config/MechanicsConfig.json",
              R"({ "blitzWordMechanics": [ { "$type": "Fanfare", "name": "Gift" } ] })");
  stage.Start();
  // Plays the start of a fresh level and returns what was placed. The loot mechanic must have
  // removed itself by then, whether or not it placed anything.
  const auto place = [&](const std::string& table, int freeWords) {
    auto& level = MakeLevel<WordListLevel>();
    level.hidden = freeWords;
    auto loot = std::make_shared<ApplyLootBlitzWordMechanicScreenMechanic>();
    loot->lootTableName = table;
    level.ApplyMechanic(loot);
    StartLevel(level);
    EXPECT_THAT(level.mechanicApplicators(), IsEmpty());
    return level.calls;
  };
  // The three ways to place nothing: no free word, a loot without a mechanic, and a table that
  // doesn't exist. Together they log the null loot once.
  EXPECT_THAT(place("Gifts", 0), IsEmpty());
  EXPECT_THAT(place("Blanks", 3), IsEmpty());
  EXPECT_THAT(place("Unknown", 3), IsEmpty());
  EXPECT_EQ(CountLogged("Cannot roll for contained mechanic; loot is null."), 1);

  std::set<std::string> placed;
  // Shows that every free word can be picked. If all three are equally likely, the chance that 60
  // draws miss one is below one in ten billion. The set sorts the names, which makes the
  // comparison independent of the order of the draws.
  for (int draw = 0; draw < 60; ++draw) placed.insert(place("Gifts", 3).at(0));
  EXPECT_THAT(placed, ElementsAre("Gift0", "Gift1", "Gift2"));
}
