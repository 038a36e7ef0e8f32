#pragma once

#include <functional>

#include "engine/scene/Component.h"

/// Sees a routine through to its end on an object that may be hidden meanwhile, as a dialog is by another
/// one. That stops a routine for good; this one begins anew each time the object comes back.
class ReturningRoutine : public Component {
 public:
  void Start(std::function<Routine()> makeRoutine);
  /// One that was cut off will not come back. One that runs goes on.
  void GiveUpReturning();

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(ReturningRoutine, (Component), (), (), ())

 private:
  Routine Run();

  std::function<Routine()> m_makeRoutine;  // none once it has got to the end
  bool m_isRunning = false;
};
