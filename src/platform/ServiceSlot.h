#pragma once

#include <memory>
#include <string>
#include <type_traits>

#include "engine/scene/World.h"
#include "engine/system/Files.h"

/// Who serves an interface: the local service of the data folder, or another that took its place. A local
/// service that has an `OnFrame` gets it called before the routines of each frame.
template <class Interface, class LocalService>
class ServiceSlot {
 public:
  Interface& InUse() { return m_other ? *m_other : Local(); }
  void Use(std::shared_ptr<Interface> other) { m_other = std::move(other); }

  /// Made at its first use, and anew for another data folder.
  LocalService& Local() {
    if (IsMade()) return *m_local;
    if (!m_local) PassFramesOn();
    if constexpr (std::is_default_constructible_v<LocalService>)
      m_local = std::make_unique<LocalService>();
    else
      m_local = std::make_unique<LocalService>(Files::DataFolder());
    m_folder = Files::DataFolder();
    return *m_local;
  }

 private:
  bool IsMade() const { return m_local && m_folder == Files::DataFolder(); }

  void PassFramesOn() {
    if constexpr (requires { m_local->OnFrame(); })
      World::AddAfterInput([this] {
        if (IsMade()) m_local->OnFrame();
      });
  }

  std::shared_ptr<Interface> m_other;
  std::unique_ptr<LocalService> m_local;
  std::string m_folder;
};
