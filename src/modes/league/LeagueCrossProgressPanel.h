#pragma once

#include "crossword/screen/BaseCrossProgressPanel.h"
#include "ui/widgets/IDooberTarget.h"

/// Counts the league points of the level, which fly to it from their cells.
class LeagueCrossProgressPanel : public BaseCrossProgressPanel, public IDooberTarget {
 public:
  SceneObject* TryGetDooberTarget(const std::string& dooberName) override;

  BOOST_DESCRIBE_CLASS(LeagueCrossProgressPanel, (BaseCrossProgressPanel), (), (), ())
};
