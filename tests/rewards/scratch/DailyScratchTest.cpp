/*
 * Tests the daily scratch cards on three levels: the plain arithmetic of their times and winners,
 * the manager and its dialog with small loot tables of the fixture's own, and the game's real
 * configuration. Each loot of the fixture's tables pays ten gems times its number, so the balance
 * tells which loot was paid. Time is moved by skipping seconds while the game runs, is closed or
 * is paused, and the tests then ask which card is today's and whether it can still be won.
 */
#include <fmt/format.h>

#include "crossword/level/Progress.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/Economy.h"
#include "economy/loot/LootHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchFeatureButton.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/scratch/DailyScratchModel.h"
#include "rewards/scratch/DailyScratcherCell.h"
#include "rewards/trophies/TrophyManager.h"
#include "save/SessionFixture.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

using testing::IsEmpty;

// In seconds: a card can be won for 24 hours after it opens, and the next one comes 10 hours after
// a win. SetUp writes both into the config.
constexpr int HOUR = 3600, OPEN = 24 * HOUR, CLOSE = 10 * HOUR;

TEST(ScratchTimes, SayWhatFollowsAndWhenItOpens) {
  enum Step { Stay, NextCard, StartOver };
  constexpr int64_t OPENED = 1000, PAID = 1030, DUE = PAID + 20;
  // The online opening is the first after the card ended; the offline one goes on by whole open
  // periods to the latest that has begun. A card opened at 1000 and seen at 1350 gives 1100 and
  // 1300. After the payment at 1030 both count from 1050, when the close period of 20 is over, so
  // at 1380 they are 1050 and 1350.
  const struct {
    const char* name;
    int64_t opened, completed, now;
    Step step;
    int64_t online, offline;
  } cases[] = {
      {"never begun", 0, 0, 77, StartOver, 77, 77},
      {"in its last second", OPENED, 0, 1099, Stay},
      {"missed", OPENED, 0, 1101, StartOver, 1100, 1100},
      {"missed several times", OPENED, 0, 1350, StartOver, 1100, 1300},
      {"paid, and the next not due", OPENED, PAID, DUE - 1, Stay},
      {"the next is due", OPENED, PAID, DUE, NextCard, DUE, DUE},
      {"the next in its last second", OPENED, PAID, DUE + 99, NextCard, DUE, DUE},
      {"the next was missed", OPENED, PAID, DUE + 100, StartOver, DUE, DUE},
      {"the next was missed long ago", OPENED, PAID, DUE + 330, StartOver, DUE, DUE + 300},
  };
  for (const auto& [name, opened, completed, now, step, online, offline] : cases) {
    const ScratchTimes times{
        now, opened, completed, /*openPeriod=*/100, /*closePeriod=*/20, /*hasPaid=*/completed > 0};
    EXPECT_EQ(times.MustStartOver() ? StartOver : times.IsNextCardDue() ? NextCard : Stay, step) << name;
    // The rows that stay give no openings, so there is nothing to compare.
    if (step == Stay) continue;
    EXPECT_EQ(times.GetNextOpeningOnline(), online) << name;
    EXPECT_EQ(times.GetNextOpeningOffline(), offline) << name;
  }
}

TEST(DailyScratchModel, TheWinnerIsTheFirstSeenOfThoseThatShowOftenEnough) {
  // Each pair maps a cell to its loot, in the order of scratching, and 0 means no winner. In the
  // second case loots 1 and 2 both show twice; 2 wins because cell 4 was scratched first, although
  // loot 1 completes its pair earlier. In the third, cells 0 and 5 lie outside a card of four
  // cells, and in the last, loots 3 and -1 lie outside a table of two.
  const std::pair<OrderedMap<int, int>, int> cases[] = {{{{1, 1}, {2, 2}}, 0},
                                                        {{{4, 2}, {1, 1}, {2, 1}, {3, 2}}, 2},
                                                        {{{1, 1}, {0, 1}, {5, 1}}, 0},
                                                        {{{1, 3}, {2, 3}, {3, -1}, {4, -1}}, 0}};
  for (const auto& [revealed, winner] : cases) {
    DailyScratchModel card;
    card.revealedLoots = revealed;
    EXPECT_EQ(card.FindWinner(2), winner);
  }
}

class DailyScratch : public SessionFixture {
 protected:
  static DailyScratchManager& Cards() { return DailyScratchManager::instance(); }
  static std::string Today() { return Cards().GetActiveDailyScratcherName(); }
  static int Gems() { return AmountOf("Premium"); }

  /// The nth loot of a table is 10 n gems.
  static std::string Table(const char* name, int loots, std::string odds = "") {
    // Every entry keeps its trailing comma, and so does the table itself, so this needs a JSON
    // reader that takes a comma before a closing bracket.
    for (int loot = 1; loot <= loots; ++loot)
      odds += fmt::format(
          R"({{ "odds": 1, "loot": {{ "$type": "ResourceLoot", "resourceName": "Premium", "amount": {} }} }},)",
          10 * loot);
    return fmt::format(R"({{ "name": "{}", "lootOdds": [{}] }},)", name, odds);
  }
  // Table Two begins with an entry of odds 0 and a null, neither of which may count as a loot: its
  // card must still have 2 by 2 cells. The argument lets a test shrink table One underneath a
  // saved card.
  void ProvideTables(int lootsOfFirst) {
    stage.Provide("data/config/LootsConfig.json", R"({ "lootTables": [)" + Table("One", lootsOfFirst) +
                                                      Table("Two", 2, R"({ "odds": 0 }, null,)") +
                                                      Table("Three", 4) + "] }");
  }
  void SetUp() override {
    // All documents have to be in place before Home::Start, as the running game works from them.
    ProvideTables(3);
    stage.Amend("data/config/AdHocVideoRewardConfig.json", R"({ "lootTableName": "Three" })");
    stage.Provide(
        "data/config/DailyScratchConfig.json",
        fmt::format(R"({{ "openPeriod": {}, "closePeriod": {}, "lootTableNames": ["One", "Two", "Three"],
                     "interstitialPrereqs": [{{ "$type": "DisabledPrerequisite" }}] }})",
                    OPEN, CLOSE));
    // Gives the event a token that can be recognized in the backend's records, where the test of
    // the whole run counts it.
    stage.Amend("data/config/environment.json",
                R"({ "harbinda": { "adjust": { "cpe": { "RETAINED_DAY_7": "lastDay" } } } })");
    Home::Start(stage);
    SetAmount("Premium", 0);
  }

  /// Gives how many cells it took.
  static int Win() {
    int cell = 0;
    while (Cards().CanClaim(Today()) && Cards().TryRevealLoot(Today(), cell + 1)) ++cell;
    // The loop ends when the card has paid and can no longer be claimed, or when a cell is
    // refused, so only cells that were uncovered are counted.
    return cell;
  }
  void Pass(int64_t seconds) {
    SkipSeconds(seconds);
    // A little over a second, in which the running game can act on the new time.
    stage.Wait(1.1f);
  }
  void ComeBackAfter(int64_t seconds) {
    // The time passes while the game is closed, so it is the start that has to work out what was
    // missed. Documents changed beforehand also take effect here.
    stage.Quit();
    SkipSeconds(seconds);
    stage.Start();
  }
  DailyScratchDialog& OpenDialog() {
    stage.Tap("ScratchButton").Wait(0.5f);
    return stage.WaitFor<DailyScratchDialog>();
  }
};

TEST_F(DailyScratch, EachDayPaysOnceAndTheLastLeadsBackToTheFirst) {
  // The number is both the loots in the table and the side of its square card. The fourth round
  // shows that the run begins again after Three.
  for (const auto& [table, side] : {std::pair("One", 3), {"Two", 2}, {"Three", 4}, {"One", 3}}) {
    SetAmount("Premium", 0);
    ASSERT_EQ(Today(), table);
    EXPECT_EQ(Cards().GetCellCount(table), side * side);
    EXPECT_FALSE(Cards().HasRevealedLoot(table, 1));
    // A win needs as many equal cells as the side. With side 3 the worst luck is two of each loot
    // in six cells, after which the seventh must complete a set: 3 * 2 + 1 = 7.
    EXPECT_THAT(Win(), testing::AllOf(testing::Ge(side), testing::Le(side * (side - 1) + 1)));

    EXPECT_FALSE(Cards().TryGrantReward(table) || Cards().TryRevealLoot(table, side * side));
    EXPECT_EQ(Gems(), 10 * Cards().GetRewardedLoot(table));
    EXPECT_EQ(Cards().GetRewardedLoot(table), Cards().GetDailyScratch(table)->FindWinner(side));
    // Stops about four seconds before the next card is due; the six seconds further down go past
    // that moment.
    Pass(CLOSE - 5);
    EXPECT_EQ(Today(), table);
    Pass(6);
  }
  EXPECT_EQ(Events("player_granted_daily_scratch").size(), 4u);
  EXPECT_EQ(StatisticManager::instance().GetStatisticValue("DailyScratcherCompleted"), 4);
  // Four cards were won, but the run reached its last day only once, so its event may be sent only
  // once.
  EXPECT_EQ(std::ranges::count_if(
                Accounts().Records(),
                [](const Value& record) { return WriteJson(record).find("lastDay") != std::string::npos; }),
            1);
}

TEST_F(DailyScratch, ACardWonInTheSecondOfItsOpeningLeadsToTheNext) {
  // Opening and payment now fall into the same second, so a payment has to count even when it is
  // no later than the opening.
  Cards().SetRewardOpenTimer(ServerTime());
  Win();
  Pass(CLOSE + 1);
  EXPECT_EQ(Today(), "Two");
}

TEST_F(DailyScratch, AnAbsenceKeepsTheTimeOfDayButNotTheRun) {
  Win();
  const int64_t due = Cards().GetNextClaimTime();
  ComeBackAfter(CLOSE + HOUR);
  EXPECT_EQ(Today(), "Two");
  Cards().TryRevealLoot("Two", 1);

  ComeBackAfter(3 * OPEN + 4 * HOUR);
  EXPECT_EQ(Today(), "One");
  // He is back 77 hours after card Two was due: one hour late the first time, then 76 more. Three
  // whole open periods fit into that, so the new card counts from 72 hours after the due time and
  // is already five hours old.
  EXPECT_EQ(Cards().GetTimes().opened, due + 3 * OPEN);
  EXPECT_TRUE(Cards().CanClaim("One"));
  EXPECT_FALSE(Cards().HasRevealedLoot("Two", 1));
}

TEST_F(DailyScratch, APhoneWhoseDateWasWrongOnceStillHasACardADay) {
  constexpr int64_t YEAR = 365 * 24 * HOUR;
  Pass(YEAR);
  Win();
  // The saved opening and payment now lie a year ahead. Waiting for them to pass would keep the
  // card shut for that year, so it has to be claimable again at once.
  Pass(-YEAR);
  EXPECT_TRUE(Cards().CanClaim(Today()));
  Win();
  Pass(CLOSE + 1);
  EXPECT_EQ(Today(), "Two");
  EXPECT_TRUE(Cards().CanClaim("Two"));
}

TEST_F(DailyScratch, AHalfScratchedCardWaitsUnlessItsTableHasShrunk) {
  Cards().SetRevealedLoot("One", 2, 3);
  ComeBackAfter(HOUR);
  EXPECT_EQ(Cards().GetRevealedLoot("One", 2), 3);

  // With two loots left, the loot 3 in cell 2 no longer exists. The card has not paid yet, so it
  // is dealt anew and gets a full open period.
  ProvideTables(2);
  ComeBackAfter(HOUR);
  EXPECT_FALSE(Cards().HasRevealedLoot("One", 2));
  EXPECT_NEAR(Cards().GetRemainingOpenTime(), Cards().GetOpenPeriod(), 10);
}

TEST_F(DailyScratch, ACardThatHasPaidStaysSoWhenItsTableHasShrunk) {
  // Loot 3 shows in cells 1, 3 and 5, which wins and pays 30 gems.
  for (const auto& [cell, loot] : {std::pair(1, 3), {2, 1}, {3, 3}, {5, 3}})
    Cards().SetRevealedLoot("One", cell, loot);
  ASSERT_TRUE(Cards().TryGrantReward("One"));
  ProvideTables(2);
  ComeBackAfter(HOUR);

  auto& dialog = OpenDialog();
  // The card has shrunk to four cells. Cells 1 and 3 hold the loot that is gone and cell 4 was
  // never scratched, so only cell 2 is seen uncovered. The taps must neither uncover nor pay
  // anything, as the card has already paid.
  for (const auto& cell : dialog.GetCells()) {
    stage.Tap(*cell);
    EXPECT_EQ(cell->overlay->IsActive(), cell->data->index != 2) << "a prize that is gone counts as covered";
    EXPECT_FALSE(cell->rewardedImage->IsActive());
  }
  EXPECT_EQ(Gems(), 30);
  // One hour of the close period went by while the game was closed, so the remaining nine and the
  // seconds of play bring the next card.
  Pass(CLOSE - HOUR);
  EXPECT_EQ(Today(), "Two");
}

TEST_F(DailyScratch, ANewRunAlsoHasTheDaysThatOnlyAnotherDeviceKnows) {
  Cards().SetRewardedLoot("Three", 1);
  // Three is saved as paid and then leaves the config. A reset that went through the configured
  // days alone would leave it paid.
  stage.Amend("data/config/DailyScratchConfig.json", R"({ "lootTableNames": ["One", "Two"] })");
  ComeBackAfter(2 * OPEN);
  EXPECT_FALSE(Cards().HasRewardedLoot("Three"));
}

TEST_F(DailyScratch, APrizeIsAsLargeAsTheRoomWhenItIsPaid) {
  // At the limit there is no room, so the prize shows as 0. That amount must not stick to the card
  // once there is room again.
  SetAmount("Premium", ResourceManager::instance().GetResourceLimit("Premium"));
  EXPECT_EQ(Cards().GetReward("One", 1)->LocalizeAmount(1), "0");
  SetAmount("Premium", 0);
  Win();
  EXPECT_GE(Gems(), 10);
}

TEST_F(DailyScratch, WhatMakesNoSenseIsRefusedAndASaveBeyondTheDaysStartsOver) {
  // Table One has cells 1 to 9 and loots 1 to 3, so the numbers here and in the second loop lie
  // just outside.
  for (const auto& [table, cell] : {std::pair("", 1), {"Nowhere", 1}, {"One", 0}, {"One", 10}}) {
    // Forgets the earlier warnings, so that each case has to log its own.
    ForgetLogged();
    EXPECT_FALSE(Cards().TryRevealLoot(table, cell));
    EXPECT_TRUE(HasLogged("warning: Cannot")) << table << cell;
  }
  EXPECT_THAT(*Cards().GetRevealedLoots("One"), IsEmpty());
  for (const auto& [table, loot] : {std::pair("", 1), {"Nowhere", 1}, {"One", 0}, {"One", 4}})
    EXPECT_FALSE(Cards().SetRewardedLoot(table, loot)) << table << loot;
  EXPECT_TRUE(Cards().CanClaim("One"));

  // An index far beyond the three days, as a save might hold after the config has changed.
  Cards().SetDailyScratchIndex(99);
  ComeBackAfter(HOUR);
  stage.Wait(1.1f);
  EXPECT_EQ(Today(), "One");
  EXPECT_TRUE(Cards().CanClaim("One"));
}

// --- on the screen

TEST_F(DailyScratch, TapsUncoverTheCardUntilItsWinnersShine) {
  const auto& button = stage.Find<DailyScratchFeatureButton>("ScratchButton");
  stage.WaitUntil([&] { return button.GetBadgeCount() == 1; }, "the badge");
  auto& dialog = OpenDialog();
  stage.Tap(*dialog.GetCell("1"));
  const int first = Cards().GetRevealedLoot("One", 1);
  // A cell that drew again at each tap would show the same of three equally likely loots eight
  // times in a row only once in 3^8 = 6561 runs.
  for (int again = 0; again < 8; ++again)
    EXPECT_EQ((stage.Tap(*dialog.GetCell("1")), Cards().GetRevealedLoot("One", 1)), first);

  for (const auto& cell : dialog.GetCells()) stage.Tap(*cell);
  stage.Wait(1);
  int shining = 0;
  for (const auto& cell : dialog.GetCells()) {
    // Once the card has paid, further taps uncover nothing, so the cells left over keep their
    // overlay.
    EXPECT_EQ(cell->overlay->IsActive(), !Cards().HasRevealedLoot("One", cell->data->index));
    if (!cell->rewardedImage->IsActive()) continue;
    ++shining;
    // The balance began at 0, so it equals the prize that each winning cell shows.
    EXPECT_EQ(cell->amountText->GetText(), std::to_string(Gems()));
  }
  EXPECT_EQ(shining, 3);
  EXPECT_THAT(dialog.messageText->GetText(), testing::HasSubstr("next card comes in 9h 59m"));
  EXPECT_EQ(button.GetBadgeCount(), 0);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(DailyScratch, AFingerThatRubsUncoversWhatItCrosses) {
  auto& dialog = OpenDialog();
  // The finger enters cell 5 without a new press, and that alone has to uncover it.
  stage.Press(*dialog.GetCell("4")).Enter(*dialog.GetCell("5")).Release();
  EXPECT_EQ(Cards().GetDailyScratch("One")->revealedLoots.size(), 2u);
  EXPECT_TRUE(Cards().HasRevealedLoot("One", 4) && Cards().HasRevealedLoot("One", 5));
}

TEST_F(DailyScratch, TheFirstStrokeCountsWhileQuillExplainsAndSendsHimAway) {
  auto& tutorials = TutorialManager::instance();
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("DailyScratch"), false);
  auto& dialog = OpenDialog();
  // The reference turns false when the remark is destroyed, which is how the test sees it go.
  const Ref<NarratorRemark> quill = dialog.remark;
  EXPECT_THAT(quill->messageText->GetText(), testing::HasSubstr("Uncover"));
  EXPECT_TRUE(quill->Owner().IsActive());

  stage.Press(*dialog.GetCell("4")).Enter(*dialog.GetCell("5")).Release();
  EXPECT_EQ(Cards().GetDailyScratch("One")->revealedLoots.size(), 2u);
  stage.Wait(0.6f);
  EXPECT_FALSE(quill);
  EXPECT_TRUE(tutorials.IsTutorialFinished("DailyScratch"));
}

TEST_F(DailyScratch, OtherDaysCanBeSeenButNotPlayed) {
  Win();
  Pass(CLOSE + 1);
  auto& dialog = OpenDialog();
  // After one win, day 0 is past, day 1 is today and day 2 is still to come. Today is tapped last,
  // so that the way back to it is tested too. Cell 4 exists on every card, as the smallest has
  // four cells.
  for (const int day : {0, 2, 1}) {
    const auto& tab = *dialog.dailyScratcherCellLayout->GetCell(day);
    stage.Tap(tab.Owner());
    const Color colors[] = {tab.pastScratcherDayBackground, tab.presentScratcherDayBackground,
                            tab.futureScratcherDayBackground};
    EXPECT_EQ(tab.background->GetColor(), colors[day]);
    EXPECT_EQ(dialog.lockedPanel->IsActive(), day == 2);
    EXPECT_EQ(dialog.messageText->IsActive(), day == 1);
    EXPECT_EQ(dialog.GetCell("4")->button->IsInteractable(), day == 1);
    EXPECT_EQ(dialog.GetCellCount(), Cards().GetCellCount(Cards().GetLootTableName(day)));
  }
}

TEST_F(DailyScratch, TheDialogClosesWithItsDay) {
  Ref<DailyScratchDialog> dialog = OpenDialog();
  // A whole open period without a win ends the card. In the second half it ends the other way, by
  // a win and the close period after it.
  Pass(OPEN);
  stage.Wait(0.5f);
  EXPECT_FALSE(dialog) << "missed";

  dialog = OpenDialog();
  Win();
  Pass(CLOSE + 1);
  stage.Wait(1.5f);
  EXPECT_FALSE(dialog) << "followed by the next";
}

TEST_F(DailyScratch, AfterDaysInTheBackgroundTodaysCardIsThereAtOnce) {
  const int64_t opened = Cards().GetTimes().opened;
  stage.Pause();
  // Coming back has to pass over all ten missed periods in one go. Catching up by one period at a
  // time would still be days behind when the test looks.
  SkipSeconds(10 * OPEN + HOUR);
  stage.Resume().Wait(1.1f);
  EXPECT_EQ(Cards().GetTimes().opened, opened + 10 * OPEN);
  EXPECT_TRUE(Cards().CanClaim("One"));
}

TEST(DailyScratchOfTheGame, IsOfferedAtTheStartOnlyToWhoKnowsItAndOnlyOnce) {
  Stage stage;
  // Offered means that the dialog is there right after a start, without a tap on the button.
  const auto isOfferedAfter = [&](int64_t seconds) {
    stage.Quit();
    SkipSeconds(seconds);
    stage.Start();
    return World::Find<DailyScratchDialog>() != nullptr;
  };
  Home::Start(stage);
  EXPECT_FALSE(stage.Find("ScratchButton").IsActive());
  Progress::GoToStars(18);
  EXPECT_FALSE(isOfferedAfter(60));

  auto& cards = DailyScratchManager::instance();
  // Scratches until the card has paid; from then on the player counts as one who knows the cards.
  for (int cell = 1; cards.CanClaim("ScratchDay1"); ++cell)
    ASSERT_TRUE(cards.TryRevealLoot("ScratchDay1", cell));
  EXPECT_TRUE(isOfferedAfter(24 * HOUR));
  EXPECT_FALSE(isOfferedAfter(HOUR));
}

TEST(DailyScratchOfTheGame, IsNotOfferedOverAStagesReveal) {
  Stage stage;
  Home::Start(stage);
  Progress::GoToStars(18);
  // Stands for a card won earlier, without which the dialog would not be offered anyway and the
  // test would prove nothing.
  StatisticManager::instance().ModifyStatistic("DailyScratcherCompleted", 1, /*saveUser=*/false);
  ProgressionManager::instance().SetRevealStage(true, /*saveUser=*/true);
  stage.Quit();
  SkipSeconds(48 * HOUR);
  stage.Start().Wait(3);
  // Makes sure that the reveal is really running, as only then does the missing dialog mean
  // anything.
  ASSERT_TRUE(HomeScreen::GetActive()->GetPanel<MainHomeScreenPanel>()->currentScene()->isRevealing());
  EXPECT_FALSE(World::Find<DailyScratchDialog>());

  Home::WaitForComic(stage);
  // Leaving the home screen and loading it again, now without a reveal, has to bring the offer
  // that was held back.
  stage.Tap("MoreTab").Wait(1);
  Home::Load(stage);
  stage.Wait(1);
  EXPECT_TRUE(World::Find<DailyScratchDialog>());
}

TEST(DailyScratchOfTheGame, ShowsOnlyWhatItCanPayAlsoToAHoarder) {
  Stage stage;
  Home::Start(stage);
  for (const char* material : {"CharacterAcorn", "CharacterBerry", "CharacterWheat", "CharacterClover"})
    SetAmount(material, 100);
  // The card may count only the loots that are left in the pruned table, or its cells would
  // promise prizes beyond those.
  for (const std::string& card : DailyScratchManager::instance().GetLootTableNames())
    EXPECT_EQ(LootHelper::GetPrunedLootTableConfig(LootHelper::GetLootTableConfig(card))->lootOdds.size(),
              DailyScratchManager::instance().GetRewardCount(card))
        << card;
}

TEST(DailyScratchOfTheGame, ItsTrophyLeadsToTheCard) {
  Stage stage;
  Home::Start(stage);
  Progress::GoToStars(18);
  TrophyManager::instance().GetTrophyConfig("ScratchCards")->navigator->Navigate();
  EXPECT_TRUE(World::Find<DailyScratchDialog>());
}

}  // namespace
