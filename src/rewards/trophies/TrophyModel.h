#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/managers/BaseModel.h"

/// How far the player has come with one trophy.
class TrophyModel : public BaseModel {
 public:
  std::string name;
  int achievedTier = 1;  ///< the one being pursued; one beyond the last when the trophy is complete
  int claimedTier = 0;
  bool readyForClaim = false;  ///< stays set once the trophy is complete
  bool claimed = false;        ///< in all its tiers

  TrophyModel() = default;
  explicit TrophyModel(std::string name) : name(std::move(name)) {}

  bool IsInProgress() const { return !readyForClaim && !claimed; }
  bool CanBeClaimed() const { return readyForClaim && !claimed; }
  bool IsClaimed() const { return claimed; }
  void UpdateTiers(bool isCompleted);  ///< after a claim

  BOOST_DESCRIBE_CLASS(TrophyModel, (BaseModel), (name, achievedTier, claimedTier, readyForClaim, claimed),
                       (), ())
};

using TrophyModels = std::vector<std::shared_ptr<TrophyModel>>;
