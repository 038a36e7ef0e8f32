#pragma once

#include <memory>
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/core/Type.h"

class Sprite;

/// A row of icon, name and description, as a configuration document gives it.
struct IconizedListItemConfig {
  using Replacements = OrderedMap<std::string, std::string>;

  bool appendEventTemplateName = false;  ///< the three keys end in the theme of the running event
  std::string iconKey;
  std::string iconName;  ///< counts when there is no key
  std::string nameKey, descriptionKey;
  Replacements replacementKeys;  ///< for each placeholder of the texts, the key of what stands there

  std::string GetEventSuffix() const;
  std::shared_ptr<Sprite> LoadIcon() const;
  std::string LocalizeName() const;
  bool HasDescription() const;
  std::string LocalizeDescription() const;
  Replacements GetReplacements() const;

  BOOST_DESCRIBE_CLASS(IconizedListItemConfig, (),
                       (appendEventTemplateName, iconKey, iconName, nameKey, descriptionKey, replacementKeys),
                       (), ())
};
