/*
 * Announces singletons as they come into use and sorts managers' objects under a common parent.
 * SingletonBehaviour's instance() calls AddInstance, which raises the event; HangSorted can then
 * place the object, once BelongsUnder has agreed.
 */
#include "foundation/managers/SingletonBehaviours.h"

#include <strings.h>

#include <algorithm>

#include "foundation/managers/BaseManager.h"

namespace SingletonBehaviours {

Event<Component&> instanceAddedEvent;

void AddInstance(Component& behaviour) {
  instanceAddedEvent(behaviour);
}

static bool BelongsUnder(const SceneObject& parent, const Component& behaviour,
                         const std::vector<std::string>& excepted) {
  const SceneObject& object = behaviour.Owner();
  if (&object == &parent || object.Parent() == &parent) return false;
  const auto* manager = dynamic_cast<const IManager*>(&behaviour);
  if (!manager || manager->GetKeepAcrossScenes()) return false;
  return std::find(excepted.begin(), excepted.end(), behaviour.GetType().name) == excepted.end();
}

void HangSorted(SceneObject& parent, Component& behaviour, const std::vector<std::string>& excepted) {
  if (!behaviour.IsAlive() || !BelongsUnder(parent, behaviour, excepted)) return;

  SceneObject& object = behaviour.Owner();
  const auto& children = parent.Children();
  const auto next = std::find_if(children.begin(), children.end(), [&](const auto& child) {
    // Finds the first child whose name sorts later, whatever the case; an equal name is passed
    // over, so the newcomer lands behind it. Among "Audio", "Level" and "Shop", a new "level" gets
    // index 2.
    return strcasecmp(object.name.c_str(), child->name.c_str()) < 0;
  });
  // Taken before SetParent, which changes the very list that the iterator points into.
  const int index = int(next - children.begin());
  object.SetParent(&parent);
  object.SetSiblingIndex(index);
}

}  // namespace SingletonBehaviours
