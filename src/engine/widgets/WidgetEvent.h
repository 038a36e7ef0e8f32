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
            const void* argument = nullptr;
            ((argument = &args), ...);
            handler.target->Call(*handler.method, argument);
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

template <class... Args>
struct CodecFor<WidgetEvent<Args...>> {
  static void Read(const JsonView& json, WidgetEvent<Args...>& value) {
    const std::type_info* argument = nullptr;
    ((argument = &typeid(std::remove_cvref_t<Args>)), ...);
    value.Unwire();
    for (size_t i = 0; i < (json.IsList() ? json.Size() : 1); ++i)
      value.Wire(Templates::FindHandler(json.IsList() ? json[i].Text() : json.Text(), argument));
  }
  static void Write(JsonWriter& json, const WidgetEvent<Args...>&) { json.Null(); }
  static bool IsDefault(const WidgetEvent<Args...>&) { return true; }
  static void Relink(WidgetEvent<Args...>& value) { value.Relink(); }
};
