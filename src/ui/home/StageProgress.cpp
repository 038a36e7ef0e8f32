/*
 * Takes a snapshot of the player's place and marks from the progression manager and hands it to a
 * progress bar. The numbers do not follow later progress: a new snapshot has to be taken and
 * shown.
 */
#include "ui/home/StageProgress.h"

#include "content/assets/SpriteManager.h"
#include "crossword/level/ProgressionManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

StageProgress StageProgress::OfPlayer() {
  auto& progression = ProgressionManager::instance();
  const int world = progression.GetWorld(), scene = progression.GetScene(), stage = progression.GetStage();
  // All five fields are ints filled by position, so a swapped pair would still compile.
  return {world, scene, stage, progression.GetMarks(), progression.GetMarksRequired(world, scene, stage)};
}

std::shared_ptr<Sprite> StageProgress::LoadIcon() {
  const bool countsLevels = ProgressionManager::instance().IsUsingLevelsAsMarks();
  return SpriteManager::instance().LoadPrefixedSprite("StageProgressIcon_",
                                                      countsLevels ? "Levels" : "Marks");
}

// Marks beyond the requirement, say 7 of 5, are passed on unchanged; limiting them is left to the
// bar.
void StageProgress::ShowOn(ProgressBarBehaviour& bar) const {
  bar.displayWholeNumbers = true;
  bar.clampToMaxValue = true;
  bar.SetMaxValue(marksRequired);
  bar.SetCurrentValue(marks);
}
