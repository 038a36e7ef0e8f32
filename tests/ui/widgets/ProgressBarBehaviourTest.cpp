/*
 * Checks a progress bar of maximum 10 in its two ways of changing: a direct jump, which raises no
 * events, and a run to a target, which reports start, steps and completion. The fixture's handlers
 * gather these reports in a string and a list that the tests compare.
 */
#include "engine/core/Clock.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/widgets/ProgressBarBehaviour.h"

namespace {

class ValueBar : public testing::Test {
 protected:
  ValueBar() {
    bar.SetMaxValue(10);
    bar.onTweenStartEvent.Add([this](auto&) { told += "start "; });
    bar.onTweenUpdateEvent.Add([this](auto& running) { steps.push_back(running.currentValue()); });
    bar.onTweenCompleteEvent.Add([this](auto&) { told += "complete"; });
  }
  float Filled() const { return bar.fill->Place().Size().x / bar.Place().Size().x; }

  // Order matters here: the bar is created through the stage, so the stage must be declared first.
  Stage stage;
  ProgressBarBehaviour& bar = *stage
                                   .Show(R"({ "template": "LoadingBar",
    "components": { "ProgressBarBehaviour": { "label": "Text" } },
    "children": [ { "name": "Text", "template": "BodyText" } ] })")
                                   .GetComponent<ProgressBarBehaviour>();
  std::string told;
  std::vector<float> steps;
};

TEST_F(ValueBar, ShowsItsValueWithinItsRange) {
  // Values are held between 0 and the maximum, so 15 reads as 10. Whole numbers round only the
  // text, a half going to the even neighbour (2.5 to 2, 3.5 to 4), while the fill keeps the exact
  // share, 0.35 for 3.5.
  const struct {
    float value, filled;
    bool whole;
    const char* text;
  } cases[] = {{2.5f, 0.25f, true, "2/10"},
               {3.5f, 0.35f, true, "4/10"},
               {15, 1, true, "10/10"},
               {-1, 0, true, "0/10"},
               {2.5f, 0.25f, false, "2,5/10"}};
  Device::Profile().decimalSeparator = ",";
  for (const auto& [value, filled, whole, text] : cases) {
    bar.displayWholeNumbers = whole;
    bar.SetCurrentValue(value);
    EXPECT_EQ(bar.label->GetText(), text);
    EXPECT_NEAR(Filled(), filled, 0.001) << text;
  }

  bar.textFormatter = [](const auto& shown) { return std::to_string(int(shown.maxValue())) + " to go"; };
  // With a maximum of zero there is no share to work out, and the fill must be empty.
  bar.SetMaxValue(0);
  EXPECT_EQ(bar.label->GetText(), "0 to go");
  EXPECT_EQ(Filled(), 0);
  EXPECT_EQ(told, "");
}

TEST_F(ValueBar, RunsToItsTargetAlsoWhileTheGameIsPaused) {
  Clock::SetTimeScale(0);
  bar.SetCurrentValue(3);
  // The target equals the current value, so no run begins.
  bar.SetTweenValue(3);
  EXPECT_EQ(told, "");

  // Both calls lead to 10, the first by the limit, so the second must not start another run.
  bar.SetTweenValue(15);
  bar.SetTweenValue(10);
  stage.Wait(0.6f);
  EXPECT_EQ(told, "start ");
  stage.Wait(0.2f);
  EXPECT_EQ(told, "start complete");
  EXPECT_TRUE(std::is_sorted(steps.begin(), steps.end()));
  EXPECT_EQ(bar.currentValue(), 10);
  EXPECT_FALSE(bar.tweenValue());
}

TEST_F(ValueBar, AJumpEndsARunWithoutCompletingIt) {
  bar.SetTweenValue(7);
  stage.Wait(0.2f);
  bar.SetCurrentValue(5);
  // Longer than a run takes: one that had gone on would have left 5 and reported its completion.
  stage.Wait(1);
  EXPECT_EQ(bar.currentValue(), 5);
  EXPECT_EQ(told, "start ");
}

}  // namespace
