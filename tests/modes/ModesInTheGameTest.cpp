// Where the modes meet the rest of the game: the shop, the inbox and the trophies.
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "engine/text/Label.h"
#include "modes/blitz/Blitz.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/BlitzRunEnd.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/daily/Daily.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "modes/events/EventFixture.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "rewards/inbox/InboxDialog.h"
#include "rewards/trophies/TrophyManager.h"
#include "shop/Shop.h"
#include "shop/views/ShopDialog.h"
#include "ui/home/MoreHomeScreenPanel.h"

namespace {

// The modes share one game here, with two events scheduled and prizes of known size.
struct ModesInTheGame : EventFixture {
  ModesInTheGame() {
    Schedule(During("First", 2, 6) + During("Second", 9, 13));
    stage.Amend("data/config/ToasterConfig.json", R"({ "prereqs": [{ "$type": "DisabledPrerequisite" }] })");
    // The one tier has no maxPosition, and the inbox test accepts any place in the event, counting
    // on 7 gems for it.
    stage.Amend("data/config/EventLeaderboardConfig.json", R"({ "prereqs": null, "tiers": [
      { "minPosition": 1, "reward": { "$type": "ResourceReward", "resourceName": "Premium", "amount": 7 } } ] })");
  }

  void Begin() {
    Start();
    // Lies within the first event, so an event can be played at once.
    Events::GoTo(stage, "2026-01-03 12:00:00");
  }
};

// --- the shop

struct Rescue {
  // One way to run into an offer: the name becomes part of the test's name, reachOffer plays until
  // the offer is due, and isSaved tells whether the purchase has taken effect. Plain function
  // pointers suffice, as the lambdas capture nothing.
  const char *name, *buyButton;
  void (*reachOffer)(Stage&);
  bool (*isSaved)();
};

// The order matters: ALastChance takes the first three, so an entry that ends nothing when it is
// declined has to stand behind them.
const Rescue RESCUES[] = {
    {"Time", "BuyButton",
     [](Stage& stage) {
       Blitz::Play(stage);
       Blitz::EmptyClock(stage);
     },
     [] { return Blitz::Screen().remainingTime() > 13; }},
    {"Moves", "BuyButton",
     [](Stage& stage) {
       Daily::Play(stage);
       Daily::RunOutOfMoves(stage);
     },
     [] { return Daily::Screen().movesLeft() == 3; }},
    {"Meter", "BuyButton",
     [](Stage& stage) {
       Events::Run()->accumulatedMeterValue = 90;
       Events::Play(stage);
       Events::Miss(stage);
     },
     [] { return Events::Run()->accumulatedMeterValue == 70; }},
    {"Checkpoint", "EventCheckpointConfirmDialog/AcceptButton",
     [](Stage& stage) {
       Events::Run()->currentLevel = Events::Run()->milestoneLevel = 5;
       Events::Play(stage);
     },
     [] { return Events::Run()->checkpointLevel == 5; }},
};

struct AnOffer : ModesInTheGame, testing::WithParamInterface<Rescue> {};

// A player without gems is led from the offer to the shop and back. The purchase of gems must not
// accept the offer by itself: it waits, unchanged, for a second tap.
TEST_P(AnOffer, WaitsWhileThePlayerBuysTheGemsForIt) {
  const Rescue& rescue = GetParam();
  Begin();
  SetAmount("Premium", 0);
  rescue.reachOffer(stage);
  stage.Wait(1);
  // Kept to compare identity later: the same dialog has to be on top again after the shop, not a
  // new one that looks alike.
  const Ref<BaseDialog> offer = ViewManager::instance().activeDialog();
  stage.Tap(rescue.buyButton).Wait(1);
  stage.Tap("NarratorConfirmDialog/AcceptButton").Wait(1);
  stage.Tap(*stage.WaitFor<ShopDialog>().GetCell("Premium")->GetCell("GemHandful")->buyButton);
  Shop::Pay(stage);
  Home::HearQuillOut(stage);
  stage.Wait(1);
  ASSERT_EQ(ViewManager::instance().activeDialog(), offer.get());
  // The gems are there, but nothing has been spent yet.
  EXPECT_FALSE(rescue.isSaved());

  stage.Tap(rescue.buyButton).Wait(1);
  EXPECT_TRUE(rescue.isSaved());
  EXPECT_FALSE(ViewManager::instance().activeDialog());
}

INSTANTIATE_TEST_SUITE_P(OfMore, AnOffer, testing::ValuesIn(RESCUES),
                         [](const auto& info) { return info.param.name; });

/// Without it something is over.
struct ALastChance : AnOffer {};

// The back key has to close one dialog at a time. If a single press also closed the offer beneath
// the shop, the player would lose the run, the level or the event's attempt without having
// declined.
TEST_P(ALastChance, OutlastsTheBackKeyInTheShop) {
  stage.Amend("data/config/RewardVideosConfig.json",
              R"({ "prereqs": [{ "$type": "DisabledPrerequisite" }] })");
  Begin();
  SetAmount("Premium", 0);
  GetParam().reachOffer(stage);
  stage.Wait(1);
  const Ref<BaseDialog> offer = ViewManager::instance().activeDialog();
  stage.Tap(GetParam().buyButton).Wait(1);
  stage.Tap("NarratorConfirmDialog/AcceptButton").WaitFor<ShopDialog>();
  stage.Wait(1);
  stage.Key(Key::Escape).Wait(1);
  // The reference turns false once its dialog is gone, so this tells a lost offer from one that is
  // merely covered.
  ASSERT_TRUE(offer);
  EXPECT_EQ(ViewManager::instance().activeDialog(), offer.get());

  stage.Key(Key::Escape).Wait(1);
  EXPECT_FALSE(offer) << "over the offer itself, the key declines";
}

// The range ends before RESCUES[3], which leaves the checkpoint out.
INSTANTIATE_TEST_SUITE_P(OfMore, ALastChance, testing::ValuesIn(RESCUES, RESCUES + 3),
                         [](const auto& info) { return info.param.name; });

// --- the inbox

TEST_F(ModesInTheGame, PrizesOfARoundAndOfAnEventAreClaimedFromTheInbox) {
  Begin();
  // Both results have to be on the backend before the date moves on, hence the Settle() before
  // GoToDay(7), which lies between the two events.
  BlitzRunEnd{Blitz::Period(), 150, 100}.Record();
  EventLeaderboardManager::instance().UpdateEventLeaderboard(3, 10);
  Settle();
  GoToDay(7);
  // Emptied after the change of date, so that the final sum consists of the two prizes: 60 for the
  // first place in the blitz and 7 for the event.
  SetAmount("Premium", 0);

  Home::Open<MoreHomeScreenPanel>(stage);
  stage.Tap("InboxButton").Wait(0.5f);
  auto& inbox = stage.WaitFor<InboxDialog>();
  std::vector<std::string> names;
  for (const auto& row : inbox.GetCells()) names.push_back(row->nameText->GetText());
  // The order of the rows is left open, and so is the place in the event.
  EXPECT_THAT(names,
              testing::UnorderedElementsAre("Blitz: place 1", testing::StartsWith("Kite Festival: place ")));
  stage.Tap(*inbox.claimAllButton).Wait(2);
  EXPECT_EQ(Gems(), 60 + 7);
}

// --- the calendar

TEST_F(ModesInTheGame, KeepTheirNewestRecordsOnAPhoneWhoseDateIsFarAhead) {
  // Records are kept by period and day, so a launch under a date 900 days ahead sees all of them
  // as old. Clearing them out by age alone would cost the player the current ones, which are
  // checked after the date is put right.
  Begin();
  const int64_t period = Blitz::Period();
  BlitzRunEnd{period, 7, 100}.Record();
  const DateTime today = Daily::Today();
  DailyChallengeManager::instance().SetProgressForDay(today, 2);
  Run().currentLevel = 4;
  // Saved before the clock moves, so that the launches below read these records from the save.
  Save();

  const int64_t farAhead = 900 * 86400;
  SkipSeconds(farAhead);
  // The second launch reads what the first has saved under the wrong date.
  for (int start = 0; start < 2; ++start) Relaunch();
  SkipSeconds(-farAhead);
  Relaunch();
  EXPECT_EQ(BlitzManager::instance().GetHighLevel(period), 7);
  EXPECT_EQ(DailyChallengeManager::instance().GetProgressForDay(today), 2);
  EXPECT_EQ(Run().currentLevel, 4);
}

// --- the trophies

TEST_F(ModesInTheGame, EachCountsTowardsItsTrophy) {
  Begin();
  // Needed for the last of the four modes, which is entered by the League button.
  Progress::GoToLeague();
  // Progress is measured as the fall of what remains: 10 before and 8 after give 2. Home is loaded
  // first, so that each mode starts from the same place.
  const auto progressOf = [&](const char* trophy, const std::function<void()>& play) {
    const auto remaining = [&] {
      // The trophies are brought up to date at intervals, so a reading without this wait could
      // miss what has just been played.
      stage.Wait(TrophyManager::UPDATE_INTERVAL + 0.1f);
      return TrophyManager::instance().GetActiveTierObjectiveRemainingAmount("Default", trophy);
    };
    Home::Load(stage);
    const int before = remaining();
    play();
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    return before - remaining();
  };
  const auto daily = [&] {
    Daily::Play(stage);
    Daily::Win(stage);
  };
  const auto blitz = [&] {
    Blitz::Play(stage);
    Blitz::FinishPlates(stage, 2);
    Blitz::EndRun(stage);
  };
  const auto event = [&] {
    Events::Play(stage);
    Crossword::Solve(stage);
    Crossword::WaitUntilPlayable(stage);
  };
  const auto league = [&] {
    Crossword::WaitUntilPlayable(stage.Tap("League"));
    Crossword::Solve(stage);
  };
  EXPECT_EQ(progressOf("DailyChallenge", daily), 1);
  // Two plates are finished in one run, and the trophy counts plates, not runs.
  EXPECT_EQ(progressOf("Blitz", blitz), 2);
  EXPECT_EQ(progressOf("Events", event), 1);
  EXPECT_EQ(progressOf("League", league), 1);
  // Nothing is played for this one, as the change of date alone brings the progress. It stands
  // last because the modes above are played on the day that Begin() has set.
  EXPECT_EQ(progressOf("Leaderboards", [&] { GoToDay(6); }), 1);
}

}  // namespace
