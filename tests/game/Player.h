#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "game/Diary.h"
#include "game/Finger.h"
#include "game/Mind.h"

class BaseCrossLevelScreen;

/// Somebody who plays the whole game with a finger. They know the familiar words and take a hint for each
/// other one; they buy nothing else and watch no video, unless they are told to. Each pursuit begins wherever
/// the last one ended, and does nothing while its feature is closed or has nothing to give.
///
///   Player player(stage, /*seed=*/1);
///   player.Arrive();
///   player.PlayStory(10);
///   player.CollectTrophies();
class Player {
 public:
  enum class Feature { Trophies, Cards, DailyChallenge, Blitz, Friends, Events, League };

  Player(Stage& stage, int seed);  ///< the seed decides the game's draws too

  static bool IsOpen(Feature feature);

  // --- coming and going
  void Arrive();
  void LeaveForTheDay();  ///< quits; the clocks go on to this hour of the next day
  void GoHome();          ///< from anywhere
  void TurnTo(const std::string& tab);
  static std::vector<Signpost> WayInto(const std::string& card);  ///< a mode, from the page of modes

  // --- levels
  void PlayStory(int levels);  ///< those of the league, when the story is over
  void PlayDailyChallenge();   ///< with a second try at a level or two
  void PlayBlitz();            ///< one run
  void PlayTimedRuns();        ///< helps each friend who can be helped, and uses up the tickets
  void PlayEvent(int levels);  ///< or until the run is lost

  // --- rewards
  void ScratchCard();
  void CollectTrophies();
  void CollectGifts();
  void EmptyInbox();

  // --- what they are told to do
  void Buy(const std::string& shopItemName);  ///< for gems, or in the test store
  void WatchVideo();                          ///< the one on the home page
  void ChooseLanguage(const std::string& language);

  const Diary& diary() const { return m_diary; }
  Finger& finger() { return m_finger; }

 private:
  void TurnToMainPage();
  template <class Dialog>
  Dialog& Open(const Signpost& button);
  template <class Screen>
  Screen& EnterMode(const std::string& card);
  template <class Manager>
  void LookAtBoard(const std::string& card);
  void NoteNewFeatures();

  void SolveGrid(const std::string& mode);
  void EmptyJar();
  bool TryTakeCrosswordHint(BaseCrossLevelScreen& screen, const std::string& mode);
  bool TryTakeHint(const std::string& itemName, const std::string& mode);
  bool PlayDailyLevel();

  Stage& m_stage;
  Finger m_finger;
  Mind m_mind;
  Diary m_diary;
  DateTime m_arrival;
};
