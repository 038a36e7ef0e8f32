#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "crossword/level/ProgressionManager.h"
#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"

class BaseCrossLevelScreen;
class CrossFlyup;
class IconAndIntegerAmountBehaviour;
class ParticleSystemGroup;
class Sprite;

/// Shows the streak of words that the screen counts, and launches the flyups.
class CrossComboPanel : public BaseBehaviour {
 public:
  std::vector<Ref<ParticleSystemGroup>> particleSystems;  ///< from a streak of 1 on; the last one stays
  Ref<SceneObject> flyupTarget;
  Ref<IconAndIntegerAmountBehaviour> comboContainer;  ///< says what the next word is worth

  virtual void Populate(BaseCrossLevelScreen& screen);
  virtual void SetCombo(int combo);
  /// The stage's objective rises from that point of the screen, and with it an `amount` of 2 or more.
  virtual Routine ShowFlyup(Vector2 position, int amount);

  BOOST_DESCRIBE_CLASS(CrossComboPanel, (BaseBehaviour), (particleSystems, flyupTarget, comboContainer), (),
                       ())

 protected:
  virtual Routine AnimateObjectiveFlyup(Vector2 position);
  virtual Routine AnimateTextFlyup(Vector2 position, std::string text);
  virtual Routine AnimateFlyup(Ref<CrossFlyup> flyup, Vector2 position, Ref<SceneObject> target);
  virtual void OnFlyupComplete(CrossFlyup& flyup);
  virtual CrossFlyup* LoadFlyup();

 private:
  Vector2 TakePlaceAtFlame();
  void PlayParticleSystem(int combo);
  void StopAllParticleSystems();
  void RefreshComboContainer(int nextCombo);
  static std::shared_ptr<Sprite> LoadFlame(int nextCombo);

  Ref<BaseCrossLevelScreen> m_levelScreen;
  ProgressionPosition m_stage;  // of this level: its last word may already have led to the next
  std::optional<int> m_combo;   // that it shows
  Ref<ParticleSystemGroup> m_activeParticleSystem;
  std::array<double, 5> m_placesTakenUntil{};  // in game time; the first is next to the flame
};
