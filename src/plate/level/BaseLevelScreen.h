#pragma once

#include <memory>

#include "plate/level/LevelScreenCore.h"

/// The level screen of a mode, which sees its panels, its configuration and its plate model as the mode's own
/// classes. The last two have to be complete where the mode's screen is declared; the panels only where they
/// are used.
template <class TLevelScreen, class TProgressPanel, class TPlateScorePanel, class TItemButtonPanel,
          class TLevelConfig, class TPlateEntry>
class BaseLevelScreen : public LevelScreenCore {
 public:
  /// Null where the template has none.
  TProgressPanel* progressPanel() const { return dynamic_cast<TProgressPanel*>(m_progressPanel.get()); }
  TPlateScorePanel* scorePanel() const { return dynamic_cast<TPlateScorePanel*>(m_scorePanel.get()); }
  TItemButtonPanel* itemButtonPanel() const {
    return dynamic_cast<TItemButtonPanel*>(m_itemButtonPanel.get());
  }

  std::shared_ptr<TLevelConfig> levelConfig() const {
    return std::static_pointer_cast<TLevelConfig>(m_levelConfig);
  }
  /// One for the screen's whole life.
  TPlateEntry& plateEntry() const { return static_cast<TPlateEntry&>(*m_plateEntry); }

  virtual void ReplayCurrentLevel() { StartRoutine(LoadLevel(levelConfig())); }

  BOOST_DESCRIBE_CLASS(BaseLevelScreen, (LevelScreenCore), (), (), ())

 protected:
  BaseLevelScreen() : LevelScreenCore(std::make_shared<TPlateEntry>()) {}

  virtual Routine LoadLevel(std::shared_ptr<TLevelConfig> config) {
    if (TrySetLevelConfig(config)) co_await PopulateLevel(config);
    co_await NextFrame();
  }
  virtual Routine PopulateLevel(std::shared_ptr<TLevelConfig> config) {
    return BeginLevel(std::move(config));
  }

  std::string GetModeScreenName() const final { return NameOf<TLevelScreen>(); }
};
