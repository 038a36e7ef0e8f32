#pragma once

#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"
#include "ui/root/BannerRoom.h"

class Animator;
class ComicsPanel;
class SceneThoughtBubble;

/// The picture of one scene of a world, on the main page and behind a level. Its animator has the states
/// "Level", and for each stage "Stage01" and "Stage01_Reveal03", counted in hexadecimal.
class HomeScreenScene : public BaseBehaviour {
 public:
  static constexpr const char* LEVEL_STATE = "Level";
  static constexpr const char* STAGE_STATE_PREFIX = "Stage";
  static constexpr const char* REVEAL_STATE_SUFFIX = "_Reveal";

  Ref<Animator> targetAnimator;
  Template<SceneThoughtBubble> thoughtBubbleTemplate;  ///< none for the usual one
  std::vector<Ref<SceneObject>> thoughtBubbleHolders;  ///< one for each stage
  Ref<ComicsPanel> comicsPanel;                        ///< none for the usual one, made at the first reveal

  static std::string GetStateName(int stageIndex, bool revealStage, int revealStep);

  /// Both give false when the animator lacks the state.
  bool TryPlayLevel();
  bool TryPlayStage(int stage, bool revealStage);
  /// A tap during a reveal: the comic's next picture, or after the last one the next level.
  bool TryNextReveal();
  void TryPlayThoughtBubble(int world, int scene, int stage);
  bool HasShownStage() const;  ///< in a reveal: its comic has come
  Routine HurryStage();        ///< what a reveal shows before its comic goes by quickly

  bool isRevealing() const { return m_isRevealing; }
  const std::string& lastStateName() const { return m_lastStateName; }

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(HomeScreenScene, (BaseBehaviour),
                       (targetAnimator, thoughtBubbleTemplate, thoughtBubbleHolders, comicsPanel, HurryStage),
                       (), ())

 private:
  void OpenComic(int stage);
  void PutThingsIntoComic(int stage);
  const SceneThoughtBubble* GetThoughtBubbleTemplate() const;
  void BannerAdDisplayed();
  void BannerAdHidden() { m_bannerRoom.TakeBack(); }

  bool m_isRevealing = false;
  std::string m_lastStateName;
  BannerRoom m_bannerRoom;
};
