#pragma once

#include "ui/tutorials/NarratorTutorial.h"

/// Says what an account is good for, then opens the window in which to make one.
class HarbindaNarratorTutorial : public NarratorTutorial {
 public:
  BOOST_DESCRIBE_CLASS(HarbindaNarratorTutorial, (NarratorTutorial), (), (), ())

 protected:
  void OnNarratorDialogClose() override;
};
