#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

class Object;

/// Whether an object still lives, shared by the object and all that refer to it.
struct Life {
  int holders = 1;
  bool alive = true;
  Object* copy = nullptr;  ///< the object's counterpart, while the tree around it is being copied

  static void Release(Life* life) {
    if (life && --life->holders == 0) delete life;
  }
};

/// What Ref can point to: scene objects and components.
class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object() {
    Die();
    Life::Release(m_life);
  }

  virtual std::string Path() const { return {}; }  ///< where in the scene it is, for the log

  bool IsAlive() const { return m_life->alive; }
  Life* GetLife() const { return m_life; }

 protected:
  /// From now on every Ref to this object reads as null, although a running call may still hold it.
  void Die() { m_life->alive = false; }

 private:
  Life* m_life = new Life;
};

struct NullReference : std::logic_error {
  NullReference() : std::logic_error("null reference") {}
};

/// Refers to an object that somebody else owns; reads as null once that is destroyed.
/// Keep a Ref wherever a pointer would outlive the call. Using a dead one throws, which ends the hook or
/// handler with an error in the log, and nothing else.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : m_object(object), m_life(object ? LifeOf(*object) : nullptr) { Hold(); }
  Ref(T& object) : Ref(&object) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const std::shared_ptr<U>& object) : Ref(static_cast<T*>(object.get())) {}
  template <class U>
    requires(std::convertible_to<U*, T*> && !std::same_as<U, T>)
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
  Ref(const Ref& other) : m_object(other.m_object), m_life(other.m_life) { Hold(); }
  Ref(Ref&& other) noexcept
      : m_object(std::exchange(other.m_object, nullptr)), m_life(std::exchange(other.m_life, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(m_object, other.m_object);
    std::swap(m_life, other.m_life);
    return *this;
  }
  ~Ref() { Life::Release(m_life); }

  T* get() const { return m_life && m_life->alive ? m_object : nullptr; }
  explicit operator bool() const { return get() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* object = get()) return *object;
    throw NullReference();
  }

  /// After a copy of a tree: refers to the copy's own part instead of the original's.
  void Relink() {
    if (!get() || !m_life->copy) return;
    const auto offset =
        reinterpret_cast<const char*>(m_object) - reinterpret_cast<const char*>(&AsObject(*m_object));
    *this = Ref(reinterpret_cast<T*>(reinterpret_cast<char*>(m_life->copy) + offset));
  }

  bool operator==(const Ref& other) const { return get() == other.get(); }
  bool operator==(const T* other) const { return get() == other; }
  bool operator==(const T& other) const { return get() == &other; }
  bool operator==(std::nullptr_t) const { return get() == nullptr; }

 private:
  static const Object& AsObject(const T& object) {
    if constexpr (std::derived_from<T, Object>)
      return object;
    else  // an interface that a component implements
      return dynamic_cast<const Object&>(object);
  }
  static Life* LifeOf(const T& object) { return AsObject(object).GetLife(); }
  void Hold() {
    if (m_life) ++m_life->holders;
  }

  T* m_object = nullptr;
  Life* m_life = nullptr;
};
