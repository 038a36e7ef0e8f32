#pragma once

#include "engine/scene/Component.h"

class ProgressBar;

/// Three sheets under tabs. On the first, a slider moves a progress bar.
class GalleryControlsPage : public Component {
 public:
  void OnSettingsTabChange(bool on);
  void OnRankingTabChange(bool on);
  void OnTextsTabChange(bool on);
  void OnSliderChange(float value);

  BOOST_DESCRIBE_CLASS(GalleryControlsPage, (Component),
                       (OnSettingsTabChange, OnRankingTabChange, OnTextsTabChange, OnSliderChange), (),
                       (m_settings, m_ranking, m_texts, m_progressBar))

 private:
  Ref<SceneObject> m_settings, m_ranking, m_texts;
  Ref<ProgressBar> m_progressBar;
};
