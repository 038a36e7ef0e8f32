/*
 * Runs an endless chain of crosswords whose cells carry league points. GetNextLevel loads a level,
 * starts its tracking and saves its model. While it is played, the total is worked out from the
 * mechanics triggered in m_play. Once ResolveLevelState finds the level solved, it settles the
 * win, applies the rewards and clears the saved level; only then does it wait to show the dialog,
 * whose callback starts the next level.
 */
#include "modes/league/LeagueCrossLevelScreen.h"

#include "content/assets/SpriteManager.h"
#include "content/audio/AudioManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/mechanics/CrossMechanicPlacement.h"
#include "economy/Entries.h"
#include "economy/grants/LevelCompleteRewardConfig.h"
#include "economy/resources/ResourceName.h"
#include "economy/resources/ResourceReward.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "modes/league/LeagueCrossLevelCompleteDialog.h"
#include "plate/level/LevelSettingsPanel.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "services/achievements/PlatformAchievementManager.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ToasterWindow.h"

REGISTER_TYPE(LeagueCrossLevelScreen)

static int GetPointsPerCell() {
  return CrossLevelManager::instance().GetLeagueCrossLevelResourceMechanicAmount();
}

// --- the screen

Routine LeagueCrossLevelScreen::Populate(std::shared_ptr<IScreenData> data) {
  if (levelSettingsPanel)
    levelSettingsPanel->onDebugButtonPress.Add(*this,
                                               &LeagueCrossLevelScreen::OnDebugLevelSettingsButtonPress);
  co_await BaseCrossLevelScreen::Populate(std::move(data));
  ViewManager::instance().PrepareDialog(TypeOf<LeagueCrossLevelCompleteDialog>());
}

MusicName LeagueCrossLevelScreen::GetOnLoadMusicName() const {
  return MusicName::LevelPlay;
}

void LeagueCrossLevelScreen::OnDebugLevelSettingsButtonPress(LevelSettingButtonCell& buttonCell) {
  // Presses of the other debug buttons are ignored here.
  if (buttonCell.GetId() == LevelSettingsPanel::BUTTON_NAME_DEBUG_TWO)
    PlayNextLevel(/*skipInterstitialAd=*/true);
}

// --- the level in the player save

std::shared_ptr<CrossLevelModel> LeagueCrossLevelScreen::GetCrossLevelModel() {
  return CrossLevelManager::instance().GetLeagueCrossLevel();
}

void LeagueCrossLevelScreen::SaveLevelModel(bool saveUser) {
  // A missing model is not passed on, since a null would clear the stored level, as LevelWon does
  // on purpose.
  if (m_levelModel) CrossLevelManager::instance().SetLeagueCrossLevel(m_levelModel, saveUser);
}

// --- a new level

int LeagueCrossLevelScreen::GetTrackingLevelsCompletedCount() const {
  return StatisticManager::instance().GetStatisticValue(StatisticName::LEAGUE_LEVELS_COMPLETED);
}

float LeagueCrossLevelScreen::GetLevelDifficulty() {
  // The difficulty is the statistic itself: 12 completed levels give 12.0.
  return float(GetTrackingLevelsCompletedCount());
}

/// The levels of one visit share their model, and with it the play id.
Routine LeagueCrossLevelScreen::GetNextLevel() {
  // The base class goes first, because the two calls after it track and save the level that it
  // brings.
  co_await BaseCrossLevelScreen::GetNextLevel();
  TrackPlayStart();
  SaveLevelModel(/*saveUser=*/true);
}

void LeagueCrossLevelScreen::PlaceMechanics(CrossLevelConfig& level, const CrossGrid& grid) {
  CrossMechanicPlacement::AddResourceMechanicToSlots(level, grid, ResourceName::LEAGUE_POINT,
                                                     GetPointsPerCell());
}

void LeagueCrossLevelScreen::OnLevelLoadComplete() {
  BaseCrossLevelScreen::OnLevelLoadComplete();
  TutorialManager::instance().TryActivateTutorial("LeagueGameplay");
  ShowDifficultyOnDebugButton();
}

// --- league points

int LeagueCrossLevelScreen::CalculateResourceEarned() const {
  // Worked out anew on each call instead of being kept in a field: 8 triggered cells at 2 points
  // each give 16.
  return m_play.CountTriggeredMechanics() * GetPointsPerCell();
}

void LeagueCrossLevelScreen::OnMechanicSpellOver(ICrossMechanicApplicator&) {
  ModifyScore(GetPointsPerCell());
}

// --- extra words

/// There is no jar for them here, but the lasting trophy goes on.
bool LeagueCrossLevelScreen::TryCollectExtraWord(const std::string&) {
  CrossLevelManager::instance().CountExtraWord();
  return false;
}

// One toaster speaks for all the jars, so their rewards are combined before they are put into
// words.
static void AnnounceJars(const Rewards& paid) {
  const auto& texts = LocalizationManager::instance();
  ViewManager::instance().EnqueueToaster(
      {.title = texts.GetPrefixedText("ToasterTitle_", "LastJars"),
       .description = texts.GetPrefixedText(
           "ToasterDescription_", "LastJars",
           {{"rewards", RewardHelper::LocalizeRewards(RewardHelper::CombineRewards(paid))}}),
       .sprite = SpriteManager::instance().LoadPrefixedSprite("ToasterIcon_", "LastJars")});
}

/// Those that the player has filled in the story, but not emptied: no level has a jar any more.
static Rewards PayLastJars() {
  Rewards paid, jar;
  // The loop ends at the first claim that brings nothing, so it relies on a claim using up what it
  // pays. With two jars to pay there are three claims, and the last adds nothing.
  do {
    jar = CrossLevelManager::instance().ClaimExtraWordsRewards(nullptr);
    Entries::Append(paid, jar);
  } while (!jar.empty());
  if (!paid.empty()) AnnounceJars(paid);
  return paid;
}

// --- the win

Routine LeagueCrossLevelScreen::ResolveLevelState() {
  if (!IsLevelSolved()) co_return StoreProgress();
  // From here to the first wait, everything runs in one go: the state, the rewards and the cleared
  // level.
  SetState(LevelScreenState::Won);
  const Rewards appliedRewards = LevelWon();  // before any wait, so that no way out can lose it

  co_await WaitUntilShown();
  slotPanel->AnimateCheer();
  // The state may have changed during the wait, and the dialog belongs only to a level that still
  // counts as won.
  if (state() == LevelScreenState::Won) ShowLevelCompleteDialog(appliedRewards);
}

auto LeagueCrossLevelScreen::LevelWon() -> Rewards {
  OnLevelWon();
  CrossLevelManager::instance().DidCompleteLeagueLevel();
  Rewards appliedRewards = GrantRewards();
  // GrantRewards has sent its row by now, so the jars' rewards appear in the dialog but are not
  // reported as part of this win.
  Entries::Append(appliedRewards, PayLastJars());
  // The level is cleared after the rewards have been applied, in the call that also saves the
  // user. If it were cleared earlier, a save in between could hold neither the level nor its
  // rewards.
  CrossLevelManager::instance().SetLeagueCrossLevel(nullptr, /*saveUser=*/true);
  PlatformAchievementManager::instance().TryUnlockAchievements();
  return appliedRewards;
}

auto LeagueCrossLevelScreen::GrantRewards() -> Rewards {
  ProgressionManager& progression = ProgressionManager::instance();
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "LeagueCrossLevelWon";
  row.context = ValueMap{{"world", progression.GetWorld()},           {"scene", progression.GetScene()},
                         {"stage", progression.GetStage()},           {"marks", progression.GetMarks()},
                         {"difficulty", progression.GetDifficulty()}, {"play_id", GetTrackingPlayId()}};

  Rewards applied;
  // What ApplyRewards hands back, not the configured list, is what gets reported and shown.
  for (const auto& entry : CrossLevelManager::instance().GetLeagueLevelCompleteRewards())
    std::ranges::copy(RewardHelper::ApplyRewards(entry->rewards), std::back_inserter(applied));
  row.AddRewards(applied);

  // Only reported: the cells have paid them.
  const auto points = std::make_shared<ResourceReward>(ResourceName::LEAGUE_POINT, CalculateResourceEarned());
  row.AddReward(points);
  Quorvane::AnalyticsHelper::TrackEvent(row);
  // The end of the play lists the points alone; the level's other rewards are in the row above.
  TrackPlayEnd({points}, {});
  return applied;
}

void LeagueCrossLevelScreen::ShowLevelCompleteDialog(Rewards appliedRewards) {
  auto* dialog = StackFinalDialog<LeagueCrossLevelCompleteDialog>();
  if (!dialog) return;

  auto options = std::make_shared<LeagueCrossLevelCompleteDialog::Options>();
  options->appliedRewards = std::move(appliedRewards);
  // The flag is passed on as skipInterstitialAd, so a player who has watched the bonus video gets
  // no interstitial ad before the next level.
  options->nextLevelCallback =
      Bound(*this, [this](bool watchedBonusVideo) { PlayNextLevel(watchedBonusVideo); });
  options->score = CalculateResourceEarned();
  dialog->StartPopulate(*this, std::move(options));
}
