/*
 * Shows one letter of a plate as a pooled tile, with its points, its animator states, a flash and
 * the icon of a puzzle mechanic. AssetPoolAwake records how the tile looks at first, Populate
 * dresses it for a letter, and AssetPoolRelease puts the recorded looks back for the next use.
 * Clicks and hovers go out through two events, as long as the tile accepts touches.
 */
#include "plate/plate/PlateTile.h"

#include "content/animation/AnimatorUtil.h"
#include "content/animation/QuorvaAnimator.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/widgets/Input.h"
#include "plate/mechanics/IPuzzleTileMechanic.h"
#include "plate/plate/PlateTileHitBox.h"

REGISTER_TYPE(PlateTile)
REGISTER_TYPE(BlitzPlateTile)

static constexpr float LETTER_SCALE_BESIDE_POINTS = 0.855f;  // towards its pivot, away from them

// The scale multiplies the size the tile has now, so a tile must go through AssetPoolRelease
// before it is populated again. At 0.5 twice in a row, a width of 100 would end at 25.
void PlateTile::Populate(std::shared_ptr<AlphaEntry> alphaEntry, float scale) {
  m_alphaEntry = std::move(alphaEntry);
  m_scale = scale;
  m_mechanicApplicator = nullptr;
  Place().SetSizeDelta(Place().SizeDelta() * scale);

  if (m_alphaEntry) ShowLetter();
  // Looks like a no-op, but it asks CanShowPoints again and fits the letter's scale to the
  // outcome. It follows ShowLetter, which may just have hidden the points.
  SetPointsShown(ArePointsShown());
  ShowMechanicIcon();
  if (hitBox) hitBox->Populate(*this);
  if (tileAnimator && tileAnimator->animator()) AnimatorUtil::TryPlayState(tileAnimator->animator(), "Spawn");

  // Forced, because the flags may already be false from the last use, and the animator would then
  // not be told.
  SetDisabled(false, /*force=*/true);
  SetSelected(false, /*force=*/true);
  SetInteractable(true);
}

void PlateTile::ShowLetter() {
  const std::string letter(1, m_alphaEntry->letter);
  Owner().name = ClassName(*this) + " (" + letter + ")";
  if (alphaText) alphaText->SetText(letter);
  if (pointsText) pointsText->SetText(std::to_string(m_alphaEntry->points));
  // A letter worth nothing shows no number at all, rather than a 0.
  if (m_alphaEntry->points < 1) SetPointsShown(false);
}

// --- its state

void PlateTile::SetSelected(bool value, bool force) {
  if (value == m_isSelected && !force) return;
  m_isSelected = value;
  if (tileAnimator) tileAnimator->SetBool("Select", value);
}

void PlateTile::SetDisabled(bool value, bool force) {
  if (value == m_isDisabled && !force) return;
  m_isDisabled = value;
  if (tileAnimator) tileAnimator->SetBool("Disable", value);
}

// --- its looks

void PlateTile::SetPosition(float x, float y) {
  if (mainContainer) mainContainer->placement.SetAnchoredPosition({x, y});
}

void PlateTile::RandomizeRotation() {
  if (mainContainer)
    mainContainer->placement.SetRotation(Random::Range(-MAX_TILE_ROTATION, MAX_TILE_ROTATION));
}

bool PlateTile::ArePointsShown() const {
  return pointsText && pointsText->Owner().IsActiveSelf();
}

void PlateTile::SetPointsShown(bool shown) {
  if (!pointsText) return;
  // CanShowPoints can overrule the caller, so the next line reads back what came of it instead of
  // trusting the argument.
  pointsText->Owner().SetActive(shown && CanShowPoints());
  if (alphaText) alphaText->Place().SetScale(ArePointsShown() ? LETTER_SCALE_BESIDE_POINTS : 1);
}

void PlateTile::Shake() {
  if (containerAnimator) containerAnimator->SetTrigger("PlateTileContainerShake");
}

void PlateTile::FlashTileImage(const Color& color, bool visible) {
  if (!flashImage) return;
  // A flash that is still running would go on pulling at the alpha, and its end would start a
  // fade-out in the middle of this one.
  Tween::CancelAll(flashImage->Owner());
  // Takes over the hue but keeps the present alpha, so the fade starts from where the last one
  // stopped, without a jump.
  flashImage->SetColor(color.WithAlpha(flashImage->GetColor().a));
  Tween fade = Tween::Alpha(*flashImage, visible ? 1 : 0, ANIMATION_TILE_FLASH_TIME);
  // The flash is two fades: up to 1, then this same method with visible false takes it down to 0,
  // which sets no further callback and so ends the chain.
  if (visible) fade.OnComplete(Bound(*this, [this, color] { FlashTileImage(color, /*visible=*/false); }));
}

// --- the puzzle mode's mechanics

void PlateTile::ApplyMechanic(const std::shared_ptr<IPuzzleTileMechanic>& mechanic) {
  // A second mechanic is refused, not swapped in; RemoveMechanic has to come first, so that the
  // old applicator's Remove gets to run.
  if (m_mechanicApplicator)
    return Log::Warning("Cannot apply mechanic; a mechanic is already applied.", this);
  // With no mechanic, or one that gives no applicator, the tile stays free for a later call.
  if (mechanic) m_mechanicApplicator = mechanic->GetApplicator(mechanic, *this);
  if (m_mechanicApplicator) m_mechanicApplicator->Apply();
  ShowMechanicIcon();
}

void PlateTile::RemoveMechanic() {
  if (!m_mechanicApplicator) return Log::Warning("Cannot remove mechanic; a mechanic is not applied.", this);
  m_mechanicApplicator->Remove();
  m_mechanicApplicator = nullptr;
  ShowMechanicIcon();
}

std::shared_ptr<IPuzzleTileMechanic> PlateTile::GetAppliedMechanic() const {
  // An applicator may be held without being applied. The tile then reports no mechanic, though
  // ApplyMechanic still refuses another.
  return m_mechanicApplicator && m_mechanicApplicator->applied() ? m_mechanicApplicator->mechanic() : nullptr;
}

void PlateTile::ShowMechanicIcon() {
  if (!mechanicImage) return;
  const auto icon = m_mechanicApplicator ? m_mechanicApplicator->GetIcon() : nullptr;
  mechanicImage->Owner().SetActive(icon != nullptr);
  mechanicImage->SetSprite(icon);
  mechanicImage->Place().SetScale(1);
}

// --- touches

void PlateTile::OnTileClicked(const PointerEvent& event) {
  if (AcceptsTouches()) tileClickedEvent(*this);
}

void PlateTile::OnTileMouseOver(const PointerEvent& event) {
  if (AcceptsTouches()) tileMouseOverEvent(*this);
}

// --- the pool

void PlateTile::AssetPoolAwake() {
  // These have to be taken before the first Populate, which renames and resizes the tile;
  // otherwise the altered values would pass for the originals.
  m_originalSceneObjectName = Owner().name;
  m_originalSizeDelta = Place().SizeDelta();
  m_originalRectLocalScale = Place().Scale();
  m_originallyShowedPoints = ArePointsShown();
}

void PlateTile::AssetPoolRelease() {
  Owner().name = m_originalSceneObjectName;  // which is also the name of its pool
  // Undoes the scaling of Populate: a width of 100 shown at 0.8 is 80 and goes back to 100.
  Place().SetSizeDelta(m_originalSizeDelta);
  Place().SetScale(m_originalRectLocalScale);
  // Brings back points that a worthless letter had hidden, as the next Populate starts from
  // whether they are shown now.
  SetPointsShown(m_originallyShowedPoints);
  // Inactive children are included, so that no tween carries on into the tile's next use. The
  // flash is cleared after this, since one cut off halfway would stay visible.
  for (const Component* part : Owner().GetComponentsInChildren<Component>(/*includeInactive=*/true))
    Tween::CancelAll(part->Owner());
  if (flashImage) flashImage->SetAlpha(0);

  m_alphaEntry = nullptr;
  // Listeners belong to one use of the tile; left in place, they would also hear the touches of
  // the next.
  tileClickedEvent.Clear();
  tileMouseOverEvent.Clear();
}
