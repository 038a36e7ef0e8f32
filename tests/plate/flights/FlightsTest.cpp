/*
 * Checks the pictures that fly to a counter, the texts that rise and fade, and the bar that drains
 * by itself. The flight tests share a fixture with two counters that answer to the same name, one
 * of them inactive, and each calls Start itself so that the device can be set up beforehand. Many
 * checks are pairs of short waits, one just before a landing or an end and one just after, so they
 * depend on the lengths of the animations.
 */
#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "plate/flights/BonusProgressBar.h"
#include "plate/flights/Doober.h"
#include "plate/flights/DooberPanel.h"
#include "plate/flights/UIFlyUp.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/IDooberTarget.h"

namespace {

// Offers itself as a target under one name and returns null for others, which is how a test gets a
// flight without a target.
struct ClockCounter : Component, IDooberTarget {
  SceneObject* TryGetDooberTarget(const std::string& name) override {
    return name == "BlitzTime" ? &Owner() : nullptr;
  }

  BOOST_DESCRIBE_CLASS(ClockCounter, (Component), (), (), ())
};

struct Doobers : testing::Test {
  Stage stage;
  Ref<DooberPanel> panel;
  Ref<SceneObject> counter;

  void Start() {
    // The template carries a sprite of its own, so that a test can tell it from one passed to
    // AddDoobers.
    stage.Provide("data/templates/Doober.json", R"({ "name": "Doober",
      "components": { "Image": { "sprite": "StarGold" }, "Doober": { "image": "" } } })");
    panel = stage.Start().WaitFor<DooberPanel>();
    // The inactive counter comes first and stands elsewhere, so a search that ignored activity
    // could be noticed by where the flight ends.
    AddCounter({-300, 0}).SetActive(false);
    counter = AddCounter({300, 700});
  }

  SceneObject& AddCounter(Vector2 position) {
    SceneObject& object = SceneObject::Create("Counter", panel->Owner().Parent());
    object.AddComponent<ClockCounter>().Place().SetAnchoredPosition(position);
    return object;
  }

  std::vector<Doober*> Flying() const { return panel->Owner().GetComponentsInChildren<Doober>(); }

  // True only while the sound is playing, so a test has to look soon after the landing.
  static bool IsLandingHeard() {
    return std::ranges::any_of(
        AudioManager::instance().Owner().GetComponentsInChildren<AudioSource>(),
        [](const AudioSource* source) { return source->IsPlaying() && source->clip->name == "Sound_Land"; });
  }
};

}  // namespace

REGISTER_TYPE(ClockCounter)

TEST_F(Doobers, AtMostTenFlyToTheActiveViewThatTakesTheirNameAndGoBackToThePool) {
  Start();
  panel->AddDoobers("BlitzTime", Sprite::Load("GemBlue"), 25, nullptr);
  // They set out one after another: a single one at first, and ten after a second and a half
  // although 25 were asked for.
  EXPECT_EQ(Flying().size(), 1u);
  stage.Wait(1.5f);
  ASSERT_EQ(Flying().size(), 10u);
  // The first has reached the active counter and is still among the flying; it goes back to the
  // pool later.
  EXPECT_LT((Flying().front()->Place().Position() - counter->placement.Position()).Length(), 0.1f);
  EXPECT_EQ(Flying().back()->image->GetSprite()->name, "GemBlue");
  stage.Wait(1.6f);
  EXPECT_EQ(AssetPoolManager::instance().GetPoolCount("Doober"), 10);

  // This one comes from the pool, where the last flight left it with another sprite. Passing no
  // sprite must bring back the template's own, at full scale.
  panel->AddDoobers("", nullptr, 1, nullptr, counter);
  EXPECT_EQ(Flying().at(0)->image->GetSprite()->name, "StarGold");
  EXPECT_EQ(Flying().at(0)->Place().Scale(), (Vector2{1, 1}));
}

TEST_F(Doobers, AreHeardSoftlyWhenTheySetOffAndThenWhenTheyLand) {
  Start();
  panel->AddDoobers("BlitzTime", nullptr, 1, nullptr);
  EXPECT_FALSE(IsLandingHeard());
  // Still on its way at 1.3 seconds and landed by 1.5, so the sound belongs to the landing and not
  // to the start.
  stage.Wait(1.3f);
  EXPECT_FALSE(IsLandingHeard());
  stage.Wait(0.2f);
  EXPECT_TRUE(IsLandingHeard());
}

TEST_F(Doobers, WaitForTheCameraAndOutliveTheirTarget) {
  Start();
  // Copied now, because the counter is destroyed before the flight ends and its place is still
  // where the flight must arrive.
  const Vector2 target = counter->placement.Position();
  panel->AddDoobers("BlitzTime", nullptr, 2, nullptr);
  ViewManager::instance().SetMainCameraEnabled(false);
  counter->Destroy();
  stage.Wait(1);
  // The second has not set out after a whole second, since the camera is off.
  EXPECT_EQ(Flying().size(), 1u);

  ViewManager::instance().SetMainCameraEnabled(true);
  stage.Wait(1.6f);
  ASSERT_EQ(Flying().size(), 1u);
  EXPECT_LT((Flying().front()->Place().Position() - target).Length(), 0.1f);
}

TEST_F(Doobers, AreNeitherSeenNorHeardOnceTheirDialogCloses) {
  Start();
  auto& dialog = *ViewManager::instance().StackDialog<ConfirmDialog>(/*hideCurrentDialog=*/false);
  // The target is a button inside the dialog, which ties the flight to that dialog.
  panel->AddDoobers("BlitzTime", nullptr, 1, nullptr, dialog.acceptButton->Owner());
  stage.Wait(0.5f);
  ASSERT_EQ(Flying().size(), 1u);
  EXPECT_EQ(Flying().front()->Place().Scale(), (Vector2{1, 1}));

  dialog.Close(/*skipTween=*/false);
  stage.Wait(0.2f);
  ASSERT_EQ(Flying().size(), 1u);
  // The picture still exists once the dialog closes, but at scale zero it cannot be seen.
  EXPECT_EQ(Flying().front()->Place().Scale(), (Vector2{0, 0}));
  // WaitUntil throws when its time is up, so the exception is the proof that no landing was heard.
  EXPECT_THROW(stage.WaitUntil(IsLandingHeard, "the landing", 1.5f), StageError);
}

TEST_F(Doobers, WithoutATargetThereIsOnlyAWarningAndWithoutAnAmountOnlyTheSound) {
  Start();
  // No counter answers to this name, so there is a warning and neither a picture nor a sound.
  panel->AddDoobers("BlitzPoints", nullptr, 3, nullptr);
  EXPECT_TRUE(HasLogged("Cannot add generic doobers; target transform is null."));
  EXPECT_FALSE(IsLandingHeard());
  // The target exists but the amount is 0, so the sound plays at once, with no flight to wait for.
  panel->AddDoobers("BlitzTime", nullptr, 0, nullptr);
  EXPECT_TRUE(IsLandingHeard() && Flying().empty());
}

TEST_F(Doobers, ALowEndDeviceGetsOnlyTheSound) {
  // Set before Start, so that the game runs with the small memory from the beginning.
  stage.Use({.memory = 256});
  Start();
  panel->AddDoobers("BlitzTime", nullptr, 3, nullptr);
  EXPECT_TRUE(IsLandingHeard() && Flying().empty());
}

TEST(UIFlyUp, RisesAndFadesAfterItsDelayAndComesBackAsNew) {
  Stage stage;
  SceneObject& parent = stage.Start().Show(R"({ "name": "Parent" })");
  UIFlyUp& flyUp = *UIFlyUp::CreateAndAttachBonus(
      parent, {.text = "+5", .iconSprite = Sprite::Load("GemBlue"), .delay = 0.5f, .offset = {10, 20}},
      "UIFlyUp");
  const Placement& container = flyUp.containerTransform->placement;
  stage.Wait(0.4f);
  // At 0.4 seconds the delay of 0.5 is not over, and the text rests at its offset.
  EXPECT_EQ(container.LocalPosition(), (Vector2{10, 20}));
  // The rest of the delay and half of the animation: half the way up and half faded. The
  // tolerances allow for whole frames.
  stage.Wait(0.1f + flyUp.animationTime / 2);
  EXPECT_NEAR(container.LocalPosition().y, 20 + flyUp.delta.y / 2, 5);
  EXPECT_NEAR(flyUp.alphaCanvasGroup->alpha, 0.5f, 0.05f);
  stage.Wait(flyUp.animationTime);
  EXPECT_EQ(parent.ChildCount(), 0);

  // The same object comes back from the pool, so its faded alpha must be reset and the icon of its
  // first use hidden.
  EXPECT_EQ(UIFlyUp::CreateAndAttachBonus2(parent, {.text = "Go"}, "UIFlyUp"), &flyUp);
  EXPECT_TRUE(flyUp.alphaCanvasGroup->alpha == 1 && !flyUp.icon->IsActive());
  EXPECT_EQ(UIFlyUp::CreateAndAttachBonus(parent, {}, "Pictogram"), nullptr);
  EXPECT_TRUE(HasLogged("Template is missing UIFlyUp component."));
  stage.Wait(2.9f);
  // The failed call has put its object under the parent too, which makes two children; both are
  // gone by 3.1 seconds.
  EXPECT_EQ(parent.ChildCount(), 2);
  stage.Wait(0.2f);
  EXPECT_EQ(parent.ChildCount(), 0);
}

TEST(BonusProgressBar, IsSeenWhileItDrainsAndStandsStillWhenPaused) {
  Stage stage;
  auto& bar = Template<BonusProgressBar>("BonusProgressBar").Copy();
  int updates = 0;
  bar.currentValueUpdatedEvent.Add([&](BonusProgressBar&) { ++updates; });
  bar.Populate(/*decrementPerSecond=*/10);
  EXPECT_EQ(bar.canvasGroup->alpha, 0);

  // Shown as 50%, so the fraction is cut off and not rounded. While paused the bar is visible but
  // neither drains nor raises its event.
  bar.IncrementCurrentValue(50.9f);
  bar.Pause();
  stage.Wait(0.25f);
  EXPECT_EQ(stage.Find<Label>("Percent").GetText(), "50%");
  EXPECT_TRUE(bar.canvasGroup->alpha == 1 && updates == 0);

  bar.Unpause();
  // 50.9 at 10 a second last 5.09 seconds: a little is left after five, and after half a second
  // more the bar is empty and hidden.
  stage.Wait(5);
  EXPECT_TRUE(bar.currentValue() > 0 && bar.canvasGroup->alpha == 1 && updates > 0);
  stage.Wait(0.5f);
  EXPECT_TRUE(bar.currentValue() == 0 && bar.canvasGroup->alpha == 0);
}
