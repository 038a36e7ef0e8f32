#pragma once

#include <deque>
#include <map>
#include <optional>
#include <random>
#include <string>

#include "game/Bookkeeper.h"
#include "game/Finger.h"
#include "game/PatientViewer.h"
#include "game/Studio.h"
#include "save/endurance/RecklessShopper.h"

class PlateTilePanel;

/// Has the phone, and does with it whatever the dice say. What goes wrong around a player comes with it:
/// clocks jump, the device sleeps, outside services fail, the process dies. Whatever that was, the player
/// still has all that was theirs.
class Monkey {
 public:
  Monkey(Stage& stage, int seed);

  void Act();
  void LetGo();           ///< it lifts its fingers, and the services are well again
  void ExpectDelivery();  ///< of what has been paid for, in a game that can be played
  void ExpectGifts() { m_studio.ExpectGifts(); }
  Bookkeeper& books() { return m_books; }

  void SwipeWords();
  void MeetNewRules();  ///< leaves the game as it is, and comes back when the studio has changed it

  int Roll(int sides) { return int(m_dice() % sides); }
  const std::deque<std::string>& lastActions() const { return m_lastActions; }

 private:
  // --- on the screen
  void TapControl();
  void Explore();
  void TapTwice();
  void TapWithTwoFingers();
  void TapWithinOneFrame();
  void HoldMeanwhile();
  void MoveThumb();
  void TapAnywhere();
  void Drag();
  void Type();
  void GoBack();

  // --- on the plate
  void Scribble();
  void PlayToWin();
  void PlayToLose();
  void PlayOn(int moves, const std::function<void()>& move);

  // --- around the game
  void Wait();
  void Doze();
  void Pause();
  void Sleep();
  void Resize();
  void MoveClock();
  void LoseNetwork();
  void RestoreNetwork();
  void UpsetBackend();
  void UpsetStore() { m_shopper.HarmStore(); }
  void UpsetAds() { m_viewer.HarmService(); }
  void SeeAd();
  void BuyGems();
  void SignIn();
  void HearFromStudio();
  void KillAndLaunch();
  void CloseAndLaunch();
  void LaunchIfItHasQuit();

  void LiftThumb();
  Vector2 AnyPoint();
  Vector2 AnyControl();
  std::string AnyWord(const PlateTilePanel& plate);
  void Note(std::string line);
  template <class List>
  auto Pick(const List& items) {
    return items[Roll(int(std::size(items)))];
  }

  Stage& m_stage;
  Finger m_finger;
  std::mt19937 m_dice;
  std::optional<Vector2> m_thumb;     // a second finger that stays on the screen
  std::map<std::string, int> m_taps;  // by the control's path
  std::deque<std::string> m_lastActions;
  bool m_hasUpsetBackend = false;
  double m_networkReturns = 0;  // unscaled time; 0 while it is there
  Bookkeeper m_books;
  RecklessShopper m_shopper;
  PatientViewer m_viewer;
  Studio m_studio;
};
