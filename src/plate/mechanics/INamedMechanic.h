#pragma once

#include <memory>
#include <string>

#include "engine/core/Type.h"

class Sprite;

/// All that the MechanicManager knows of a mechanic. The interface of each family derives from it.
class INamedMechanic {
 public:
  virtual ~INamedMechanic() = default;

  virtual std::string GetName() const = 0;  ///< unique within its family

  BOOST_DESCRIBE_CLASS(INamedMechanic, (), (), (), ())

 protected:
  static constexpr const char* TRIGGER_EFFECT_APPLICATOR_WARNING =
      "Cannot trigger effect; applicator is null.";
  static constexpr const char* TRIGGER_EFFECT_SCREEN_WARNING = "Cannot trigger effect; screen is null.";

  std::shared_ptr<Sprite> LoadIcon() const;  ///< by its name
  std::string GetTriggerSoundName() const;   ///< by its class
};
