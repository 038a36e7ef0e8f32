/*
 * Registers the reward interfaces and finds by halving how many applications fit.
 */
#include "economy/rewards/IReward.h"

#include "engine/core/Describe.h"

REGISTER_TYPE(IReward)
REGISTER_TYPE(ILimitedReward)

int ILimitedReward::CountApplicationsThatFit(int wanted) const {
  // Relies on IsWithinLimit staying false for every count above one that failed.
  int fitting = 0;
  for (int most = wanted; fitting < most;) {
    // Rounded up to lie above `fitting`, or the loop could hang: 4 and 5 try 5.
    const int middle = most - (most - fitting) / 2;
    if (IsWithinLimit(middle))
      fitting = middle;
    else
      most = middle - 1;
  }
  return fitting;
}
