#pragma once

#include <vector>

#include "content/pools/IAssetPoolable.h"
#include "engine/core/Event.h"
#include "engine/drawing/Graphic.h"
#include "engine/scene/World.h"
#include "ui/cells/BaseCell.h"

/// A cell of a long list that costs little while it is off the screen: its children are inactive then, and a
/// Refresh waits until it is seen again. Subclasses draw in RefreshInternal.
template <class T>
class BaseVisibleCell : public BaseCell<T>, public IAssetPoolable {
 public:
  Event<BaseVisibleCell&> becameInvisible, becameVisible;
  Ref<Graphic> spriteRenderer;  ///< whose rectangle decides; without one the cell always counts as visible
  bool visible = false;

  void Refresh() override {
    visible = IsOnScreen();
    m_refreshOnBecameVisible = !visible;
    visible ? RefreshInternal() : HideChildrenUntilVisible();
  }

  void OnLateFrame() override {
    const bool onScreen = IsOnScreen();
    if (std::exchange(m_wasOnScreen, onScreen) == onScreen && visible == onScreen) return;
    onScreen ? OnRendererVisible() : OnRendererInvisible();
  }

  void AssetPoolAwake() final { ShowChildrenHiddenUntilVisible(); }

  BOOST_DESCRIBE_CLASS(BaseVisibleCell, (BaseCell<T>), (spriteRenderer), (), ())

 protected:
  virtual void RefreshInternal() {}

 private:
  bool IsOnScreen() const {
    if (!spriteRenderer) return true;
    const auto corners = spriteRenderer->Place().WorldCorners();
    const Vector2 from = corners.corner[0], size = corners.corner[2] - from, screen = World::ScreenSize();
    return Rect{from.x, from.y, size.x, size.y}.Overlaps({0, 0, screen.x, screen.y});
  }

  void OnRendererInvisible() {
    visible = false;
    if (!m_refreshOnBecameVisible) HideChildrenUntilVisible();
    becameInvisible(*this);
  }

  void OnRendererVisible() {
    visible = true;
    ShowChildrenHiddenUntilVisible();
    if (std::exchange(m_refreshOnBecameVisible, false)) RefreshInternal();
    becameVisible(*this);
  }

  void HideChildrenUntilVisible() {
    for (const auto& child : this->Owner().Children()) {
      if (!child->IsActiveSelf()) continue;
      child->SetActive(false);
      m_childrenHiddenUntilVisible.push_back(child);
    }
  }

  void ShowChildrenHiddenUntilVisible() {
    for (const Ref<SceneObject>& child : std::exchange(m_childrenHiddenUntilVisible, {}))
      if (child) child->SetActive(true);
  }

  std::vector<Ref<SceneObject>> m_childrenHiddenUntilVisible;
  bool m_refreshOnBecameVisible = false;
  bool m_wasOnScreen = false;  // in the last frame; `visible` may have been set since, by Refresh
};
