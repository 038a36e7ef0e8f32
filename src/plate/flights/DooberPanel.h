#pragma once

#include <memory>
#include <string>

#include "engine/scene/Template.h"

class Doober;
class Sprite;

/// The layer of the canvas in which the icons of rewards fly to their counters. ViewManager::AddDoobers leads
/// here.
class DooberPanel : public Component {
 public:
  static constexpr int MAX_DOOBERS = 10;

  Template<Doober> dooberTemplate;

  /// Where the first IDooberTarget on the canvas takes doobers of that name; null when none does.
  static SceneObject* FindTarget(const std::string& dooberName);
  /// An icon for each unit of the amount, up to MAX_DOOBERS. Without an origin they come from the panel's
  /// middle; without a target they go to the one that is found by their name.
  void AddDoobers(const std::string& dooberName, std::shared_ptr<Sprite> sprite, int amount,
                  Ref<SceneObject> origin, Ref<SceneObject> target = nullptr);

  BOOST_DESCRIBE_CLASS(DooberPanel, (Component), (dooberTemplate), (), ())

 private:
  Routine Burst(int count, Ref<SceneObject> origin, Ref<SceneObject> target, std::shared_ptr<Sprite> sprite,
                std::string landingSound);
  Vector2 GetPositionOf(const Ref<SceneObject>& object) const;
};
