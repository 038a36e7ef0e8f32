#pragma once

#include "plate/mechanics/ItemButtonPanelCore.h"

/// The item bar of a mode, which sees the level screen as the mode's own class.
template <class TLevelScreen>
class BaseItemButtonPanel : public ItemButtonPanelCore {
 public:
  TLevelScreen* levelScreen() const {
    return dynamic_cast<TLevelScreen*>(ItemButtonPanelCore::levelScreen());
  }

  BOOST_DESCRIBE_CLASS(BaseItemButtonPanel, (ItemButtonPanelCore), (), (), ())
};
