#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/system/Files.h"

/// Who serves an interface: the local service of the data folder, or another that took its place.
template <class Interface, class LocalService>
class ServiceSlot {
 public:
  Interface& InUse() { return m_other ? *m_other : Local(); }
  void Use(std::shared_ptr<Interface> other) { m_other = std::move(other); }

  /// Made at its first use, and anew for another data folder.
  LocalService& Local() {
    if (LocalService* local = FindLocal()) return *local;
    m_folder = Files::DataFolder();
    if constexpr (std::is_default_constructible_v<LocalService>)
      m_local = std::make_unique<LocalService>();
    else
      m_local = std::make_unique<LocalService>(m_folder);
    return *m_local;
  }
  /// Null while nobody has asked for that of this data folder.
  LocalService* FindLocal() const {
    return m_local && m_folder == Files::DataFolder() ? m_local.get() : nullptr;
  }

 private:
  std::shared_ptr<Interface> m_other;
  std::unique_ptr<LocalService> m_local;
  std::string m_folder;
};
