#pragma once

#include <string>
#include <vector>

#include "engine/scene/Template.h"

class Animator;
class GalleryGrid;
class GalleryRing;
class Label;
class ProgressBar;

/// A level that can be played to its end: words from the ring fill the grid, the bar and its stars.
class GalleryLevelPage : public Component {
 public:
  void OnHintButtonClick();
  void OnTargetButtonClick();
  void OnShuffleButtonClick();
  void OnWordButtonClick();

  void OnStart() override;

  BOOST_DESCRIBE_CLASS(GalleryLevelPage, (Component),
                       (OnHintButtonClick, OnTargetButtonClick, OnShuffleButtonClick, OnWordButtonClick), (),
                       (m_ring, m_grid, m_wordPill, m_wordText, m_progressBar, m_stars, m_nextPage))

 private:
  void OnSpelling(const std::string& word);
  void OnSpelled(const std::string& word);
  Routine FollowProgress();
  void ShowProgress(float progress);

  Ref<GalleryRing> m_ring;
  Ref<GalleryGrid> m_grid;
  Ref<Animator> m_wordPill;
  Ref<Label> m_wordText;
  Ref<ProgressBar> m_progressBar;
  std::vector<Ref<Animator>> m_stars;
  Template<> m_nextPage;
};

/// Counts down the uses of the tool button beside it, and disables it after the last.
class GalleryTool : public Component {
 public:
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(GalleryTool, (Component), (), (), (m_uses))

 private:
  void SetUses(int uses);

  int m_uses = 0;
};
