/*
 * Declares the check and the forcing of an experiment's variant; both the experiment and the
 * variant must be named before the condition counts as complete.
 */
#pragma once

#include <string>

#include "economy/conditions/BaseValidatablePrerequisite.h"

/// The player is in this variant of an experiment.
class ExperimentPrerequisite : public BaseValidatablePrerequisite {
 public:
  std::string experimentName, variantName;

  BOOST_DESCRIBE_CLASS(ExperimentPrerequisite, (BaseValidatablePrerequisite), (experimentName, variantName),
                       (), ())

 private:
  bool IsComplete() const override;
  bool Holds() const override;
  bool Force(bool passes) override;
};
