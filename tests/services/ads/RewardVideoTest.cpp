#include "content/audio/AudioManager.h"
#include "economy/abilities/AbilityManager.h"
#include "economy/resources/ResourceModel.h"
#include "engine/audio/Audio.h"
#include "foundation/device/LocalPrefsManager.h"
#include "services/ads/AdsFixture.h"
#include "services/ads/OfflineActions.h"
#include "services/ads/OfflineManager.h"
#include "services/ads/RewardVideoManager.h"
#include "stage/Sleep.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RewardVideos : public AdsFixture {
 protected:
  void SetUp() override {
    // Gems pays 7, Hourly may be seen twice within 3600 seconds, Discount grants an ability for
    // 600 seconds, and Once is open while its session counter is below 1.
    stage.Provide("data/config/RewardVideosConfig.json", R"({ "rewardVideos": [
      { "name": "Gems", "rewards": [ { "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 } ] },
      { "name": "Hourly", "prereqs": [
        { "$type": "IntervalCounterPrerequisite", "key": "Hourly", "interval": 3600, "count": 2 } ] },
      { "name": "Discount", "rewards": [
        { "$type": "AbilityReward", "abilityName": "HintCostReduction", "duration": 600 } ] },
      { "name": "Once", "prereqs": [
        { "$type": "SessionCounterPrerequisite", "key": "Once", "comparisonType": "lt", "value": 1 } ] } ] })");
    // The two platforms have different keys, so a test can tell which was used. The "five" token
    // marks the row that is logged at the fifth video.
    stage.Amend("data/config/environment.json",
                R"({ "harbinda": { "adjust": { "appToken": "a", "cpe": { "WATCH_5_REWARDS_ADS": "five" } } },
             "supersonic": { "Android": { "appKey": "key" }, "IPhonePlayer": { "appKey": "other" } } })");
    Home::Start(stage);
    // Read after the start, as the balance that later checks build on.
    gems = Gems();
  }
  static RewardVideoManager& Videos() { return RewardVideoManager::instance(); }
  static bool IsMuted(const std::string& volume) {
    return Mixer::Volume(volume) == AudioManager::VOLUME_MUTE;
  }
  // Returns whether the request was accepted. The callback may come much later, and more than once
  // when a video that was given up plays after all.
  bool Ask(const std::string& name) {
    return Videos().TryDisplayRewardVideo(name, [this](const std::string& video, bool success) {
      ends.push_back(video + (success ? "+" : "-"));
    });
  }
  /// As a service would whose video takes no time, and whose reward follows the closing by so many frames.
  void PlayAtOnce(const std::string& name, int rewardDelay = 0) {
    // The service stays silent by itself, so the video sees just the events that are raised below.
    const Override silent(Ads::Service().mishap, Mishap::Stall);
    ASSERT_TRUE(Ask(name));
    Ads::Service().rewardedVideoOpenedEvent();
    if (rewardDelay == 0) Ads::Service().rewardedVideoRewardedEvent();
    Ads::Service().rewardedVideoClosedEvent();
    if (rewardDelay == 0) return;
    // For a delay of 20 the reward is reported after 19 frames, and one more lets the game take it
    // in.
    Frames(rewardDelay - 1);
    // With NEVER the frames pass all the same, but no reward is reported.
    if (rewardDelay != NEVER) Ads::Service().rewardedVideoRewardedEvent();
    Frames(1);
  }

  // It is also the number of frames that PlayAtOnce waits, so it must stay above the twenty for
  // which the game holds out for a reward.
  static constexpr int NEVER = 30;

  int gems = 0;
  std::vector<std::string> ends;
};

TEST_F(RewardVideos, ComeFromAServiceThatIsStartedWithThisPlatformsKey) {
  EXPECT_EQ(Ads::Service().appKey, "key");
}

TEST_F(RewardVideos, OneThatIsWatchedPaysOnceEvenWhenAllIsReportedTwice) {
  Ads::Service().mishap = Mishap::AnswerTwice;
  EXPECT_EQ(Videos().LocalizeRewardVideoRewardAmount("Gems"), "7");
  ASSERT_TRUE(Ask("Gems"));
  // One video at a time: the manager turns down the second request, and the platform does so too
  // when it is asked directly.
  EXPECT_FALSE(Ask("Once"));
  EXPECT_TRUE(HasLogged("Unable to display reward video; already playing Gems"));
  EXPECT_FALSE(Platform().PlayRewardVideo("Other", "", ""));
  stage.Wait(4.9f);
  EXPECT_THAT(ends, IsEmpty());
  stage.Wait(1);

  EXPECT_THAT(ends, ElementsAre("Gems+"));
  EXPECT_EQ(Gems(), gems + 7);
  EXPECT_EQ(User().GetCounter("AdsWatched"), 1);
  EXPECT_NEAR(User().GetTimer("AnyRewardVideoSeen"), ServerTime(), 1);
  EXPECT_THAT(Rows("ad_start"),
              ElementsAre(R"({"ad_type":"RewardedVideo","is_optional":true,"context_of_offer":"Gems"})"));
  EXPECT_THAT(Rows("ad_end"),
              ElementsAre(R"({"ad_type":"RewardedVideo","reward":"","context_of_offer":"Gems"})"));
  EXPECT_EQ(Events("player_viewed_ad").size(), 1u);
}

TEST_F(RewardVideos, OneThatIsStillOpenHasPaidAndKeepsTheGameSilent) {
  Ads::Service().mishap = Mishap::Stall;
  for (const char* name : {"Gems", "Discount"}) {
    Ask(name);
    Ads::Service().rewardedVideoOpenedEvent();
    Ads::Service().rewardedVideoRewardedEvent();
    // Paid on the reward event, before the video closes. The sum is the same in the second round,
    // because Discount gives no gems.
    EXPECT_EQ(Gems(), gems + 7);
    EXPECT_TRUE(IsMuted("MusicVolume"));
    if (name == std::string("Discount"))
      EXPECT_EQ(AbilityManager::instance().GetDurationRemaining("HintCostReduction"), 600);
    Ads::Service().rewardedVideoClosedEvent();
    Frames(30);
    EXPECT_FALSE(IsMuted("MusicVolume"));
  }
  EXPECT_THAT(ends, ElementsAre("Gems+", "Discount+"));
}

TEST_F(RewardVideos, AnotherPlayerWhoSignsInMeanwhileWaitsForTheEnd) {
  Accounts().SignIn("Ann");
  Settle();
  const std::string ann = Client().playFabId;
  // Ann has a balance of her own, so the one from SetUp no longer serves.
  gems = Gems();
  Ask("Gems");
  stage.Wait(1);
  Accounts().SignIn("Bob");
  // Four seconds into the video Ann must still be signed in, as a change of player now would cost
  // her the reward.
  stage.Wait(3);
  EXPECT_EQ(Client().playFabId, ann);
  stage.WaitUntil([&] { return Client().playFabId != ann; }, "the other player");
  Settle();
  // The balance is read from Ann's stored save, since the game belongs to Bob by now.
  EXPECT_EQ(UserModel::Deserialize(Stored("user", ann))->resources.at("Premium")->amount, gems + 7);
}

TEST_F(RewardVideos, OneThatFailsInAnyWayEndsOnceAndGivesNothing) {
  // Each case sets how the service behaves, what the player does meanwhile and which message is
  // expected, an empty one meaning no dialog.
  const struct {
    Mishap mishap;
    std::function<void()> play;
    const char* comment = "";
  } cases[] = {
      {Mishap::None, [&] { Ads::SkipVideo(stage); }},
      {Mishap::AnswerTwice, [&] { stage.Wait(1), stage.Key(Key::Escape); }},
      {Mishap::Refuse, [] {}, "There is no video just now. Let’s try again in a moment."},
      {Mishap::Stall, [&] { stage.Wait(AdCourse::MAX_WAIT); },
       "There is no video just now. Let’s try again in a moment."},
      {Mishap::BreakOff, [&] { stage.Wait(2); }},
  };
  for (const auto& [mishap, play, comment] : cases) {
    Ads::Service().mishap = mishap;
    ends.clear();
    ASSERT_TRUE(Ask("Gems"));
    play();
    stage.Wait(1);
    // Just one end per request, even where the service reports everything twice.
    EXPECT_THAT(ends, ElementsAre("Gems-"));
    EXPECT_EQ(QuillSays(), comment) << "nor does the back key open anything: it is the video's alone";
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
  }
  EXPECT_EQ(Gems(), gems);
  EXPECT_EQ(User().GetTimer("AnyRewardVideoSeen"), 0);
  EXPECT_THAT(Rows("ad_end"), IsEmpty());
}

TEST_F(RewardVideos, OneIsNotGivenUpWhileThePhoneSleeps) {
  Ads::Service().mishap = Mishap::Stall;
  ASSERT_TRUE(Ask("Gems"));
  stage.Pause();
  // The sleep is longer than the wait for a video may be, but the time spent in the background
  // must not count towards it.
  SleepFor(AdCourse::MAX_WAIT + 1);
  stage.Resume().Wait(1);
  EXPECT_THAT(ends, IsEmpty());
}

TEST_F(RewardVideos, OneThatWasGivenUpPaysWhenItComesAfterAll) {
  Ads::Service().mishap = Mishap::AnswerLate;
  // The video arrives two seconds after the game has stopped waiting for it.
  Ads::Service().lateness = AdCourse::MAX_WAIT + 2;
  ASSERT_TRUE(Ask("Gems"));
  stage.Wait(AdCourse::MAX_WAIT + 1);
  EXPECT_THAT(ends, ElementsAre("Gems-"));
  EXPECT_FALSE(Platform().IsShowingAd());

  Ads::Service().mishap = Mishap::None;
  stage.WaitFor("StandInVideo");
  EXPECT_TRUE(Platform().IsShowingAd() && IsMuted("MusicVolume"));
  Ads::WatchVideo(stage);
  // A single request ends twice here: it fails when it is given up, and succeeds when the video is
  // watched after all.
  EXPECT_THAT(ends, ElementsAre("Gems-", "Gems+"));
  EXPECT_EQ(Gems(), gems + 7);
  EXPECT_FALSE(IsMuted("MusicVolume"));
}

TEST_F(RewardVideos, TheGameWaitsTwentyFramesForTheRewardAndPaysALaterOneWhenItComes) {
  // With 0 and 20 frames the reward comes in time. With 22 the video first ends as failed, and is
  // then paid and reported again, so three videos make four ends.
  for (const int frames : {0, 20, 22}) PlayAtOnce("Gems", frames);
  EXPECT_THAT(ends, ElementsAre("Gems+", "Gems+", "Gems-", "Gems+"));
  EXPECT_EQ(Gems(), gems + 3 * 7);
}

TEST_F(RewardVideos, ALateRewardIsThatOfTheVideoThatWasSeenAndNotOfTheNextThatIsAskedFor) {
  // The video closes without a reward and ends as failed, but its reward may still come.
  PlayAtOnce("Gems", /*rewardDelay=*/NEVER);
  Ads::Service().mishap = Mishap::Stall;
  ASSERT_TRUE(Ask("Once"));
  // The first report belongs to Gems and pays it. The second must do nothing, and neither may end
  // Once, which has not opened yet.
  for (int report = 0; report < 2; ++report) {
    Ads::Service().rewardedVideoRewardedEvent();
    Ads::Service().rewardedVideoClosedEvent();
  }
  EXPECT_THAT(ends, ElementsAre("Gems-", "Gems+"));
  EXPECT_EQ(Gems(), gems + 7);

  Ads::Service().rewardedVideoOpenedEvent();
  Ads::Service().rewardedVideoClosedEvent();
  // One frame more than the twenty that the game waits for a reward.
  Frames(21);
  EXPECT_THAT(ends, ElementsAre("Gems-", "Gems+", "Once-"));
}

TEST_F(RewardVideos, ARefusalOfAnotherOneDoesNotEndTheOneThatIsOpen) {
  Ads::Service().mishap = Mishap::AnswerLate;
  Ads::Service().lateness = AdCourse::MAX_WAIT + 2;
  Ask("Gems");
  stage.Wait(AdCourse::MAX_WAIT + 1);
  // The first video is still on its way when this second request is made; it opens a second later.
  Ask("Gems");
  stage.WaitFor("StandInVideo");
  Ads::Service().mishap = Mishap::None;
  // This refusal is meant for the second request. The open video has to stay open, keep the sound
  // off and pay in the end.
  Ads::Service().rewardedVideoShowFailedEvent(std::nullopt);
  EXPECT_TRUE(Platform().IsAdOpen() && IsMuted("MusicVolume"));
  Ads::WatchVideo(stage);
  EXPECT_THAT(ends, ElementsAre("Gems-", "Gems+"));
}

TEST_F(RewardVideos, OnlyAFingerThatReachesTheGameEndsOneThatIsNotReportedAsClosed) {
  Ads::Service().mishap = Mishap::EndUnheard;
  Ask("Gems");
  stage.WaitFor("StandInVideo");
  stage.Wait(2);
  stage.Tap(Vector2{20, 300});
  EXPECT_TRUE(Platform().IsAdOpen()) << "the video has caught it";
  stage.Wait(5);
  EXPECT_TRUE(Platform().IsAdOpen() && IsMuted("EffectsVolume"));
  stage.Tap(Vector2{20, 300});
  EXPECT_FALSE(Platform().IsAdOpen());
  EXPECT_THAT(ends, ElementsAre("Gems+"));
  EXPECT_FALSE(IsMuted("EffectsVolume"));
}

TEST_F(RewardVideos, TheGameIsSilentMeanwhileAndThenAsThePlayerHadIt) {
  // Music is off by the player's own choice, so only the effects may come back after the video.
  LocalPrefsManager::instance().SetMuteMusic(true);

  Ask("Gems");
  stage.Wait(1);
  EXPECT_TRUE(IsMuted("MusicVolume") && IsMuted("EffectsVolume"));
  // Coming back from a pause must not turn the sound on while the video is still open.
  stage.Pause().Resume().Wait(0.5f);
  EXPECT_TRUE(IsMuted("MusicVolume") && IsMuted("EffectsVolume"));
  Ads::SkipVideo(stage);
  EXPECT_TRUE(IsMuted("MusicVolume"));
  EXPECT_FALSE(IsMuted("EffectsVolume"));
}

TEST_F(RewardVideos, OneThatEndsWhileTheSessionIsDownPaysAfterTheRestart) {
  Ask("Gems");
  stage.Wait(4);
  // The slow answer stretches the restart beyond the end of the video: 4 + 1.5 seconds have passed
  // at the check below, and the video takes about 5.
  Server().OnAny().Delay(2).Times(1);
  Session().RestartSession(/*forceHardRestart=*/false, /*forceDLCUpdate=*/false);
  stage.Wait(1.5f);
  ASSERT_FALSE(GameManager::IsReady());
  Settle();
  Frames(2);
  EXPECT_EQ(Gems(), gems + 7);
}

TEST_F(RewardVideos, ViewsCountTowardsTheirCapsAndOnceTowardsTheMilestone) {
  PlayAtOnce("Once");
  EXPECT_FALSE(Ask("Once"));
  for (int window = 0; window < 3; ++window) {
    PlayAtOnce("Hourly");
    EXPECT_EQ(User().GetCounter("Hourly"), 1);
    // The second view comes 3000 seconds into the window. At 3600 the cap still holds, and at 3601
    // the next round starts with a count of 1.
    SkipSeconds(3000);
    PlayAtOnce("Hourly");
    SkipSeconds(600);
    EXPECT_FALSE(Videos().CanDisplayRewardVideo("Hourly"));
    SkipSeconds(1);
    // Once and two views make 3 in the first round, and the next two make 5, which logs the row.
    // The third round adds no second one.
    EXPECT_EQ(Rows("adjust.five").size(), window == 0 ? 0u : 1u);
  }
  // Seven videos were watched, but the counter stops at five.
  EXPECT_EQ(User().GetCounter("AdsWatched"), 5);
}

TEST_F(RewardVideos, OneThatSendsTheGameToTheBackgroundDoesNotEndTheSessionThatCountsIt) {
  const Override silent(Ads::Service().mishap, Mishap::Stall);
  Ask("Once");
  stage.Pause();
  // The video's events arrive while the game is paused. The session must go on after the resume,
  // or the view would be forgotten and Once open again.
  SleepFor(30);
  Ads::Service().rewardedVideoOpenedEvent();
  Ads::Service().rewardedVideoRewardedEvent();
  Ads::Service().rewardedVideoClosedEvent();
  stage.Resume().Wait(1);
  EXPECT_THAT(ends, ElementsAre("Once+"));
  EXPECT_FALSE(Ask("Once"));

  // A pause without a video does begin a new session, and the cap starts over.
  stage.Pause().Resume().Wait(1);
  EXPECT_TRUE(Ask("Once"));
}

TEST_F(RewardVideos, ComeAgainAfterThePhonesDateWasWrong) {
  constexpr int YEAR = 365 * 86400;
  SkipSeconds(YEAR);
  PlayAtOnce("Hourly");
  PlayAtOnce("Hourly");
  // Both views now lie a year ahead of the clock, and must not keep the video closed until that
  // date.
  SkipSeconds(-YEAR);
  EXPECT_TRUE(Videos().CanDisplayRewardVideo("Hourly"));
}

TEST_F(RewardVideos, ARefusalCallsNobodyBack) {
  EXPECT_FALSE(Ask("Unknown"));
  EXPECT_FALSE(Ask(""));
  Ads::Service().hasVideos = false;
  EXPECT_FALSE(Ask("Gems"));
  Ads::Service().hasVideos = true;
  // This puts up a video of its own, so the request that follows is refused. Watching it to the
  // end must not call back the one who was refused.
  OfflineManager::instance().TriggerReturnFromOfflineAdFlow();
  EXPECT_FALSE(Ask("Gems"));
  Ads::WatchVideo(stage);
  EXPECT_THAT(ends, IsEmpty());
  EXPECT_EQ(Gems(), gems);
}

TEST(OfflineActions, EachBonusIsRemovedRightBeforeItIsAppliedAgain) {
  // Writes each call into a shared diary, as a sign and a letter, so that the order across actions
  // can be compared as one string.
  struct Action : IOfflineAction {
    Action(std::string& diary, char name) : diary(diary), name(name) {}
    void ApplyBonus() override { diary += {'+', name}; }
    void RemoveBonus() override { diary += {'-', name}; }
    std::string& diary;
    char name;
  };
  std::string diary;
  OfflineActions actions;
  for (const auto& [time, name] : {std::pair{20, 'a'}, {10, 'b'}, {20, 'c'}})
    actions.AddAction(time, std::make_shared<Action>(diary, name));
  // A null action is ignored and leaves no timestamp behind, as the last check shows.
  actions.AddAction(30, nullptr);

  // Works through the later time first, and within one time in the order of adding: a and c at 20,
  // then b at 10.
  actions.ApplyAllBonuses();
  // No action has the time 15, so nothing is removed. The call with 20 removes a and c, yet both
  // times stay listed.
  actions.RemoveBonuses(15);
  actions.RemoveBonuses(20);
  EXPECT_EQ(diary, "-a+a-c+c-b+b-a-c");
  EXPECT_THAT(actions.GetSortedTimestamps(), ElementsAre(10, 20));
}

}  // namespace
