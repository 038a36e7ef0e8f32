#pragma once

#include "plate/objectives/BaseObjective.h"

class IPrerequisite;

/// All of some objectives, or one of them. Neither passes over an empty list.
class ComplexObjective : public BaseObjective {
 public:
  std::string operatorType;  ///< "and" or "or"
  std::shared_ptr<Objectives> objectives;

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;

  BOOST_DESCRIBE_CLASS(ComplexObjective, (BaseObjective), (operatorType, objectives), (), ())

 private:
  bool CanEvaluate() const;
};

/// The current amounts of some objectives, added up.
class CumulativeObjective : public BaseObjective {
 public:
  Objectives objectives;
  int requiredAmount = 0;

  int GetRequiredAmount() const override;
  int GetCurrentAmount() const override;

  BOOST_DESCRIBE_CLASS(CumulativeObjective, (BaseObjective), (objectives, requiredAmount), (), ())
};

/// A condition, counted as one out of one.
class PrerequisiteObjective : public BaseObjective {
 public:
  std::shared_ptr<IPrerequisite> prereq;

  int GetRequiredAmount() const override { return 1; }
  int GetCurrentAmount() const override;

  BOOST_DESCRIBE_CLASS(PrerequisiteObjective, (BaseObjective), (prereq), (), ())
};
