/*
 * Shows a stage's background and icon, found by sprite names built from the stage's three numbers.
 * Each public way in ends at LoadPart, so the naming scheme is kept in one place.
 */
#include "crossword/grid/ObjectiveMarker.h"

#include <fmt/format.h>

#include "content/assets/SpriteManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"

REGISTER_TYPE(ObjectiveMarker)

static std::shared_ptr<Sprite> LoadPart(const std::string& stageId, const char* part) {
  // For stage 2, 1, 3 and the icon, the name after the prefix is "2_1_3_Icon".
  return SpriteManager::instance().LoadPrefixedSprite("ObjectiveMarker_", stageId + part);
}

void ObjectiveMarker::Populate(int world, int scene, int stage) {
  if (background) background->SetSprite(LoadPart(GetStageId(world, scene, stage), "_Background"));
  if (icon) icon->SetSprite(LoadIcon(world, scene, stage));
}

void ObjectiveMarker::PopulateWithCurrentStage() {
  const auto [world, scene, stage] = ProgressionManager::instance().GetPosition();
  Populate(world, scene, stage);
}

std::string ObjectiveMarker::GetStageId(int world, int scene, int stage) {
  return fmt::format("{}_{}_{}", world, scene, stage);
}

std::shared_ptr<Sprite> ObjectiveMarker::LoadIcon(int world, int scene, int stage) {
  return LoadPart(GetStageId(world, scene, stage), "_Icon");
}
