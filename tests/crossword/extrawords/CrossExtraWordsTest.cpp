/*
 * Follows extra words from the board into the jar: when the jar appears, how it fills, and what
 * collecting pays and leaves behind. The tests spell words on the LADDER level and read the result
 * from the jar's panel, its badge and the dialog that a tap on it opens.
 */
#include "crossword/extrawords/CrossExtraWordDialog.h"
#include "crossword/extrawords/CrossExtraWordFeatureBadge.h"
#include "crossword/extrawords/CrossExtraWordPanel.h"
#include "crossword/screen/CrosswordFixture.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "save/user/UserManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

using testing::ElementsAre;

class CrossExtraWords : public CrosswordFixture {
 protected:
  // The first wait gives the words just found time to arrive before the tap, the second lets the
  // dialog open.
  CrossExtraWordDialog& OpenJar() {
    stage.Wait(0.5f);
    stage.Tap("Jar").Wait(0.5f);
    return stage.WaitFor<CrossExtraWordDialog>();
  }
};

TEST_F(CrossExtraWords, TheJarAppearsOnceItIsExplained) {
  Play(LADDER);
  TutorialManager& tutorials = TutorialManager::instance();
  // The flag is taken back before the second Play, so that the new screen starts with its jar
  // still hidden.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("CrossExtraWords"), false);
  auto& panel = *Crossword::Play(stage).extraWordPanel;

  Find({"TON"});
  stage.WaitFor("NarratorRemark");
  EXPECT_FALSE(panel.IsContainerActive());
  tutorials.FinishTutorial(*tutorials.GetActiveTutorial("CrossExtraWords"));
  EXPECT_TRUE(panel.IsContainerActive());
}

TEST_F(CrossExtraWords, AFullJarBeckonsUntilItIsCollected) {
  auto& panel = *Play(LADDER).extraWordPanel;
  const auto& badge = *panel.GetComponentInChildren<CrossExtraWordFeatureBadge>();
  // Two words now fill the jar. TON alone makes 1 of 2, so there is nothing to collect yet; SET
  // and NOSE bring it to 3, and collecting takes 2 and leaves 1.
  UserManager::instance().SetCounter(CrossLevelManager::EXTRA_WORDS_REQUIREMENT_COUNTER_KEY, 2);
  Find({"TON"});
  EXPECT_FALSE(OpenJar().buttonPanel->IsActive());
  stage.Tap("CloseButton").Wait(0.5f);

  Find({"SET", "NOSE"});
  auto& dialog = OpenJar();
  EXPECT_EQ(panel.iconAnimator->CurrentState(), "Pulse");
  EXPECT_EQ(badge.badgeCount(), 1);
  std::vector<std::string> words;
  for (const auto& cell : dialog.GetCells()) words.push_back(cell->text->GetText());
  EXPECT_THAT(words, ElementsAre("TON", "SET", "NOSE"));

  const int gems = Balance("Premium");
  stage.Tap("CollectButton").Wait(1.5f);
  EXPECT_GT(Balance("Premium"), gems);
  EXPECT_EQ(panel.iconAnimator->CurrentState(), "Idle");
  EXPECT_EQ(badge.badgeCount(), 0);
  EXPECT_EQ(OpenJar().progressBar->currentValue(), 1) << "one was too much for it";
  EXPECT_THAT(LoggedWarnings(), testing::IsEmpty());
}
