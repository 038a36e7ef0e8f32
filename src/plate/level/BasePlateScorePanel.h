#pragma once

#include "plate/level/PlateScorePanelCore.h"

/// The plate score panel of a mode, which sees the level screen as the mode's own class.
template <class TLevelScreen>
class BasePlateScorePanel : public PlateScorePanelCore {
 public:
  TLevelScreen* levelScreen() const {
    return dynamic_cast<TLevelScreen*>(PlateScorePanelCore::levelScreen());
  }

  BOOST_DESCRIBE_CLASS(BasePlateScorePanel, (PlateScorePanelCore), (), (), ())
};
