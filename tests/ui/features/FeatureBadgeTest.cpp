/*
 * Puts one feature button with a badge corner on a bare stage and checks how its count is shown,
 * capped, summed and recycled. LetterCountingBadge and LetterboxButton stand in for real features:
 * the tests write their plain fields, and the widgets read these through the overridden methods.
 * Nothing tells the widgets of such a write, so Count() asks for a recount and then waits for it.
 */
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/features/Badge.h"
#include "ui/features/BadgeHelper.h"
#include "ui/features/BaseFeatureBadge.h"
#include "ui/features/BaseTimerFeatureButton.h"
#include "ui/features/FeatureButtonsPanel.h"

/// Counts one letter a frame.
class LetterCountingBadge : public BaseFeatureBadge {
 public:
  int letters = 0, counts = 0;

  // Takes one frame per letter, so a test can step in while a count is still running. The loop
  // copies letters at its start, so a later change to that field affects the next run alone. The
  // counts field goes up before the first suspension and so tells how many runs have begun.
  Routine RefreshBadgeCount() override {
    ++counts;
    for (int left = letters; left > 0 && !CheckRefreshMaxCount(); --left) {
      ++m_refreshBadgeCount;
      co_await NextFrame();
    }
  }

  BOOST_DESCRIBE_CLASS(LetterCountingBadge, (BaseFeatureBadge), (), (), ())
};

class LetterboxButton : public BaseTimerFeatureButton {
 public:
  bool visible = true, unlocked = true;
  int64_t seconds = 0;

  bool IsVisible() const override { return visible; }
  bool IsUnlocked() const override { return unlocked; }
  int64_t GetTimer() const override { return seconds; }

  BOOST_DESCRIBE_CLASS(LetterboxButton, (BaseTimerFeatureButton), (), (), ())
};

REGISTER_TYPE(LetterCountingBadge)
REGISTER_TYPE(LetterboxButton)

namespace {

class FeatureBadges : public testing::Test {
 protected:
  void SetUp() override {
    stage.Start().Show(R"({ "name": "Group", "components": { "FeatureButtonsPanel": {} }, "children": [
      { "name": "Letterbox", "template": "FeatureSideButton",
        "components": { "LetterboxButton": { "lockButton": "Lock", "timerPanel": "Timer", "timerText": "Timer" } },
        "children": [ { "name": "Lock", "components": { "Button": {} } },
                      { "name": "Timer", "components": { "Label": {} } },
                      { "name": "BadgeCorner", "components": { "LetterCountingBadge": {} } } ] } ] })");
    button = World::Find<LetterboxButton>();
    counter = World::Find<LetterCountingBadge>();
    group = button->GetComponentInAncestors<FeatureButtonsPanel>();
  }

  void Count(int letters) {
    counter->letters = letters;
    counter->ForceRefreshOnNextUpdate();
    stage.Wait(3);
  }
  Badge* Shown() const { return counter->GetComponentInChildren<Badge>(); }

  Stage stage;
  Ref<LetterboxButton> button;
  Ref<LetterCountingBadge> counter;
  Ref<FeatureButtonsPanel> group;
};

TEST_F(FeatureBadges, ShowTheCountUpToTheMaximumAndStopCountingThere) {
  Count(99);
  EXPECT_EQ(Shown()->countText->GetText(), "99");
  stage.Wait(5);
  // CheckRefreshMaxCount() ends the loop at 100, one more than the label can name, which is how
  // "99+" is told from an exact 99.
  Count(5000);
  stage.WaitUntil([&] { return counter->badgeCount() == 100; }, "the count to stop");
  stage.Wait(0.1f);
  EXPECT_EQ(Shown()->countText->GetText(), "99+");
  EXPECT_GT(Shown()->Place().Size().x, Shown()->countText->Place().Size().x + 19);
}

TEST_F(FeatureBadges, GoBackToThePoolAtNoneAndWhenTheirOwnerDies) {
  Count(2);
  // Taken while the badge is still in the corner, because Shown() gives null once the count is
  // zero.
  Ref<Badge> badge = Shown();
  Count(0);
  EXPECT_FALSE(Shown());
  EXPECT_TRUE(badge) << "lives on, for whoever needs one next";
  Count(2);
  badge = Shown();
  EXPECT_EQ(badge->countText->GetText(), "2");

  // Takes the button and its corner along; the badge outlives them only if it was moved out first.
  group->Owner().Destroy();
  stage.Wait(0.1f);
  EXPECT_TRUE(badge);
}

TEST_F(FeatureBadges, ARecountAskedForDuringOneFollowsIt) {
  Count(0);
  counter->letters = 10;
  counter->ForceRefreshOnNextUpdate();
  stage.Wait(0.1f);
  // Read while the run for ten letters is meant to be under way. One more run shows that the
  // second request was neither lost nor doubled, and the 3 that it started from zero.
  const int counts = counter->counts;
  Count(3);
  EXPECT_EQ(counter->counts, counts + 1);
  EXPECT_EQ(counter->badgeCount(), 3);
}

TEST_F(FeatureBadges, ACountThatWasCutOffDoesNotBlockTheNext) {
  counter->letters = 40;
  counter->ForceRefreshOnNextUpdate();
  stage.Wait(0.1f);
  group->Owner().SetActive(false);
  group->Owner().SetActive(true);
  EXPECT_EQ(counter->badgeCount(), 0);
  stage.WaitUntil([&] { return counter->badgeCount() == 40; }, "the next count", 7);
}

TEST_F(FeatureBadges, OnlyAnOpenFeatureTakesTapsCountsAndShowsItsTime) {
  Count(4);
  // This is 10740 seconds, a minute short of three hours; the label is to say "2h", without
  // rounding up.
  button->seconds = 2 * 3600 + 59 * 60;
  const struct {
    bool visible, unlocked;
    FeatureButtonState state;
  } cases[] = {{false, true, FeatureButtonState::Invisible},
               {true, false, FeatureButtonState::Locked},
               {true, true, FeatureButtonState::Active}};
  // The open case comes last, so that the timer text read after the loop is that of an active
  // button.
  for (const auto& [visible, unlocked, state] : cases) {
    button->visible = visible;
    button->unlocked = unlocked;
    stage.Wait(1.1f);
    const bool open = visible && unlocked;
    EXPECT_EQ(button->state(), state);
    EXPECT_EQ(button->iconImage->IsActive(), open);
    EXPECT_EQ(button->IsActive() && button->featureButton->IsInteractable(), open);
    EXPECT_EQ(button->lockButton->IsActive(), visible && !unlocked);
    EXPECT_EQ(button->timerPanel->IsActive(), open);
    EXPECT_EQ(group->GetBadgeCount(), open ? 4 : 0);
  }
  EXPECT_EQ(button->timerText->GetText(), "2h");
}

TEST_F(FeatureBadges, StayAsTheyAreWhileSwitchedOff) {
  Count(4);
  // A prerequisite that fails switches the badges off, so the count to zero below must leave the
  // old 4 standing.
  BadgeHelper::GetConfig()->prereqs = {ReadJson<IPrerequisite>(R"({ "$type": "DisabledPrerequisite" })")};
  Count(0);
  ASSERT_TRUE(Shown());
  EXPECT_EQ(Shown()->count(), 4);
}

}  // namespace
