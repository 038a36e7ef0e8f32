/*
 * Checks what the analytics helpers hand to the publisher: which rows leave, in what order and
 * with which fields. A test builds an event or calls a Track function, then reads back what
 * LocalPublisher recorded. Table rows tracked before StartHarbinda wait in a queue, and the first
 * row tracked once the service is ready takes them along; purchases and milestones do not use that
 * queue. Economy rows also depend on the amounts held in ResourceManager when they are
 * constructed, so the order of Hold, construction and tracking decides the expected numbers.
 */
#include <fmt/core.h>

#include "economy/Economy.h"
#include "economy/costs/ResourceCost.h"
#include "economy/resources/ResourceModel.h"
#include "economy/resources/ResourceReward.h"
#include "platform/LocalPublisher.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/analytics/PlayEndsAnalyticsEvent.h"
#include "save/analytics/PlayStartsAnalyticsEvent.h"
#include "shop/core/IAPBundleConfig.h"
#include "shop/core/IAPPurchase.h"
#include "stage/Services.h"

using namespace Quorvane;
using namespace Quorvane::AnalyticsHelper;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A reward with a chosen resource and amount. It leaves the balance out of its analytics entry,
// which is why the expected rows show resource_balance as null.
struct Gain : ResourceReward {
  using ResourceReward::ResourceReward;
  std::string Summarize() const override { return fmt::format("+{} {}", amount, resourceName); }
  std::optional<ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override {
    return ResourceAnalyticsEntry{"Resource", resourceName, amount};
  }
  std::string GetCombinableKey() const override { return resourceName; }
  std::shared_ptr<IReward> TryCombine(const IReward& other) const override {
    // The cast throws std::bad_cast if the other reward is no Gain, so no other type in these
    // tests may share a Gain's combinable key.
    return std::make_shared<Gain>(resourceName, amount + dynamic_cast<const Gain&>(other).amount);
  }
};

/// Has nothing to tell analytics but its name.
struct Surprise : BaseReward {
  // The expected summaries call this reward "Surprise", a text that nothing here sets, so renaming
  // the struct changes what they must say.
  Rewards Apply(int, bool, SceneObject*) override { return {}; }
};

// A cost with a fixed entry of -3 Gems and a balance of 7, whatever amounts the test holds.
struct Fee : ResourceCost {
  std::string Summarize() const override { return "-3 Gems"; }
  std::optional<ResourceAnalyticsEntry> GetResourceAnalyticsEntry() const override {
    return ResourceAnalyticsEntry{"Resource", "Gems", -3, 7};
  }
};

std::shared_ptr<IReward> MakeGain(std::string name, int amount) {
  return std::make_shared<Gain>(std::move(name), amount);
}

struct Analytics : testing::Test {
  Analytics() {
    // The analyticsName is the stem of the column: Coins, known as "gold", end up in gold_change.
    // "Unnamed" has none, to show that such a resource gets no column.
    LoadResources(
        stage, R"([{ "name": "Coins", "analyticsName": "gold" }, { "name": "Keys", "analyticsName": "keys" },
                             { "name": "Gems", "analyticsName": "gems" }, { "name": "Unnamed" }])");
  }
  static void Hold(const Amounts::ByName& amounts) {
    // Writes the amount straight into the resource, with no reward or cost involved. The name must
    // be one of those loaded above, as the result is dereferenced unchecked.
    for (const auto& [name, amount] : amounts) ResourceManager::instance().GetResource(name)->amount = amount;
  }
  // Lists the target table of each recorded event in the order of sending, so a test can check
  // order and absence at once.
  std::vector<std::string> SentTables() const {
    std::vector<std::string> tables;
    for (const Value& event : publisher.Records("event")) tables.push_back(event["collection"].ToText());
    return tables;
  }

  Stage stage;
  // Taken once and still read after World::Clear, so the publisher has to outlive a restart of the
  // world.
  LocalPublisher& publisher = LocalPublisher::instance();
};

// The event is made and tracked while 10 Coins are held, so its gold_change is "0". The later 99
// must not leak into the waiting row, which shows that the change is worked out on tracking and
// not on sending.
TEST_F(Analytics, RowsWaitThroughRestartsAndLeaveWithTheNextOne) {
  Hold({{"Coins", 10}});
  TrackEvent("first", {});
  EconomyAnalyticsEvent economy;
  economy.AddCost(std::make_shared<Fee>());
  TrackEvent(economy);
  Hold({{"Coins", 99}});
  World::Clear();
  StartHarbinda(stage);
  stage.Wait(1);
  // Starting the service does not empty the queue by itself; it takes the next tracked row to do
  // so.
  EXPECT_THAT(SentTables(), IsEmpty());

  TrackEvent("next", {});
  TrackEvent("last", {});
  EXPECT_THAT(SentTables(), ElementsAre("first", "economy_transactions", "resources", "next", "last"));
  EXPECT_EQ(publisher.Events("economy_transactions")[0]["gold_change"].ToText(), "0");
}

// The delay of 15 outlasts the start, which logs "timed out" and leaves "early" unsent. Once the
// service has had time to become ready, "late" takes the waiting row along, ahead of itself.
TEST_F(Analytics, NoRowIsLostToAServiceThatIsLate) {
  publisher.readyDelay = 15;
  ExpectError("timed out");
  StartHarbinda(stage);
  TrackEvent("early", {});
  EXPECT_THAT(SentTables(), IsEmpty());
  stage.Wait(6);
  TrackEvent("late", {});
  EXPECT_THAT(SentTables(), ElementsAre("early", "late"));
}

TEST_F(Analytics, EachTableHasItsFields) {
  StartHarbinda(stage);
  TrackNavActionEvent("Home", "Play", "", AnalyticsNavActionResult::CLICKED);
  // Too large for 32 bits, so a load time that is narrowed on its way shows up as a wrong number.
  TrackLoadingEndsEvent(5'000'000'000, "Start");
  // The minimum comes before the average here: "20" must arrive as min_fps and "55" as avg_fps.
  TrackFPSEvent("Level", "20", "55");
  TrackErrorEvent("dlc", "gone");
  TrackTutorialEvent("Intro", "finished", 1, true);
  TrackResourceEvent("Item", "Hint", 1, 4, "Grant", std::nullopt);

  const std::pair<const char*, const char*> rows[] = {
      {"nav_actions", R"([{ "origin": "Home", "nav_element_name": "Play", "sub_nav_element_name": null,
                            "result": "clicked", "nav_element_content": null }])"},
      {"loading_ends", R"([{ "load_time_ms": 5000000000, "loading_type": "Start" }])"},
      {"fps", R"([{ "event": "Level", "avg_fps": "55", "min_fps": "20" }])"},
      {"error", R"([{ "category": "dlc", "message": "gone" }])"},
      {"tutorial_step_ends",
       R"([{ "tutorial_type": "Intro", "description": "finished", "step_number": 1, "is_final": true }])"},
      {"resources", R"([{ "resource_type": "Item", "resource_subtype": "Hint", "resource_quantity": 1,
                          "resource_balance": 4, "source_type": "Grant", "source_context": null }])"}};
  for (const auto& [table, json] : rows) ExpectJson(publisher.Events(table), json);
}

// Numbers that were not set arrive as 0 and other unset fields as null, so each row has the same
// columns whatever the caller filled in.
TEST_F(Analytics, PlayRowsHaveEveryFieldSetOrNot) {
  StartHarbinda(stage);
  PlayStartsAnalyticsEvent start;
  start.playId = "p";
  start.levelDifficulty = 1.5f;
  start.bonusWordsCount = 2;
  start.challengeWordsCount = 3;
  start.wordsCount = 4;
  TrackEvent(start);
  ExpectJson(publisher.Events("play_starts"), R"([{ "play_id": "p", "mode": null, "level_difficulty": 1.5,
      "plate_letters": null, "levels_completed": 0, "bonus_words_total": 2, "challenge_words_total": 3,
      "board_words_total": 4, "moves_available": 0, "required_score": 0, "board_mechanic_count": 0 }])");

  PlayEndsAnalyticsEvent end;
  end.AddReward(MakeGain("Coins", 5));
  // A summary that is set by hand replaces the one otherwise composed from the rewards, which
  // would speak of 5 Coins.
  end.summary = "a chest";
  end.wordsHinted = ValueList{"STONE"};
  // A list that is set but empty arrives as [], unlike acquired_rewards, which is never set and
  // arrives as null.
  end.boardWordsRemaining = ValueList();
  end.bonusWordsFoundCount = 1;
  end.wordsFoundCount = 2;
  TrackEvent(end);
  ExpectJson(publisher.Events("play_ends"), R"([{
      "resources_change": [{ "resource_type": "Resource", "resource_subtype": "Coins", "resource_quantity": 5,
                             "resource_balance": null }],
      "resources_summary": "a chest", "play_id": null, "mode": null, "length": 0, "marks_earned": 0,
      "hints_used": 0, "words_hinted": ["STONE"], "bonus_words_total": 0, "bonus_words_found": 1,
      "levels_completed": 0, "plate_letters": null, "board_words_total": 0, "board_words_found": 2,
      "moves_left": 0, "moves_purchased": 0, "score": 0, "combo": 0, "acquired_rewards": null,
      "board_words_remaining": [], "board_mechanic_count": 0, "time_spent_in_mode": 0 }])");
  // A play's rewards stay inside its own row; only economy rows are followed by rows in
  // "resources".
  EXPECT_THAT(publisher.Events("resources"), IsEmpty());
}

TEST_F(Analytics, AnEconomyRowTellsTheChangeOfWhatWasHeldBefore) {
  StartHarbinda(stage);
  Hold({{"Coins", 100}, {"Keys", 0}, {"Gems", 10}, {"Unnamed", 1}});
  // The constructor notes the amounts held at this moment, so it has to stand between the two
  // calls of Hold. Coins then go from 100 to 50, which gives "-50".
  EconomyAnalyticsEvent row;
  Hold({{"Coins", 50}, {"Keys", 5}, {"Gems", 20}, {"Unnamed", 2}});
  row.type = "Grant";
  // A null reward is skipped: it leaves resources_change null and adds no row to "resources".
  row.AddReward(nullptr);
  // A value added by hand wins over the computed change, which would be 10 for Gems. The second
  // call with the same key is logged and dropped. Keys, held at 0 when the row was made, have no
  // column in the expected row.
  row.AddData("gems_change", "mine");
  row.AddData("gems_change", "again");
  TrackEvent(row);

  ExpectJson(publisher.Events("economy_transactions"), R"([{ "gems_change": "mine", "resources_change": null,
      "resources_summary": null, "type": "Grant", "context_of_offer": null, "gold_change": "-50" }])");
  EXPECT_THAT(SentTables(), ElementsAre("economy_transactions"));
  EXPECT_EQ(CountLogged("Cannot add data; data already contains key \"gems_change\"."), 1);
}

// Combining joins the Coins to 5 + 7 = 12, so the first call sends 12, 1 and -3, the second 5, 1,
// 7 and -3. Rewards go before costs although the costs are added first. The null cost and
// Surprise, which has no entry, yield no row.
TEST_F(Analytics, AnEconomyRowIsFollowedByItsRewardsAndCosts) {
  StartHarbinda(stage);
  const auto track = [&](bool combine) {
    EconomyAnalyticsEvent row;
    row.combineRewards = combine;
    row.type = "CraftRecipe";
    row.context = ValueMap{{AnalyticsContextName::ORIGIN, "Home"}};
    row.AddCosts({std::make_shared<Fee>(), nullptr});
    row.AddRewards(
        {MakeGain("Coins", 5), MakeGain("Keys", 1), std::make_shared<Surprise>(), MakeGain("Coins", 7)});
    TrackEvent(row);
  };
  track(true);
  EXPECT_THAT(SentTables(), ElementsAre("economy_transactions", "resources", "resources", "resources"));
  track(false);

  std::vector<int> quantities;
  for (const Value& row : publisher.Events("resources")) {
    quantities.push_back(row["resource_quantity"].ToInt());
    EXPECT_EQ(row["source_type"].ToText(), "CraftRecipe");
    ExpectJson(row["source_context"], R"({ "origin": "Home" })");
  }
  EXPECT_THAT(quantities, ElementsAre(12, 1, -3, 5, 1, 7, -3));
  // Both rows have the same text: the summary combines the Coins even where combineRewards is
  // false.
  for (const Value& row : publisher.Events("economy_transactions"))
    EXPECT_EQ(row["resources_summary"].ToText(), "Surprise, +12 Coins, +1 Keys, -3 Gems");
}

// An origin of the wrong type is also treated as missing, so the number 5 causes two warnings, not
// one.
TEST_F(Analytics, AnOriginMustBeAText) {
  const struct {
    AnalyticsContext context;
    std::string origin;
    std::vector<std::string> warnings;
  } cases[] = {{ValueMap{{"origin", "Home"}}, "Home", {}},
               {std::nullopt, "", {"context is null."}},
               {ValueMap(), "", {"origin not found."}},
               {ValueMap{{"origin", ""}}, "", {"origin not found."}},
               {ValueMap{{"origin", 5}}, "", {"origin is not a string.", "origin not found."}}};
  for (const auto& [context, origin, warnings] : cases) {
    // Lines left from the case before would spoil the count below.
    ForgetLogged();
    EXPECT_EQ(GetOriginFromContext(context), origin);
    EXPECT_EQ(LoggedLines().size(), warnings.size());
    for (const auto& warning : warnings) EXPECT_TRUE(HasLogged("Cannot get origin from context; " + warning));
  }
}

// StartHarbinda is never called here, yet the records are there at once. The rewards add up to 300
// + 200 = 500 Coins, and the null one is skipped.
TEST_F(Analytics, PurchasesGoStraightToThePublisher) {
  IAPBundleConfig bundle;
  bundle.androidProductId = "coins.small";
  bundle.analyticsType = "Coins";
  bundle.rewards = {MakeGain("Coins", 300), MakeGain("Gems", -1), nullptr, MakeGain("Coins", 200)};
  const IAPPurchase purchase{
      .context = ValueMap{{"origin", "Shop"}}, .validationCode = "signed", .purchaseData = "receipt"};
  TrackStartPurchase(&bundle, purchase.context);
  TrackSuccessfulPurchase(&bundle, &purchase);
  TrackFailedPurchase("cancelled");
  ExpectError("Cannot track start purchase; bundleConfig is null.");
  ExpectError("Cannot track successful purchase; bundleConfig and/or purchase are null.");
  TrackStartPurchase(nullptr, {});
  TrackSuccessfulPurchase(&bundle, nullptr);

  // The two calls with a null argument log an error and leave no record, so three remain.
  const ValueList records = publisher.Records();
  ASSERT_EQ(records.size(), 3u);
  EXPECT_EQ(records[0]["productId"].ToText(), "com.ringspell.game.coins.small");
  EXPECT_EQ(records[0]["quantity"].ToInt(), 1);
  EXPECT_EQ(records[1]["result"].ToText(), "SUCCESS");
  // Neither text may appear anywhere in the record; only a non-empty "proof" tells of them.
  for (const char* secret : {"receipt", "signed"})
    EXPECT_THAT(WriteJson(records[1]), testing::Not(testing::HasSubstr(secret)));
  EXPECT_FALSE(records[1]["proof"].ToText().empty());
  ExpectJson(records[1]["fields"], R"({ "type": "Coins", "context_of_offer": { "origin": "Shop" },
      "gold_change": "500", "resources_change": [
        { "resource_type": "Resource", "resource_subtype": "Coins", "resource_quantity": 500, "resource_balance": null },
        { "resource_type": "Resource", "resource_subtype": "Gems", "resource_quantity": -1, "resource_balance": null }] })");
  EXPECT_EQ(records[2]["result"].ToText(), "FAIL");
  ExpectJson(records[2]["fields"], R"({ "fail_reason": "cancelled" })");
}

// Only the last call gets through. The first comes before the start and is dropped rather than
// queued, and BLITZ_MODE_PLAY has no token in the environment. The milestone does not take
// "queued" along either.
TEST_F(Analytics, MilestonesNeedATokenAndPassTheQueue) {
  stage.Amend("data/config/environment.json",
              R"({ "harbinda": { "adjust": { "cpe": { "COMPLETE_FTUE": "ftue" } } } })");
  TrackCPEEvent("COMPLETE_FTUE");
  TrackEvent("queued", {});
  StartHarbinda(stage);
  TrackCPEEvent("BLITZ_MODE_PLAY");
  TrackCPEEvent("COMPLETE_FTUE");
  EXPECT_THAT(SentTables(), ElementsAre("adjust.ftue"));
}

TEST_F(Analytics, StartUpIsReportedOnce) {
  // Runs the game's own start instead of StartHarbinda, as the report comes from there.
  stage.Start().Wait(1);
  const ValueList stats = publisher.Records("stat");
  ASSERT_EQ(stats.size(), 1u);
  EXPECT_EQ(stats[0]["name"].ToText(), "loaded");
  EXPECT_EQ(stats[0]["value"].ToInt(), 1);
}

}  // namespace
