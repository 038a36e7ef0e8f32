#pragma once

#include <optional>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "plate/objectives/IObjective.h"

class Sprite;

/// An objective that compares two amounts, and is described by the text "ObjectiveDescription_" + its key.
class BaseObjective : public IObjective {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  // Optional, so that the level editor writes neither into an objective that has none.
  std::optional<std::string> localizationKey;  ///< its class's name when there is none
  /// Further placeholders of the description, with their text keys.
  std::optional<Replacements> localizationReplacementKeys;

  int GetRequiredAmount() const override { return 0; }
  int GetCurrentAmount() const override { return 0; }
  int GetRemainingProgress() const final;
  /// Never passes while either amount is 0, whatever the comparison.
  bool Check() const final;
  virtual std::string GetComparisonType() const { return "ge"; }

  std::string LocalizeRequiredAmount() const override;
  std::string LocalizeCurrentAmount() const override;
  std::string Localize() const final;
  virtual std::string GetLocalizationKey() const;
  /// Its own map, refilled with each call. An override calls this first, then adds its placeholders.
  virtual Replacements& GetLocalizationReplacements() const;
  virtual std::shared_ptr<Sprite> LoadSprite() const;

  BOOST_DESCRIBE_CLASS(BaseObjective, (IObjective), (localizationKey, localizationReplacementKeys), (), ())

 protected:
  /// With a warning when it is not: an amount that depends on the field is 0 then.
  bool IsFieldSet(bool isSet, std::string_view field) const;

 private:
  mutable Replacements m_localizationReplacements;
};
