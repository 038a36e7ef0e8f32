#pragma once

#include <functional>

#include "modes/campaign/dialogs/CampaignViews.h"
#include "ui/dialogs/BaseDialog.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"

/// The stars and the score of a won level. Only its buttons close it: the board behind it is dead.
class CampaignLevelWonDialog : public BaseDialog, public IBlockForceEscapableDialog {
 public:
  CampaignViews::Stars starsImage;
  Ref<Label> scoreText, highScoreText;
  Ref<SceneObject> defaultButtonContainer;  ///< home, retry and next level
  Ref<SceneObject> nextLevelButton;         ///< shown only when there is one to play
  Ref<SceneObject> forceReturnToProgressButtonContainer;

  void Populate(int highScore, int score, int rank, std::function<void()> onRetryCallback,
                std::function<void()> onNextLevelCallback, bool forceReturnToProgress);

  void OnHomeClick();
  void OnRetryClick();
  void OnNextLevelClick();
  void OnReturnToProgressClick();

  BOOST_DESCRIBE_CLASS(CampaignLevelWonDialog, (BaseDialog),
                       (starsImage, scoreText, highScoreText, defaultButtonContainer, nextLevelButton,
                        forceReturnToProgressButtonContainer, OnHomeClick, OnRetryClick, OnNextLevelClick,
                        OnReturnToProgressClick),
                       (), ())

 private:
  std::function<void()> m_onRetryCallback, m_onNextLevelCallback;
};
