#pragma once

#include "engine/scene/World.h"
#include "foundation/managers/SingletonBehaviours.h"

/// Marks the one live component of its class.
class ISingletonBehaviour {
 public:
  virtual ~ISingletonBehaviour() = default;
};

/// The one live component of class T, reached from anywhere: `AudioManager::instance()`.
template <class T>
class SingletonBehaviour : public Component, public ISingletonBehaviour {
 public:
  /// Found in the scene or created at its first use, and again after a reload has destroyed it.
  static T& instance() {
    if (!m_instance) {
      m_instance = World::Find<T>();
      if (!m_instance) m_instance = SceneObject::Create(NameOf<T>()).template AddComponent<T>();
      SingletonBehaviours::AddInstance(*m_instance);
    }
    return *m_instance;
  }
  /// Whether one is in use; never searches or creates. For hooks that run while the game goes down.
  static bool exists() { return bool(m_instance); }

  BOOST_DESCRIBE_CLASS(SingletonBehaviour, (Component), (), (), ())

 private:
  inline static Ref<T> m_instance;
};
