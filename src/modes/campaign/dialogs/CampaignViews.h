#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"

class EnergyCell;
class Image;

/// What several of the campaign's dialogs and cells show alike.
namespace CampaignViews {

using Stars = std::vector<Ref<Image>>;

void ShowRank(const Stars& stars, int rank);  ///< the other stars keep their template's sprite
std::string LocalizeScore(const std::string& key, int score);

void ShowLives(const Ref<EnergyCell>& cell);
/// Whether the player has a life to play with; if not, this offers a refill.
bool RequireLife(const std::string& origin);

}  // namespace CampaignViews
