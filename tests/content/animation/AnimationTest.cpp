/*
 * Tests the animation layer on a small badge whose controller is supplied as JSON. Show places a
 * badge with a QuorvaAnimator, an Animator, a messenger and a RevealWatcher, and the tests then
 * drive parameters, states and time and read the result from the animator, the watcher's count,
 * the images or the log. They cover setting and broadcasting parameters, random fidgets, clip
 * events, playing states by name and the tinting of images.
 */
#include "content/animation/AnimatorManager.h"
#include "content/animation/AnimatorUtil.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Counts its calls. OnRevealDone is listed in the description because the badge's messenger refers
// to it by name.
struct RevealWatcher : Component {
  int calls = 0;
  void OnRevealDone() { ++calls; }
  BOOST_DESCRIBE_CLASS(RevealWatcher, (Component), (OnRevealDone), (), ())
};

/// Sets a parameter below it before any hook has run there.
struct EagerView : Component {
  void OnCreate() override { GetComponentInChildren<QuorvaAnimator>()->SetBool("Select", true); }
  BOOST_DESCRIBE_CLASS(EagerView, (Component), (), (), ())
};

struct Animation : testing::Test {
  Stage stage;

  Animation() {
    // Shine exists only on the second layer and Hurt on both, though only the first layer's Hurt
    // tints images. Reveal and Relay each have an event at half a second: Reveal's goes to
    // registered listeners, Relay's to the messenger.
    stage.Provide("data/animations/TestBadge.json", R"({
      "parameters": { "Select": false, "Fidget": false, "Stage": 0, "Glow": 0.0, "Appear": "trigger" },
      "layers": [
        { "states": {
            "Idle": { "to": { "Reveal": "Appear" } },
            "Reveal": { "clip": { "length": 1, "events": [
              { "time": 0.5, "call": "DispatchAnimationEvent", "with": "CampaignStageRevealDone" } ] } },
            "Relay": { "clip": { "length": 1, "events": [ { "time": 0.5, "call": "InvokeActionOnTarget" } ] } },
            "Hurt": { "behaviours": [ { "$type": "AnimatorSpriteColorChange", "onEnterColor": "red" } ] } } },
        { "states": { "Calm": {}, "Shine": {}, "Hurt": {} } } ] })");
  }
  static std::string Badge(const std::string& triggers = "") {
    // The triggers are spliced in as the inside of a JSON array, so several are separated by
    // commas and none leaves the array empty. Halo starts inactive and blue, which the tint test
    // relies on.
    return R"({ "name": "Badge", "components": { "QuorvaAnimator": { "randomDurationTriggers": [)" +
           triggers +
           R"(] }, "Animator": { "controller": "TestBadge" }, "RevealWatcher": {},
      "AnimationEventMessenger": { "function": "OnRevealDone" } },
      "children": [ { "name": "Face", "components": { "Image": {} } },
                    { "name": "Halo", "active": false, "components": { "Image": { "color": "blue" } } } ] })";
  }
  QuorvaAnimator& Show(const std::string& triggers = "") {
    return *stage.Show(Badge(triggers)).GetComponent<QuorvaAnimator>();
  }
  // Reads from the animator itself, so that it sees what has really arrived there and not what the
  // wrapper was told.
  static bool IsSet(const QuorvaAnimator& badge, const char* name) {
    return badge.animator()->GetBool(Animator::Hash(name));
  }
  /// Game time until the fidget's parameter has this value.
  double SecondsUntilFidget(const QuorvaAnimator& badge, bool value) {
    const double start = Clock::GameTime();
    stage.WaitUntil([&] { return IsSet(badge, "Fidget") == value; }, "the fidget");
    return Clock::GameTime() - start;
  }
};

}  // namespace

REGISTER_TYPE(RevealWatcher)
REGISTER_TYPE(EagerView)

TEST_F(Animation, ParametersAreSetAtOnceAndUnknownOnesSkipped) {
  QuorvaAnimator& badge = Show();
  badge.SetBool("Select", true);
  badge.SetInteger("Stage", 3);
  badge.SetFloat("Glow", 0.5f);
  // The controller has no such parameter. The call must do nothing and, as the empty log below
  // shows, not warn either.
  badge.SetTrigger("Explode");
  EXPECT_TRUE(IsSet(badge, "Select"));
  EXPECT_EQ(badge.animator()->GetInteger(Animator::Hash("Stage")), 3);
  EXPECT_EQ(badge.animator()->GetFloat(Animator::Hash("Glow")), 0.5f);
  EXPECT_TRUE(badge.IsValidParameter("Appear"));
  EXPECT_FALSE(badge.IsValidParameter("Explode"));

  // Neither a disabled animator nor an inactive object takes a value. Both attempts to clear
  // Select are ignored without a warning, so it is still true afterwards.
  badge.animator()->SetEnabled(false);
  badge.SetBool("Select", false);
  badge.animator()->SetEnabled(true);
  badge.Owner().SetActive(false);
  badge.SetBool("Select", false);
  EXPECT_TRUE(IsSet(badge, "Select"));
  EXPECT_THAT(LoggedLines(), IsEmpty());

  // A missing animator, unlike a disabled one, is reported.
  badge.animator()->DestroyNow();
  badge.SetInteger("Stage", 1);
  EXPECT_THAT(LoggedLines(), ElementsAre("warning: Unable to SetInteger for Badge, animator is null."));
}

TEST_F(Animation, AParameterSetWhileTheObjectIsBeingMadeIsNotLost) {
  // The badge is a child of the EagerView, whose OnCreate sets Select while the badge is still
  // being made. The value has to be there once things have settled.
  stage.Show(R"({ "components": { "EagerView": {} }, "children": [)" + Badge() + "] }");
  stage.Wait(0.1f);
  EXPECT_TRUE(IsSet(stage.Find<QuorvaAnimator>("Badge"), "Select"));
}

TEST_F(Animation, ABroadcastReachesThoseThatAreActive) {
  QuorvaAnimator &shown = Show(), &hidden = Show(), &back = Show();
  // A fourth badge is destroyed at once, so the broadcast also has to cope with one that has gone.
  Show().Owner().DestroyNow();
  hidden.Owner().SetActive(false);
  // Switched off and on again before the broadcast, this one must be reached like a badge that was
  // never off.
  back.Owner().SetActive(false);
  back.Owner().SetActive(true);
  AnimatorManager::instance().BroadcastBool("Select", true);
  // Activated only after the broadcast, to show that a missed value is not delivered later.
  hidden.Owner().SetActive(true);
  EXPECT_TRUE(IsSet(shown, "Select") && IsSet(back, "Select"));
  EXPECT_FALSE(IsSet(hidden, "Select"));
}

TEST_F(Animation, AFidgetPulsesForASecondAtRandomIntervals) {
  const auto& badge =
      Show(R"({ "triggerName": "Fidget", "triggerImmediately": true, "minDuration": 2, "maxDuration": 4 })");
  // With triggerImmediately the first pulse comes within a frame or so instead of after 2 to 4
  // seconds.
  EXPECT_LT(SecondsUntilFidget(badge, true), 0.02);
  for (int pulse = 0; pulse < 5; ++pulse) {
    EXPECT_NEAR(SecondsUntilFidget(badge, false), 1, 0.04);
    // The gap between two pulses may last from 0.95 to 3.05 seconds: the 2 to 4 seconds from one
    // start to the next, less the second of the pulse, with a little room for the frames.
    EXPECT_NEAR(SecondsUntilFidget(badge, true), 2, 1.05);
  }
}

TEST_F(Animation, AFidgetInOneLongFrameIsStillSeen) {
  const auto& badge = Show(R"({ "triggerName": "Fidget", "minDuration": 5, "maxDuration": 5 })");
  // One step of 6 seconds covers both the wait of 5 and the pulse of 1. The parameter must still
  // be set at the end of that frame and may fall only in the next.
  World::Step(6);
  EXPECT_TRUE(IsSet(badge, "Fidget"));
  World::Step(0.01);
  EXPECT_FALSE(IsSet(badge, "Fidget"));
}

TEST_F(Animation, FaultyFidgetsWarn) {
  // The first has no name, the second names a parameter that the controller lacks, and the third
  // gives a maximum without a minimum.
  Show(R"({}, { "triggerName": "Dance" }, { "triggerName": "Fidget", "maxDuration": 3 })");
  // Long enough for more than one interval of the default second, so a warning repeated at each
  // pulse would spoil the counts below.
  stage.Wait(2.5f);
  EXPECT_EQ(CountLogged("Unable to initialize random duration trigger; trigger name is empty."), 1);
  EXPECT_EQ(CountLogged("Unable to initialize random duration trigger; trigger name Dance is not valid."), 1);
  // All three lack a valid range, so the two with faulty names are counted here as well.
  EXPECT_EQ(CountLogged("Invalid minimum and/or maximum duration, defaulting to 1 second."), 3);
}

TEST_F(Animation, AClipsEventReachesThoseWhoListen) {
  constexpr auto REVEALED = AnimationEventType::CampaignStageRevealDone;
  auto& manager = AnimatorManager::instance();
  auto& listening = *Show().GetComponent<RevealWatcher>();
  auto& gone = *Show().GetComponent<RevealWatcher>();
  manager.RegisterAnimationEvent(REVEALED, listening, &RevealWatcher::OnRevealDone);
  manager.RegisterAnimationEvent(REVEALED, gone, &RevealWatcher::OnRevealDone);
  // This watcher was registered and taken off again, so its count must stay at 0 while the other's
  // rises.
  manager.DeregisterAnimationEvent(REVEALED, gone, &RevealWatcher::OnRevealDone);

  // A third badge plays the clip: listeners hear of the event whichever object it comes from.
  Show().SetTrigger("Appear");
  // The event sits at 0.5 seconds, so nothing may have arrived after 0.4. After 1.4 the clip is
  // over and must have reported exactly once.
  stage.Wait(0.4f);
  EXPECT_EQ(listening.calls, 0);
  stage.Wait(1);
  EXPECT_EQ(listening.calls, 1);
  EXPECT_EQ(gone.calls, 0);
}

TEST_F(Animation, AMessengerCallsWhatItsTemplateHasWired) {
  QuorvaAnimator& badge = Show();
  // Relay's event calls InvokeActionOnTarget, which leads through the messenger to the function
  // named in the badge's template. Nothing is registered with the manager here.
  AnimatorUtil::TryPlayState(badge.animator(), "Relay");
  stage.Wait(1);
  EXPECT_EQ(badge.GetComponent<RevealWatcher>()->calls, 1);
}

TEST_F(Animation, AStateIsPlayedOnlyWhenTheLayerHasIt) {
  Animator* animator = Show().animator();
  // Shine is only on layer 1, so asking for it on layer 0 fails with a warning and plays nothing.
  EXPECT_FALSE(AnimatorUtil::TryPlayState(animator, "Shine", 0));
  EXPECT_FALSE(AnimatorUtil::TryPlayState(animator, "", 0));
  EXPECT_FALSE(AnimatorUtil::TryPlayState(nullptr, "Idle", 0));
  EXPECT_THAT(LoggedLines(), ElementsAre("warning: Cannot play state; animator does not have state Shine.",
                                         "warning: Cannot play state; animatorName is null or empty.",
                                         "warning: Cannot play state; animator is null."));
  EXPECT_TRUE(AnimatorUtil::TryPlayState(animator, "Shine", 1));
  // Both layers have a Hurt. The call names layer 1, yet the state is expected on layer 0, while
  // layer 1 stays in Shine.
  EXPECT_TRUE(AnimatorUtil::TryPlayState(animator, "Hurt", 1));
  EXPECT_EQ(animator->CurrentState(0) + ' ' + animator->CurrentState(1), "Hurt Shine");

  EXPECT_TRUE(AnimatorUtil::HasParameterOfType(animator, "Appear", ParameterKind::Trigger));
  EXPECT_FALSE(AnimatorUtil::HasParameterOfType(animator, "Appear", ParameterKind::Bool));
}

TEST_F(Animation, ATintedObjectComesOutOfItsPoolClean) {
  QuorvaAnimator& badge = Show();
  badge.animator()->Play("Hurt");
  // Released while still in Hurt, so no change of state has taken the red away. The face must be
  // back at the default colour all the same.
  AssetPoolManager::instance().ReleaseAsset(badge.Owner());
  EXPECT_EQ(stage.Find<Image>("Face").GetColor(), Color());
}

TEST_F(Animation, AStateTintsTheImagesThatAreActive) {
  Animator* animator = Show().animator();
  Image &face = stage.Find<Image>("Face"), &halo = stage.Find<Image>("Halo");
  animator->Play("Hurt");
  // Entering Hurt tints the active face only. The inactive halo keeps its blue.
  EXPECT_EQ(face.GetColor(), (Color{1, 0, 0}));
  EXPECT_EQ(halo.GetColor(), (Color{0, 0, 1}));
  // Now active, the halo is included when the state is left, and it gets the default colour like
  // the face, not its former blue.
  halo.Owner().SetActive(true);
  animator->Play("Idle");
  EXPECT_EQ(face.GetColor(), Color());
  EXPECT_EQ(halo.GetColor(), Color());
}
