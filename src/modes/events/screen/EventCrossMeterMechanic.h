#pragma once

#include "crossword/mechanics/BaseCrossMechanic.h"

/// What the players of a rage event collect from the grid. Each one scores and changes the meter, which is
/// the screen's business; here it looks and sounds as the event's theme has it.
class EventCrossMeterMechanic : public BaseCrossMechanic {
 public:
  static constexpr const char* NAME = "EventMeter";

  SceneObject* LoadAsset() const override;
  Routine TriggerEffect(std::shared_ptr<ICrossMechanicApplicator> applicator,
                        Ref<ILevelScreen> screen) const override;

  BOOST_DESCRIBE_CLASS(EventCrossMeterMechanic, (BaseCrossMechanic), (), (), ())
};
