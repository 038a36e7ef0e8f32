#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

class Stage;

/// Those who run the game, and change it while somebody plays.
class Studio {
 public:
  using Dice = std::function<int(int sides)>;
  using Diary = std::function<void(std::string line)>;

  Studio(Stage& stage, Dice roll, Diary note);

  // --- seen from the next start on
  void ChangeVariant();   ///< of the player, in an experiment
  void ChangeDocument();  ///< one number of the rules, or back to what was shipped

  // --- at any moment, of a player who is logged in
  void SendGift();
  void ExpectGifts() const;  ///< the player's inbox has each, waiting or claimed

 private:
  Stage& m_stage;
  Dice m_roll;
  Diary m_note;
  std::map<std::string, std::string> m_shipped;                 // documents, by name
  std::map<std::string, std::map<std::string, float>> m_tuned;  // and factors, by member
  std::map<std::string, std::set<int>> m_gifts;                 // their numbers, by account
  int m_lastGift = 0;
};
