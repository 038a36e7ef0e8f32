/*
 * Lays out the cards of the game modes, choosing a template by the type string in each card's
 * data. The page that creates the data uses the same constants, which keeps both sides in step.
 */
#pragma once

#include "ui/cells/BaseCellLayout.h"
#include "ui/home/BaseFeatureMenuCell.h"

/// The cards of the modes, each from a template of its own.
class FeatureMenuCellLayout : public BaseCellLayout<BaseFeatureMenuCell, FeatureMenuCellData> {
 public:
  // A new kind of card needs a constant here, a template, its entry in the description and a
  // branch in GetCellTemplate.
  static constexpr const char* DAILY_CHALLENGE_CELL = "DailyChallengeFeatureMenuCell";
  static constexpr const char* BLITZ_CELL = "BlitzFeatureMenuCell";
  static constexpr const char* CAMPAIGN_CELL = "CampaignFeatureMenuCell";
  static constexpr const char* USER_EVENT_CELL = "UserEventFeatureMenuCell";

  Template<BaseFeatureMenuCell> dailyChallengeFeatureMenuCellTemplate, blitzFeatureMenuCellTemplate,
      campaignFeatureMenuCellTemplate, userEventFeatureCellTemplate;

  BOOST_DESCRIBE_CLASS(FeatureMenuCellLayout, (BaseCellLayout),
                       (dailyChallengeFeatureMenuCellTemplate, blitzFeatureMenuCellTemplate,
                        campaignFeatureMenuCellTemplate, userEventFeatureCellTemplate),
                       (), ())

 protected:
  // An empty or unknown type gets an empty template and a warning.
  const Template<BaseFeatureMenuCell>& GetCellTemplate(const FeatureMenuCellData& cellData) const override;
};
