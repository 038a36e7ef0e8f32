/*
 * Finds its label on creation and gives it the text of localizationKey on start; a key set later
 * needs another call of LocalizeTextfield.
 */
#include "content/texts/LocalizeText.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/device/PlatformUtil.h"

REGISTER_TYPE(LocalizeText)

void LocalizeText::OnCreate() {
  m_label = GetComponent<Label>();
}

void LocalizeText::OnStart() {
  LocalizeTextfield();
}

void LocalizeText::LocalizeTextfield() {
  if (localizationKey.empty())
    return Log::Warning("Cannot localize text; localizationKey is null or empty.", this);

  const auto& texts = LocalizationManager::instance();
  const std::string webKey = localizationKey + WEB_SUFFIX;
  // Without a text of its own, the web key falls back to the plain one.
  const bool hasWebText = Quorvane::PlatformUtil::isWeb() && texts.HasText(webKey);
  SetText(m_label, texts.GetText(hasWebText ? webKey : localizationKey));
}
