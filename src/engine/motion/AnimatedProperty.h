#pragma once

#include <array>
#include <memory>
#include <string_view>

class JsonView;
class SceneObject;
class Sprite;

/// What an animation says about a property: numbers, as many as it needs, or a sprite.
struct AnimatedValue {
  std::array<float, 4> numbers{};
  std::shared_ptr<Sprite> sprite;

  bool operator==(const AnimatedValue&) const = default;
};

/// Something about an object that clips can change. `neutral` leaves it as the object has it by itself, and
/// what else a clip says is combined with that, so that one clip serves objects of any place, size and
/// colour.
struct AnimatedProperty {
  std::string_view name;
  AnimatedValue neutral;
  bool jumps;  ///< from one value to the next, with nothing between them
  AnimatedValue (*combine)(const AnimatedValue& own, const AnimatedValue& animated);

  AnimatedValue (*read)(const JsonView& json);
  bool (*isIn)(const SceneObject& object);
  AnimatedValue (*get)(const SceneObject& object);
  void (*set)(SceneObject& object, const AnimatedValue& value);

  AnimatedValue Between(const AnimatedValue& from, const AnimatedValue& to, float t) const;

  static const AnimatedProperty* Find(std::string_view name);
};
