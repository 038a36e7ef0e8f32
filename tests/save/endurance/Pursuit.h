#pragma once

#include <functional>
#include <string>
#include <vector>

class RecklessShopper;
class Stage;

/// Something of value that the reckless player goes after in the midst of all their misfortunes, and that
/// must arrive exactly once. Such a player never starts over.
class Pursuit {
 public:
  /// What a pursuit has of the player within one life.
  struct Player {
    Stage& stage;
    int life;                                           ///< no two have the same number
    std::function<int(int sides)> roll;                 ///< from 0
    std::function<void(const std::string& line)> note;  ///< into the diary; its first word is tallied
    std::function<void()> recover;                      ///< plays until all is at rest, with a sound backend
    RecklessShopper& shopper;
  };

  virtual ~Pursuit() = default;

  // --- in the game's process
  virtual void Prepare(const Player& player) {}  ///< before the launch
  virtual void Act(const Player& player) = 0;    ///< at each step at which the game can be played
  virtual void Audit(const Player& player) = 0;  ///< in a device's last life, as each of its players

  /// The faults in the diaries of all lives of one device.
  virtual std::vector<std::string> Judge(const std::string& diaries) const = 0;
};
