/*
 * Plays the lessons that Quill speaks during a crossword, from the moment one falls due until it
 * is finished, put off or cut short. A test sets the number of completed levels, starts a level,
 * waits for the remark and then acts as the player would. The outcome is read from two sides:
 * whether a remark is on the screen, and what TutorialManager holds as active or finished.
 */
#include "crossword/core/CrossRemarkTutorial.h"
#include "crossword/core/CrossSwipeTutorial.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/text/Label.h"
#include "plate/plate/PlateTilePanel.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ToasterWindow.h"

class CrossLessons : public CrosswordFixture {
 protected:
  static TutorialManager& Tutorials() { return TutorialManager::instance(); }
  static Ref<NarratorRemark> Remark() { return World::Find<NarratorRemark>(); }

  // Level n is reached by counting n - 1 as completed, so GoToLevel(3) sets 2. The statistic has
  // to be in place before Play, because the lesson that shows up depends on it.
  CoreCrossLevelScreen& GoToLevel(int level) {
    stage.Start();
    StatisticManager::instance().SetAllStatisticsContexts("CrossLevelsCompleted", level - 1, true);
    return Crossword::Play(stage);
  }
  void Finish(const std::string& tutorial) {
    Tutorials().SetTutorialFlag(*Tutorials().GetTutorialConfig(tutorial), true);
  }
};

TEST_F(CrossLessons, TheFirstSwipeCountsWhileQuillSpeaksAndSendsHimAway) {
  auto& screen = GoToLevel(1);
  const auto* lesson = &stage.WaitFor<CrossSwipeTutorial>();
  stage.WaitUntil([&] { return lesson->buttonPointer(); }, "the hand");
  // Holds on to this very remark, so that the test can tell later that it is gone.
  const Ref<NarratorRemark> remark = Remark();
  ASSERT_TRUE(remark);
  EXPECT_FALSE(ViewManager::instance().activeDialog());

  // It goes over all letters of the word.
  std::set<const PlateTile*> touched;
  // 150 steps of 0.02 seconds follow the hand for three seconds. A tile counts as touched when the
  // hand comes within 5 units of it, and the set keeps a second pass from counting twice: O, W and
  // L make 3.
  for (int i = 0; i < 150; ++i) {
    stage.Wait(0.02f);
    for (const auto& tile : screen.tilePanel->allTiles())
      if ((tile->Place().Position() - lesson->buttonPointer()->placement.Position()).Length() < 5)
        touched.insert(tile.get());
  }
  EXPECT_EQ(touched.size(), 3u);
  const Group& stars = *screen.progressPanel()->Owner().GetComponent<Group>();
  EXPECT_EQ(stars.alpha, 0) << "Quill stands before them";

  Crossword::Find(stage, "OWL");
  EXPECT_EQ(screen.play().foundWords().size(), 1u);
  stage.Wait(0.6f);
  EXPECT_FALSE(remark);
  EXPECT_EQ(stars.alpha, 1);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("CrossSwipe"));
}

// Quitting during the speech must take the remark down and leave the lesson unfinished, or the
// second Play would have nothing to say.
TEST_F(CrossLessons, OneThatIsCutOffComesAgain) {
  GoToLevel(1);
  stage.WaitUntil([] { return Remark() != nullptr; }, "the speech");
  CoreCrossLevelScreen& screen = stage.WaitFor<CoreCrossLevelScreen>();
  screen.QuitLevel();
  stage.WaitFor("HomeScreen");
  stage.Wait(1);
  EXPECT_FALSE(Remark());
  EXPECT_FALSE(Tutorials().IsTutorialActive("CrossSwipe"));

  Crossword::Play(stage);
  stage.WaitUntil([] { return Remark() != nullptr; }, "the speech again");
}

TEST_F(CrossLessons, WaitForAToastThatThePlayerHasBroughtAlong) {
  stage.Start();
  ViewManager::instance().EnqueueToaster({.title = "Morning post"});
  const auto& toast = stage.WaitFor<ToasterWindow>();
  StatisticManager::instance().SetAllStatisticsContexts("CrossLevelsCompleted", 2, true);
  Crossword::Play(stage);
  // Without this check the loop below could pass without having run once.
  ASSERT_TRUE(toast.IsInSight());
  while (toast.IsInSight()) {
    ASSERT_FALSE(Remark()) << "the toast covers him";
    stage.Wait(0.05f);
  }
  stage.WaitUntil([] { return Remark() != nullptr; }, "the lesson on hints", 1);
}

TEST_F(CrossLessons, ATapSendsQuillAwayAndOnlyThenHeSaysTheNextThing) {
  GoToLevel(3);
  stage.WaitUntil([] { return Remark() != nullptr; }, "the lesson on hints");
  // Asks for a second lesson while the first is still being spoken; it has to wait for the tap.
  Tutorials().TryActivateTutorial("CrossExtraWords");
  stage.Wait(1);
  EXPECT_THAT(Remark()->messageText->GetText(), testing::HasSubstr("light bulb"));

  stage.Tap(Remark()->Owner()).Wait(1);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("CrossHints"));
  EXPECT_THAT(Remark()->messageText->GetText(), testing::HasSubstr("extra words"));
}

TEST_F(CrossLessons, WhoTakesTheWandSeesTheGemsThatItHasCost) {
  auto& screen = GoToLevel(10);
  stage.WaitUntil([] { return Remark() != nullptr; }, "the lesson on the wand");
  stage.Tap(screen.itemButtonPanel()->GetCell("HintChooseSlot")->Owner()).Wait(0.5f);
  EXPECT_TRUE(screen.itemButtonPanel()->currentItemButton()) << "it waits for its square";
  EXPECT_FALSE(Remark());
}

TEST_F(CrossLessons, HelpersComeOneAtATimeAndStayWhereTheyAre) {
  stage.Start();
  std::map<std::string, Vector2> places;
  // A row gives the completed levels, the buttons expected and the lesson. The first row has no
  // button, and there the swipe lesson must be inactive.
  for (const auto& [completed, buttons, lesson] :
       {std::tuple{1, 0, "CrossSwipe"}, {2, 1, "CrossHints"}, {9, 2, "CrossWand"}, {19, 3, "CrossBigHint"}}) {
    SCOPED_TRACE(completed);
    StatisticManager::instance().SetAllStatisticsContexts("CrossLevelsCompleted", completed, true);
    auto& bar = *Crossword::Play(stage).itemButtonPanel();
    ASSERT_EQ(bar.GetCellCount(), buttons);
    EXPECT_EQ(Tutorials().IsTutorialActive(lesson), buttons > 0);
    for (const auto& cell : bar.GetCells()) {
      const Vector2 place = cell->Place().Position();
      // try_emplace stores a helper's place the first time and returns the stored one later, so a
      // new button is compared with itself and an older one with where it first stood.
      EXPECT_EQ(places.try_emplace(cell->itemName(), place).first->second, place) << cell->itemName();
    }
    Finish(lesson);
  }
}

TEST_F(CrossLessons, TheFirstBrokenComboIsExplainedUntilThePlayerHasReadItAndSpellsOn) {
  auto& screen = Play(LADDER);
  Tutorials().SetTutorialFlag(*Tutorials().GetTutorialConfig("CrossBrokenCombo"), false);
  const auto miss = [&] { Spell(stage, "TSN"); };
  miss();
  stage.Wait(0.5f);
  EXPECT_FALSE(Remark()) << "there was no combo yet";

  // One find starts a combo and the miss ends it. The find that follows at once comes too early to
  // finish the lesson; the one after READING_TIME does.
  Find({"STONE"});
  miss();
  stage.WaitUntil([] { return Remark() != nullptr; }, "the speech");
  EXPECT_EQ(screen.play().streak(), 0);
  Find({"NOES"});
  EXPECT_FALSE(Tutorials().IsTutorialFinished("CrossBrokenCombo"));
  stage.Wait(CrossRemarkTutorial::READING_TIME);
  Find({"SENT"});
  stage.Wait(0.3f);
  EXPECT_TRUE(Tutorials().IsTutorialFinished("CrossBrokenCombo"));
}
