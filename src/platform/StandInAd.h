#pragma once

#include <functional>

#include "engine/scene/Component.h"

class Button;
class Label;
class ProgressBar;

/// A card that the local ad service shows in place of an ad. Its object is a canvas.
class StandInAd : public Component {
 public:
  Ref<SceneObject> card;
  float seconds = 0;  ///< after which it is watched and closes; 0 for one that stays
  Ref<Label> countdownText;
  Ref<ProgressBar> progressBar;

  std::function<void()> onWatched;
  /// Once: also when the back key closes it, or a restart of the game takes it away. Without one it can't be
  /// closed.
  std::function<void()> onClosed;

  void Close();

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroyed() override { Close(); }

  BOOST_DESCRIBE_CLASS(StandInAd, (Component), (card, seconds, countdownText, progressBar, Close), (), ())

 private:
  void CountDown();
  void ShowTimeLeft();

  float m_secondsWatched = 0;
};

/// An errand on the local offer wall, known by its object's name. A tap does it.
class StandInOffer : public Component {
 public:
  int credits = 0;
  Ref<Button> button;
  Ref<Label> creditsText;
  Ref<SceneObject> doneMark;

  std::function<void(StandInOffer&)> onChosen;

  void SetDone(bool isDone);
  void OnButtonClick();
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(StandInOffer, (Component), (credits, button, creditsText, doneMark, OnButtonClick), (),
                       ())
};
