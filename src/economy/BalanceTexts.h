#pragma once

#include <functional>
#include <memory>
#include <string>

#include "economy/Amounts.h"

class Sprite;

/// How a balance tells the player of itself. Its texts and its icon begin with its kind: those of a resource
/// are "ResourceName_Premium", "ResourceDescription_Premium" and "ResourceIcon_Premium".
class BalanceTexts {
 public:
  BalanceTexts(const char* kind, std::string name) : m_kind(kind), m_name(std::move(name)) {}

  std::string LocalizeName() const;
  std::string LocalizeDescription() const;  ///< empty when it has none
  /// The text that shows its icon in a line. Where that is optional, a missing one is empty.
  std::string LocalizeIcon(bool isOptional) const;
  bool HasLocalizedIcon() const;
  std::string LocalizeAmount(int amount, bool isIconOptional) const;  ///< with the icon, else with the name
  std::string GetIconName() const;
  std::shared_ptr<Sprite> LoadIcon() const;

  static std::string Join(const Amounts::ByName& amounts, const std::string& separator,
                          const std::function<std::string(const std::string& name, int amount)>& localize);

 private:
  std::string KeyOf(const char* text) const { return m_kind + text; }

  std::string m_kind, m_name;
};
