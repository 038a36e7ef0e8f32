#pragma once

#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"

class Animator;

/// Counts down to the start of a clock, says go, and closes itself.
class TimedCountdownDialog : public BaseDialog, public IBlockForceEscapableDialog {
 public:
  Ref<Label> counterText;  ///< without it nothing is counted, and the dialog stays
  Ref<Animator> animator;  ///< hears "Beat" for each number and for the word

  /// What comes before a run's clock: the mode's tutorial, if it is due, and then 3, 2, 1.
  static Routine CountIn(std::string tutorialName);
  /// Stacks one and waits until it has counted down, or has been closed.
  static Routine CountFrom(int seconds);

  void Populate(int seconds);  ///< below 0 starts nothing
  bool isCountingDown() const { return m_isCountingDown; }

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(TimedCountdownDialog, (BaseDialog), (counterText, animator), (), ())

 private:
  Routine Countdown();
  Routine ShowBeat(std::string text, const char* sound);

  int m_secondsRemaining = 0;
  bool m_isCountingDown = false;
};
