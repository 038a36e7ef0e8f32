#pragma once

#include <memory>

#include "engine/scene/Component.h"

struct TutorialConfig;

/// A guided moment that each player has once. TutorialManager makes it; it begins on its first frame and is
/// destroyed when it finishes, so a Ref to it tells whether it is over. One that is destroyed unfinished may
/// be asked for again.
class BaseTutorial : public Component {
 public:
  void Populate(std::shared_ptr<TutorialConfig> config) { m_config = std::move(config); }
  const std::shared_ptr<TutorialConfig>& config() const { return m_config; }
  bool initialized() const { return m_initialized; }  ///< its delay is over

  virtual bool IsInescapable() const { return m_initialized; }  ///< the back key does nothing meanwhile
  virtual void OnFinished(bool track);

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(BaseTutorial, (Component), (), (), ())

 protected:
  virtual Routine Initialize();
  /// Waits out the delay, counts as initialised from then on, and waits for the configured dialog.
  Routine WaitForItsTurn();

 private:
  Routine WaitForDelay();
  Routine WaitForDisplayedDialog();
  bool IsScreenFree() const;

  std::shared_ptr<TutorialConfig> m_config;
  bool m_initialized = false;
};
