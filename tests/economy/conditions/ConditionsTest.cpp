/*
 * Puts the economy's conditions to the test, singly and in lists: what they answer, the second in
 * which the answer turns, how faulty documents fail, and how a condition can be forced to pass or
 * fail. Most tests read a condition from a line of text, prepare the player's state or the time,
 * and compare Check with a table. Those that need the player's state call Start first; the test of
 * plain lists does without it.
 */
#include "economy/EconomyFixture.h"
#include "economy/conditions/BasePrerequisite.h"
#include "economy/conditions/DisabledPrerequisite.h"
#include "economy/conditions/IValidatable.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/holdings/ItemCountPrerequisite.h"
#include "economy/gacha/GachaBoxManager.h"
#include "economy/items/ItemManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/DateTime.h"
#include "foundation/time/TimeHelper.h"
#include "rewards/trophies/TrophyModel.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "shop/core/ShopManager.h"
#include "stage/Expect.h"
#include "stage/Override.h"

using namespace PrerequisiteHelper;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Conditions : EconomyFixture {
  // Reads the condition anew at each call, so nothing it may remember carries over to the next
  // check.
  static bool Check(const std::string& condition) { return ReadCondition(condition)->Check(); }
  /// To this time on the studio's wall clock.
  static void TravelTo(const std::string& date) {
    // The difference may be negative, so a table can also go back to an earlier date.
    SkipSeconds(TimeHelper::ToServerTimestamp(DateTime::Parse(date)->ToUnixTime()) - ServerTime());
  }
};

// Passes at each check and counts them, which shows whether a list got as far as this entry. The
// count is mutable because Check is const.
struct Watched : BasePrerequisite {
  mutable int checks = 0;
  bool Check() const override { return ++checks; }
};

}  // namespace

TEST_F(Conditions, AListStopsAtItsFirstFailureAndSkipsWhatDoesNotCount) {
  const auto failing = ReadCondition("DisabledPrerequisite");
  const auto watched = std::make_shared<Watched>();
  EXPECT_TRUE(CheckPrerequisites({}));
  EXPECT_TRUE(CheckPrerequisites({nullptr, watched}));
  EXPECT_FALSE(CheckPrerequisites({failing, watched}));
  // The one check comes from the list with the null, which is passed over. In the list after it,
  // the failing entry ended the search before this one was asked.
  EXPECT_EQ(watched->checks, 1);

  // The second argument names the types that count, and they must match exactly. BasePrerequisite
  // does not take in the DisabledPrerequisite derived from it, so just the watched entry is asked
  // and the list passes. The next line names the failing type and the list fails.
  EXPECT_TRUE(CheckPrerequisites({failing, watched}, {typeid(Watched), typeid(BasePrerequisite)}));
  EXPECT_FALSE(CheckPrerequisites({failing, watched}, {typeid(DisabledPrerequisite)}));

  // With true, the search wants an entry that passes, so it goes by the null and the failing one.
  // GetPrerequisite takes the first of the type whether it passes or not, and gives the single
  // warning expected below, because two entries match.
  EXPECT_EQ(GetFirstPrerequisite<BasePrerequisite>({nullptr, failing, watched}, true), watched);
  EXPECT_EQ(GetPrerequisite<BasePrerequisite>({failing, watched}), failing);
  EXPECT_THAT(LoggedWarnings(), ElementsAre(HasSubstr("Multiple instances of BasePrerequisite")));
}

TEST_F(Conditions, AnswerFromThePlayersState) {
  Start();
  UserManager::instance().SetCounter("Three", 3);
  UserManager::instance().SetFlag("On", true);
  StatisticManager::instance().ModifyStatistic("Eight", 8);
  // Clears the day's count but keeps the total, so "Eight" is 8 overall and less than 8 in the
  // "Day" context.
  StatisticManager::instance().ResetDayStatistics(false);
  SetAmount("Coin", 7);
  ItemManager::instance().SetItemCount("Badge", 1);
  // The item asks for a counter of 4 while "Three" stands at 3, so it exists but is not active.
  ShopManager::instance().AddShopItemConfig(ReadJson<ShopItemConfig>(
      R"({ "name": "Sold", "category": "Old", "prereqs": [{ "$type": "CounterPrerequisite", "key": "Three", "value": 4 }] })"));
  // Three trophies, two of them claimed, which is just enough for the count of 2 below.
  for (const bool claimed : {true, false, true})
    UserManager::instance()
        .GetUser()
        ->trophyCategories["Daily"]
        .emplace_back(std::make_shared<TrophyModel>())
        ->claimed = claimed;

  // Some rows sit right at an edge. The interval counts from min: 8 - 5 = 3 is a multiple of 3, 8
  // - 4 = 4 is not, and with the lowest int as min the difference no longer fits an int. One Badge
  // gives Honey 4.5, short of 4.6, and leaves room for 3 more but not 4. A flag condition without
  // a value wants the flag to be off. With nothing but nulls, "or" fails and "and" passes.
  const std::pair<const char*, bool> cases[] = {
      {R"(CounterPrerequisite "key": "Three", "value": 3)", true},
      {R"(CounterPrerequisite "key": "Three", "value": 3, "comparisonType": "lt")", false},
      {R"(FlagPrerequisite "key": "On")", false},
      {R"(FlagPrerequisite "key": "Never")", true},
      {R"(TimerPrerequisite "key": "Never", "period": 0)", true},
      {R"(TimerPrerequisite "key": "Never", "period": 60, "evaluationType": "Expired")", true},
      {R"(TimerPrerequisite "key": "Never", "period": 60, "evaluationType": "StartedAndExpired")", false},
      {R"(TimerPrerequisite "key": "CreatedAt", "period": 2147483647, "evaluationType": "Expired")", false},
      {R"(StatisticPrerequisite "name": "Eight", "value": 8)", true},
      {R"(StatisticPrerequisite "name": "Eight", "value": 8, "context": "Day")", false},
      {R"(StatisticRangeAndIntervalPrerequisite "name": "Eight", "min": 5, "interval": 3)", true},
      {R"(StatisticRangeAndIntervalPrerequisite "name": "Eight", "min": 4, "interval": 3)", false},
      {R"(StatisticRangeAndIntervalPrerequisite "name": "Eight", "max": 7)", false},
      {R"(StatisticRangeAndIntervalPrerequisite "name": "Eight", "min": -2147483648, "interval": 2)", true},
      {R"(ComplexPrerequisite "operatorType": "or", "prereqs": [null, null])", false},
      {R"(ComplexPrerequisite "operatorType": "and", "prereqs": [null, null])", true},
      {R"(ComplexPrerequisite "operatorType": "or", "prereqs": [{ "$type": "DisabledPrerequisite" }, { "$type": "FlagPrerequisite" }])",
       true},
      {R"(PlatformPrerequisite "platforms": ["IPhonePlayer", "Android"])", true},
      {R"(PlatformPrerequisite "platforms": [])", false},
      {R"(ContentPacksLoadedPrerequisite)", true},
      {R"(SessionTimePrerequisite "sessionTime": 600)", false},
      {R"(ResourceAmountPrerequisite "resourceName": "Coin", "amount": 7, "comparisonType": "eq")", true},
      {R"(ItemCountPrerequisite "name": "Hint", "count": 0)", true},
      {R"(TraitPrerequisite "name": "Unknown", "value": 0)", true},
      {R"(TraitPrerequisite "name": "ResourceGeneratorBonus_Honey", "value": 4.6)", false},
      {R"(HasAppliedEffectPrerequisite "effectType": "RemoveInterstitialAdsEffect")", true},
      {R"(HasAppliedEffectPrerequisite "effectType": "BaseExistentialEffect")", false},
      {R"(RewardLimitPrerequisite "limitedReward": { "$type": "ItemReward", "name": "Badge" }, "applicationCount": 3)",
       true},
      {R"(RewardLimitPrerequisite "limitedReward": { "$type": "ItemReward", "name": "Badge" }, "applicationCount": 4)",
       false},
      {R"(ExperimentPrerequisite "experimentName": "PlayStyle", "variantName": "Combos")", true},
      {R"(TutorialFinishedPrerequisite "name": "CrossSwipe")", true},
      {R"(ShopItemActivePrerequisite "name": "Sold", "active": false)", true},
      {R"(TrophiesClaimedPrerequisite "trophyCategory": "Daily", "count": 2)", true},
      // What does not exist fails whatever is asked of it.
      {R"(TrophiesClaimedPrerequisite "trophyCategory": "Unknown", "count": 0)", false},
      {R"(ShopItemActivePrerequisite "name": "Unknown", "active": false)", false},
      {R"(IAPBundleActivePrerequisite "name": "Unknown", "active": false)", false},
      {R"(FeatureLockedPrerequisite "name": "Unknown", "locked": false)", false},
      {R"(ActivatedTemplateFilePrerequisite "templateFile": "Kites", "activated": false)", false},
      {R"(IsGachaBoxCompletedPrerequisite "completed": false)", false},
  };
  for (const auto& [condition, passes] : cases) EXPECT_EQ(Check(condition), passes) << condition;
  // A name that is not known fails quietly here, unlike the faulty documents further down, which
  // warn.
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}

TEST_F(Conditions, TurnInTheirVerySecond) {
  Start();
  TravelTo("2026-03-01 12:00:00");
  // The timer and the counter share a key: the interval condition needs both, the time it began
  // and the 3 uses already made.
  UserManager::instance().SetTimer("Noon", ServerTime());
  UserManager::instance().SetCounter("Noon", 3);

  // Each row names the first second with a new answer; one second earlier the answer must be the
  // opposite. Start and end dates are themselves included, so an end at 10:00:00 first fails at
  // 10:00:01. A timer of 60 s has run out at 12:01:00 sharp, while the interval of 3600 s is over
  // only at 13:00:01. In the last two rows the beginning lies ahead: up to one period ahead it
  // still holds, but from further back, such as 11:58:59 for the 60 s timer, it counts as over.
  const struct {
    const char *condition, *firstSecond;
    bool passesFromThen;
  } cases[] = {
      {R"(StartPrerequisite "date": "2026-03-02")", "2026-03-02 00:00:00", true},
      {R"(EndPrerequisite "date": "2026-03-02T10:00:00")", "2026-03-02 10:00:01", false},
      {R"(StartEndPrerequisite "start": "2026-03-02", "end": "2026-03-03")", "2026-03-02 00:00:00", true},
      {R"(StartEndPrerequisite "start": "2026-03-02", "end": "2026-03-03")", "2026-03-03 00:00:01", false},
      {R"(DaysOfWeekPrerequisite "daysOfWeek": ["Friday", "Monday"])", "2026-03-02 00:00:00", true},
      {R"(TimerPrerequisite "key": "Noon", "period": 60)", "2026-03-01 12:01:00", false},
      {R"(IntervalCounterPrerequisite "key": "Noon", "interval": 3600, "count": 3)", "2026-03-01 13:00:01",
       true},
      // The phone's date was wrong when these began.
      {R"(TimerPrerequisite "key": "Noon", "period": 60, "evaluationType": "Expired")", "2026-03-01 11:59:00",
       false},
      {R"(IntervalCounterPrerequisite "key": "Noon", "interval": 3600, "count": 3)", "2026-03-01 11:00:00",
       false},
  };
  for (const auto& [condition, firstSecond, passesFromThen] : cases) {
    TravelTo(firstSecond);
    EXPECT_EQ(Check(condition), passesFromThen) << condition;
    // Steps back across the edge, so a row cannot pass with an answer that is the same on both
    // sides.
    SkipSeconds(-1);
    EXPECT_NE(Check(condition), passesFromThen) << condition;
  }
}

TEST_F(Conditions, FailWithAWarningWhenTheirDocumentIsFaulty) {
  Start();
  // Pairs a faulty document with a part of its warning. Asking for the negative does not help: an
  // unknown effect with "applied": false or an unknown loot table with "valid": false still fails,
  // so a misspelt name cannot open anything.
  const std::pair<const char*, const char*> cases[] = {
      {R"(CounterPrerequisite)", R"(Cannot check CounterPrerequisite; "key" field is not set.)"},
      {R"(CounterPrerequisite "key": "A", "comparisonType": "le")", R"("value" field is not set.)"},
      {R"(CounterPrerequisite "key": "A", "value": 0, "comparisonType": "GE")",
       "Unsupported comparison type GE"},
      {R"(SessionCounterPrerequisite "key": "A")", R"("value" field)"},
      {R"(IntervalCounterPrerequisite "key": "A", "interval": 0)", R"("count" field)"},
      {R"(TimerPrerequisite "key": "A", "period": 0, "evaluationType": "None")", R"("evaluationType" field)"},
      {R"(TimerPrerequisite "key": "A", "period": 0, "evaluationType": 9)", "Unhandled evaluation type 9"},
      {R"(TimerDatePrerequisite "key": "A")", R"("date" field is not set.)"},
      {R"(EndPrerequisite "date": "2099-01-01 soon")", R"("date" field is not valid "2099-01-01 soon")"},
      {R"(StartEndPrerequisite "end": "2099-01-01")", R"("start" field is not set.)"},
      {R"(StartEndPrerequisite "start": "2020-01-01", "end": "x")",
       R"(start or end date fields are not valid "x")"},
      {R"(DaysOfWeekPrerequisite "daysOfWeek": [])", R"("daysOfWeek" field)"},
      {R"(SessionTimePrerequisite)", R"("sessionTime" field)"},
      {R"(StatisticPrerequisite "name": "A")", R"("value" field)"},
      {R"(StatisticRangeAndIntervalPrerequisite)", R"("name" field)"},
      {R"(ComplexPrerequisite "operatorType": "and", "prereqs": [])", R"("prereqs" field)"},
      {R"(ComplexPrerequisite "operatorType": "AND", "prereqs": [null])",
       R"(unsupported operator type "AND")"},
      {R"(PlatformPrerequisite)", R"("platforms" field)"},
      {R"(ExperimentPrerequisite "experimentName": "A")", R"("variantName" field)"},
      {R"(TrophyClaimedPrerequisite "name": "A")", R"("tier" field)"},
      {R"(FeatureEnabledPrerequisite)", R"("config" field)"},
      {R"(ResourceAmountPrerequisite "resourceName": "Coin", "amount": 0, "comparisonType": "eq")",
       R"("amount" field)"},
      {R"(TraitPrerequisite "name": "A")", R"("value" field)"},
      {R"(HasAppliedEffectPrerequisite "effectType": "NoSuchEffect", "applied": false)",
       R"("effectType" field)"},
      {R"(LootTableValidPrerequisite "name": "Nowhere", "valid": false)",
       R"(loot table config not found "Nowhere")"},
      {R"(RewardLimitPrerequisite)", R"("limitedReward" field)"},
      {R"(IsGachaBoxCompletedPrerequisite "index": -1)", R"("index" field)"},
  };
  for (const auto& [text, warning] : cases) {
    const auto condition = ReadCondition(text);
    // Taken before the checks and compared at the end: neither checking nor trying to force a
    // faulty condition may change the player's save.
    const std::string save = UserModel::Serialize(*UserManager::instance().GetUser());
    // Forgets what was logged while reading, so that the warnings counted below come from the two
    // checks.
    ForgetLogged();
    // The second Check runs only if the first has failed, as || stops at a pass. Both failing
    // gives exactly two warnings, one per check, so the warning must not be held back the second
    // time.
    EXPECT_FALSE(condition->Check() || condition->Check()) << text;
    EXPECT_THAT(LoggedWarnings(), ElementsAre(HasSubstr(warning), HasSubstr(warning))) << text;
    // Comes after the warnings have been compared, so whatever forcing logs does not disturb their
    // count.
    EXPECT_FALSE(TryValidateAllPrerequisites({condition})) << text;
    EXPECT_EQ(UserModel::Serialize(*UserManager::instance().GetUser()), save) << text;
  }
}

TEST_F(Conditions, CanBeForcedBothWays) {
  Start();
  // Started for the gacha box condition at the end of the list.
  StartByHand<GachaBoxManager>(stage);
  // Some of these pass at the start and some fail. On the fixture's Thursday, the days with
  // "Thursday" pass and "Monday" alone fails; a start in 2025 has passed and one in 2027 is still
  // to come.
  const char* const conditions[] = {
      R"(CounterPrerequisite "key": "A", "value": 5, "comparisonType": "gt")",
      R"(CounterPrerequisite "key": "B", "value": 0, "comparisonType": "ne")",
      R"(SessionCounterPrerequisite "key": "A", "value": 2, "comparisonType": "le")",
      R"(IntervalCounterPrerequisite "key": "C", "interval": 60, "count": 2)",
      R"(FlagPrerequisite "key": "A", "value": true)",
      R"(TimerPrerequisite "key": "D", "period": 60)",
      R"(TimerPrerequisite "key": "E", "period": 60, "evaluationType": "StartedAndExpired")",
      R"(TimerDatePrerequisite "key": "F", "date": "2040-01-01", "comparisonType": "gt")",
      R"(StartPrerequisite "date": "2027-01-01")",
      R"(StartPrerequisite "date": "2025-01-01")",
      R"(EndPrerequisite "date": "2025-01-01")",
      R"(StartEndPrerequisite "start": "2027-01-01", "end": "2027-02-01")",
      R"(DaysOfWeekPrerequisite "daysOfWeek": ["Wednesday", "Thursday"])",
      R"(DaysOfWeekPrerequisite "daysOfWeek": ["Monday"])",
      R"(StatisticPrerequisite "name": "A", "value": 4, "context": "Week")",
      R"(StatisticRangeAndIntervalPrerequisite "name": "B", "min": 5, "max": 6, "interval": 3)",
      R"(ComplexPrerequisite "operatorType": "or", "prereqs": [{ "$type": "FlagPrerequisite", "key": "B" }, { "$type": "FlagPrerequisite", "key": "C" }])",
      R"(ResourceAmountPrerequisite "resourceName": "Coin", "amount": 50)",
      R"(ItemCountPrerequisite "name": "Charm", "count": 2, "comparisonType": "eq")",
      R"(RewardLimitPrerequisite "limitedReward": { "$type": "ItemReward", "name": "Hint" }, "withinLimit": false)",
      R"(TutorialFinishedPrerequisite "name": "CrossHints", "finished": false)",
      R"(ExperimentPrerequisite "experimentName": "Ads", "variantName": "All")",
      R"(IsGachaBoxCompletedPrerequisite)",
  };
  // The conditions share one game, so what forcing one of them changed is still there for the
  // next. That is why the loop reads the present answer instead of expecting a certain one.
  for (const char* text : conditions) {
    const auto condition = ReadCondition(text);
    // The cast to a reference throws if the condition cannot be forced, so such an entry fails the
    // test at once.
    auto& forced = dynamic_cast<IValidatable&>(*condition);
    // The first turn forces the condition to the opposite answer and the second forces it back, so
    // both directions are tried wherever it began.
    for (int turn = 0; turn < 2; ++turn) {
      const bool passed = condition->Check();
      // Forcing what already holds reports false and has to leave the answer alone. It comes
      // before the real change, which must report true and turn the answer.
      EXPECT_FALSE(passed ? forced.TryValidate() : forced.TryInvalidate()) << text;
      EXPECT_TRUE(passed ? forced.TryInvalidate() : forced.TryValidate()) << text;
      EXPECT_NE(condition->Check(), passed) << text;
    }
  }
}

TEST_F(Conditions, ForcingOneOfAListPassesOverThoseThatCannotBeForced) {
  Start();
  // Two entries that cannot be forced stand before two that can. The disabled one is logged and
  // the null is passed over; then "A" is forced and the work ends there, which leaves "B" failing.
  const Prerequisites list{ReadCondition("DisabledPrerequisite"), nullptr,
                           ReadCondition(R"(CounterPrerequisite "key": "A", "value": 1)"),
                           ReadCondition(R"(CounterPrerequisite "key": "B", "value": 1)")};
  EXPECT_TRUE(TryValidateOnePrerequisite(list));
  EXPECT_TRUE(HasLogged("Cannot validate DisabledPrerequisite"));
  EXPECT_TRUE(list[2]->Check());
  EXPECT_FALSE(list[3]->Check());
}

TEST_F(Conditions, KeepTheirFirstDescription) {
  Start();
  const auto condition = std::dynamic_pointer_cast<ItemCountPrerequisite>(
      ReadCondition(R"(ItemCountPrerequisite "name": "Hint", "count": 1200)"));
  // The first call settles the text, with the count written as 1,200. Changing the count
  // afterwards does not change it, so code that alters a condition must do so before it is first
  // described.
  const std::string description = condition->Localize();
  EXPECT_THAT(description, testing::AllOf(HasSubstr("1,200"), HasSubstr("Hint")));
  condition->count = 1;
  EXPECT_EQ(condition->Localize(), description);
}
