/*
 * Binds the plate score panel template to crossword level screens, adding no behaviour.
 */
#pragma once

#include "plate/level/BasePlateScorePanel.h"

class BaseCrossLevelScreen;

class CrossPlateScorePanel : public BasePlateScorePanel<BaseCrossLevelScreen> {
  BOOST_DESCRIBE_CLASS(CrossPlateScorePanel, (BasePlateScorePanel), (), (), ())
};
