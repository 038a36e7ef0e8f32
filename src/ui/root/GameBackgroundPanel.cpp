/*
 * Turns its canvas the right way, then shows the background and one title art until Deactivate
 * switches the object off.
 */
#include "ui/root/GameBackgroundPanel.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(GameBackgroundPanel)

void GameBackgroundPanel::OnCreate() {
  if (auto* canvas = GetComponent<Canvas>()) ViewManager::Orient(*canvas);
  // Swapped before titleArt is switched on, so the replaced art isn't activated here.
  if (landscapeTitleArt && ViewManager::GetCanvasTypeToLoad() == CanvasType::Landscape)
    titleArt = landscapeTitleArt;
  if (backgroundImage) backgroundImage->SetActive(true);
  if (titleArt) titleArt->SetActive(true);
}

void GameBackgroundPanel::Deactivate() {
  Owner().SetActive(false);
}
