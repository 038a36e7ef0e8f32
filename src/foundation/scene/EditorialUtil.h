#pragma once

#include <memory>
#include <vector>

class Component;
class SceneObject;

/// What a layout offers to an editor: a preview filled with copies of its template. The game itself shows
/// none, so that nobody overrides these here.
class IEditorial {
 public:
  using Preview = std::shared_ptr<std::vector<SceneObject*>>;

  virtual ~IEditorial() = default;
  virtual Preview EditorPopulate() { return nullptr; }
  virtual void EditorUnpopulate() {}
  virtual bool EditorApply() { return false; }
};

/// The editor's side of those previews; in the game there is nothing to fill, clear or apply.
namespace EditorialUtil {

inline IEditorial::Preview Populate(const Component* parent, const Component* child, bool unpopulate = true) {
  return nullptr;
}
inline void Unpopulate(const Component* parent) {}
inline bool Apply(const Component* parent, int childIndex = 0, bool unpopulate = true) {
  return false;
}

}  // namespace EditorialUtil
