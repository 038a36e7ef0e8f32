/*
 * Holds the small display steps that the campaign's dialogs and cells share: stars, score texts,
 * the lives cell and the check for a life.
 */
#include "modes/campaign/dialogs/CampaignViews.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/energy/EnergyManager.h"
#include "economy/energy/views/EnergyCell.h"
#include "engine/drawing/Image.h"
#include "foundation/text/StringUtil.h"

void CampaignViews::ShowRank(const Stars& stars, int rank) {
  // Rank 2 fills stars 0 and 1 of three; a rank above the number of stars is cut to it, and empty
  // entries are skipped.
  for (int i = 0; i < rank && i < std::ssize(stars); ++i)
    if (stars[i]) stars[i]->SetSprite(SpriteManager::instance().LoadSprite("Star_icon"));
}

std::string CampaignViews::LocalizeScore(const std::string& key, int score) {
  return LocalizationManager::instance().GetText(key, {{"score", Quorvane::StringUtil::FormatInt(score)}});
}

void CampaignViews::ShowLives(const Ref<EnergyCell>& cell) {
  if (!cell) return;
  auto lives = std::make_shared<EnergyCellData>();
  lives->energyName = EnergyManager::DEFAULT;
  cell->Populate(std::move(lives));
}

bool CampaignViews::RequireLife(const std::string& origin) {
  EnergyManager& energy = EnergyManager::instance();
  // Only asks whether one life is there and takes none; callers stop on false.
  if (energy.HasAmount(EnergyManager::DEFAULT, 1)) return true;
  energy.DisplayRefillConfirmationDialog(EnergyManager::DEFAULT, origin);
  return false;
}
