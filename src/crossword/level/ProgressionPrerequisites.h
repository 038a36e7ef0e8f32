#pragma once

#include <optional>

#include "economy/conditions/BaseComparisonPrerequisite.h"

// The conditions that ask where the player stands in the crossword's progression.

/// Compares one number of the progression, which its description quotes under the name of its field.
class BaseProgressionPrerequisite : public BaseComparisonPrerequisite {
 public:
  Replacements GetLocalizationReplacements() const final;

  BOOST_DESCRIBE_CLASS(BaseProgressionPrerequisite, (BaseComparisonPrerequisite), (), (), ())

 private:
  virtual const char* GetFieldName() const = 0;
  bool IsComplete() const final { return IsSet(GetConfiguredValue(), GetFieldName()); }
};

class ProgressionWorldPrerequisite : public BaseProgressionPrerequisite {
 public:
  int world = UNSET;

  BOOST_DESCRIBE_CLASS(ProgressionWorldPrerequisite, (BaseProgressionPrerequisite), (world), (), ())

 private:
  const char* GetFieldName() const override { return "world"; }
  int GetConfiguredValue() const override { return world; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};

/// Within the current world.
class ProgressionScenePrerequisite : public BaseProgressionPrerequisite {
 public:
  int scene = UNSET;

  BOOST_DESCRIBE_CLASS(ProgressionScenePrerequisite, (BaseProgressionPrerequisite), (scene), (), ())

 private:
  const char* GetFieldName() const override { return "scene"; }
  int GetConfiguredValue() const override { return scene; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};

/// Within the current scene.
class ProgressionStagePrerequisite : public BaseProgressionPrerequisite {
 public:
  int stage = UNSET;

  BOOST_DESCRIBE_CLASS(ProgressionStagePrerequisite, (BaseProgressionPrerequisite), (stage), (), ())

 private:
  const char* GetFieldName() const override { return "stage"; }
  int GetConfiguredValue() const override { return stage; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};

/// Towards the current stage.
class ProgressionMarksPrerequisite : public BaseProgressionPrerequisite {
 public:
  int marks = UNSET;

  BOOST_DESCRIBE_CLASS(ProgressionMarksPrerequisite, (BaseProgressionPrerequisite), (marks), (), ())

 private:
  const char* GetFieldName() const override { return "marks"; }
  int GetConfiguredValue() const override { return marks; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};

/// Since the beginning. Forcing it walks the whole way again.
class ProgressionTotalMarksPrerequisite : public BaseProgressionPrerequisite {
 public:
  int marks = UNSET;

  BOOST_DESCRIBE_CLASS(ProgressionTotalMarksPrerequisite, (BaseProgressionPrerequisite), (marks), (), ())

 private:
  const char* GetFieldName() const override { return "marks"; }
  int GetConfiguredValue() const override { return marks; }
  std::optional<int> GetCurrentValue() const override;
  bool SetCurrentValue(int value) override;
};

/// Whether the last stage is full.
class ProgressionMaxedPrerequisite : public BaseValidatablePrerequisite {
 public:
  bool value = true;

  /// To the last stage, with the marks as they are; or back to the beginning.
  static void SetMaxProgression(bool maxProgress);

  static constexpr std::string_view ALWAYS_WRITTEN[] = {"value"};
  BOOST_DESCRIBE_CLASS(ProgressionMaxedPrerequisite, (BaseValidatablePrerequisite), (value), (), ())

 private:
  bool Holds() const override;
  bool Force(bool passes) override;
};
