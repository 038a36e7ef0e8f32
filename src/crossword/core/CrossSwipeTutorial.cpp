/*
 * Moves a pointing hand along the tiles of the level's first objective, over and over. The base
 * supplies the pointer, and OnFrame places it anew each frame while the level is played. One
 * clock, m_time, drives both the position and the fading; it starts again after a pause, or at
 * once while tiles are selected.
 */
#include "crossword/core/CrossSwipeTutorial.h"

#include <algorithm>

#include "crossword/screen/BaseCrossLevelScreen.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Graphic.h"
#include "engine/motion/Ease.h"
#include "plate/plate/PlateTilePanel.h"

REGISTER_TYPE(CrossSwipeTutorial)

// Seconds.
static constexpr float STEP_TIME = 0.55f;  // from letter to letter
static constexpr float REST_TIME = 0.35f;  // on the first letter, and on the last
static constexpr float PAUSE_TIME = 0.6f;  // before it begins again
static constexpr float FADE_TIME = 0.2f;

void CrossSwipeTutorial::OnFrame() {
  CrossRemarkTutorial::OnFrame();
  const BaseCrossLevelScreen* screen = GetScreen();
  if (buttonPointer() && screen && screen->tilePanel) MoveHand(*buttonPointer(), *screen->tilePanel);
}

SceneObject* CrossSwipeTutorial::GetButtonPointerTarget() {
  const BaseCrossLevelScreen* screen = GetScreen();
  return screen && screen->tilePanel ? &screen->tilePanel->Owner() : nullptr;
}

/// Out of the way of a finger that swipes, and from the beginning afterwards.
void CrossSwipeTutorial::MoveHand(SceneObject& hand, const PlateTilePanel& plate) {
  // GetScreen is not checked here, because OnFrame has just done so.
  const PlateTiles tiles = plate.GetTilesOfWord(GetScreen()->levelConfig()->firstObjective);
  const int steps = int(tiles.size()) - 1;
  // Four tiles make 3 steps: 0.7 + 1.65 = 2.35 seconds, and the word begins again after 2.95.
  const float end = 2 * REST_TIME + STEP_TIME * float(steps);
  m_time += Clock::Delta();
  if (!plate.selectedTiles().empty() || m_time > end + PAUSE_TIME) m_time = 0;

  Group* group = hand.GetComponent<Group>();
  // Fades in from 0 and out towards end: 0.1 seconds from either gives 0.5. During the pause end -
  // m_time is negative, and the clamp keeps the hand invisible.
  if (group) group->alpha = std::clamp(std::min(m_time, end - m_time) / FADE_TIME, 0.f, 1.f);
  // With fewer than two tiles there is no tile at step + 1 to move to.
  if (steps < 1) return;

  // At 1.175 seconds way is 1.5, so the hand is halfway from tiles[1] to tiles[2]. At the very end
  // of 3 steps way is 3; step is held at 2 and the fraction becomes 1, which rests the hand on the
  // last tile.
  const float way = std::clamp((m_time - REST_TIME) / STEP_TIME, 0.f, float(steps));
  const int step = std::min(int(way), steps - 1);
  hand.placement.SetPosition(Lerp(tiles[step]->Place().Position(), tiles[step + 1]->Place().Position(),
                                  Eased(Ease::SineInOut, way - float(step))));
}
