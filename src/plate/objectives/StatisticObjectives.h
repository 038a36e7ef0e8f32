#pragma once

#include "economy/statistics/StatisticName.h"
#include "plate/objectives/BaseStatisticObjective.h"
#include "plate/objectives/IStatisticObjectiveLettersEvaluator.h"

/// Any statistic, by its name.
class StatisticObjective : public BaseStatisticObjective {
 public:
  std::string name;

  std::string GetStatisticName() const override { return name; }

  BOOST_DESCRIBE_CLASS(StatisticObjective, (BaseStatisticObjective), (name), (), ())
};

/// Words of one length. Its description may say {{length}}.
class WordLengthStatisticObjective : public BaseStatisticObjective {
 public:
  int length = 0;

  std::string GetStatisticName() const override;
  Replacements& GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(WordLengthStatisticObjective, (BaseStatisticObjective), (length), (), ())
};

/// Words that begin with, end in or hold some letters. Its description may say {{pattern}}.
class LetterPatternStatisticObjective : public BaseStatisticObjective,
                                        public IStatisticObjectiveLettersEvaluator {
 public:
  std::string pattern;
  std::string location = StatisticObjectiveLetterPatternLocation::ANYWHERE;

  std::string GetStatisticName() const override;
  Replacements& GetLocalizationReplacements() const override;
  std::string GetterSetType() const override { return StatisticObjectiveLetterSetType::PATTERN; }
  std::string GetLetterSet() const override { return pattern; }
  std::string LetterSetLocation() const override { return location; }

  BOOST_DESCRIBE_CLASS(LetterPatternStatisticObjective, (BaseStatisticObjective), (pattern, location), (), ())
};

/// Letters of one of the sets of LetterSetsConfig. Its description may say {{letterSet}}.
class LetterSetUsageStatisticObjective : public BaseStatisticObjective,
                                         public IStatisticObjectiveLettersEvaluator {
 public:
  std::string letterSet;  ///< its name

  std::string GetStatisticName() const override;
  Replacements& GetLocalizationReplacements() const override;
  std::string GetterSetType() const override { return StatisticObjectiveLetterSetType::SET; }
  std::string GetLetterSet() const override { return letterSet; }
  std::string LetterSetLocation() const override { return ""; }

  BOOST_DESCRIBE_CLASS(LetterSetUsageStatisticObjective, (BaseStatisticObjective), (letterSet), (), ())
};

/// What was earned of a resource. Its description may say {{resourceName}}, {{resourceIconAmount}} and
/// {{gameMode}}.
class ResourceCollectedStatisticObjective : public BaseStatisticObjective {
 public:
  std::string resourceName;
  std::string gameMode = StatisticName::ALL_MODES;

  std::string GetStatisticName() const override;
  Replacements& GetLocalizationReplacements() const override;

  BOOST_DESCRIBE_CLASS(ResourceCollectedStatisticObjective, (BaseStatisticObjective),
                       (resourceName, gameMode), (), ())
};
