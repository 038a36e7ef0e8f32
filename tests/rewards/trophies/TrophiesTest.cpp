/*
 * Tests trophies from the manager's lists through the ends of days and weeks to the rows of the
 * dialog, mostly with small categories written by the Trophies helpers and at the end with the
 * game's own. A typical test provides categories, starts the game, changes a statistic, waits
 * until the manager has noticed, and then reads states, gems, inbox items or rows. A counted tier
 * pays five gems, so sums and items tell how many tiers were paid. Changed categories take effect
 * only at a start, which is why tests quit before or after providing them.
 */
#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "economy/conditions/IValidatable.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "rewards/inbox/Post.h"
#include "rewards/trophies/Trophies.h"
#include "rewards/trophies/TrophiesDialog.h"
#include "rewards/trophies/TrophiesFeatureButton.h"
#include "rewards/trophies/TrophyManager.h"
#include "rewards/trophies/TrophyOrder.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"
#include "ui/widgets/ToasterPanel.h"
#include "ui/widgets/ToasterWindow.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Trophies::Category;
using Trophies::Counting;
using Names = std::vector<std::string>;

constexpr int DAY = 86400;
// Further members for a category that is open as long as the counter Closed is 0. Tests close it
// by setting the counter to 1.
constexpr char WHILE_OPEN[] =
    R"("prereqs": [{ "$type": "CounterPrerequisite", "key": "Closed", "value": 0, "comparisonType": "eq" }])";

Names NamesOf(const auto& trophies) {
  Names names;
  for (const auto& trophy : trophies) names.push_back(trophy->name);
  return names;
}

class Trophy : public SessionFixture {
 protected:
  static TrophyManager& Manager() { return TrophyManager::instance(); }
  static int Gems() { return AmountOf("Premium"); }

  void StartWith(const std::vector<std::string>& categories) {
    Trophies::Provide(stage, categories);
    Home::Start(stage);
    // With a balance of 0, the gems a test reads later are exactly what the trophies paid.
    SetAmount("Premium", 0);
  }
  /// Until the manager has looked at it.
  void Count(const std::string& statistic, int delta) {
    StatisticManager::instance().ModifyStatistic(statistic, delta, /*saveUser=*/true);
    stage.Wait(1.1f);
  }
  static Names Listed(const std::string& category) {
    // A category without a list gives null, which counts as empty here.
    const TrophyModels* list = Manager().GetActiveTrophiesInCategory(category);
    return list ? NamesOf(*list) : Names();
  }
  static std::string State(const std::string& name) {
    // Members that hold their default are left out: a new trophy reads as its name and
    // achievedTier 1, without claimedTier or readyForClaim. The trophy must be in the active list,
    // as the result is dereferenced.
    return WriteJson(*Manager().GetActiveTrophy(Manager().GetTrophyCategory(name), name));
  }
  std::string Toast() { return stage.WaitFor<ToasterWindow>().descriptionText->GetText(); }

  TrophiesDialog& OpenDialog(const Names& categories) {
    auto* dialog = DialogHelper::DisplayTrophiesDialog("Test", categories, /*hideCurrentDialog=*/true);
    stage.Wait(0.5f);
    return *dialog;
  }
  static Names Rows(const TrophiesDialog& dialog) {
    Names rows;
    for (const auto& cell : dialog.trophyCellLayout->GetCells()) rows.push_back(cell->GetId());
    return rows;
  }
};

TEST_F(Trophy, IsEarnedAndClaimedTierByTier) {
  StartWith({Category("Default", {Counting("A", "Words", {2, 4, 6})})});
  int announced = 0;
  TrophyManager::onTrophyRefresh.Add(Manager(), [&](const std::string&) { ++announced; });
  // One word of the two that the first tier needs: one remains, and a claim has to give nothing.
  Count("Words", 1);
  EXPECT_EQ(Manager().GetActiveTierObjectiveRequieredAmount("Default", "A"), 2);
  EXPECT_EQ(Manager().GetActiveTierObjectiveRemainingAmount("Default", "A"), 1);
  EXPECT_THAT(Manager().ClaimTrophyRewards("Default", "A"), IsEmpty());

  // Ten words in all reach the tiers at 2, 4 and 6 together, yet this is announced only once.
  Count("Words", 9);
  stage.Wait(2);
  EXPECT_EQ(announced, 1);
  EXPECT_EQ(Toast(), "A trophy is waiting for you!");
  // Each call claims one tier and makes the next one ready. After the third, achievedTier is 4,
  // one past the last tier, and the trophy counts as claimed.
  for (const char* state :
       {R"({"name":"A","achievedTier":2,"claimedTier":1,"readyForClaim":true})",
        R"({"name":"A","achievedTier":3,"claimedTier":2,"readyForClaim":true})",
        R"({"name":"A","achievedTier":4,"claimedTier":3,"readyForClaim":true,"claimed":true})"}) {
    Manager().ClaimAllTrophies();
    EXPECT_EQ(State("A"), state);
  }
  // A fourth call finds nothing left, so three payments of 5 make 15.
  Manager().ClaimAllTrophies();
  EXPECT_EQ(Gems(), 15);
  const Value row = Accounts().Events("economy_transactions").back();
  EXPECT_EQ(row["type"], "TrophyClaimed");
  EXPECT_THAT(WriteJson(row), testing::HasSubstr("maxTier"));

  // The claims have to survive a restart, so what follows reads the saved state.
  stage.Quit().Start();
  EXPECT_TRUE(Manager().IsClaimed("Default", "A"));
  const auto condition = ReadCondition(R"(TrophyClaimedPrerequisite "name": "A", "tier": 3)");
  EXPECT_TRUE(condition->Check());
  // Invalidating uses the condition up: it was met a moment ago and no longer is.
  EXPECT_TRUE(dynamic_cast<IValidatable&>(*condition).TryInvalidate());
  EXPECT_FALSE(condition->Check());
}

TEST_F(Trophy, GoesOnWhenItGetsAnotherTierAndEndsWhenItLosesOne) {
  const auto startWithTiers = [&](const std::vector<int>& values) {
    Trophies::Provide(stage, {Category("Default", {Counting("A", "Words", values)})});
    stage.Quit().Start();
    stage.Wait(1.1f);
  };
  StartWith({Category("Default", {Counting("A", "Words", {2, 4})})});
  // Five words earn both tiers, at 2 and 4, and the two claims pay 10.
  Count("Words", 5);
  Manager().ClaimAllTrophies();
  Manager().ClaimAllTrophies();
  EXPECT_EQ(Gems(), 10);

  // The claimed trophy opens again for its third tier but is not ready, as five words do not reach
  // 6.
  startWithTiers({2, 4, 6});
  EXPECT_EQ(State("A"), R"({"name":"A","achievedTier":3,"claimedTier":2})");
  startWithTiers({2, 4});
  EXPECT_TRUE(Manager().IsClaimed("Default", "A"));
  // Now five words are enough for the third tier. The first call pays it and the second finds
  // nothing, so 10 becomes 15 and the tiers claimed before are not paid again.
  startWithTiers({2, 4, 5});
  Manager().ClaimAllTrophies();
  Manager().ClaimAllTrophies();
  EXPECT_EQ(Gems(), 15);
}

TEST_F(Trophy, PaysTheRewardSetOfItsTier) {
  stage.Start();
  // With as many sets as tiers, the tier picks its set, and tier 4 of 2 falls back to the second.
  // A single set serves every tier, while a single tier gets all sets together: 5 and 10 make 15.
  // An empty or unknown name, or no set at all, pays nothing.
  const struct {
    Names sets;
    int tiers, tier;
    const char* pays;
  } cases[] = {{{"TrophyGems5", "TrophyGems10", "TrophyGems25"}, 3, 2, "+10 Premium"},
               {{"TrophyGems5", "TrophyGems10", "TrophyGems25"}, 2, 4, "+10 Premium"},
               {{"TrophyGems5"}, 3, 3, "+5 Premium"},
               {{"TrophyGems5", "TrophyGems10"}, 1, 1, "+15 Premium"},
               {{"TrophyGems5", ""}, 2, 2, ""},
               {{"NoSuchSet"}, 1, 1, ""},
               {{}, 1, 1, ""}};
  for (const auto& [sets, tiers, tier, pays] : cases) {
    ForgetLogged();
    TrophyConfig trophy;
    trophy.rewardSets = sets;
    // The objectives stay null, as only their number matters for choosing the set.
    trophy.objectives.resize(tiers);
    const Rewards rewards = trophy.GetRewards(tier);
    EXPECT_EQ(rewards.size() == 1 ? rewards[0]->Summarize() : "", pays);
    // The warning has to appear exactly in the cases that pay nothing.
    EXPECT_EQ(HasLogged("Cannot get reward"), !*pays);
  }
}

TEST_F(Trophy, WhatIsReadyAtTheEndOfTheDayGoesToTheInbox) {
  StartWith({Category("Daily", {Counting("Ready", "Words", {1}), Counting("Claimed", "Words", {1}),
                                Counting("Far", "Words", {9})}),
             Category("Daily", {Counting("Second", "Other", {1})}),
             Category("Weekly", {Counting("Week", "Words", {1})})});
  // Two documents share the category Daily. On the first day the list holds the trophies of the
  // first one, and Second joins them at the next reset.
  EXPECT_THAT(Listed("Daily"), ElementsAre("Ready", "Claimed", "Far"));
  Count("Words", 1);
  Manager().ClaimTrophyRewards("Daily", "Claimed");

  SkipSeconds(Manager().GetTimeUntilCategoryReset("Daily"));
  stage.Wait(3);
  // The new day lists its trophies afresh. Only Ready leaves an item of 5 gems behind: Claimed was
  // paid by hand, Far was not earned, and Week has its own, longer period.
  EXPECT_THAT(Listed("Daily"), ElementsAre("Ready", "Claimed", "Far", "Second"));
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Daily"), 0);
  EXPECT_FALSE(Manager().IsClaimed("Daily", "Claimed"));
  EXPECT_TRUE(Manager().IsReadyForClaim("Weekly", "Week"));
  ASSERT_THAT(Post::Waiting(), ElementsAre(5));
  const auto item = InboxManager::instance().GetUnclaimedInboxItemsWithTag("trophy").at(0);
  EXPECT_EQ(item->LocalizeDescription(), "Reach 1");
  // The toast for the earned trophies may be shown first, so this waits for the right one instead
  // of taking the next.
  stage.WaitUntil([&] { return Toast().find("inbox") != std::string::npos; }, "the toast about the inbox");
}

TEST_F(Trophy, ThePostOfADayAndAWeekThatEndTogetherIsAnnouncedOnce) {
  StartWith({Category("Daily", {Counting("Day", "Words", {1})}),
             Category("Weekly", {Counting("Week", "Words", {1})})});
  Count("Words", 1);
  // The end of the week is also the end of a day, so both lists are reset together and each sends
  // an item.
  SkipSeconds(Manager().GetTimeUntilCategoryReset("Weekly"));
  stage.WaitUntil([&] { return Toast().find("inbox") != std::string::npos; }, "the toast about the inbox");
  EXPECT_THAT(Post::Waiting(), ElementsAre(5, 5));
  // With the toast already on the screen, an empty queue shows that no second one follows.
  EXPECT_FALSE(ViewManager::instance().canvasPanel()->toasterPanel->HasQueueToasts());
}

TEST_F(Trophy, OneThatOpensInTheCourseOfTheDayWaitsForTheNext) {
  StartWith({Category(
      "Daily",
      {Counting("Morning", "Words", {1}),
       Counting(
           "Noon", "Words", {1},
           R"("prereqs": [{ "$type": "CounterPrerequisite", "key": "Noon", "value": 1, "comparisonType": "eq" }])")})});
  // The condition of Noon is met from here on, but the list of the running day must not grow. Noon
  // appears only when the next day's list is made.
  User().SetCounter("Noon", 1);
  stage.Wait(3);
  EXPECT_THAT(Listed("Daily"), ElementsAre("Morning"));

  SkipSeconds(Manager().GetTimeUntilCategoryReset("Daily"));
  stage.Wait(3);
  EXPECT_THAT(Listed("Daily"), ElementsAre("Morning", "Noon"));
}

TEST_F(Trophy, ADayThatEndsWhileTheGameIsClosedOrStartsLosesNothingAndPaysOnce) {
  StartWith({Category("Daily", {Counting("A", "Words", {1})}, WHILE_OPEN),
             Category("Daily", {Counting("B", "Other", {1})})});
  Count("Words", 1);
  // The trophy is earned but not claimed, so the start on the next day has to send it to the
  // inbox.
  stage.Quit();
  SkipSeconds(DAY);
  stage.Start().Wait(2);
  EXPECT_THAT(Post::Waiting(), ElementsAre(5));
  EXPECT_THAT(Listed("Daily"), ElementsAre("A", "B"));

  // Midnight falls between the statistics' turn in the start-up and the trophies'.
  Count("Words", 1);
  // Launch does not wait for the start-up to finish, so the test can step in between. As soon as
  // the statistics are initialized, the clock is moved past the end of the day, and the trophies
  // then start on a new one.
  stage.Quit().Launch();
  stage.WaitUntil([] { return StatisticManager::exists() && StatisticManager::instance().initialized; },
                  "statistics");
  SkipSeconds(Manager().GetTimeUntilCategoryReset("Daily") + 1);
  stage.WaitUntilReady().Wait(3);
  // Two days with one earned trophy each make two items; a day handled twice would show as a
  // third.
  EXPECT_THAT(Post::Waiting(), ElementsAre(5, 5));
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Daily"), 0);

  User().SetCounter("Closed", 1);
  SkipSeconds(DAY);
  stage.Wait(3);
  EXPECT_THAT(Listed("Daily"), IsEmpty());
}

TEST_F(Trophy, OneThatIsEarnedInTheDaysLastMomentIsNotLost) {
  // ForAllOthers stands before the trophy it depends on, so it is achieved only after A, and a
  // single look through the list in order could miss it.
  StartWith({Category("Daily", {R"({ "name": "ForAllOthers", "rewardSets": ["TrophyGems5"], "objectives": [
                                     { "$type": "TrophiesAllAchievedObjective", "trophyCategory": "Daily" }] })",
                                Counting("A", "Words", {1})})});
  for (const bool isKilledAsleep : {false, true}) {
    SCOPED_TRACE(isKilledAsleep ? "put away, then ended by the system" : "closed");
    stage.Wait(1.1f);
    // Changed directly, as Count would wait until the manager had seen it. Here the game goes away
    // first.
    StatisticManager::instance().ModifyStatistic("Words", 1, /*saveUser=*/true);
    if (isKilledAsleep) {
      stage.Pause();
      Kill();
    } else {
      stage.Quit();
    }
    SkipSeconds(DAY);
    Start();
    stage.Wait(2);
    // Each round leaves two items, one for A and one for ForAllOthers, so there are 2 and then 4.
    EXPECT_EQ(Post::Waiting().size(), isKilledAsleep ? 4u : 2u);
  }
}

TEST_F(Trophy, LetterCountsFollowTheTier) {
  StartWith({Category("Default", {R"({ "name": "A", "rewardSets": ["TrophyGems5"], "objectives": [
      { "$type": "LetterSetUsageStatisticObjective", "letterSet": "Vowels", "value": 1 },
      { "$type": "LetterPatternStatisticObjective", "pattern": "ST", "location": "sw", "value": 1 }] })"})});
  using Counts = TrophyManager::StatisticCounts;
  // Only the tier in progress is counted: STONE has the two vowels O and E, and the pattern of the
  // second tier does not appear yet.
  EXPECT_EQ(Manager().GetActiveLetterSetStatisticObjectiveCompliedCount("STONE"),
            (Counts{{"Vowels_LetterSetUsage", 2}}));
  Count("Vowels_LetterSetUsage", 2);
  Manager().ClaimAllTrophies();
  EXPECT_EQ(Manager().GetActiveLetterSetStatisticObjectiveCompliedCount("STONE"),
            (Counts{{"SpellWordPattern_ST_sw", 1}}));
  // The location sw takes STONE, which begins with ST, but not NEST, which ends with it.
  EXPECT_EQ(Manager().GetActiveLetterSetStatisticObjectiveCompliedCount("NEST"), Counts());
}

TEST_F(Trophy, AnotherPlayersSaveGetsListsOfItsOwn) {
  StartWith({Category("Default", {Counting("A", "Words", {1})})});
  Accounts().SignIn("Ann");
  Settle();
  Count("Words", 1);
  Accounts().SignIn("Bob");
  // Waits for the game to stop being ready first; otherwise the next wait could end at once, still
  // in Ann's session.
  stage.WaitUntil([] { return !GameManager::IsReady(); }, "the restart");
  stage.WaitUntilReady();
  EXPECT_EQ(State("A"), R"({"name":"A","achievedTier":1})");
}

TEST_F(Trophy, OneThatTheGameNoLongerHasWaitsUnseenForAGameThatHasIt) {
  const std::string kept = Counting("Kept", "Words", {1}), dropped = Counting("Dropped", "Words", {1});
  StartWith({Category("Default", {kept, dropped})});
  Count("Words", 1);

  Trophies::Provide(stage, {Category("Default", {kept})});
  stage.Quit().Start();
  // Both trophies were ready, but only the one that the game still knows may be counted, shown or
  // claimed. The other has to stay in the save without a warning.
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Default"), 1);
  EXPECT_THAT(Rows(OpenDialog({"Default"})), ElementsAre("Kept"));
  Manager().ClaimAllTrophies();
  stage.Wait(1.1f);
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Default"), 0);
  EXPECT_THAT(LoggedWarnings(), IsEmpty());

  Trophies::Provide(stage, {Category("Default", {kept, dropped})});
  stage.Quit().Start();
  Manager().ClaimAllTrophies();
  // Kept paid 5 before, and Dropped pays its 5 now that it is known again. Kept must not pay
  // twice.
  EXPECT_EQ(Gems(), 10) << "each once";
}

TEST_F(Trophy, TheNextDayOfAGameThatLacksOneStillOwesItsPrize) {
  const std::string known = Counting("Known", "Words", {1}), newer = Counting("Newer", "Words", {1});
  StartWith({Category("Daily", {known, newer})});
  Count("Words", 1);
  stage.Quit();

  Trophies::Provide(stage, {Category("Daily", {known})});
  SkipSeconds(DAY);
  stage.Start();
  stage.Wait(1.1f);
  // Known was left over from the ended day and goes to the inbox. Newer cannot be handled by this
  // game and has to wait in the save.
  EXPECT_THAT(Post::Waiting(), ElementsAre(5));
  Count("Words", 1);
  EXPECT_TRUE(Manager().IsReadyForClaim("Daily", "Known")) << "the new day has its trophies";
  stage.Quit();

  Trophies::Provide(stage, {Category("Daily", {known, newer})});
  stage.Start();
  Manager().ClaimAllTrophies();
  // Five gems for Known of the new day and five for Newer. The item in the inbox is unclaimed and
  // does not count in the balance.
  EXPECT_EQ(Gems(), 10);
}

TEST_F(Trophy, FaultyDocumentsAndSavesAreSkippedWithAWarning) {
  // The faults of the documents: a null, a second A, a trophy without objectives, one without a
  // reward, a category without a name and one without trophies.
  StartWith(
      {Category(
           "Default",
           {"null", Counting("A", "Words", {1}), Counting("A", "Other", {1}), R"({ "name": "Aimless" })",
            R"({ "name": "Unpaid", "objectives": [{ "$type": "StatisticObjective", "name": "Words", "value": 1 }] })"}),
       Category("", {Counting("B", "Words", {1})}), Category("Empty", {})});
  // The save gets faults of its own: a category and a trophy that the config lacks, an empty name,
  // a second A and a null pointer.
  auto& lists = User().GetUser()->trophyCategories;
  lists["Gone"] = {std::make_shared<TrophyModel>("Old")};
  for (const char* name : {"Old", "", "A"}) lists["Default"].push_back(std::make_shared<TrophyModel>(name));
  lists["Default"].push_back(nullptr);
  Count("Words", 1);

  const auto& dialog = OpenDialog({"", "Gone", "Default"});
  EXPECT_THAT(Rows(dialog), testing::Not(testing::Contains("Old")));
  Manager().ClaimAllTrophies();
  // Only A can pay, and only once, although the save lists it twice.
  EXPECT_EQ(Gems(), 5);
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Default"), 1)
      << "the one without a reward keeps its claim";
  for (const char* warning : {"duplicated name : A", "trophyConfig.name are not set", "category is not set",
                              "Empty does not have trophies", "objectives are not set",
                              "cannot find config for Gone", "trophyRewards for Unpaid tier 1"})
    EXPECT_TRUE(HasLogged(warning)) << warning;
}

TEST_F(Trophy, AreOrderedByStateKindAndWhatTheCategorySays) {
  // These depend on nine other trophies, which the category does not have, so they stay unearned.
  const auto ofOthers = [](const std::string& kind) {
    return R"({ "name": ")" + kind + R"(", "objectives": [{ "$type": "Trophies)" + kind +
           R"(Objective", "trophyCategory": "Default", "count": 9 }] })";
  };
  StartWith(
      {Category("Default", {Counting("Done", "Words", {1}), ofOthers("AllAchieved"), ofOthers("Claimed"),
                            ofOthers("Achieved"), Counting("c", "Words", {9}), Counting("B", "Words", {5}),
                            Counting("a", "Words", {9}), Counting("Ready", "Words", {1})})});
  // One word earns Done and Ready. It also brings B to 1 of 5, and a and c to 1 of 9 each.
  Count("Words", 1);
  Manager().ClaimTrophyRewards("Default", "Done");

  // By progress, B with 1 of 5 goes ahead of the two with 1 of 9. By name, case is ignored: byte
  // order would put B before a. What is still equal keeps the order of the category, where c
  // stands before a.
  const struct {
    bool byProgress, byName;
    Names middle;
  } cases[] = {{false, false, {"c", "B", "a"}},
               {false, true, {"a", "B", "c"}},
               {true, false, {"B", "c", "a"}},
               {true, true, {"B", "a", "c"}}};
  const auto category = Manager().GetTrophyCategoryConfig("Default");
  for (const auto& [byProgress, byName, middle] : cases) {
    category->sortByProgression = byProgress;
    category->sortByName = byName;
    auto trophies = category->trophies;
    // This sort does not keep the order of equal elements, so the rank itself has to settle ties
    // by the place in the category.
    std::ranges::sort(trophies, {}, [](const auto& trophy) { return TrophyRank(*trophy); });
    EXPECT_THAT(NamesOf(trophies), ElementsAre("Ready", middle[0], middle[1], middle[2], "Achieved",
                                               "Claimed", "AllAchieved", "Done"));
  }
}

// --- on the screen

TEST_F(Trophy, TheDialogFollowsATrophyFromReadyToComplete) {
  StartWith({Category(
      "Daily", {Counting("A", "Other", {3, 6}), Counting("B", "Words", {2}), Counting("C", "Other", {3})})});
  const auto& dialog = OpenDialog({"Daily"});
  const TrophyCell& row = *dialog.trophyCellLayout->GetCell("B");
  EXPECT_FALSE(row.collectButton->IsActive() || row.navigateButton->IsInteractable());

  Count("Words", 5);
  stage.Wait(TrophiesDialog::SORT_DELAY + 1);
  EXPECT_THAT(Rows(dialog), ElementsAre("B", "A", "C"));
  // The bar stops at the goal: five words show as 2/2.
  EXPECT_EQ(row.progressBar->label->GetText(), "2/2");
  EXPECT_EQ(stage.Find<BaseFeatureBadge>("TrophyCategoryCell/BadgeCorner").badgeCount(), 1);

  const Vector2 spot = row.collectButton->Place().Position();
  // The second tap hits the same spot right away. It must not pay again, so the balance stays at
  // 5.
  stage.Tap(spot).Tap(spot);
  EXPECT_EQ(Gems(), 5);
  EXPECT_EQ(row.trophyTier->GetText(), "1 / 1");
  EXPECT_TRUE(row.completedCheckmark->IsActive());
  EXPECT_FALSE(row.collectButton->IsActive() || row.navigateButton->IsActive());

  EXPECT_NEAR(row.collectButton->Place().Position().y, spot.y, 10) << "it celebrates where it was tapped";
  // Only after the delay does the finished row move below the others, more than 400 units down.
  stage.Wait(TrophiesDialog::SORT_DELAY + 0.5f);
  EXPECT_THAT(Rows(dialog), ElementsAre("A", "C", "B"));
  EXPECT_LT(row.collectButton->Place().Position().y, spot.y - 400);
}

TEST_F(Trophy, TheFirstTapCollectsWhileQuillExplainsAndSendsHimAway) {
  StartWith({Category("Daily", {Counting("A", "Words", {1})})});
  Count("Words", 1);
  auto& tutorials = TutorialManager::instance();
  // Clears the flag so that the dialog opens with the tutorial, which the first tap then has to
  // finish.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("Trophies"), false);
  const auto& dialog = OpenDialog({"Daily"});
  const Ref<NarratorRemark> quill = dialog.remark;
  EXPECT_TRUE(quill->Owner().IsActive());

  stage.Tap(*dialog.trophyCellLayout->GetCell("A")->collectButton);
  EXPECT_EQ(Gems(), 5);
  stage.Wait(0.6f);
  EXPECT_FALSE(quill);
  EXPECT_TRUE(tutorials.IsTutorialFinished("Trophies"));
}

TEST_F(Trophy, RowsStayInPlaceWhileThePlayerCollects) {
  StartWith({Category(
      "Daily", {Counting("A", "Words", {1}), Counting("B", "Words", {1}), Counting("C", "Other", {1})})});
  Count("Words", 1);
  const auto& dialog = OpenDialog({"Daily"});
  const auto button = [&](const char* row) { return dialog.trophyCellLayout->GetCell(row)->collectButton; };
  // The place is remembered before the first claim. Rows that closed up at once would put another
  // row under the second tap.
  const Vector2 second = button("B")->Place().Position();
  stage.Tap(*button("A")).Wait(1);
  stage.Tap(second);
  EXPECT_EQ(Gems(), 10);
  stage.Wait(1);
  EXPECT_THAT(Rows(dialog), ElementsAre("A", "B", "C"));
  stage.Wait(TrophiesDialog::SORT_DELAY);
  // Once the delay is over, C, which can still be earned, goes first and the two finished ones
  // follow in their old order.
  EXPECT_THAT(Rows(dialog), ElementsAre("C", "A", "B"));
}

TEST_F(Trophy, TabsShowTheCategoriesThatAreOpen) {
  StartWith({Category("Default", {Counting("A", "Words", {1})}),
             Category("Daily", {Counting("B", "Words", {1})}),
             Category("Weekly", {Counting("C", "Words", {1})}, WHILE_OPEN)});
  auto& dialog = OpenDialog({"Daily", "Weekly", "Default"});
  const auto& tabs = *dialog.trophyCategoryCellLayout;
  EXPECT_EQ(dialog.timerText->GetText(),
            LocalizationManager::instance().FormatTime(Manager().GetTimeUntilCategoryReset("Daily")));

  // Two taps in quick succession: the list of Weekly must not appear when Default was chosen last.
  stage.Tap(*tabs.GetCell("Weekly")).Tap(*tabs.GetCell("Default"));
  dialog.SetDialogActive(false);  // as if another hid it before the list was filled
  dialog.SetDialogActive(true);
  // Closes Weekly while the dialog is open, so its tab has to disappear. Default has no timer to
  // show.
  User().SetCounter("Closed", 1);
  stage.Wait(1.1f);
  EXPECT_THAT(Rows(dialog), ElementsAre("A"));
  EXPECT_TRUE(dialog.trophyCellLayout->IsActive() && tabs.GetCell("Default")->selectedImage->IsActive());
  EXPECT_FALSE(dialog.loadingImage->IsActive() || dialog.timerText->IsActive() ||
               tabs.GetCell("Weekly")->IsActive());

  // With its only category closed, the dialog has to open without tabs and rows.
  const auto& empty = OpenDialog({"Weekly"});
  EXPECT_EQ(empty.trophyCategoryCellLayout->GetCellCount(), 0);
  EXPECT_THAT(Rows(empty), IsEmpty());
}

TEST_F(Trophy, ADayInTheLeagueHasOnlyThoseThatCanBeEarnedThere) {
  Home::Start(stage);
  Progress::GoToStars(15);
  stage.Wait(1.1f);
  const Names story{"DailyWords", "DailyLongWords", "DailyExtraWords", "DailyAll"};
  EXPECT_EQ(Listed("Daily"), story);
  Progress::GoToLeague();
  stage.Quit().Start();
  EXPECT_EQ(Listed("Daily"), story) << "a day keeps what it began with";

  stage.Quit();
  SkipSeconds(DAY);
  stage.Start();
  // On the new day DailyLeague takes the place of DailyExtraWords.
  EXPECT_THAT(Listed("Daily"), ElementsAre("DailyWords", "DailyLongWords", "DailyLeague", "DailyAll"));
  Count("SpellWordCount", 30);
  Count("SpellWordLength_4", 12);
  Count("LeagueLevelsCompleted", 3);
  // The three counts earn three trophies, and DailyAll follows from them as the fourth. The extra
  // wait leaves it time to do so.
  stage.Wait(1.1f);
  EXPECT_EQ(Manager().GetReadyToClaimTrophiesCount("Daily"), 4);
}

TEST_F(Trophy, TheGamesOwnOpenInTheCourseOfPlay) {
  Home::Start(stage).Wait(1.1f);
  auto& button = stage.Find<TrophiesFeatureButton>("LeftButtons/TrophiesButton");
  EXPECT_FALSE(button.IsActive());
  // As long as trophies are not open, nothing may be written into the save.
  EXPECT_THAT(User().GetUser()->trophyCategories, IsEmpty());

  Progress::GoToStars(15);
  Count("SpellWordCount", 30);
  EXPECT_EQ(Listed("Daily").size(), 4u);
  EXPECT_THAT(Listed("Default"), testing::Not(testing::Contains("Blitz")));
  stage.WaitUntil([&] { return button.GetBadgeCount() == 1; }, "the badge");

  auto& dialog = stage.Tap(button).WaitFor<TrophiesDialog>();
  stage.Wait(0.5f);
  stage.Tap(*dialog.trophyCellLayout->GetCell("DailyWords")->collectButton)
      .Tap(*dialog.closeButton)
      .Wait(0.5f);
  EXPECT_EQ(button.GetBadgeCount(), 0);

  stage.Tap(button).Wait(0.5f);
  stage.Tap("NavigateButton").WaitFor<CoreCrossLevelScreen>();
  // The whole way, from the closed feature through a claim to the level screen, must not log a
  // warning.
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

TEST_F(Trophy, TheGamesOwnHaveAllThatTheyNeedInEveryTier) {
  stage.Start();
  for (const char* category : {"Default", "Daily", "Weekly"})
    for (const auto& [name, trophy] : *Manager().GetTrophyConfigsByNameInCategory(category)) {
      SCOPED_TRACE(name);
      const auto model = std::make_shared<TrophyModel>(name);
      // The model joins the active list so that the manager, asked for the icon by name alone,
      // finds it there.
      Manager().GetActiveTrophiesInCategory(category, /*createIfEmpty=*/true)->push_back(model);
      // The reference is the model's own tier, so the loop moves the trophy itself through its
      // tiers and the icon is that of the current one.
      for (int& tier = model->achievedTier; tier <= trophy->GetMaxTier(); ++tier) {
        const std::string texts = trophy->LocalizeName(tier) + trophy->LocalizeDescription(tier);
        // Either character would be a mark or placeholder left in the text.
        EXPECT_EQ(texts.find_first_of("<{"), std::string::npos) << texts;
        EXPECT_THAT(trophy->GetRewards(tier), testing::Not(IsEmpty()));
        EXPECT_NE(Manager().GetTrophyIcon(name), SpriteManager::instance().missingSprite);
      }
      EXPECT_TRUE(trophy->navigator && trophy->navigator->CanNavigate());
    }
  EXPECT_THAT(LoggedWarnings(), IsEmpty());
}

}  // namespace
