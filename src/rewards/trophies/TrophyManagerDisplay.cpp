/*
 * Queues a trophy message as a toaster, together with a check that tells whether the message still
 * holds. With a model whose config is found, the texts and the check are about that trophy;
 * otherwise the texts get no replacements and the check asks for any unclaimed inbox item tagged
 * as a trophy.
 */
#include "content/texts/LocalizationManager.h"
#include "rewards/inbox/InboxManager.h"
#include "rewards/inbox/InboxTag.h"
#include "rewards/trophies/TrophyManager.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/ToasterWindow.h"

void TrophyManager::EnqueueToaster(const std::string& localizationKey, const TrophyModel* model) const {
  if (!IsEnabled()) return;
  LocalizationManager::Replacements replacements;
  std::function<bool()> isStillTrue = [] {
    return InboxManager::instance().HasUnclaimedInboxItemsWithTag(InboxTag::TROPHY);
  };
  if (const Trophy trophy = model ? GetTrophyConfig(model->name) : nullptr) {
    replacements = {{"name", trophy->LocalizeName(model->achievedTier)},
                    {"description", trophy->LocalizeDescription(model->achievedTier)}};
    // Captures the config and not `model`, so the check does not need the model to outlive this
    // call.
    isStillTrue = [trophy] { return instance().IsReadyForClaim(trophy->category, trophy->name); };
  }

  const auto& texts = LocalizationManager::instance();
  ViewManager::instance().EnqueueToaster(
      {.title = texts.GetPrefixedText("ToasterTitle_", localizationKey, replacements),
       .description = texts.GetPrefixedText("ToasterDescription_", localizationKey, replacements),
       .sprite = model ? GetTrophyIcon(model->name) : nullptr,
       .isStillTrue = std::move(isStillTrue)});
}
