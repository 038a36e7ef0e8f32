#pragma once

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseModel.h"

/// What the player has done with one card. Cells and loots count from 1.
class DailyScratchModel : public BaseModel {
 public:
  OrderedMap<int, int> revealedLoots;  ///< the loot of each cell, in the order in which they were revealed
  int rewardedLoot = 0;                ///< the one that the card has paid

  void Reset();
  /// On a card of so many loots: the first seen of those that show as often as that. 0 while none does.
  int FindWinner(int rewardCount) const;
  bool ShowsLootBeyond(int rewardCount) const;

  BOOST_DESCRIBE_CLASS(DailyScratchModel, (BaseModel), (revealedLoots, rewardedLoot), (), ())
};
