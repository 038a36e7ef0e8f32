#pragma once

#include <climits>
#include <map>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

/// What a player has had of the game. Helpers are the three kinds of hint, counted at their price in gems.
struct Diary {
  struct Gain {
    int gems = 0, helpers = 0;  ///< below 0 for what was spent

    int Worth() const { return gems + helpers; }
  };

  static Gain InHand();
  static int PriceOf(const std::string& itemName);

  /// All that has come or gone since the last booking was for this reason.
  void Book(const std::string& source);
  std::string Print() const;

  OrderedMap<std::string, Gain> gains;  ///< by source
  int leastWorth = INT_MAX, mostWorth = 0;
  std::vector<int> worthByDay;  ///< in the evening
  int hintsUsed = 0, hintsBought = 0;
  int timesStuck = 0;  ///< at a word of the story, with no way to pay for a hint

  int storyLevels = 0, leagueLevels = 0;
  int rareLevels = 0;                     ///< of the story, with a word that the player can't know
  int gridWords = 0, extraWords = 0;      ///< in the story
  OrderedMap<std::string, int> openedAt;  ///< each feature with the levels played by then
  int dailyLevelsWon = 0, dailyLevelsLost = 0, dailyDaysTried = 0, dailyDaysWon = 0;
  std::vector<int> blitzLevels, timedRunGems, eventLevels;  ///< of each run; of an event, each visit
  std::map<std::string, int> places;                        ///< by board, as last seen

 private:
  Gain m_booked;
};

int Median(std::vector<int> values);  ///< 0 of none
