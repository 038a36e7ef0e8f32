/*
 * Shows the streak of words with particles, a flame and a label, and launches the flyups for what
 * was earned. SetCombo drives the first part and does nothing when the number is already shown.
 * ShowFlyup drives the second: pooled flyups run as routines of this panel and end in
 * OnFlyupComplete, which returns them to the pool. Populate comes first on each level, since it
 * sets the screen and the stage that the flyups rely on.
 */
#include "crossword/screen/CrossComboPanel.h"

#include "content/animation/ParticleSystemGroup.h"
#include "content/assets/SpriteManager.h"
#include "content/pools/AssetPoolManager.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/grid/ObjectiveMarker.h"
#include "crossword/play/CrosswordPlay.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/BaseCrossProgressPanel.h"
#include "crossword/screen/CrossFlyup.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

REGISTER_TYPE(CrossComboPanel)

static constexpr float NUMBER_WIDTH = 90;

void CrossComboPanel::Populate(BaseCrossLevelScreen& screen) {
  m_levelScreen = screen;
  m_stage = ProgressionManager::instance().GetPosition();
  // With no number held, the next SetCombo refreshes the panel whatever it brings, even 0.
  m_combo.reset();
  StopAllParticleSystems();
  // Stopped before the flyups are released, or one that landed afterwards would be released a
  // second time by OnFlyupComplete.
  StopRoutines();  // what still flies is the last level's
  for (const CrossFlyup* flyup : Owner().GetComponentsInChildren<CrossFlyup>())
    AssetPoolManager::instance().ReleaseAsset(flyup->Owner());
}

// --- the streak

void CrossComboPanel::SetCombo(int combo) {
  // Stores the new number and compares the old one in a single step.
  if (std::exchange(m_combo, combo) == combo) return;
  PlayParticleSystem(combo);
  RefreshComboContainer(CrosswordPlay::PointsOfWord(combo));
}

void CrossComboPanel::PlayParticleSystem(int combo) {
  const int count = int(particleSystems.size());
  // With three effects, a streak of 1 picks the first and a streak of 5 the third; a streak of 0
  // or an empty list picks none.
  const Ref<ParticleSystemGroup> chosen =
      combo > 0 && count > 0 ? particleSystems[std::min(combo, count) - 1] : nullptr;
  // A streak that has outgrown the list keeps its effect running instead of starting it over.
  if (chosen && chosen == m_activeParticleSystem) return;

  StopAllParticleSystems();
  if (!chosen) return;
  m_activeParticleSystem = chosen;
  chosen->Owner().SetActive(true);
  chosen->Play();
}

void CrossComboPanel::StopAllParticleSystems() {
  for (const Ref<ParticleSystemGroup>& effect : particleSystems) {
    if (!effect) continue;
    effect->Stop();
    effect->Owner().SetActive(false);
  }
  m_activeParticleSystem = nullptr;
}

void CrossComboPanel::RefreshComboContainer(int nextCombo) {
  if (!comboContainer) return;
  // Hidden as long as the next word is worth no more than 1.
  comboContainer->SetActive(nextCombo > 1);
  if (nextCombo <= 1) return;

  SetSprite(comboContainer->icon, LoadFlame(nextCombo));
  SetText(comboContainer->label, LocalizationManager::instance().GetText(
                                     "WordSpellCombo_LableInfo", {{"amount", std::to_string(nextCombo)}}));
  comboContainer->TweenIcon();
}

/// A streak may be longer than there are flames: then the last one burns on.
std::shared_ptr<Sprite> CrossComboPanel::LoadFlame(int nextCombo) {
  std::shared_ptr<Sprite> flame;
  // Counts down to the nearest flame there is: if they end at 4, a 6 tries 6 and 5 and takes 4.
  // Below 2 it gives up and returns null.
  for (int combo = nextCombo; combo > 1 && !flame; --combo)
    flame = SpriteManager::instance().LoadPrefixedSprite("WordSpellCombo_Background_", std::to_string(combo),
                                                         /*suppressDebugLog=*/true);
  return flame;
}

// --- flyups

Routine CrossComboPanel::ShowFlyup(Vector2 position, int amount) {
  // This waits for a frame and not for the landing, so the number sets off just behind the
  // objective.
  co_await AnimateObjectiveFlyup(position);
  if (amount < 2) co_return;
  const std::string text = LocalizationManager::instance().GetText(CrossFlyup::FLYUP_COMBO_TEXT,
                                                                   {{"comboNumber", std::to_string(amount)}});
  // At the flame, which counts them: over the grid it would cover what the player is reading.
  co_await AnimateTextFlyup(comboContainer ? TakePlaceAtFlame() : position, text);
}

/// The sun may complete several words at once: each number rises beside those that have not flown off yet.
Vector2 CrossComboPanel::TakePlaceAtFlame() {
  // Takes the first place whose time has run out and holds it for as long as a flyup takes to
  // appear, 0.9 seconds. Three numbers at once stand one, two and three widths from the flame. The
  // search stops at the fifth place without asking whether it is free, so further numbers share
  // it.
  const double now = Clock::GameTime();
  size_t place = 0;
  while (place + 1 < m_placesTakenUntil.size() && m_placesTakenUntil[place] > now) ++place;
  m_placesTakenUntil[place] = now + CrossFlyup::FLYUP_APPEAR_TIME;
  const float distance = float(place + 1) * NUMBER_WIDTH * Place().ToWorld().a;
  return comboContainer->Place().Position() + Vector2{distance, 0};
}

Routine CrossComboPanel::AnimateObjectiveFlyup(Vector2 position) {
  co_await AnimateFlyup(LoadFlyup(), position, flyupTarget);
}

Routine CrossComboPanel::AnimateTextFlyup(Vector2 position, std::string text) {
  CrossFlyup* flyup = LoadFlyup();
  if (flyup) flyup->ShowText(text);
  co_await AnimateFlyup(flyup, position, flyupTarget);
}

Routine CrossComboPanel::AnimateFlyup(Ref<CrossFlyup> flyup, Vector2 position, Ref<SceneObject> target) {
  if (!flyup) co_return;
  // Runs on by itself; the caller is held up for one frame only.
  StartRoutine(flyup->Flyup(position, target, [this](CrossFlyup& landed) { OnFlyupComplete(landed); }));
  co_await NextFrame();
}

void CrossComboPanel::OnFlyupComplete(CrossFlyup& flyup) {
  if (m_levelScreen && m_levelScreen->progressPanel()) m_levelScreen->progressPanel()->PlayCollectionPFX();
  AssetPoolManager::instance().ReleaseAsset(flyup.Owner());
}

CrossFlyup* CrossComboPanel::LoadFlyup() {
  auto* flyup = AssetPoolManager::instance().LoadComponentAsset<CrossFlyup>(NameOf<CrossFlyup>());
  if (!flyup) return nullptr;
  // As a child of the panel it can be found by Populate, which takes back whatever is still
  // flying.
  flyup->Owner().SetParent(&Owner());
  // Leaving the pool filled the marker with the current stage, which may already be the next one;
  // this puts back the stage the level began with.
  flyup->objectiveMarker->Populate(m_stage.world, m_stage.scene, m_stage.stage);
  return flyup;
}
