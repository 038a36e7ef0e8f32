#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "foundation/managers/BaseManager.h"

/// Lets dialogs stop or slow game time, each under an id of its own. The scale registered last is in force.
class TimeScaleManager : public BaseManager<TimeScaleManager> {
 public:
  std::string currentTimeScaleId;  ///< empty while time runs as usual

  bool HasTimeScale(const std::string& id) const { return m_timeScales.contains(id); }
  bool TryAddTimeScale(const std::string& id, float scale);
  bool TryRemoveTimeScale(const std::string& id);
  void Reset();

  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(TimeScaleManager, (BaseManager), (), (), ())

 private:
  void ApplyLatest();

  OrderedMap<std::string, float> m_timeScales;
};
