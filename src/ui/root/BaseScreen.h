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

  /// Screens call it after each change of what they show. Nobody listens so far.
  void SetDirty() {}

  BOOST_DESCRIBE_CLASS(BaseScreen, (BaseViewBehaviour), (), (), ())
};
