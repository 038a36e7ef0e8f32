// A monkey has the phone, and now and then its owner takes it back and plays a level. For more of it, and for
// the same dice again:
//
//   RINGSPELL_MONKEYS=1000 RINGSPELL_ACTIONS=1000 ./test -R Monkey
//   RINGSPELL_SEED=417 RINGSPELL_MONKEYS=1 RINGSPELL_ACTIONS=1000 build/debug/game_tests
//       --gtest_filter='*Monkey*'
//
// RINGSPELL_CHANGES says how often the rules, the device or the day change in the other tests.
// With RINGSPELL_SIGHTS=1 each prints the views and tutorials that it has come to.

#include <fmt/format.h>

#include "crossword/level/Progress.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/Economy.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceModel.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Clock.h"
#include "game/Monkey.h"
#include "game/Player.h"
#include "game/Tablet.h"
#include "modes/blitz/BlitzManager.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "modes/campaign/Campaign.h"
#include "modes/events/Events.h"
#include "modes/events/UserEventRewardsManager.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "platform/LocalStore.h"
#include "rewards/inbox/Post.h"
#include "rewards/trophies/TrophyConfig.h"
#include "rewards/trophies/TrophyModel.h"
#include "save/SessionFixture.h"
#include "save/user/UserModel.h"
#include "services/experiments/Experiments.h"
#include "stage/Flaws.h"
#include "stage/Script.h"
#include "stage/Setting.h"
#include "stage/Sleep.h"
#include "ui/home/Home.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/tutorials/TutorialsConfig.h"

namespace {

constexpr int BURST = 125;         // actions between two checks
constexpr float PRIZES_READ = 20;  // seconds: boards are read one after the other

class MonkeyTest : public SessionFixture, public testing::WithParamInterface<int> {
 protected:
  void TearDown() override {
    if (Setting("RINGSPELL_SIGHTS", 0))
      for (const std::string& sight : m_sights) fmt::print("saw {}\n", sight);
    if (HasFailure())
      fmt::print("RINGSPELL_SEED={} repeats this. The last actions:\n  {}\n", GetParam(),
                 fmt::join(monkey.lastActions(), "\n  "));
  }

  /// On any device and any day, at any point of the game, or where the story nears its end.
  void Begin(bool isNearEnd = false) {
    Clock::SetUtcNow(DateTime(2027, 1, 1) + TimeSpan::Seconds(Roll(60 * 86400)));
    if (Roll(4) == 0) stage.Use(Device::ReadProfile(Roll(2) ? "web" : "iphone"));
    if (Roll(4) == 0) Device::Profile().language = "German";
    if (Roll(4) == 0) AssignVariant("PlayStyle", "Collect");
    if (Roll(3) == 0) AssignVariant("Ads", "All");
    Start();
    if (!isNearEnd && Roll(8) == 0) return;

    if (Roll(isNearEnd ? 2 : 6) == 0)
      Progress::GoToLeague();
    else
      Progress::GoToLevel(1 + (isNearEnd ? 200 + Roll(100) : Roll(Roll(3) ? 300 : 50)));
    HandOutBelongings();
    if (Roll(2)) Home::SkipOpening(stage);
    Home::Load(stage);
    Save();
  }

  /// Where the monkey finds the phone. Left to itself, it would spend its life in the story's levels.
  void PutPhoneDown() {
    const std::pair<const char*, std::vector<Signpost>> places[] = {
        {"HomeTab", {}},
        {"HomeTab", {"Play", "League"}},
        {"ShopTab", {}},
        {"MoreTab", {}},
        {"FriendsTab", {"CharacterHomeScreenPanel/Lock", "TimedRunButton"}},
        {"ModesTab", Player::WayInto("DailyChallengeFeatureMenuCell")},
        {"ModesTab", Player::WayInto("BlitzFeatureMenuCell")},
        {"ModesTab", Player::WayInto("UserEventFeatureMenuCell")}};
    if (Roll(6) == 0) return;  // with the win on the screen

    const auto& [tab, signposts] = places[Roll(std::size(places))];
    owner.TurnTo(tab);
    if (Roll(4) == 0) return OpenBackDoor();
    const double givesUp = Clock::UnscaledTime() + (signposts.empty() ? 0 : 8);  // the mode may be closed
    owner.finger().Follow(signposts, "a mode",
                          [&] { return !HomeScreen::GetActive() || Clock::UnscaledTime() >= givesUp; });
  }

  /// To what the shipped data closes to players.
  void OpenBackDoor() {
    static constexpr const char* VIEWS[] = {
        "CampaignLevelSelectDialog", "CampaignLevelInfoDialog", "CampaignFeatureButton",
        "CampaignFeatureMenuCell",   "CraftingDialog",          "GachaBoxDialog",
        "GachaBoxRewardsDialog",     "DailyRewardsDialog",      "NarratorRatingsDialog",
        "EnergyRefillConfirmation",  "InventoryDialog",         "RewardSetRevealDialogWithVideo",
        "UserEventShopDialog",       "UserEventFeatureButtons"};
    // The last two would lead whoever is not that far on to the events, past the monkey's books.
    const bool isAtEvents = ProgressionManager::instance().GetTotalMarks() >= Events::STARS;
    if (Roll(3) == 0)
      Campaign::Play(stage, Roll(3), Roll(6));
    else
      StageView::Open(VIEWS[Roll(std::size(VIEWS) - (isAtEvents ? 0 : 2))], stage);
  }

  /// A few words, in whatever mode.
  void SpellAnywhere() {
    PutPhoneDown();
    owner.finger().Rest(2);
    if (World::Find<PlateTilePanel>()) monkey.SwipeWords();
  }

  /// Somebody plays there, and may put it down before its network is back.
  void PlayOnTablet() {
    const auto login = Credential::Publisher(std::to_string(Accounts().GetIdentity().userId));
    const std::string account = Server().Store().FindPlayer(login).value();
    tablet.Play([this] {
      Start();
      owner.PlayStory(1);
      monkey.LetGo();
      if (Roll(3)) return void(stage.Quit());
      PutPhoneDown();
      Server().OnAny().Refuse(Code::ConnectionError);
      if (World::Find<PlateTilePanel>()) monkey.SwipeWords();
      Kill();
    });
    monkey.books().HearOf(account, *UserModel::Deserialize(Stored("user", account)));
  }

  /// What the game takes for today, and what the player has done by then.
  std::string ReadCalendar() {
    const auto& statistics = StatisticManager::instance();
    std::string text =
        fmt::format("the day ends {}, the week {}\nboards: {}, {}\n{} words today, {} this week\n",
                    statistics.dailyResetTime(), statistics.weeklyResetTime(),
                    BlitzLeaderboardManager::instance().GetCurrentLeaderboardName(),
                    EventLeaderboardManager::instance().GetCurrentLeaderboardName(),
                    statistics.GetStatisticValue(StatisticName::SPELL_WORD_COUNT, StatisticContext::Day),
                    statistics.GetStatisticValue(StatisticName::SPELL_WORD_COUNT, StatisticContext::Week));
    for (const char* category : {TrophyCategoryName::DAILY, TrophyCategoryName::WEEKLY})
      for (const auto& trophy : User().GetUser()->trophyCategories[category])
        text += fmt::format("{}: {}\n", trophy->name,
                            trophy->claimed         ? "collected"
                            : trophy->readyForClaim ? "ready"
                                                    : "open");
    return text;
  }

  /// The phone is left open, and its owner may take the tablet after midnight. When the phone wakes up, it
  /// knows of the new day what a start would tell it.
  void SpendNight() {
    SpellAnywhere();
    monkey.LetGo();
    const auto& statistics = StatisticManager::instance();
    const int64_t midnight = Roll(3) ? statistics.dailyResetTime() : statistics.weeklyResetTime();
    stage.Pause();
    SleepFor(60);
    SkipSeconds(midnight - ServerTime() + Roll(8 * 3600));
    if (Roll(4) && !Accounts().GetIdentity().isGuest) PlayOnTablet();
    if (Roll(3) == 0) Server().OnAny().Refuse(Code::ExpiredAuthToken).Times(1);
    stage.Resume();
    owner.GoHome();
    Touch();
    Save();  // which hears of what the tablet has saved
    owner.finger().Rest(2);
    const std::string awake = ReadCalendar();
    stage.Quit();
    Start();
    EXPECT_EQ(awake, ReadCalendar());
  }

  void ExpectNoDebts() {
    const auto user = User().GetUser();
    if (!user) return;
    for (const auto& [name, resource] : user->resources) EXPECT_GE(resource->amount, 0) << name;
    for (const auto& [name, count] : user->items) EXPECT_GE(count, 0) << name;
  }

  /// A prize comes at the latest one start after the score that a board lacked.
  void ExpectPrizes() {
    monkey.LetGo();
    for (int starts = 2; starts > 0; --starts) {
      stage.Quit();
      Start();
      owner.finger().Rest(PRIZES_READ);
    }
    monkey.ExpectGifts();
    const auto& blitz = BlitzManager::instance();
    for (const auto& [start, period] : *blitz.GetPeriods())
      if (blitz.HasPeriodExpired(start) && period->totalScore > 0)
        EXPECT_FALSE(period->HasLeaderboardRewardToGrant()) << "the blitz of " << start;
    EXPECT_FALSE(UserEventRewardsManager::instance().TryApplyExpiredEventsRewards());
  }

  void LookAround() {
    EXPECT_THAT(FindMissingContent(), testing::IsEmpty());
    if (!GameManager::IsReady()) return;
    ExpectNoDebts();

    for (const auto& root : World::Roots())  // ads, the store's sheet, the account window
      if (!root->name.ends_with("Manager")) m_sights.insert(root->name);
    if (LocalStore::instance().CountRequests(LocalStore::Step::Consume) > 0)
      m_sights.insert("a purchase in the store");
    if (const auto* screen = ViewManager::instance().activeScreen()) m_sights.insert(ClassName(*screen));
    if (const auto* dialog = ViewManager::instance().activeDialog()) m_sights.insert(ClassName(*dialog));
    if (const auto* pages = World::Find<HomeScreenPanelGroup>()) m_sights.insert(pages->GetActivePanelName());
    for (const auto& tutorial : TutorialManager::instance().GetTutorialConfigs())
      if (TutorialManager::instance().IsTutorialActive(tutorial->name))
        m_sights.insert("the tutorial " + tutorial->name);
  }

  Monkey monkey{stage, GetParam()};
  Player owner{stage, GetParam()};
  Tablet tablet;
  int Roll(int sides) { return monkey.Roll(sides); }

 private:
  void HandOutBelongings() {
    SetAmount("Premium", Roll(2) ? Roll(60) : 3000);
    SetAmount("TimedCrossToken", Roll(4));
    for (const char* material : {"CharacterAcorn", "CharacterBerry", "CharacterWheat", "CharacterClover"})
      SetAmount(material, Roll(60));
    for (const char* helper : {"Hint", "HintChooseSlot", "HintAllWords", "RerollPlate"})
      ItemManager::instance().SetItemCount(helper, Roll(3));
    for (int letters = Roll(4); letters > 0; --letters) Post::Send(5, {"PeriodicBlitzReward"});
  }

  std::set<std::string> m_sights;
};

TEST_P(MonkeyTest, LeavesAGameThatGoesOn) {
  AllowError("The store is not available.");
  AllowError("ConsumeFailure");
  Begin();
  if (Roll(2)) tablet.MissUpdate([this](int sides) { return Roll(sides); });
  for (int done = 1; done <= Setting("RINGSPELL_ACTIONS", 2 * BURST) && !HasFailure(); ++done) {
    monkey.Act();
    LookAround();
    if (done % BURST != 0) continue;

    monkey.LetGo();
    owner.PlayStory(1);  // by way of the home screen
    monkey.ExpectDelivery();
    if (Roll(4) == 0) SpendNight();
    PutPhoneDown();
  }
  if (!HasFailure()) ExpectPrizes();
}

TEST_P(MonkeyTest, GoesOnWhereItWasUnderOtherRules) {
  Begin();
  for (int changes = Setting("RINGSPELL_CHANGES", 6); changes > 0 && !HasFailure(); --changes) {
    monkey.LetGo();
    SpellAnywhere();
    monkey.MeetNewRules();
    monkey.LetGo();
    LookAround();
    owner.PlayStory(1);
  }
}

/// Nobody has updated the tablet. The books see to what else its player owns.
TEST_P(MonkeyTest, FindsAllAgainAfterAnEveningOnAnOlderDevice) {
  Accounts().SignIn("Ann");
  Begin(/*isNearEnd=*/true);
  tablet.MissUpdate([this](int sides) { return Roll(sides); });
  for (int evenings = Setting("RINGSPELL_CHANGES", 2); evenings > 0 && !HasFailure(); --evenings) {
    owner.PlayStory(1);
    monkey.LetGo();
    const int stars = ProgressionManager::instance().GetTotalMarks();
    stage.Quit();
    PlayOnTablet();
    Start();
    EXPECT_GE(ProgressionManager::instance().GetTotalMarks(), stars);
  }
}

TEST_P(MonkeyTest, WakesUpInTheNewDay) {
  Accounts().SignIn("Ann");
  Begin();
  for (int nights = Setting("RINGSPELL_CHANGES", 1); nights > 0 && !HasFailure(); --nights) SpendNight();
}

const int FIRST_SEED = Setting("RINGSPELL_SEED", 1);
INSTANTIATE_TEST_SUITE_P(Seeds, MonkeyTest,
                         testing::Range(FIRST_SEED, FIRST_SEED + Setting("RINGSPELL_MONKEYS", 8)),
                         testing::PrintToStringParamName());

}  // namespace
