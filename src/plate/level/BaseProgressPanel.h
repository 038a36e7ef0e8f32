#pragma once

#include "plate/level/ProgressPanelCore.h"

/// The progress panel of a mode, which sees the level screen as the mode's own class.
template <class TLevelScreen>
class BaseProgressPanel : public ProgressPanelCore {
 public:
  TLevelScreen* levelScreen() const { return dynamic_cast<TLevelScreen*>(ProgressPanelCore::levelScreen()); }

  BOOST_DESCRIBE_CLASS(BaseProgressPanel, (ProgressPanelCore), (), (), ())
};
