/*
 * Checks the panels around the plate of a practice level: the score bar with its stars and
 * twinkles, and the settings menu. The tests change score, state, moves or settings and then read
 * positions, icons, playing sounds and sent analytics rows while the stage's time passes. Two
 * fixtures add short cuts for the stars and for the menu. Where something must be in place before
 * the screen opens, a test amends the configuration first or starts the stage by itself.
 */
#include "content/audio/AudioManager.h"
#include "engine/audio/Audio.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "foundation/device/LocalPrefsManager.h"
#include "plate/level/LevelFixture.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/level/ScoreRankElement.h"
#include "services/experiments/Experiments.h"
#include "shop/views/ShopDialog.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct ProgressPanel : LevelFixture {
  const std::vector<Ref<ScoreRankElement>>& Stars() const { return screen->progressPanel()->rankElements(); }

  /// The sounds of stars that begin in the next second.
  std::vector<std::string> ListenToStars() {
    std::vector<std::string> heard;
    // Looks 50 times, 0.02 seconds apart. Each name is kept once, in the order it was first heard,
    // so a sound that lasts over many steps counts as one. A sound still playing from before would
    // be listed too, so let it die away first.
    for (int step = 0; step < 50; ++step) {
      stage.Wait(0.02f);
      for (const AudioSource* source :
           AudioManager::instance().Owner().GetComponentsInChildren<AudioSource>())
        if (source->IsPlaying() && source->clip->name.starts_with("Sound_Star") &&
            std::ranges::count(heard, source->clip->name) == 0)
          heard.push_back(source->clip->name);
    }
    return heard;
  }
};

struct LevelMenu : LevelFixture {
  LevelSettingsPanel& Menu() const { return *screen->levelSettingsPanel; }
  std::string IconOf(const std::string& button) const {
    return Menu().GetCell(button)->iconImage->GetSprite()->name;
  }
};

}  // namespace

TEST_F(ProgressPanel, StarsStandAtTheirThresholds) {
  Play();
  screen->progressPanel()->PopulateRanks({0, 500, 2000}, {}, /*showRanks=*/true);
  const float width = screen->progressPanel()->rankContainer->placement.Size().x;
  // The last rank spans the whole width, so 500 of 2000 lies at a quarter. Only the star between
  // the two ends has a line.
  const std::pair<float, bool> expected[] = {{0, false}, {width / 4, true}, {width, false}};
  ASSERT_EQ(Stars().size(), 3u);
  for (int i = 0; i < 3; ++i) {
    EXPECT_FLOAT_EQ(Stars()[i]->Place().AnchoredPosition().x, expected[i].first);
    EXPECT_EQ(Stars()[i]->lineImage->IsActive(), expected[i].second);
  }

  screen->progressPanel()->PopulateRanks({}, {}, /*showRanks=*/true);
  EXPECT_TRUE(HasLogged("Unable to populate score and rank, ranks are empty."));
  // With showRanks off, not even the stars of the first call may remain.
  screen->progressPanel()->PopulateRanks({25000}, {}, /*showRanks=*/false);
  EXPECT_THAT(Stars(), IsEmpty());
}

TEST_F(ProgressPanel, HasNoStarsWhereLevelsCountAsMarks) {
  stage.Start();
  // The variant is assigned in a first run and has to hold in the next, where the screen is opened
  // with it from the start.
  AssignVariant("PlayStyle", "Collect");
  stage.Quit();
  Play();
  EXPECT_THAT(Stars(), IsEmpty());
}

TEST_F(ProgressPanel, StarsFillOnceAndInOrderButSilentlyWhileLoading) {
  Play();
  screen->SetState(LevelScreenState::Loading);
  // The practice level has its stars at 500, 1000 and 1500. Reaching a threshold exactly is enough
  // to fill the first.
  screen->SetScore(500);
  EXPECT_THAT(ListenToStars(), IsEmpty());
  EXPECT_TRUE(Stars()[0]->isFilled());
  EXPECT_FALSE(Stars()[1]->isFilled());

  screen->SetState(LevelScreenState::Playing);
  // 500 + 1000 = 1500 passes two thresholds at once. Both stars sound, in order, and the first is
  // not heard again.
  screen->ModifyScore(1000);
  EXPECT_THAT(ListenToStars(), ElementsAre("Sound_Star_2", "Sound_Star_3"));
  EXPECT_TRUE(Stars()[2]->isFilled());
}

TEST_F(ProgressPanel, AfterAWinStarsSoundOnlyWhileTheMovesLeftAreCounted) {
  Play();
  screen->SetState(LevelScreenState::Won);
  screen->SetScore(500);
  EXPECT_THAT(ListenToStars(), ElementsAre("Sound_Star_1"));
  stage.Wait(2);  // until it has died away
  // Takes away just what is left, so the count is 0 and the next stars fill without a sound.
  screen->ModifyMovesLeft(-screen->movesLeft());
  screen->SetScore(1500);
  EXPECT_THAT(ListenToStars(), IsEmpty()) << "the window of the win has its own";
  EXPECT_TRUE(Stars()[2]->isFilled());
}

TEST_F(ProgressPanel, AHigherScoreTwinklesMore) {
  Play();
  // Two twinkle up to a score of 10, and one more above each of 10, 100 and 1000. A score of
  // exactly 1000 still gives 4, and 5 is the most.
  const std::pair<int, size_t> cases[] = {{0, 2},    {10, 2},   {11, 3},    {100, 3},
                                          {1000, 4}, {1001, 5}, {900000, 5}};
  for (const auto& [score, count] : cases) {
    std::set<const Animator*> twinkled;
    screen->SetScore(score);
    // Watches for 1.2 seconds, since the twinkles need not all be moving at the same moment. The
    // set counts each of them once.
    for (int step = 0; step < 12; ++step) {
      stage.Wait(0.1f);
      for (const Animator* twinkle : stage.Find("Twinkles").GetComponentsInChildren<Animator>())
        if (twinkle->CurrentState() != "Idle") twinkled.insert(twinkle);
    }
    EXPECT_EQ(twinkled.size(), count) << score;
  }
}

TEST_F(ProgressPanel, TheGemsOpenTheShop) {
  Play();
  stage.Tap("Gems");
  EXPECT_EQ(stage.WaitFor<ShopDialog>().GetCell("Premium")->data->context.at("origin"),
            Value("PracticeLevelScreen"));
  EXPECT_THAT(SentRows("nav_actions", "ResourceCell"), ElementsAre(HasSubstr("PracticeLevelScreen")));
}

TEST_F(LevelMenu, SwitchesShowAndKeepTheSettings) {
  // Play() would start the stage and open the screen in one go, with no moment between them to
  // change the setting.
  stage.Start();
  LocalPrefsManager::instance().SetMuteEffects(true);
  screen = PracticeLevelScreen::Open(stage);
  stage.Tap("MenuButton").Wait(0.5f);
  EXPECT_EQ(IconOf("SFX"), "SoundOffIcon");

  stage.Tap(*Menu().GetCell("SFX")).Tap(*Menu().GetCell("Music"));
  EXPECT_EQ(IconOf("SFX"), "SoundOnIcon");
  EXPECT_EQ(IconOf("Music"), "MusicOffIcon");
  // A new start shows that both switches were saved and not merely held in memory.
  stage.Quit().Start();
  EXPECT_FALSE(LocalPrefsManager::instance().muteEffects());
  EXPECT_TRUE(LocalPrefsManager::instance().muteMusic());
}

TEST_F(LevelMenu, LeavesTheLevelAndReportsEveryTap) {
  Play();
  stage.Tap("MenuButton").Wait(0.5f);
  // The second tap on the menu button closes the menu again, which gives the third of the rows
  // expected below.
  stage.Tap(*Menu().GetCell("MainMenu")).Tap("MenuButton");
  EXPECT_EQ(screen->quits, 1);
  EXPECT_FALSE(Menu().GetCell("MainMenu")->IsActive());
  EXPECT_THAT(SentRows("nav_actions", "LevelSettingsButton"),
              ElementsAre(HasSubstr("\"open\""), HasSubstr("\"MainMenu\""), HasSubstr("\"closed\"")));
}

TEST_F(LevelMenu, DebugButtonsNeedADevelopmentBuildAndAScreenThatWantsThem) {
  stage.Amend("data/config/environment.json", R"({ "DevelopmentMode": true })");
  Play();
  // A development build alone is not enough. The screen has not asked for debug buttons yet.
  EXPECT_EQ(Menu().GetCellCount(), 3);

  screen->hasDebugButtons = true;
  // The menu was filled when the screen opened, so it has to be filled again to notice the flag: 3
  // cells become 6.
  Menu().Populate(*screen);
  std::string pressed;
  Menu().onDebugButtonPress.Add([&](LevelSettingButtonCell& cell) { pressed = cell.GetId(); });
  stage.Tap("MenuButton").Wait(0.5f);
  stage.Tap(*Menu().GetCell("DebugTwo"));
  EXPECT_EQ(Menu().GetCellCount(), 6);
  EXPECT_EQ(pressed, "DebugTwo");
  EXPECT_TRUE(Menu().GetCell("DebugTwo")->text);
}

TEST_F(LevelMenu, AReleaseBuildHasNoDebugButtons) {
  stage.Amend("data/config/environment.json", R"({ "DevelopmentMode": false })");
  Play();
  // The screen asks just as in the test above. Only the environment differs, and the count stays
  // at 3.
  screen->hasDebugButtons = true;
  Menu().Populate(*screen);
  EXPECT_EQ(Menu().GetCellCount(), 3);
}
