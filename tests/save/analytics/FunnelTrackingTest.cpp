/*
 * Checks how funnel steps are looked up in the configuration and reported as rows of
 * tutorial_step_ends. A test gives its own document to Start or reads the game's, tracks steps by
 * funnel and number or by record, and compares the rows that reached the publisher.
 */
#include <fmt/core.h>

#include "economy/conditions/BasePrerequisite.h"
#include "platform/LocalPublisher.h"
#include "save/analytics/FunnelTrackingHelper.h"
#include "stage/Services.h"

using namespace FunnelTrackingHelper;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Unmet : BasePrerequisite {
  bool Check() const override { return false; }
};

struct Funnel : testing::Test {
  void Start(const std::string& document) {
    // The document must be in place before the service starts and the configuration is used.
    stage.Provide("data/config/FunnelTrackingConfig.json", document);
    StartHarbinda(stage);
  }
  static std::vector<std::string> Reported() {
    std::vector<std::string> steps;
    for (const Value& row : LocalPublisher::instance().Events("tutorial_step_ends"))
      steps.push_back(fmt::format("{} {}", row["description"].ToText(), row["step_number"].ToInt()));
    return steps;
  }

  Stage stage;
  const std::shared_ptr<FunnelStepConfig> record =
      std::make_shared<FunnelStepConfig>(FunnelStepConfig{.description = "own", .step = 7});
};

TEST_F(Funnel, AStepFoundByItsPlaceKeepsTheNumber) {
  Start(R"({ "funnels": { "Way": [ { "description": "a", "step": 10 }, { "description": "b", "step": 20 },
                                   { "description": "c" }, null ] } })");
  // A step's own number is tried before its place. So 20 finds b, and 2 finds b as the second
  // entry but is reported as 2. Repeating 20 is silent, while repeating 2 reports again. The null
  // entry, 5, 0 and -1 report nothing.
  for (const int step : {20, 2, 20, 2, 3, 4, 5, 0, -1, 10}) TryTrackFunnelStep("Way", step);
  TryTrackFunnelStep("Unknown", 1);
  EXPECT_THAT(Reported(), ElementsAre("b 20", "b 2", "b 2", "c 3", "a 10"));
}

TEST_F(Funnel, AnUnmetConditionSilencesBothForms) {
  Start(R"({ "funnels": { "Way": [ { "step": 10 } ] } })");
  GetConfig()->prereqs.push_back(std::make_shared<Unmet>());
  TryTrackFunnelStep("Way", 1);
  TryTrackFunnelStep(record);
  EXPECT_THAT(Reported(), IsEmpty());
  // The condition stops only the reporting; the steps can still be read, and asking for 1 has not
  // changed the 10.
  EXPECT_EQ(GetFunnelStepConfigs("Way")[0]->step, 10);
}

TEST_F(Funnel, RecordsAreReportedWithoutTheDocument) {
  Start("");
  TryTrackFunnelStep("Crosswords", 1);
  TryTrackFunnelStep(nullptr);
  TryTrackFunnelStep(record);
  EXPECT_THAT(Reported(), ElementsAre("own 7"));
}

// Adding or removing a step in the game's document means changing the length here too.
TEST_F(Funnel, TheGamesFunnelsAreNumberedThroughToTheirFinalStep) {
  const std::pair<std::string, int> funnels[] = {
      {"Crosswords", 48}, {"DailyChallenge", 26}, {CHARACTER_SYSTEM, 14}};
  for (const auto& [type, length] : funnels) {
    const FunnelSteps steps = GetFunnelStepConfigs(type);
    ASSERT_EQ(std::ssize(steps), length) << type;
    for (int number = 1; const auto& step : steps) {
      EXPECT_EQ(step->type, type);
      EXPECT_EQ(step->isFinal, number == length);
      // The increment comes last because isFinal above is compared with the same number.
      EXPECT_EQ(step->step, number++);
    }
  }
}

}  // namespace
