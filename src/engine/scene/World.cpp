/*
 * Keeps the scene under one root object and moves it a frame at a time. Step calls input, hooks,
 * routines and layout in a fixed order, while components to start, objects to destroy and memory
 * to free wait in the lists below for their place in it. Pause and RequestQuit call a hook of the
 * components and keep the routines that come of it in a Goodbye, which IsAsleep and HasQuit ask
 * whether it is over.
 */
#include "engine/scene/World.h"

#include <list>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/layout/Layout.h"

namespace {

constexpr double LONGEST_GOODBYE = 5;  // seconds that the routines of OnAppPause and OnAppQuit may take

using Components = std::vector<Ref<Component>>;
Components g_unstarted, g_framed, g_lateFramed;
std::vector<std::shared_ptr<SceneObject>> g_dyingObjects;
std::vector<std::shared_ptr<Component>> g_dyingComponents;
std::vector<std::shared_ptr<Object>> g_buried;
std::function<void()> g_makeFirstScene;
bool g_reload = false;

/// The application's way into the background, or to its end.
struct Goodbye {
  double since;
  std::vector<RoutineHandle> routines;

  bool IsOver() const {
    // Without routines it is over at once. With one still running since second 100, it is over
    // when the clock has passed 105.
    const bool busy =
        std::any_of(routines.begin(), routines.end(), [](const auto& r) { return r.IsRunning(); });
    return !busy || Clock::RealTime() - since > LONGEST_GOODBYE;
  }
};
std::optional<Goodbye> g_pause, g_quit;

/// What modules add to the frame. They may do so before main, and while the lists are called.
struct Updates {
  // Adding to a std::list leaves its iterators valid. What an update adds to the list that is
  // being called is still reached in the same pass.
  std::list<std::function<void()>> afterInput, beforeRoutines, beforeDrawing;
};
Updates& GetUpdates() {
  static Updates updates;
  return updates;
}

template <class Function>
void ForEach(Components& components, Function function) {
  const size_t count = components.size();  // what is added meanwhile has its turn in the next frame
  bool dead = false;
  for (size_t i = 0; i < count; ++i) {
    // Looked up by index each time: a hook may add a component, and the vector may then move its
    // elements.
    Component* component = components[i].get();
    if (component)
      function(*component);
    else
      dead = true;
  }
  if (dead) std::erase_if(components, [](const auto& component) { return !component; });
}

void DestroyWhatIsDue() {
  // Each batch is taken out before it is destroyed, so what is added meanwhile lands in an empty
  // list and has its turn in the next round.
  while (!g_dyingObjects.empty() || !g_dyingComponents.empty()) {
    for (const auto& component : std::exchange(g_dyingComponents, {})) component->DestroyNow();
    for (const auto& object : std::exchange(g_dyingObjects, {})) object->DestroyNow();
  }
}

}  // namespace

SceneObject& World::Root() {
  static const std::shared_ptr<SceneObject> root = [] {
    auto made = std::make_shared<SceneObject>("Scene");
    made->m_active = true;
    made->placement.SetPivot({0, 0});
    made->placement.SetSizeDelta({1080, 1920});
    return made;
  }();
  return *root;
}

const std::vector<std::shared_ptr<SceneObject>>& World::Roots() {
  return Root().Children();
}

Vector2 World::ScreenSize() {
  return Root().placement.SizeDelta();
}
void World::SetScreenSize(Vector2 pixels) {
  Root().placement.SetSizeDelta(pixels);
}

void World::AddComponent(Component& component) {
  const unsigned hooks = component.Hooks();
  if (hooks & Component::HookStart) g_unstarted.push_back(component);
  if (hooks & Component::HookFrame) g_framed.push_back(component);
  if (hooks & Component::HookLateFrame) g_lateFramed.push_back(component);
}

void World::Bury(std::shared_ptr<Object> object) {
  g_buried.push_back(std::move(object));
}
void World::DestroyLater(std::shared_ptr<SceneObject> object) {
  g_dyingObjects.push_back(std::move(object));
}
void World::DestroyLater(std::shared_ptr<Component> component) {
  g_dyingComponents.push_back(std::move(component));
}
void World::AddBeforeRoutines(std::function<void()> update) {
  GetUpdates().beforeRoutines.push_back(std::move(update));
}
void World::AddBeforeDrawing(std::function<void()> update) {
  GetUpdates().beforeDrawing.push_back(std::move(update));
}
void World::AddAfterInput(std::function<void()> update) {
  GetUpdates().afterInput.push_back(std::move(update));
}

void World::StartNew() {
  // Starting one may create others: they start as well.
  for (size_t i = 0; i < g_unstarted.size(); ++i) {
    // A copy, since OnStart may add to g_unstarted and so move its elements.
    const Ref<Component> component = g_unstarted[i];
    if (!component || component->m_started || !component->IsActive() || !component->IsEnabled()) continue;
    // Set before the call, so that OnStart does not get a second one, even if it fails.
    component->m_started = true;
    Guarded([&] { component->OnStart(); }, component.get());
  }
  // Those that are inactive or disabled stay, and are tried again at the next call.
  std::erase_if(g_unstarted, [](const auto& component) { return !component || component->m_started; });
}

// A component with OnStart gets no frame before it has started. One without it is not put into
// g_unstarted, so its m_started says nothing.
bool World::IsRunning(const Component& component) {
  return component.m_enabled && component.m_owner->m_active &&
         (component.m_started || !(component.Hooks() & Component::HookStart));
}

void World::Step(double seconds, const std::function<void()>& input) {
  Clock::Advance(seconds);
  if (input) Guarded(input);
  for (const auto& update : GetUpdates().afterInput) Guarded(update);

  StartNew();
  ForEach(g_framed, [](Component& component) {
    if (IsRunning(component)) Guarded([&] { component.OnFrame(); }, &component);
  });

  for (const auto& update : GetUpdates().beforeRoutines) Guarded(update);
  Routines::ResumeWaiting();
  ForEach(g_lateFramed, [](Component& component) {
    if (IsRunning(component)) Guarded([&] { component.OnLateFrame(); }, &component);
  });
  Layout::Settle();
  Routines::ResumeAtEndOfFrame();

  // The hooks and routines of this frame may have made components: they start before the frame is
  // drawn.
  StartNew();
  for (const auto& update : GetUpdates().beforeDrawing) Guarded(update);
  DestroyWhatIsDue();
  // The flag falls before the scene is made, so a Reload called meanwhile holds for the next
  // frame.
  if (std::exchange(g_reload, false)) {
    DestroyAllBut([](const SceneObject& root) { return root.m_kept; });
    if (g_makeFirstScene) Guarded(g_makeFirstScene);
    StartNew();
  }
  Layout::Settle();
  // The list is already empty when the first object is freed, so a destructor may bury others.
  std::exchange(g_buried, {});
}

void World::Reload() {
  g_reload = true;
}
void World::SetFirstScene(std::function<void()> make) {
  g_makeFirstScene = std::move(make);
}

void World::KeepAcrossReloads(SceneObject& object) {
  // DestroyAllBut looks at roots alone: on a child the mark would have no effect.
  object.SetParent(nullptr, true);
  object.m_kept = true;
}

void World::DestroyAllBut(const std::function<bool(const SceneObject&)>& isKept) {
  // A hook may create new roots while the scene goes down (a manager that is looked up): they die with it.
  for (bool destroyed = true; std::exchange(destroyed, false);) {
    const auto roots = Roots();
    for (const auto& root : roots) {
      if (isKept(*root)) continue;
      root->DestroyNow();
      destroyed = true;
    }
  }
  DestroyWhatIsDue();
}

void World::Clear() {
  DestroyAllBut([](const SceneObject&) { return false; });
  std::exchange(g_buried, {});
  g_pause.reset();
  g_quit.reset();
  g_reload = false;
}

void World::Pause(bool paused) {
  if (g_pause.has_value() == paused) return;
  g_pause.reset();
  // Set before the hooks are called, so their own time counts too. One of them may end the pause
  // again, hence the test before the routines are stored.
  if (paused) g_pause = Goodbye{Clock::RealTime(), {}};
  auto routines = ForEachActive([&](Component& component) { return component.OnAppPause(paused); });
  if (g_pause) g_pause->routines = std::move(routines);
}

bool World::IsAsleep() {
  return g_pause && g_pause->IsOver() && !IsQuitRequested();
}

void World::RequestQuit() {
  // A second request does not begin the wait anew, not even one that comes from OnAppQuit.
  if (IsQuitRequested()) return;
  g_quit = Goodbye{Clock::RealTime(), {}};
  g_quit->routines = ForEachActive([](Component& component) { return component.OnAppQuit(); });
}

bool World::IsQuitRequested() {
  return g_quit.has_value();
}
bool World::HasQuit() {
  return g_quit && g_quit->IsOver();
}

std::vector<RoutineHandle> World::ForEachActive(const std::function<Routine(Component&)>& call) {
  std::vector<RoutineHandle> started;
  const auto roots = Roots();
  for (const auto& root : roots)
    for (const Ref<Component> component : root->GetComponentsInChildren<Component>()) {
      if (!component) continue;
      Guarded(
          [&] {
            // A hook may return an empty routine: nothing is started then, and nothing is waited
            // for.
            if (Routine routine = call(*component))
              started.push_back(component->StartRoutine(std::move(routine)));
          },
          component.get());
    }
  return started;
}
