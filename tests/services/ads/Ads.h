#pragma once

#include <string>

#include "platform/LocalAdMediation.h"
#include "stage/Stage.h"

/// Ads on the stage. The game must be ready.
///
///   Ads::OfferVideo("BlitzLevelCompleteBonus");
///   stage.Tap("WatchAdButton");
///   Ads::WatchVideo(stage);
namespace Ads {

LocalAdMediation& Service();

/// Opens this video to the player from now on, whatever the conditions. One that is not configured pays
/// nothing.
void OfferVideo(const std::string& name);
/// Each waits for the video that was asked for, and until the game has heard how it ended.
void WatchVideo(Stage& stage);
void SkipVideo(Stage& stage);

/// A banner on the screen that is open, which must be configured for one, and on those that follow.
void ShowBanner(Stage& stage);
bool IsBannerInSight();
/// The offer wall is open to the player, and promises half as much again for two days.
void PromoteOfferWall(Stage& stage);

}  // namespace Ads
