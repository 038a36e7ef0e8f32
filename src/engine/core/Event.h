#pragma once

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/core/Ref.h"

/// Keeps an event from needing the log's header, which needs events itself.
void LogCaughtException(const Object* context);

/// Listeners that are called at once, in the order in which they were added, over a copy of the list:
/// one that is removed meanwhile is skipped. A listener bound to a component goes with it.
///
///   spellEvent.Add(*this, &SpellPanel::OnSpell);
///   spellEvent.Add(*this, [this](const std::string& word) { … });
///   spellEvent.Add([](const std::string& word) { … });   // bound to nothing: lives as long as the event
///   spellEvent("STONE");
template <class... Args>
class Event {
 public:
  Event() = default;
  Event(const Event&) = delete;  // listeners belong to one event
  Event& operator=(const Event&) = delete;

  template <class Owner, class Class>
  void Add(Owner& owner, void (Class::*method)(Args...)) {
    Class& target = owner;
    Add(
        owner, [&target, method](Args... args) { (target.*method)(args...); }, KeyOf(method));
  }
  template <class Owner, class Function>
    requires std::invocable<Function, Args...>
  void Add(Owner& owner, Function function) {
    Add(owner, std::move(function), {});
  }
  void Add(std::function<void(Args...)> function) {
    m_listeners.push_back(std::make_shared<Listener>(Listener{std::move(function), {}, {}, false}));
  }

  template <class Owner, class Class>
  void Remove(Owner& owner, void (Class::*method)(Args...)) {
    const Key key = KeyOf(method);
    auto it = std::find_if(m_listeners.begin(), m_listeners.end(), [&](const auto& listener) {
      return listener->bound && listener->owner == static_cast<const Object*>(&owner) && listener->key == key;
    });
    if (it != m_listeners.end()) Drop(it);
  }
  /// Removes all that the owner has added.
  void Remove(const Object& owner) {
    for (size_t i = m_listeners.size(); i-- > 0;)
      if (m_listeners[i]->bound && m_listeners[i]->owner == &owner) Drop(m_listeners.begin() + i);
  }
  void Clear() {
    while (!m_listeners.empty()) Drop(m_listeners.end() - 1);
  }

  bool HasListeners() const {
    return std::any_of(m_listeners.begin(), m_listeners.end(), [](const auto& l) { return l->IsHeard(); });
  }

  void operator()(Args... args) {
    if (m_listeners.empty()) return;
    const auto listeners = m_listeners;
    for (const auto& listener : listeners) {
      if (!listener->IsHeard()) continue;
      try {
        listener->function(args...);
      } catch (...) {
        LogCaughtException(listener->owner.get());
      }
    }
    std::erase_if(m_listeners, [](const auto& listener) { return !listener->IsHeard(); });
  }

 private:
  using Key = std::vector<char>;  // the bytes of a method pointer, to find its listener again
  struct Listener {
    std::function<void(Args...)> function;
    Ref<const Object> owner;
    Key key;
    bool bound;
    bool removed = false;
    bool IsHeard() const { return !removed && (!bound || owner); }
  };

  template <class Method>
  static Key KeyOf(Method method) {
    Key key(sizeof method);
    std::memcpy(key.data(), &method, sizeof method);
    return key;
  }
  template <class Owner>
  void Add(Owner& owner, std::function<void(Args...)> function, Key key) {
    const Object& object = owner;
    m_listeners.push_back(std::make_shared<Listener>(
        Listener{std::move(function), Ref<const Object>(object), std::move(key), true}));
  }
  void Drop(typename std::vector<std::shared_ptr<Listener>>::iterator it) {
    (*it)->removed = true;
    m_listeners.erase(it);
  }

  std::vector<std::shared_ptr<Listener>> m_listeners;
};

/// A callback that does nothing once its owner is destroyed.
template <class Owner, class Function>
auto Bound(Owner& owner, Function function) {
  return [ref = Ref<const Object>(static_cast<const Object&>(owner)),
          function = std::move(function)](auto&&... args) mutable {
    if (ref) function(std::forward<decltype(args)>(args)...);
  };
}
