#pragma once

#include <string>

#include "content/texts/LocalizationManager.h"
#include "foundation/managers/BaseBehaviour.h"

/// A text that belongs to this view alone: its key is the view's class, "_" and `key`.
inline std::string OwnText(const BaseBehaviour& view, const std::string& key,
                           const LocalizationManager::Replacements& replacements = {}) {
  return LocalizationManager::instance().GetPrefixedText(view.GetLocalizationPrefix(), key, replacements);
}
