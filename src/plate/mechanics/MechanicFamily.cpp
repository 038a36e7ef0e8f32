/*
 * Keeps one family's mechanics in a map under the names they report, and sends refusals through
 * Refuse, which words the warning.
 */
#include "plate/mechanics/MechanicFamily.h"

#include "engine/core/Log.h"
#include "plate/mechanics/INamedMechanic.h"

void MechanicFamily::Add(std::shared_ptr<INamedMechanic> mechanic) {
  if (!mechanic) return Refuse("add", "mechanic is null");
  // Copied before the pointer is moved into the map below.
  const std::string name = mechanic->GetName();
  if (name.empty()) return Refuse("add", "name is null");
  if (!m_mechanicsByName.try_emplace(name, std::move(mechanic)).second)
    Refuse("add", "duplicate name " + name);
}

void MechanicFamily::AddAll(const MechanicList& mechanics) {
  if (!mechanics) return Log::Warning("Cannot add " + m_kind + " mechanics; mechanics is null.", &m_registry);
  // A null or duplicate entry costs only itself; the rest are still added.
  for (const auto& mechanic : *mechanics) Add(mechanic);
}

std::shared_ptr<INamedMechanic> MechanicFamily::Get(const std::string& mechanicName) const {
  if (const auto found = m_mechanicsByName.find(mechanicName); found != m_mechanicsByName.end())
    return found->second;
  // Add takes no empty name, so an empty one always ends here with its own wording.
  Refuse("get",
         mechanicName.empty() ? "mechanicName is null or empty" : "mechanic not found " + mechanicName);
  return nullptr;
}

void MechanicFamily::Refuse(const std::string& action, const std::string& reason) const {
  Log::Warning("Cannot " + action + " " + m_kind + " mechanic; " + reason + ".", &m_registry);
}
