/*
 * Plays levels of the daily challenge on a simulated stage by swiping, tapping and killing the
 * game, then reads the outcome from the screen and from the manager that the game itself uses.
 * Tests that need known words call ProvideOnePlate before Play, because Play starts the game. A
 * level in progress is kept as a saved model, so several tests leave or kill the game, or alter
 * that model, and check what the next visit makes of it. The last two tests use no fixture and
 * measure how hard the configured plates are.
 */
#include <numeric>

#include "crossword/level/Progress.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Clock.h"
#include "engine/text/Label.h"
#include "game/Mind.h"
#include "modes/ModeFixture.h"
#include "modes/daily/Daily.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/level/BuyMovesDialog.h"
#include "modes/daily/level/DailyChallengeLevelCompleteDialog.h"
#include "modes/daily/level/DailyChallengeLevelModel.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "modes/daily/level/DailyChallengeProgressPanel.h"
#include "modes/daily/level/DailyChallengeWordCell.h"
#include "modes/daily/level/DailyChallengeWordPanel.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"
#include "ui/tutorials/TutorialManager.h"

using Daily::Screen;
using testing::ElementsAre;
using testing::IsEmpty;

// The helpers act as a player would, on the stage inherited from the fixture. Spelling, hints and
// answers need an open level, so a test calls Play before them.
class DailyChallengeLevel : public ModeFixture {
 protected:
  using Words = std::vector<std::string>;

  static DailyChallengeManager& Calendar() { return DailyChallengeManager::instance(); }

  /// A day of one level on the one plate of five letters. It asks for 20 points in four moves.
  void ProvideOnePlate(const std::string& changes = "") {
    // With the letter points set below, EEL, LEE and ELE are worth 4, ELL 5, EVE and VEE 7, LEV 8,
    // VELE 9 and LEVEL 11. The scores that the tests expect are sums of these.
    stage.Provide("data/config/plates/5_letter_plates_1.json", R"([{ "l": "LEVEL",
        "w": ["EL", "EEL", "LEE", "ELE", "ELL", "EVE", "LEV", "VEE", "VELE", "LEVEL"] }])");
    // Emptied so that the plate above is the one five-letter plate that can be dealt.
    stage.Provide("data/config/plates/5_letter_plates_2.json", "[]");
    stage.Amend("data/config/AlphaWordsConfig.json", R"({ "letterPoints": { "E": 1, "L": 2, "V": 5 } })");
    // The changes go in front of the first field, so text passed in has to end with a comma. The
    // two point values set the bonus for unused moves: 50 for the first and 25 more for the
    // second, so two left over give 50 + 75.
    stage.Amend("data/config/DailyChallengesConfig.json", "{" + changes + R"( "minimumWordCountMultiplier": 2,
        "basePointsPerExtraMove": 50, "additionalPointsPerExtraMove": 25,
        "levels": [{ "moves": 4, "plateSize": 5, "minWordLength": 3, "pointsPercentage": 0.8,
                     "rewards": [{ "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 }] }] })");
  }
  // The order counts: the mode is unlocked in a running game, and the level is chosen before the
  // screen opens on it.
  DailyChallengeLevelScreen& Play(int level = 1) {
    Daily::Unlock(stage.Start());
    Daily::SkipToLevel(level);
    return Daily::Play(stage);
  }
  void SpellAll(const Words& words) {
    for (const std::string& word : words) Spell(stage, word);
  }
  // Adds one hint right before each tap, so a test needn't stock up first. The pause lets that
  // hint take effect before the next tap.
  void Hint(int times) {
    for (int hint = 0; hint < times; ++hint) {
      ItemManager::instance().AddItem("Hint", 1);
      stage.Tap(*Screen().itemButtonPanel()->GetCell("Hint")).Wait(0.4f);
    }
  }
  // Usable once the moves are spent below the required score, which is what brings up the offer.
  // The pauses let the dialog open before the tap and the answer take effect after it.
  void AnswerOffer(const char* button) {
    stage.WaitFor<BuyMovesDialog>();
    stage.Wait(0.5f);
    stage.Tap(button).Wait(0.5f);
  }
  static Words Listed() {
    Words words;
    for (const auto& cell : Screen().wordPanel->wordCellLayout->GetCells())
      words.push_back(cell->wordText->GetText());
    return words;
  }
};

TEST_F(DailyChallengeLevel, AWholeDayPaysOnceAndItsReplayNotAtAll) {
  Clock::SetUtcNow({2027, 3, 5, 12});
  Play();
  const int gems = Gems();
  // Wins levels 1 to 5 and returns the sum of their scores. It serves for the replay too, where
  // the stored total has to equal the new sum by itself, so the scores of the first pass must not
  // be added in.
  const auto playTheDay = [&] {
    int total = 0;
    for (int level = 1; level <= 5; ++level) {
      EXPECT_EQ(Daily::WaitUntilPlayable(stage).level(), level);
      Daily::Win(stage);
      // Read before the button below is tapped, since the next level starts from a score of zero.
      total += Screen().score();
      const auto& dialog = stage.WaitFor<DailyChallengeLevelCompleteDialog>();
      EXPECT_EQ(dialog.homeButton->IsActive(), level == 5);
      EXPECT_EQ(dialog.titleText->GetText(), level == 5 ? "All five done!" : "Level complete");
      stage.Tap(level == 5 ? "HomeButton" : "NextButton");
    }
    WaitForHome();
    EXPECT_EQ(Calendar().GetTotalScoreForDay(Daily::Today()), total);
    return total;
  };

  const int total = playTheDay();
  EXPECT_EQ(Gems(), gems + 10);
  EXPECT_EQ(Posted("Daily_5"), 50'000'000 + total);
  EXPECT_EQ(Funnel("DailyChallenge"), "1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25");

  // The replay is paid for with the 10 gems just earned, which brings the count back to where it
  // began. A second reward would show as a surplus.
  stage.Tap("ReplayButton").Wait(1);
  stage.Tap("AcceptButton").Wait(1);
  stage.Tap("DailyChallengeFeatureMenuCell/PlayButton");
  playTheDay();
  EXPECT_EQ(Gems(), gems) << "but it has its price";
  // Both passes count here, 5 + 5, while the counter below still reads 5 after them.
  EXPECT_EQ(Statistic("DailyChallengeLevelsCount"), 10);
  EXPECT_EQ(Statistic("DailyChallengeCompleted"), 5);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(DailyChallengeLevel, ADoubleTapSkipsNoLevel) {
  Play();
  Daily::Win(stage);
  // The position is taken before the first tap, so the second lands on the same spot whatever has
  // become of the button by then.
  const Vector2 next = stage.Find("NextButton").placement.Position();
  stage.Tap(next).Tap(next);
  EXPECT_EQ(Daily::WaitUntilPlayable(stage).level(), 2);
}

TEST_F(DailyChallengeLevel, TheNextLevelBeginsWithoutThePointsOfTheLast) {
  Play();
  Daily::Win(stage);
  stage.WaitFor<DailyChallengeLevelCompleteDialog>();
  // The reference is kept across the change of level, so the same display is read before and after
  // it. That it shows points first proves that the zero below comes from a reset.
  const auto& points = *Screen().progressPanel()->scoreAmount;
  EXPECT_GT(points.currentAmount(), 0);
  stage.Tap("NextButton");
  stage.WaitUntil([] { return Screen().level() == 2; }, "the next level");
  EXPECT_EQ(points.currentAmount(), 0);
}

TEST_F(DailyChallengeLevel, ItsCardUnlocksWithStarsAndQuillExplainsTheFirstLevel) {
  Home::Start(stage);
  TutorialManager& tutorials = TutorialManager::instance();
  // Clearing the flag makes the explanation due again; it is heard further down, once the level is
  // open.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("DailyChallenge"), false);
  Daily::OpenCell(stage);
  // The stage throws when a button can't be tapped, which is how the test knows that the card is
  // still locked.
  EXPECT_THROW(stage.Tap("DailyChallengeFeatureMenuCell/PlayButton"), StageError);

  Progress::GoToStars(100);
  stage.Wait(1.5f);
  Daily::OpenCell(stage);
  stage.Tap("DailyChallengeFeatureMenuCell/Lock").Wait(2);
  Daily::WaitUntilPlayable(stage.Tap("DailyChallengeFeatureMenuCell/PlayButton"));
  EXPECT_EQ(Home::HearQuillOut(stage).size(), 2u);
  Daily::Win(stage);
}

TEST_F(DailyChallengeLevel, OnlyNewWordsCostAMoveAndThoseLeftOverAreABonus) {
  ProvideOnePlate();
  auto& screen = Play();
  EXPECT_EQ(screen.requiredScore(), 20) << "11 + 9 + 8 + 7, times 0.8";
  Spell(stage, "LEVEL");
  EXPECT_EQ(screen.scorePanel()->plateScoreText->GetText(), "+11") << "while it fades";
  // None of these takes a move: LEVEL is already spelled, VLE is not among the words of the plate,
  // and EL is below the minimum length. The feedback checked next belongs to the last of them.
  SpellAll({"LEVEL", "VLE", "EL"});
  EXPECT_EQ(screen.feedbackText->GetText(), "Words need 3 letters or more") << "though EL is a word";
  EXPECT_EQ(screen.movesLeft(), 3);
  EXPECT_EQ(screen.score(), 11);

  // This brings 11 + 9 = 20 points, exactly what is required, and leaves two of the four moves.
  Spell(stage, "VELE");
  LeaveByTheMenu();  // too late: the player stays for the win
  Daily::Win(stage);
  // The first unused move adds 50 and the second 50 + 25, so the stored score is 145, more than
  // the letters alone gave.
  EXPECT_EQ(Calendar().GetScoreForLevel(Daily::Today(), 1), 20 + 50 + 75);
  EXPECT_EQ(Calendar().GetSavedLevel(), nullptr);
}

TEST_F(DailyChallengeLevel, AnOlderSaveOfAWonLevelIsStillPaid) {
  ProvideOnePlate();
  Play();
  const int gems = Gems();
  Spell(stage, "LEVEL");
  // Puts the winning word straight into the save, so the model holds 20 points while the level has
  // not been closed. The kill follows in the same frame, and the next visit has to notice the win
  // and pay for it.
  Calendar().GetSavedLevel()->spelledWords.push_back("VELE");
  KillInThisFrame();

  Daily::OpenCell(stage);
  stage.Tap("DailyChallengeFeatureMenuCell/PlayButton").WaitFor<DailyChallengeLevelCompleteDialog>();
  EXPECT_EQ(Calendar().GetScoreForLevel(Daily::Today(), 1), 20 + 50 + 75);
  EXPECT_EQ(Gems(), gems + 7);
}

TEST_F(DailyChallengeLevel, TheLastMoveCanWinWithoutAnOffer) {
  ProvideOnePlate();
  Play();
  // The first three words make 4 + 4 + 5 = 13, and the last move lifts that to 24. The win has to
  // be settled before the lack of moves is.
  SpellAll({"EEL", "LEE", "ELL", "LEVEL"});
  EXPECT_EQ(World::Find<BuyMovesDialog>(), nullptr);
  EXPECT_EQ(Screen().state(), LevelScreenState::Won);
}

TEST_F(DailyChallengeLevel, BoughtMovesAndHintsOutlastAKillAndEarnNoBonus) {
  ProvideOnePlate();
  Play();
  // 4 + 4 + 4 + 5 = 17, three points short with no moves left, so the offer opens.
  SpellAll({"EEL", "LEE", "ELE", "ELL"});
  SetAmount("Premium", 10);
  AnswerOffer("BuyButton");
  EXPECT_EQ(Gems(), 0);
  EXPECT_EQ(Transactions("PurchaseMoves").size(), 1u);
  // Both hints go to LEVEL, the best word still missing, and cost no move: the three moves found
  // after the relaunch are the ones bought.
  Hint(2);

  KillAndRelaunch();
  auto& screen = Daily::Play(stage);
  EXPECT_THAT(Listed(), ElementsAre("EEL", "LEE", "ELE", "ELL", "LE???"));
  EXPECT_EQ(screen.movesLeft(), 3);
  EXPECT_EQ(screen.score(), 17);
  EXPECT_EQ(Statistic("SpellWordCount"), 4);
  EXPECT_EQ(Statistic("Hint_MechanicUsed"), 2);

  Daily::Win(stage);
  // 17 + 11 for LEVEL. Two moves are left over, but nothing is added for them once moves have been
  // bought.
  EXPECT_EQ(Calendar().GetScoreForLevel(Daily::Today(), 1), 28);
  EXPECT_EQ(Gems(), 7);
}

TEST_F(DailyChallengeLevel, AKillAtTheOfferComesBackToItAndDecliningLoses) {
  ProvideOnePlate();
  Play();
  SpellAll({"EEL", "LEE", "ELE", "ELL"});
  // One gem less than the price, so the purchase below can't go through.
  SetAmount("Premium", 9);
  KillAndRelaunch();

  Daily::Play(stage);
  auto& offer = stage.WaitFor<BuyMovesDialog>(1);
  stage.Tap(Vector2{20, 20});
  // Called directly instead of tapping the button. With too few gems it leads to the shop, which
  // the first Escape closes; the second one declines the offer itself.
  offer.OnBuyMoves();
  EXPECT_FALSE(offer.IsClosing()) << "neither a stray tap nor a lack of gems decides";
  EXPECT_EQ(Gems(), 9);

  stage.Key(Key::Escape).Wait(1);  // no to the shop
  stage.Key(Key::Escape);
  WaitForHome();
  // A loss removes the save and leaves the day's progress at zero, so the next visit starts level
  // 1 afresh.
  EXPECT_EQ(Calendar().GetSavedLevel(), nullptr);
  EXPECT_EQ(Calendar().GetProgressForDay(Daily::Today()), 0);

  // The only plate has been used, and serves again.
  EXPECT_EQ(Daily::Play(stage).movesLeft(), 4);
  SpellAll({"EEL", "LEE", "ELE", "ELL"});
  AnswerOffer("GiveUpButton");
  WaitForHome();
  EXPECT_EQ(Daily::Play(stage).requiredScore(), 20);
}

TEST_F(DailyChallengeLevel, WithoutAnOfferTheLastMoveLoses) {
  // Without a price for moves there is nothing to offer, and 17 points after the fourth move end
  // the level at once.
  ProvideOnePlate(R"("moveAmountCost": null,)");
  Play();
  SpellAll({"EEL", "LEE", "ELE", "ELL"});
  WaitForHome();
  EXPECT_THAT(Rows("play_ends"), IsEmpty());
}

TEST_F(DailyChallengeLevel, AHintedWordKeepsItsPlaceAndItsLastLetterSpellsIt) {
  ProvideOnePlate();
  auto& screen = Play();
  // Raises the moves from 4 to 9. The two words completed below take one each, also the one that a
  // hint finishes, which leaves 7.
  screen.ModifyMovesLeft(5);
  Hint(1);
  Spell(stage, "EEL");
  // One letter was shown before EEL was spelled, and three more make LEVE?. The hinted word stays
  // in front because it was listed first.
  Hint(3);
  EXPECT_THAT(Listed(), ElementsAre("LEVE?", "EEL"));
  // The first of these hints completes LEVEL, which scores its 11 points on top of the 4 for EEL.
  // The second opens the next word with V.
  Hint(2);
  EXPECT_THAT(Listed(), ElementsAre("LEVEL", "EEL", "V???"));
  EXPECT_EQ(screen.movesLeft(), 7);
  EXPECT_EQ(screen.score(), 15);

  screen.StartRoutine(screen.TryRerollPlate());
  // Dealing the plate again drops the word that was merely hinted at and keeps those that were
  // spelled.
  EXPECT_THAT(Listed(), ElementsAre("LEVEL", "EEL"));
}

TEST_F(DailyChallengeLevel, TheSixthWordOpensASecondColumn) {
  Daily::Unlock(stage.Start());
  // Three levels count as won, so the fourth one opens.
  Calendar().SetProgressForDay(Daily::Today(), 3);
  auto& screen = Daily::Play(stage);
  // A cast to a reference throws if the layout is no grid, so the test can't go on with a null
  // pointer.
  const auto& grid = dynamic_cast<GridGroup&>(*screen.wordPanel->wordCellLayout->layoutGroup);
  for (int words = 1; words <= 6; ++words) {
    // Taking the score back to zero before each word keeps the level from being won before the
    // sixth.
    screen.ModifyScore(-screen.score());
    Spell(stage, Daily::WordsLeft().back());
    EXPECT_EQ(grid.Columns(), words <= 5 ? 1 : 2);
    // The second column exists so that the list fits: its height must stay within the panel at
    // each count of words.
    EXPECT_LE(grid.PreferredSize().y,
              screen.wordPanel->wordCellLayout->panelRectTransform->placement.Size().y);
  }
}

TEST_F(DailyChallengeLevel, OnlyThisLevelOfThisDayWithWordsOfItsPlateIsResumed) {
  ProvideOnePlate();
  Play();
  Spell(stage, "EEL");
  LeaveByTheMenu();
  WaitForHome();
  // A copy, because the last lines replace the saved level and still compare with this one.
  const DailyChallengeLevelModel saved = *Calendar().GetSavedLevel();
  const DateTime today = Daily::Today();
  // The time within the day doesn't matter, so 23 hours later the save still fits. The level has
  // to be the same, though.
  EXPECT_TRUE(saved.GetPlateToResume(today + TimeSpan::Hours(23), 1));
  EXPECT_FALSE(saved.GetPlateToResume(today, 2));

  using Model = DailyChallengeLevelModel;
  // Each change spoils one thing in a fresh copy: the version, the plate, a word without letters,
  // and a word that the plate's letters can't form.
  const std::function<void(Model&)> damages[] = {[](Model& model) { model.version = 2; },
                                                 [](Model& model) { model.plate = "QQQQQ"; },
                                                 [](Model& model) { model.spelledWords.push_back(""); },
                                                 [](Model& model) { model.spelledWords = {"STONE"}; }};
  for (const auto& damage : damages) {
    Model model = saved;
    damage(model);
    EXPECT_FALSE(model.GetPlateToResume(today, 1));
  }

  // A day later the save no longer applies, and the new play has an id of its own.
  SkipSeconds(24 * 3600);
  EXPECT_EQ(Daily::Play(stage).score(), 0);
  EXPECT_NE(Calendar().GetSavedLevel()->playId, saved.playId);
}

TEST_F(DailyChallengeLevel, ALevelInProgressKeepsItsRulesWhenTheyChange) {
  ProvideOnePlate();
  Play();
  Spell(stage, "EEL");
  // Changes the rules under a level that is already begun. The moves tell which rules apply, 3
  // left by the old and 8 by the new, as the required score reads 20 in both cases.
  stage.Amend("data/config/DailyChallengesConfig.json", R"({
      "levels": [{ "moves": 9, "plateSize": 5, "minWordLength": 3, "pointsPercentage": 0.4 }] })");
  KillAndRelaunch();
  const auto rules = [&] {
    const auto& screen = Daily::Play(stage);
    return std::tuple(screen.movesLeft(), screen.requiredScore(), screen.score());
  };
  EXPECT_EQ(rules(), std::tuple(4 - 1, 20, 4));

  LeaveByTheMenu();
  WaitForHome();
  // A save without rules of its own falls back to the current ones: nine moves less the one spent
  // on EEL.
  Calendar().GetSavedLevel()->levelConfig = nullptr;
  EXPECT_EQ(rules(), std::tuple(9 - 1, 20, 4)) << "saves that were written before levels kept theirs";
  Daily::Win(stage);
  EXPECT_FALSE(Calendar().GetSavedLevel());
}

TEST_F(DailyChallengeLevel, LevelsBegunInTheOldYearStayWithIt) {
  // At this hour the challenge still belongs to 31 December. The two minutes skipped below carry
  // the clock into the next day while level 4 is open.
  Clock::SetUtcNow({2027, 1, 1, 4, 59});
  Play(/*level=*/4);
  const int gems = Gems();
  SkipSeconds(120);
  Daily::Win(stage);
  // Level 5 is entered after the change of day and must still count for the old one, or its
  // progress would stop short of 5.
  stage.WaitFor<DailyChallengeLevelCompleteDialog>().OnNextLevelButtonClick();
  Daily::WaitUntilPlayable(stage);
  Daily::Win(stage);
  KillAndRelaunch();

  EXPECT_EQ(Gems(), gems + 10);
  EXPECT_EQ(Calendar().GetProgressForDay({2026, 12, 31}), 5);
  EXPECT_EQ(Posted("Daily_1"), 0);
  // The new day starts with its own first level, untouched by what was won for the day before.
  EXPECT_EQ(Daily::Play(stage).level(), 1);
}

TEST(DailyChallengeLevels, FamiliarWordsWinNearlyEveryPlateOfEach) {
  Stage stage;
  stage.Start();
  const DailyChallengeManager& calendar = DailyChallengeManager::instance();
  const AlphaWordManager& catalogue = AlphaWordManager::instance();
  for (int level = 1; level <= calendar.GetNumLevels(); ++level) {
    const auto config = calendar.GetLevelConfig(level);
    DailyChallengePlateEntry entry;
    entry.Populate(config, nullptr);
    const AlphaPlates plates = entry.GetEligiblePlates();
    // More than a year's worth of plates has to qualify. The assertion ends the test, since the
    // share computed below says little about a short list.
    ASSERT_GT(plates.size(), 365u);

    const auto won = std::ranges::count_if(plates, [&](const auto& plate) {
      // Starts with one zero per move, so the sum over the best words stays in range even when a
      // plate has fewer familiar words than the level has moves.
      std::vector<int> points(config->moves);
      for (const std::string& word : plate->GetWordsWithMinLength(config->minWordLength))
        if (catalogue.GetWordDifficulty(word) <= 0.25f) points.push_back(catalogue.GetWordPoints(word));
      // With the highest first, the sum below is the most that familiar words can earn in the
      // given moves.
      std::ranges::sort(points, std::greater());
      const int required = config->CalculateRequiredScore(plate.get());
      EXPECT_GT(required, 0) << plate->letters;
      return std::accumulate(points.begin(), points.begin() + config->moves, 0) >= required;
    });
    EXPECT_GT(won, 0.95 * plates.size()) << "level " << level;
  }
}

TEST(DailyChallengeLevels, InTheOneThatPaysItMattersWhichWordsOneSpells) {
  Stage stage;
  stage.Start();
  const auto config = DailyChallengeManager::instance().GetLevelConfig(5);
  DailyChallengePlateEntry entry;
  entry.Populate(config, nullptr);
  const AlphaPlates plates = entry.GetEligiblePlates();

  // Counts the plates that an average familiar word would win. Both sides are multiplied by the
  // number of words, which avoids a division: ten words worth 60 in all, with 4 moves, give 240
  // and reach a required score of up to 24. A plate without familiar words compares 0 with 0 and
  // counts as won, which makes the limit below harder to keep.
  const auto wonByAnyWords = std::ranges::count_if(plates, [&](const auto& plate) {
    AlphaPlateConfig::Words familiar = plate->GetWordsWithMinLength(config->minWordLength);
    std::erase_if(familiar, [](const auto& word) { return !Mind::IsFamiliar(word); });
    int points = 0;
    for (const std::string& word : familiar) points += AlphaWordManager::instance().GetWordPoints(word);
    return points * config->moves >= config->CalculateRequiredScore(plate.get()) * std::ssize(familiar);
  });
  EXPECT_LT(wonByAnyWords, 0.7 * plates.size());
}
