/*
 * Finds the texts and the icon of a balance by prefixed keys built from its kind, the sort of text
 * and its name. Texts come from LocalizationManager and sprites from SpriteManager. LocalizeAmount
 * puts number and icon or name into one line, and Join strings such lines together for a map of
 * amounts.
 */
#include "economy/BalanceTexts.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "foundation/text/StringUtil.h"

using namespace Quorvane::StringUtil;

std::string BalanceTexts::LocalizeName() const {
  return LocalizationManager::instance().GetPrefixedText(KeyOf("Name_"), m_name);
}

std::string BalanceTexts::LocalizeDescription() const {
  return LocalizationManager::instance().GetPrefixedText(KeyOf("Description_"), m_name, {},
                                                         /*suppressDebugLog=*/true, /*allowEmptyText=*/true);
}

std::string BalanceTexts::LocalizeIcon(bool isOptional) const {
  return LocalizationManager::instance().GetPrefixedText(KeyOf("Icon_"), m_name, {},
                                                         /*suppressDebugLog=*/true, isOptional);
}

bool BalanceTexts::HasLocalizedIcon() const {
  return LocalizationManager::instance().HasPrefixedText(KeyOf("Icon_"), m_name);
}

std::string BalanceTexts::LocalizeAmount(int amount, bool isIconOptional) const {
  const std::string icon = LocalizeIcon(isIconOptional);
  // An empty icon text switches to the name: 25 becomes "25 Name" without an icon, and the icon
  // directly followed by "25" with one.
  return icon.empty() ? FormatInt(amount) + ' ' + LocalizeName() : icon + FormatInt(amount);
}

std::string BalanceTexts::GetIconName() const {
  return SpriteManager::instance().GetPrefixedSpriteName(KeyOf("Icon_"), m_name);
}

std::shared_ptr<Sprite> BalanceTexts::LoadIcon() const {
  return SpriteManager::instance().LoadSprite(GetIconName());
}

std::string BalanceTexts::Join(
    const Amounts::ByName& amounts, const std::string& separator,
    const std::function<std::string(const std::string& name, int amount)>& localize) {
  std::string text;
  // Parts follow the order of the map, and an empty map gives an empty text.
  for (const auto& [name, amount] : amounts)
    text = AppendWithCustomSeparator(std::move(text), localize(name, amount), separator);
  return text;
}
