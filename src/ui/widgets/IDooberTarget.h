#pragma once

#include <string>

class SceneObject;

/// A view that counts something which doobers can bring: "Resource_Premium", "Energy_Default", "Item_Hint",
/// "BlitzPoints", "BlitzTime".
class IDooberTarget {
 public:
  virtual ~IDooberTarget() = default;
  /// Where doobers of that name land; null for those that are not its own.
  virtual SceneObject* TryGetDooberTarget(const std::string& dooberName) = 0;
};
