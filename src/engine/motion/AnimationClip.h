#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/motion/AnimatedProperty.h"
#include "engine/motion/Ease.h"

class SceneObject;

/// How properties of an object and its parts change in time. Animator.h says how the files are written.
class AnimationClip : public Asset {
 public:
  struct Key {
    float time;
    AnimatedValue value;
    Ease ease;  ///< on the way to this key
  };
  struct Track {
    std::string path;  ///< of the part below the animator's object; "" is that itself
    const AnimatedProperty* property;
    std::vector<Key> keys;

    AnimatedValue At(float time) const;
  };
  struct Event {
    float time;
    std::string method;
    std::string argument;  ///< as JSON; empty for none

    /// Calls the nearest component that has the method, from the object up.
    void Call(const SceneObject& object) const;
  };

  float length = 0;
  std::vector<Track> tracks;
  std::vector<Event> events;

  /// For members that name a clip: throws a JsonError when there is none. A malformed
  /// one is none as well, and has said so in the log.
  static std::shared_ptr<AnimationClip> Load(std::string_view name);
  static std::shared_ptr<AnimationClip> Read(const JsonView& json);

  BOOST_DESCRIBE_CLASS(AnimationClip, (Asset), (), (), ())
};
