#pragma once

#include <memory>
#include <string>
#include <vector>

#include "foundation/config/IPrerequisite.h"
#include "foundation/managers/FeatureManager.h"

struct RatingsConfig;

/// Decides when Quill asks the player for a rating: after a run of good levels, and never again on a device
/// on which the player has gone to the store's page.
class RatingsManager : public FeatureManager<RatingsManager, RatingsConfig> {
 public:
  static constexpr const char* NO_CONFIG = "Cannot get config; config is not set.";

  /// A timer and a counter of the player, for the configuration's conditions.
  static constexpr const char* LAST_RATINGS_PROMPT = "LastRatingsPrompt";
  static constexpr const char* RATINGS_PROMPTS = "RatingsPrompts";

  bool TryShowRatingsDialog(const std::string& source);

  Prerequisites GetEnabledPrerequisites() const;
  Prerequisites GetPromptPrerequisites() const;
  bool IsEnabled() const override;
  bool CanPrompt() const;

  bool GetHasRated() const;
  void SetHasRated(bool hasRated);
  int GetPrompts() const;
  void SetPrompts(int prompts);

  // --- milestones in days played
  std::vector<int> GetPromptingDays() const;
  int GetClosestPromptingDay() const;  ///< the last that is reached; 0 for none
  static std::string GetHasSeenKey(int day);
  bool GetHasSeen(int day) const;
  void SetHasSeen(int day, bool hasSeen);

  BOOST_DESCRIBE_CLASS(RatingsManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;

  bool IsGoodMoment() const;
};
