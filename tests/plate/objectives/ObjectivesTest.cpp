/*
 * Reads objectives from JSON and checks their amounts, their verdicts, their texts and the
 * warnings for missing fields. Most tests are tables: a row gives a type and its members, Read()
 * builds the objective, and the expected numbers follow. Progress comes from the statistics and
 * trophies of a started stage, so the numbers in the tables depend on what the fixture or the test
 * has counted before. The last test needs only a document of letter sets and counts the letters of
 * single words.
 */
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Json.h"
#include "plate/objectives/CompositeObjectives.h"
#include "plate/objectives/LetterSetsHelper.h"
#include "plate/objectives/ObjectiveHelper.h"
#include "plate/objectives/StatisticObjectives.h"
#include "plate/objectives/TrophyObjectives.h"
#include "rewards/trophies/Trophies.h"
#include "rewards/trophies/TrophyManager.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"

namespace {

// Adds the ending "Objective" to the type, so rows can use the short name. Without members a comma
// is left before the closing brace, which the reader has to accept.
std::shared_ptr<IObjective> Read(const std::string& type, const std::string& members = "") {
  return ReadJson<IObjective>(R"({ "$type": ")" + type + "Objective\", " + members + " }");
}

// The JSON of an objective that asks for that many Words, to be nested in a composite or read by
// itself.
std::string Words(int value) {
  return R"({ "$type": "StatisticObjective", "name": "Words", "value": )" + std::to_string(value) + " }";
}

struct Amounts {
  std::string type, members;
  int required, current;
  bool passes;
  // Part of the message that must be logged, or empty if the case must pass without a warning.
  std::string warning;
};

void Expect(const std::vector<Amounts>& cases) {
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.type + ' ' + expected.members);
    // Forgets what earlier rows logged, so that a warning can only come from this one.
    ForgetLogged();
    const auto objective = Read(expected.type, expected.members);
    EXPECT_EQ(objective->GetRequiredAmount(), expected.required);
    EXPECT_EQ(objective->GetCurrentAmount(), expected.current);
    // The plain difference, which is not held at zero: 12 collected of 10 required leaves -2.
    EXPECT_EQ(objective->GetRemainingProgress(), expected.required - expected.current);
    EXPECT_EQ(objective->Check(), expected.passes);
    // A row without a warning is searched for the word "warning" itself, which must then be
    // absent.
    EXPECT_EQ(HasLogged(expected.warning.empty() ? "warning" : expected.warning), !expected.warning.empty());
  }
}

struct ObjectivesInPlay : testing::Test {
  Stage stage;

  ObjectivesInPlay() {
    stage.Start();
    // The tables below build on these 4 words.
    StatisticManager::instance().ModifyStatistic("Words", 4);
  }
};

}  // namespace

TEST_F(ObjectivesInPlay, AStatisticIsComparedButNeverPassesWhileEitherAmountIsZero) {
  // Clears the day but not the lifetime total. The next word makes the total 4 + 1 = 5 and the
  // day's count 1, which is what the row with the context Day reads.
  StatisticManager::instance().ResetDayStatistics(/*saveUser=*/false);
  StatisticManager::instance().ModifyStatistic("Words", 1);
  // Without a comparison type the amount must reach the value. With "lt" 5 is below 6 and passes,
  // but a statistic that was never counted fails although 0 is below 6 too. A missing value counts
  // as 0 and fails with a warning.
  Expect({{"Statistic", R"("name": "Words", "value": 5)", 5, 5, true},
          {"Statistic", R"("name": "Words", "value": 6)", 6, 5, false},
          {"Statistic", R"("name": "Words", "value": 5, "context": "Day")", 5, 1, false},
          {"Statistic", R"("name": "Words", "value": 6, "comparisonType": "lt")", 6, 5, true},
          {"Statistic", R"("name": "Never", "value": 6, "comparisonType": "lt")", 6, 0, false},
          {"Statistic", R"("name": "Words")", 0, 5, false,
           R"(Cannot check StatisticObjective; "value" field is not set.)"},
          {"Statistic", R"("value": 1)", 1, 0, false, R"("statisticName" field is not set.)"}});
}

TEST_F(ObjectivesInPlay, CompositesCountTheirParts) {
  // With 4 words counted, the parts that ask for 1 and 4 are met and the one for 9 is not.
  const std::string three = R"("objectives": [)" + Words(1) + ',' + Words(4) + ',' + Words(9) + ']';
  const std::string withGap = R"("objectives": [null,)" + Words(1) + ']';
  // "and" requires as many as there are parts, a null one included, while "or" requires 1 and
  // reports no more than 1 even if two parts are met. An empty "and" has 0 of 0 and still fails.
  // Operator names are matched with their case. A cumulative objective adds up the amounts of its
  // parts instead of counting those met: 4 + 4 + 4 = 12.
  Expect({{"Complex", R"("operatorType": "and",)" + three, 3, 2, false},
          {"Complex", R"("operatorType": "or",)" + three, 1, 1, true},
          {"Complex", R"("operatorType": "and",)" + withGap, 2, 1, false},
          {"Complex", R"("operatorType": "and", "objectives": [])", 0, 0, false},
          {"Complex", R"("operatorType": "or", "objectives": [])", 1, 0, false},
          {"Complex", R"("operatorType": "AND",)" + three, 0, 0, false, R"(unsupported operator type "AND")"},
          {"Complex", R"("operatorType": "or")", 0, 0, false, R"("objectives" field)"},
          {"Complex", three, 0, 0, false, R"("operatorType" field)"},
          {"Cumulative", R"("requiredAmount": 10,)" + three, 10, 12, true},
          {"Cumulative", R"("requiredAmount": 10,)" + withGap, 10, 4, false},
          {"Cumulative", three, 0, 12, false, R"("requiredAmount" field)"},
          {"Cumulative", R"("requiredAmount": 10)", 10, 0, false, R"("objectives" field)"},
          {"Prerequisite", R"("prereq": { "$type": "StatisticPrerequisite", "name": "Words", "value": 4 })",
           1, 1, true},
          {"Prerequisite", R"("prereq": { "$type": "DisabledPrerequisite" })", 1, 0, false},
          {"Prerequisite", "", 1, 0, false, R"("prereq" field)"}});
}

TEST_F(ObjectivesInPlay, AListPassesUnlessOneOfItsObjectivesFails) {
  const auto met = ReadJson<IObjective>(Words(4)), open = ReadJson<IObjective>(Words(5));
  // An empty list passes and a null entry is skipped, in contrast to the composites, where a null
  // part counts as unmet.
  EXPECT_TRUE(ObjectiveHelper::CheckObjectives({}) && ObjectiveHelper::CheckObjectives({nullptr, met}));
  EXPECT_FALSE(ObjectiveHelper::CheckObjectives({met, open}));

  const Objectives list{nullptr, Read("Complex"), met, open};
  // A type that isn't in the list gives null without harm from the null entry. With two statistics
  // in the list the first one is returned, and the ambiguity is logged.
  EXPECT_EQ(ObjectiveHelper::GetObjective<CumulativeObjective>(list), nullptr);
  EXPECT_EQ(ObjectiveHelper::GetObjective<StatisticObjective>(list), met);
  EXPECT_EQ(CountLogged("Multiple instances of StatisticObjective detected"), 1);
}

TEST_F(ObjectivesInPlay, EachKindNamesItsStatisticAndDescribesItself) {
  // The descriptions are regular expressions that must match the whole text, which leaves room for
  // whatever surrounds the 7 in the resource rows. A pattern without a location gets "aw" in its
  // statistic's name. In the last row the replacement key letterSet is filled with the localized
  // resource name, and the entry with the empty key must be dropped.
  const struct {
    const char *type, *members, *statistic, *description;
  } cases[] = {
      {"Statistic", R"("name": "X", "value": 1234567)", "X", "Reach 1,234,567"},
      {"WordLengthStatistic", R"("length": 5, "value": 3)", "SpellWordLength_5",
       "Spell 3 words of 5\u00A0letters"},
      {"LetterPatternStatistic", R"("pattern": "QU", "value": 2)", "SpellWordPattern_QU_aw",
       "Spell 2 words with QU in them"},
      {"LetterPatternStatistic",
       R"("pattern": "ING", "location": "ew", "value": 2, "localizationKey": "EndsWith")",
       "SpellWordPattern_ING_ew", "Spell 2 words that end in ING"},
      {"LetterSetUsageStatistic", R"("letterSet": "Vowels", "value": 9)", "Vowels_LetterSetUsage",
       "Use 9 vowels in your words"},
      {"ResourceCollectedStatistic", R"("resourceName": "Premium", "value": 7)", "Resource_Premium_Earned",
       "Collect .*7.*"},
      {"ResourceCollectedStatistic",
       R"("resourceName": "Premium", "gameMode": "BlitzMode", "value": 7, "localizationKey": "ResourceCollectedInMode")",
       "Resource_Premium_BlitzMode_Earned", "Blitz: collect .*7.*"},
      {"Statistic", R"("name": "X", "value": 4, "localizationKey": "LetterSetUsageStatisticObjective",
                       "localizationReplacementKeys": { "": "Nothing", "letterSet": "ResourceName_Premium" })",
       "X", "Use 4 Gems in your words"}};
  for (const auto& [type, members, statistic, description] : cases) {
    // Null if the type were no statistic objective, so the rows must name only such types.
    const auto objective = std::dynamic_pointer_cast<BaseStatisticObjective>(Read(type, members));
    EXPECT_EQ(objective->GetStatisticName(), statistic);
    EXPECT_THAT(objective->Localize(), testing::MatchesRegex(description));
    EXPECT_FALSE(objective->GetLocalizationReplacements().contains(""));
  }
}

TEST(TrophyObjectives, TellTrophiesThatAreReadyFromThoseThatAreClaimed) {
  using Trophies::Counting;
  Stage stage;
  Trophies::Provide(
      stage,
      {Trophies::Category(
          "Daily",
          {Counting("Ready", "A", {1, 2, 3}), Counting("Complete", "A", {1, 2, 3}),
           Counting("Begun", "A", {1, 2}),
           R"({ "name": "All", "objectives": [{ "$type": "TrophiesAllAchievedObjective", "trophyCategory": "Daily" }] })"})});
  stage.Start();
  const TrophyModels& daily = *TrophyManager::instance().GetActiveTrophiesInCategory("Daily");
  // One step for Ready and Begun and two for Complete. Then the first two are marked as ready, but
  // only Complete goes on to be completed, which separates achieved from claimed.
  for (const int trophy : {0, 1, 1, 2}) daily[trophy]->UpdateTiers(/*isCompleted=*/false);
  daily[0]->readyForClaim = daily[1]->readyForClaim = true;
  daily[1]->UpdateTiers(/*isCompleted=*/true);

  // Ready and Complete are achieved, and Complete alone is claimed. The 8 required are the tiers 3
  // + 3 + 2; the trophy All, which itself holds such an objective, isn't counted in. A category
  // without trophies has 0 of 0 and doesn't pass.
  Expect({{"TrophiesAchieved", R"("trophyCategory": "Daily", "count": 2)", 2, 2, true},
          {"TrophiesClaimed", R"("trophyCategory": "Daily", "count": 2)", 2, 1, false},
          {"TrophiesAllAchieved", R"("trophyCategory": "Daily")", 8, 6, false},
          {"TrophiesAllAchieved", R"("trophyCategory": "Weekly")", 0, 0, false},
          {"TrophiesClaimed", R"("trophyCategory": "Daily")", 0, 1, false, R"("count" field)"},
          {"TrophiesAchieved", R"("count": 2)", 2, 0, false, R"("trophyCategory" field)"}});
}

TEST(LetterSets, AWordCountsItsLettersOfASetAndOnceForAPattern) {
  Stage stage;
  // The set Odd contains characters with a special meaning inside the brackets of a regular
  // expression, and they must be taken literally.
  stage.Provide("data/config/LetterSetsConfig.json",
                R"({ "letterSets": { "Vowels": "aeiou", "Odd": "]^-N" } })");
  // Case doesn't matter, so "banana" has two letters of Odd and "BANANA" three vowels. A pattern
  // counts once per word, even though SINGING contains it twice. With "ew" it has to end the word
  // and with "sw" to start it; another location counts nothing and is reported.
  const struct {
    const char *type, *members, *word;
    int count;
    const char* warning = nullptr;
  } cases[] = {{"LetterSetUsage", R"("letterSet": "Vowels")", "BANANA", 3},
               {"LetterSetUsage", R"("letterSet": "Odd")", "banana", 2},
               {"LetterSetUsage", R"("letterSet": "None")", "BANANA", 0, "data is not set for None"},
               {"LetterSetUsage", R"("letterSet": "Vowels")", "", 0, "word is not set"},
               {"LetterPattern", R"("pattern": "ing")", "SINGING", 1},
               {"LetterPattern", R"("pattern": "ING", "location": "ew")", "singing", 1},
               {"LetterPattern", R"("pattern": "ING", "location": "ew")", "INGOT", 0},
               {"LetterPattern", R"("pattern": "ING", "location": "sw")", "INGOT", 1},
               {"LetterPattern", R"("pattern": "ING", "location": "sw")", "SING", 0},
               {"LetterPattern", R"("pattern": "ING", "location": "in")", "SING", 0,
                "compare type in is not supported"},
               {"LetterPattern", "", "SING", 0, "pattern is not set"}};
  for (const auto& [type, members, word, count, warning] : cases) {
    ForgetLogged();
    // Together with the ending that Read() adds, "LetterSetUsage" becomes
    // "LetterSetUsageStatisticObjective".
    const auto objective = Read(type + std::string("Statistic"), members);
    const auto* letters = dynamic_cast<const IStatisticObjectiveLettersEvaluator*>(objective.get());
    EXPECT_EQ(LetterSetsHelper::GetLetterSetPatternCount(letters, word), count) << members << word;
    EXPECT_EQ(HasLogged(warning ? warning : "warning"), warning != nullptr) << members << word;
  }
}
