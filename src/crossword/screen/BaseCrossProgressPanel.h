/*
 * Ties the general progress panel to the crossword level screen, adding nothing.
 */
#pragma once

#include "plate/level/BaseProgressPanel.h"

class BaseCrossLevelScreen;

class BaseCrossProgressPanel : public BaseProgressPanel<BaseCrossLevelScreen> {
  BOOST_DESCRIBE_CLASS(BaseCrossProgressPanel, (BaseProgressPanel), (), (), ())
};
