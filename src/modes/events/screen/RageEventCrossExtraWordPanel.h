#pragma once

#include "crossword/extrawords/BaseCrossExtraWordPanel.h"

/// The jar of a rage event. Its words earn nothing: it reminds the player which ones not to try again.
class RageEventCrossExtraWordPanel : public BaseCrossExtraWordPanel {
 public:
  static constexpr const char* TUTORIAL_NAME = "RageEventCrossExtraWords";

  std::string tutorialName() const override { return TUTORIAL_NAME; }

  BOOST_DESCRIBE_CLASS(RageEventCrossExtraWordPanel, (BaseCrossExtraWordPanel), (), (), ())

 protected:
  void TryAnimateContainer(bool fidget) override;
};
