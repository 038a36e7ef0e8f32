/*
 * Turns the keys of a configured item into a sprite and texts. The result of GetEventSuffix is
 * added to the icon, name and description keys alike, so one switch gives all three an event
 * variant.
 */
#include "ui/cells/IconizedListItemConfig.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "modes/events/UserEventManager.h"

REGISTER_TYPE(IconizedListItemConfig)

std::string IconizedListItemConfig::GetEventSuffix() const {
  if (!appendEventTemplateName) return {};
  const std::string theme = UserEventManager::instance().GetEligibleEventTemplateFileName();
  // With the theme "winter" the key "gift" becomes "gift_winter"; without a theme it stays "gift".
  return theme.empty() ? "" : '_' + theme;
}

std::shared_ptr<Sprite> IconizedListItemConfig::LoadIcon() const {
  auto& sprites = SpriteManager::instance();
  // The suffix goes to the key alone; iconName is used as it is.
  const std::string name = iconKey.empty() ? iconName : sprites.GetSpriteName(iconKey + GetEventSuffix());
  return name.empty() ? nullptr : sprites.LoadSprite(name);
}

std::string IconizedListItemConfig::LocalizeName() const {
  return LocalizationManager::instance().GetText(nameKey + GetEventSuffix(), GetReplacements());
}

bool IconizedListItemConfig::HasDescription() const {
  // The suffixed key is the one tested, so a text under the plain key does not count.
  return !descriptionKey.empty() &&
         LocalizationManager::instance().HasText(descriptionKey + GetEventSuffix());
}

std::string IconizedListItemConfig::LocalizeDescription() const {
  if (descriptionKey.empty()) return {};
  return LocalizationManager::instance().GetText(descriptionKey + GetEventSuffix(), GetReplacements());
}

IconizedListItemConfig::Replacements IconizedListItemConfig::GetReplacements() const {
  Replacements replacements;
  // These keys get no suffix, so an event does not change which texts are inserted.
  for (const auto& [placeholder, key] : replacementKeys)
    replacements[placeholder] = LocalizationManager::instance().GetText(key);
  return replacements;
}
