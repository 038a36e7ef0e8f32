#pragma once

#include <memory>

#include "plate/level/LevelCompleteDialogCore.h"

/// The level-complete dialog of a mode, with the mode's own LevelCompleteOptions.
///
///   if (auto* dialog = ViewManager::instance().StackDialog<BlitzLevelCompleteDialog>(true))
///     dialog->StartPopulate(*this, options);
template <class TOptions>
class BaseLevelCompleteDialog : public LevelCompleteDialogCore {
 public:
  using Options = TOptions;

  void StartPopulate(const Component& levelScreen, std::shared_ptr<TOptions> options) {
    StartPresentation(levelScreen, Populate(std::move(options)));
  }

  BOOST_DESCRIBE_CLASS(BaseLevelCompleteDialog, (LevelCompleteDialogCore), (), (), ())

 protected:
  /// An override prepares its own parts, then runs this one.
  virtual Routine Populate(std::shared_ptr<TOptions> options) { return Present(std::move(options)); }
  const TOptions* options() const { return static_cast<const TOptions*>(LevelCompleteDialogCore::options()); }

  bool GetShowHomeButton() const override = 0;
  bool GetShowNextLevelButton() const override = 0;
  Routine AnimateProgress() override = 0;
};
