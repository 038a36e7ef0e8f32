/*
 * Binds the shared progress and plate score panels to the Blitz level screen; only the progress
 * panel adds behaviour, a fixed full bar and a landing place for icons.
 */
#pragma once

#include "plate/level/BasePlateScorePanel.h"
#include "plate/level/BaseProgressPanel.h"
#include "ui/widgets/IDooberTarget.h"

class BlitzLevelScreen;

/// The score of a run. It earns no stars.
class BlitzProgressPanel : public BaseProgressPanel<BlitzLevelScreen>, public IDooberTarget {
 public:
  // The one threshold that Populate hands to the bar.
  static constexpr int FULL_BAR_SCORE = 25'000;

  void Populate(ILevelScreen& levelScreen) override;
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;

  BOOST_DESCRIBE_CLASS(BlitzProgressPanel, (BaseProgressPanel), (), (), ())
};

class BlitzPlateScorePanel : public BasePlateScorePanel<BlitzLevelScreen> {
  BOOST_DESCRIBE_CLASS(BlitzPlateScorePanel, (BasePlateScorePanel), (), (), ())
};
