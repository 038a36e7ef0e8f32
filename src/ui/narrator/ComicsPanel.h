#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

class Animator;

/// The comic that opens a stage: four pictures, a tap for each.
class ComicsPanel : public BaseBehaviour {
 public:
  static constexpr int MAX_PANELS = 4;
  static constexpr const char* ANIMATOR_REVEAL_TRIGGER_NAME_PREFIX = "Reveal_";

  Ref<Animator> animator;
  Ref<SceneObject> page;  ///< shrinks where there is less room than it was drawn for, as above a banner
  std::vector<Ref<Image>> images;
  Ref<SceneObject> place;  ///< on the first picture: what stands here is where it stands in the scene
  Ref<Label> comicText, stageRevealContinueText;

  void OnStart() override;
  void OnLateFrame() override;

  void Populate();  ///< with the story of the player's stage
  /// False once there is nothing left to show or to wait for. A tap that comes too early changes nothing.
  bool ShowNextPanel();
  void SetContinueTextVisibility(bool visible);
  void SetFinalReveal() { SetPanelsShown(MAX_PANELS - 1); }
  void SetPanelsShown(int panelsShown) { m_panelsShown = panelsShown; }

  BOOST_DESCRIBE_CLASS(ComicsPanel, (BaseBehaviour),
                       (animator, page, images, place, comicText, stageRevealContinueText), (), ())

 private:
  bool IsRevealPlaying() const;
  Routine WaitAndAllowContinue(float time);

  Vector2 m_pageScale;
  int m_panelsShown = 0;
  bool m_canContinue = false;
};
