#pragma once

#include <memory>

#include "content/pools/IAssetPoolable.h"
#include "crossword/grid/CrossCell.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"

class CrossSlotPanel;
class CrossWord;

/// Shows the stage's objective on the letters of one word: it rides along as they are found.
class CrossMarker : public BaseBehaviour, public IAssetPoolable {
 public:
  static constexpr float TWEEN_ALPHA_TIME = 0.2f, TWEEN_MOVE_TIME = 0.4f, TWEEN_SCALE_TIME = 0.2f;  // seconds
  static constexpr float PERCENTAGE_OF_MAX_SCALE = 0.75f;  ///< the icon's scale, beside that of the cells

  /// Puts it on the word's head. It shows nothing yet.
  void Populate(CrossSlotPanel& slotPanel, std::shared_ptr<CrossWord> word, Template<> objectiveTemplate,
                Template<> pfxTemplate);
  const std::shared_ptr<CrossWord>& word() const { return m_word; }
  CrossCell cell() const { return m_cell; }

  void MoveTo(CrossCell cell, bool tweenMove);  ///< and shows the objective there
  void ShowObjective();
  void HideObjective(bool release);
  void PlayCollectionPFX();

  void AssetPoolAwake() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(CrossMarker, (BaseBehaviour), (), (), ())

 private:
  SceneObject* LoadChild(const Template<>& childTemplate);
  void LoadObjective();
  Tween& TweenObjective(float alpha, float scale);
  void ReleaseObjective();

  Ref<CrossSlotPanel> m_slotPanel;
  std::shared_ptr<CrossWord> m_word;
  CrossCell m_cell;
  Template<> m_objectiveTemplate, m_pfxTemplate;
  Ref<SceneObject> m_objectiveTransform;
  Tween m_move, m_scaling;
  std::string m_originalSceneObjectName;
};
