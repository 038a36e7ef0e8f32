#pragma once

#include <string>
#include <vector>

#include "plate/objectives/BaseObjective.h"

/// Asks for so much of one statistic within the running level.
class PuzzleLevelObjective : public BaseObjective {
 public:
  /// The statistics that the level editor offers, in the order in which a level shows them.
  static const std::vector<std::string> allowedObjectives;

  std::string name;  ///< of the statistic
  int amount = 0;

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;
  std::shared_ptr<Sprite> LoadSprite() const override;

  BOOST_DESCRIBE_CLASS(PuzzleLevelObjective, (BaseObjective), (name, amount), (), ())
};
