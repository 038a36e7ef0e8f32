#pragma once

#include <memory>

#include "content/pools/IAssetPoolable.h"
#include "crossword/grid/CrossPointer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Template.h"
#include "foundation/managers/BaseBehaviour.h"

class CrossSlotCell;
class CrossSlotPanel;
class CrossWord;
class Particles;

/// Rides along one word, and shows the stage's objective on the next letter to be found.
class CrossMarker : public BaseBehaviour, public IAssetPoolable {
 public:
  static constexpr float TWEEN_ALPHA_TIME = 0.2f, TWEEN_MOVE_TIME = 0.4f, TWEEN_SCALE_TIME = 0.2f;  // seconds
  static constexpr float PERCENTAGE_OF_MAX_SCALE = 0.75f;  ///< the icon's scale, beside that of the cells

  /// Puts it on the word's head. It shows nothing yet.
  void Populate(CrossSlotPanel& slotPanel, std::shared_ptr<CrossWord> word, Template<> objectiveTemplate,
                Template<> pfxTemplate);

  const std::shared_ptr<CrossWord>& word() const { return m_word; }
  const CrossPointer& pointer() const { return m_pointer; }
  CrossSlotCell* GetCell() const;  ///< null once it has run off its word
  bool IsOnVisibleLetter() const;
  bool IsOnMechanic() const;

  // --- walking: it is seen to move at the next Refresh
  void MoveNext() { m_pointer.MoveNext(); }
  /// It would cover a hint letter, so it goes on to the next blank cell, if its word has one.
  void MoveOffHintLetter();
  void MoveNextAndRefresh();
  void Refresh(bool tweenMove);

  // --- looks
  void ShowObjective();
  void HideObjective(bool release);
  void PlayCollectionPFX(bool release);

  void AssetPoolAwake() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(CrossMarker, (BaseBehaviour), (), (), ())

 private:
  SceneObject* LoadChild(const Template<>& childTemplate);
  void LoadObjective();
  Tween& TweenObjective(float alpha, float scale);
  void ReleaseObjective();
  void ReleasePfx(float delay);

  Ref<CrossSlotPanel> m_slotPanel;
  std::shared_ptr<CrossWord> m_word;
  CrossPointer m_pointer;
  Template<> m_objectiveTemplate, m_pfxTemplate;
  Ref<SceneObject> m_objectiveTransform;
  Ref<Particles> m_pfxSystem;
  Tween m_move, m_scaling;
  std::string m_originalSceneObjectName;
};
