#pragma once

#include "ui/tutorials/RemarkTutorial.h"

/// Quill explains the lucky card below it, until a first field is uncovered.
class DailyScratchTutorial : public RemarkTutorial {
  BOOST_DESCRIBE_CLASS(DailyScratchTutorial, (RemarkTutorial), (), (), ())

 private:
  bool CheckCanInitialize() override;
  void PreInitialize() override;
  bool CheckIsFinished() override;
};
