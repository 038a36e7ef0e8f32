#pragma once

#include "crossword/extrawords/BaseExtraWordDialog.h"

class ProgressBarBehaviour;

/// The level's extra words, and the goal towards which those of all levels count.
class CrossExtraWordDialog : public BaseExtraWordDialog {
 public:
  struct Options : BaseExtraWordDialog::Options {
    Ref<SceneObject> dooberOriginTransform;  ///< where the goal's rewards fly from
  };

  Ref<ProgressBarBehaviour> progressBar;
  Ref<Label> progressRewards;
  Ref<SceneObject> buttonPanel;

  void Populate(const Options& options);
  void OnCollectClick();

  BOOST_DESCRIBE_CLASS(CrossExtraWordDialog, (BaseExtraWordDialog),
                       (progressBar, progressRewards, buttonPanel, OnCollectClick), (), ())

 private:
  Ref<SceneObject> m_dooberOriginTransform;
};
