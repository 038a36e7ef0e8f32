#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

/// Never begins by itself and points at nothing: it is over once Quill has been heard.
class UserEventsTutorial : public PointerGuidedNarratorTutorial {
  BOOST_DESCRIBE_CLASS(UserEventsTutorial, (PointerGuidedNarratorTutorial), (), (), ())

 private:
  void OnNarratorDialogClose() override { m_narratorDialogClosed = true; }
  bool CheckIsFinished() override { return m_narratorDialogClosed; }

  bool m_narratorDialogClosed = false;
};
