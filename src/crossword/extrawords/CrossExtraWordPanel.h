#pragma once

#include "crossword/extrawords/BaseCrossExtraWordPanel.h"

/// The core mode's jar of extra words. It pulses while the goal can be claimed.
class CrossExtraWordPanel : public BaseCrossExtraWordPanel {
 public:
  static constexpr const char* TUTORIAL_NAME = "CrossExtraWords";

  std::string tutorialName() const override { return TUTORIAL_NAME; }

  void OnActivated() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(CrossExtraWordPanel, (BaseCrossExtraWordPanel), (), (), ())

 protected:
  void TryAnimateContainer(bool fidget) override;
};
