#pragma once

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/scene/Template.h"

/// An event of a widget, to which a template wires methods by name:
///
///   "Button": { "onClick": "OnShuffleButtonClick" }        // or a list of names
///
/// Those are called first, then what code has added. A method takes nothing or the event's argument.
template <class... Args>
class WidgetEvent : public Event<Args...> {
 public:
  WidgetEvent() = default;
  /// Copies of an object keep the wired methods; listeners added by code belong to the original.
  WidgetEvent(const WidgetEvent& other) : Event<Args...>(), m_wired(other.m_wired) {}
  WidgetEvent& operator=(const WidgetEvent& other) {
    m_wired = other.m_wired;
    return *this;
  }

  void operator()(Args... args) {
    const auto wired = m_wired;
    for (const Templates::Handler& handler : wired) {
      if (!handler.target) continue;
      Guarded(
          [&] {
            Component& target = *handler.target;
            const void* argument = nullptr;
            ((argument = &args), ...);
            if (Routine routine = handler.method->Call(dynamic_cast<void*>(&target), argument))
              target.StartRoutine(std::move(routine));
          },
          handler.target.get());
    }
    Event<Args...>::operator()(args...);
  }

  bool HasListeners() const { return !m_wired.empty() || Event<Args...>::HasListeners(); }

  void Wire(Templates::Handler handler) { m_wired.push_back(std::move(handler)); }
  void Unwire() { m_wired.clear(); }  ///< forgets what the template has wired
  void Relink() {
    for (Templates::Handler& handler : m_wired) handler.target.Relink();
  }

 private:
  std::vector<Templates::Handler> m_wired;
};
