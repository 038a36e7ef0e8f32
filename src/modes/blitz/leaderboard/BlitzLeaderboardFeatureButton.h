/*
 * Declares the button that leads to the blitz leaderboard, with separate click handlers for its
 * open and locked states.
 */
#pragma once

#include "ui/features/BaseFeatureButton.h"

class BlitzLeaderboardFeatureButton : public BaseFeatureButton {
 public:
  void OnFeatureButtonClick() override;
  void OnLockButtonClick() override;

  BOOST_DESCRIBE_CLASS(BlitzLeaderboardFeatureButton, (BaseFeatureButton), (), (), ())

 private:
  bool IsVisible() const override;
  bool IsUnlocked() const override;
};
