#pragma once

#include <memory>

#include "ui/root/BaseViewBehaviour.h"

enum class MusicName;

/// What a screen is loaded with; each screen casts it to its own class.
class IScreenData {
 public:
  virtual ~IScreenData() = default;
};

/// Fills the canvas; the view manager shows one at a time, and only it fills and empties them.
class BaseScreen : public BaseViewBehaviour {
 public:
  virtual Routine Populate(std::shared_ptr<IScreenData> data);
  virtual Routine Unpopulate();  ///< before it is destroyed
  virtual MusicName GetOnLoadMusicName() const;
  /// For runs against the clock, which can't be taken up again: from its start until the player has seen the
  /// result, nothing may interrupt them unasked (ViewManager::MayInterrupt). The countdown costs nobody
  /// anything, and for somebody who plays run after run it is the only moment for what has to come.
  virtual bool IsRunUnderWay() const { return false; }
  /// Of such a run's clock; none when it waits for the player's answer, or has ended.
  virtual bool HasTimeLeft() const { return false; }

  /// Screens call it after each change of what they show. Nobody listens so far.
  void SetDirty() {}

  BOOST_DESCRIBE_CLASS(BaseScreen, (BaseViewBehaviour), (), (), ())
};
