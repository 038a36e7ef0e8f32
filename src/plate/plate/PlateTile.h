#pragma once

#include <memory>
#include <string>

#include "content/pools/IAssetPoolable.h"
#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "foundation/managers/BaseBehaviour.h"
#include "plate/plate/AlphaEntry.h"

class IPuzzleTileMechanic;
class IPuzzleTileMechanicApplicator;
class PlateTileHitBox;
class QuorvaAnimator;

/// One letter on the plate, from the pool. It shows its state and tells of touches; what they mean is up to
/// the level.
class PlateTile : public BaseBehaviour, public IAssetPoolable {
 public:
  static constexpr float MAX_TILE_ROTATION = 8;              ///< degrees, either way
  static constexpr float ANIMATION_TILE_FLASH_TIME = 0.12f;  ///< seconds, of the rise and of the fall

  Event<PlateTile&> tileClickedEvent, tileMouseOverEvent;  ///< silent unless it accepts touches

  Ref<SceneObject> mainContainer;  ///< placed and tilted: the tile's own object, which the trail leads to
  Ref<Image> flashImage, mechanicImage;
  Ref<Label> alphaText, pointsText;
  Ref<PlateTileHitBox> hitBox;
  Ref<QuorvaAnimator> tileAnimator, containerAnimator;
  Color invalidSpellFlashColor, extraWordSpellFlashColor;

  void Populate(std::shared_ptr<AlphaEntry> alphaEntry, float scale);
  const std::shared_ptr<AlphaEntry>& alphaEntry() const { return m_alphaEntry; }  ///< none in the pool
  float scale() const { return m_scale; }

  // --- its state
  bool isSelected() const { return m_isSelected; }
  bool isDisabled() const { return m_isDisabled; }  ///< greyed out
  bool isInteractable() const { return m_isInteractable; }
  bool AcceptsTouches() const { return m_isInteractable && !m_isDisabled; }
  void SetSelected(bool value, bool force = false);
  void SetDisabled(bool value, bool force = false);
  void SetInteractable(bool value) { m_isInteractable = value; }

  // --- its looks
  void SetPosition(float x, float y);
  void RandomizeRotation();
  bool ArePointsShown() const;
  void SetPointsShown(bool shown);
  void Shake();
  void FlashTileImage(const Color& color, bool visible);  ///< a visible one fades again by itself

  // --- the puzzle mode's mechanics, one at a time
  void ApplyMechanic(const std::shared_ptr<IPuzzleTileMechanic>& mechanic);
  void RemoveMechanic();
  std::shared_ptr<IPuzzleTileMechanic> GetAppliedMechanic() const;
  const std::shared_ptr<IPuzzleTileMechanicApplicator>& mechanicApplicator() const {
    return m_mechanicApplicator;
  }

  // --- touches: a press counts anywhere on it, a passing finger only in its hit box
  void OnTileClicked(const PointerEvent& event);
  void OnTileMouseOver(const PointerEvent& event);
  void OnPress(const PointerEvent& event) override { OnTileClicked(event); }

  void AssetPoolAwake() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(PlateTile, (BaseBehaviour),
                       (mainContainer, flashImage, mechanicImage, alphaText, pointsText, hitBox, tileAnimator,
                        containerAnimator, invalidSpellFlashColor, extraWordSpellFlashColor, OnTileClicked,
                        OnTileMouseOver),
                       (), ())

 protected:
  virtual bool CanShowPoints() const { return true; }

 private:
  void ShowLetter();
  void ShowMechanicIcon();

  std::shared_ptr<AlphaEntry> m_alphaEntry;
  std::shared_ptr<IPuzzleTileMechanicApplicator> m_mechanicApplicator;
  float m_scale = 1;
  bool m_isInteractable = false, m_isDisabled = false, m_isSelected = false;
  // As it left the pool.
  std::string m_originalSceneObjectName;
  Vector2 m_originalSizeDelta, m_originalRectLocalScale;
  bool m_originallyShowedPoints = false;
};

/// Never shows its points.
class BlitzPlateTile : public PlateTile {
  BOOST_DESCRIBE_CLASS(BlitzPlateTile, (PlateTile), (), (), ())

 protected:
  bool CanShowPoints() const override { return false; }
};

using PlateTiles = std::vector<Ref<PlateTile>>;
