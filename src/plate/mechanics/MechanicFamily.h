#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class INamedMechanic;
class Object;

/// As a document lists them: the whole list may be missing.
using MechanicList = std::optional<std::vector<std::shared_ptr<INamedMechanic>>>;

/// The mechanics of one family, by name. Whatever it refuses is a warning.
class MechanicFamily {
 public:
  /// Warnings call the family by `kind`, like "blitz word", and come from `registry`.
  MechanicFamily(std::string kind, const Object& registry) : m_kind(std::move(kind)), m_registry(registry) {}

  /// Of two with the same name the first stays.
  void Add(std::shared_ptr<INamedMechanic> mechanic);
  void AddAll(const MechanicList& mechanics);
  void Clear() { m_mechanicsByName.clear(); }

  std::shared_ptr<INamedMechanic> Get(const std::string& mechanicName) const;

 private:
  void Refuse(const std::string& action, const std::string& reason) const;

  std::string m_kind;
  const Object& m_registry;
  std::unordered_map<std::string, std::shared_ptr<INamedMechanic>> m_mechanicsByName;
};
