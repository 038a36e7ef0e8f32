/*
 * Switches on whichever of its two pictures are set at creation; Deactivate switches off its
 * owner.
 */
#include "ui/GameBackgroundPanel.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(GameBackgroundPanel)

void GameBackgroundPanel::OnCreate() {
  if (backgroundImage) backgroundImage->SetActive(true);
  if (titleArt) titleArt->SetActive(true);
}

void GameBackgroundPanel::Deactivate() {
  Owner().SetActive(false);
}
