#pragma once

#include <vector>

#include "engine/scene/Component.h"

class Animator;
class Button;
class Label;
class Particles;

/// The window at the end of a level: its stars light up one by one, and its gems can be doubled once.
class GalleryRewardPage : public Component {
 public:
  void OnDoubleButtonClick();

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(GalleryRewardPage, (Component), (OnDoubleButtonClick), (),
                       (m_gems, m_gemsText, m_stars, m_confetti, m_doubleButton))

 private:
  Routine Celebrate();
  void ShowGems();

  int m_gems = 0;
  Ref<Label> m_gemsText;
  std::vector<Ref<Animator>> m_stars;
  Ref<Particles> m_confetti;
  Ref<Button> m_doubleButton;
};
