#pragma once

#include <climits>
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"
#include "foundation/config/IPrerequisite.h"

/// Base of all conditions. Those that can be forced have BaseValidatablePrerequisite between, and those that
/// compare a number of the player's BaseComparisonPrerequisite.
class BasePrerequisite : public IPrerequisite {
 public:
  using Replacements = OrderedMap<std::string, std::string>;

  static constexpr char CHECK_FIELD_WARNING[] = "Cannot check {0}; \"{1}\" field is not set.";
  static constexpr int UNSET = INT_MIN;  ///< what a number holds that configuration has to supply

  std::string localizationKey;

  bool Check() const override { return false; }
  /// Looked up once: it stays as it is when the values that it quotes change.
  std::string Localize() const final;
  virtual std::string GetLocalizationKey() const;
  virtual Replacements GetLocalizationReplacements() const { return {}; }

  BOOST_DESCRIBE_CLASS(BasePrerequisite, (IPrerequisite), (localizationKey), (), ())

 protected:
  /// Whether configuration has supplied the field; warns when not.
  bool IsSet(const std::string& value, const char* field) const { return Require(!value.empty(), field); }
  bool IsSet(int value, const char* field) const { return Require(value != UNSET, field); }
  bool Require(bool isSet, const char* field) const;

  /// Server time of a date on the studio's wall clock, which `cache` keeps once it could be read. 0, with a
  /// warning each time, for one that is missing or unreadable.
  int64_t ReadDate(const std::string& date, const char* field, int64_t& cache,
                   const char* unreadable = "\"date\" field is not valid") const;

 private:
  mutable std::optional<std::string> m_localization;
};
