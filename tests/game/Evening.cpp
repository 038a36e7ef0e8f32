/*
 * Plays levels by swiping one next word after another, and measures how long the player is held up
 * between them. PlayTheFirstEvening runs the loop, and WaitForALevel taps through whatever lies
 * between two levels. Both ask CanSwipe whether the letters are within reach. The script command
 * prints the waits and their sum.
 */
#include "game/Evening.h"

#include <fmt/format.h>

#include <numeric>

#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/Crossword.h"
#include "engine/core/Clock.h"
#include "game/Finger.h"
#include "stage/Script.h"
#include "stage/Touchable.h"
#include "ui/root/ViewManager.h"

namespace {

// Seconds.
constexpr float TIME_FOR_A_WORD = 1.5f;
constexpr float TIME_FOR_A_TAP = 0.4f;
constexpr float PATIENCE = 30;

bool CanSwipe() {
  // The cast gives null both for no screen and for one of another kind, so the one check below
  // covers both.
  const auto* screen = dynamic_cast<BaseCrossLevelScreen*>(ViewManager::instance().activeScreen());
  return screen && screen->state() == LevelScreenState::Playing && Finger::CanSwipe(Crossword::NextWord());
}

/// The button that leads on; else the middle, where all that moves can be hurried.
Vector2 FindWhatToTap() {
  for (const Touchable& touchable : FindTouchables())
    for (const char* name : {"NextButton", "HomeButton", "SkipAdButton", "ContinueButton"})
      if (touchable.object->name == name) return touchable.point;
  return World::ScreenSize() / 2;
}

double WaitForALevel(Stage& stage) {
  const double start = Clock::UnscaledTime();
  while (!CanSwipe()) {
    // The limit counts from the start of the wait; taps on the way don't extend it.
    if (Clock::UnscaledTime() > start + PATIENCE)
      throw StageError("there is no way to the next level; " + DescribeTouchables());
    // Looks after each frame and not just after each tap, so the wait is measured to a frame
    // instead of to 0.4 s, and no tap follows once the letters can be swiped.
    for (const double tap = Clock::UnscaledTime() + TIME_FOR_A_TAP; Clock::UnscaledTime() < tap;) {
      stage.Frame();
      if (CanSwipe()) return Clock::UnscaledTime() - start;
    }
    stage.Tap(FindWhatToTap());
  }
  return Clock::UnscaledTime() - start;
}

const ScriptCommand EVENING("evening 25", "how long a new player waits between so many levels",
                            [](Stage& stage, Arguments arguments) {
                              const auto waits = PlayTheFirstEvening(stage, int(arguments.LastNumber()));
                              for (size_t level = 0; level < waits.size(); ++level)
                                fmt::print("after level {:2}: {:.1f} s\n", level + 1, waits[level]);
                              fmt::print("in all: {:.1f} s\n",
                                         std::accumulate(waits.begin(), waits.end(), 0.0));
                            });

}  // namespace

std::vector<double> PlayTheFirstEvening(Stage& stage, int levels) {
  std::vector<double> waits;
  // The way to the first level is waited for but not counted.
  WaitForALevel(stage);
  while (int(waits.size()) < levels) {
    stage.Wait(TIME_FOR_A_WORD);
    if (!CanSwipe())
      throw StageError("something came between the player and the letters; " + DescribeTouchables());
    Finger(stage).Swipe(Crossword::NextWord());
    // A word that leaves the level in play adds no wait; the loop goes on with the next word.
    if (Crossword::Screen().state() != LevelScreenState::Playing) waits.push_back(WaitForALevel(stage));
  }
  return waits;
}
