#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/motion/AnimationClip.h"
#include "engine/motion/Animator.h"

/// The states of an animator and what leads from one to another. Animator.h says how the files are written.
class AnimatorController : public Asset {
 public:
  struct Parameter {
    std::string name;
    int hash;
    ParameterKind kind;
    double start;
  };
  struct Condition {
    enum Comparison { Equal, Different, Less, AtMost, Greater, AtLeast };
    size_t parameter;
    Comparison comparison;
    double value;

    bool Holds(double parameter) const;
  };
  struct Transition {
    size_t target;
    std::vector<Condition> conditions;
    std::optional<float> at;  ///< part of the clip that has to be over
    float blend = 0;          ///< seconds
  };
  struct State {
    std::string name;
    int hash;
    std::shared_ptr<const AnimationClip> clip = nullptr;
    std::vector<size_t> channels = {};  ///< of the clip's tracks, in their order
    float speed = 1;                    ///< below 0 it runs backwards
    bool loops = false;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours = {};
    std::vector<Transition> transitions = {};
  };
  struct Layer {
    std::vector<State> states;  ///< it begins with the first
    std::vector<Transition> fromAny;

    std::optional<size_t> Find(int hash) const;
  };
  /// Something that clips change, named once for all of them.
  struct Channel {
    std::string path;
    const AnimatedProperty* property;
  };

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<Channel> channels;

  std::optional<size_t> FindParameter(int hash) const;

  /// For members that name a controller: throws a JsonError when there is none. A malformed
  /// one is none as well, and has said so in the log.
  static std::shared_ptr<AnimatorController> Load(std::string_view name);
  static std::shared_ptr<AnimatorController> Read(const JsonView& json);

  BOOST_DESCRIBE_CLASS(AnimatorController, (Asset), (), (), ())
};
