/*
 * Registers named views of the home screen, each a function that brings a stage to one particular
 * state. They are objects at namespace scope, so they come into being at program start, while
 * their functions run later with the stage they are given. Progress and resources are set before
 * the screen is loaded, since it shows the player's state as of its loading. Some views wait a few
 * seconds more for things that appear with a delay.
 */
#include <fmt/core.h>

#include "crossword/level/Progress.h"
#include "economy/resources/ResourceManager.h"
#include "stage/Script.h"
#include "ui/home/CharacterHomeScreenPanel.h"
#include "ui/home/FeatureMenuHomeScreenPanel.h"
#include "ui/home/Home.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/root/ViewManager.h"

namespace {

template <class Panel>
void ShowPage(Stage& stage, int stars) {
  Home::SkipOpening(stage);
  Progress::GoToStars(stars);
  Home::Open<Panel>(stage);
}

// Sets the lock's state outright, so that the picture does not depend on when the locks are next
// looked at.
void ShowFriends(Stage& stage, int stars, FeatureLockHelper::LockState lock) {
  FeatureLockHelper::SetFeatureLockState(FeatureLockHelper::GetFeatureLockConfigByName("Characters"), lock);
  ShowPage<CharacterHomeScreenPanel>(stage, stars);
}

using enum FeatureLockHelper::LockState;

const StageView g_main("MainHomeScreenPanel", [](Stage& stage) {
  ShowPage<MainHomeScreenPanel>(stage, 20);
  stage.Wait(4);  // for the thought bubble
});
const StageView g_league("MainHomeScreenPanel_League", [](Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToLeague();
  ResourceManager::instance().SetResourceAmount("LeaguePoint", 12500);
  Home::Load(stage);
});
/// Each scene in its last stage, when three of its four things are back.
const auto g_scenes = [] {
  // Makes 3 x 4 = 12 views, from HomeScreenScene_1_1 to HomeScreenScene_3_4. The lambda copies
  // world and scene, because both loops are long over when it runs.
  std::vector<StageView> views;
  for (int world = 1; world <= 3; ++world)
    for (int scene = 1; scene <= 4; ++scene)
      views.emplace_back(fmt::format("HomeScreenScene_{}_{}", world, scene), [=](Stage& stage) {
        Home::SkipOpening(stage);
        Progress::GoTo({.world = world, .scene = scene, .stage = 4});
        Home::Load(stage);
        stage.Wait(4);  // for the thought bubble
      });
  return views;
}();
const StageView g_comic("ComicsPanel", [](Stage& stage) {
  Progress::GoTo({.world = 1, .scene = 2, .stage = 2});
  ProgressionManager::instance().SetRevealStage(true, /*saveUser=*/false);
  Home::Load(stage);
  // Three taps lead from the first picture to the fourth. The wait after the loop stops there, as
  // one more tap would start the level.
  for (int picture = 2; picture <= 4; ++picture) {
    Home::WaitForComic(stage);
    stage.Tap("ComicTapArea");
  }
  Home::WaitForComic(stage);
});

const StageView g_friends("CharacterHomeScreenPanel", [](Stage& stage) {
  for (const auto& [name, amount] : {std::pair{"CharacterBerry", 14},
                                     {"CharacterAcorn", 9},
                                     {"CharacterWheat", 2},
                                     {"TimedCrossToken", 2}})
    ResourceManager::instance().SetResourceAmount(name, amount);
  // 80 stars would be enough to open the lock, but only a tap does so; the state is therefore
  // given as Unlocked.
  ShowFriends(stage, 80, Unlocked);
});
const StageView g_locked("CharacterHomeScreenPanel_Locked",
                         [](Stage& stage) { ShowFriends(stage, 12, Locked); });
const StageView g_ready("CharacterHomeScreenPanel_Ready",
                        [](Stage& stage) { ShowFriends(stage, 75, ReadyToUnlock); });

const StageView g_modes("FeatureMenuHomeScreenPanel", [](Stage& stage) {
  Home::SkipOpening(stage);
  Progress::GoToStars(30);
  FeatureLockHelper::EnqueueToasterForFeaturesReadyToUnlock();
  Home::Open<FeatureMenuHomeScreenPanel>(stage);
});
const StageView g_more("MoreHomeScreenPanel", [](Stage& stage) {
  ShowPage<MoreHomeScreenPanel>(stage, 20);
  stage.Wait(2);
});

}  // namespace
