/*
 * Declares a tutorial condition that can be checked and forced, and is complete once its name is
 * set.
 */
#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// Whether the player has finished a tutorial.
class TutorialFinishedPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string name;
  // False turns the condition round: it then holds until the tutorial is finished.
  bool finished = true;

  BOOST_DESCRIBE_CLASS(TutorialFinishedPrerequisite, (BaseValidatablePrerequisite), (name, finished), (), ())

 private:
  bool IsComplete() const override { return IsSet(name, "name"); }
  bool Holds() const override;
  bool Force(bool passes) override;
};
