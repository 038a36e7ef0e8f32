#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Template.h"
#include "plate/plate/PlateTile.h"
#include "plate/plate/SwipeTracker.h"

class AlphaCurve;
class BasePlateEntry;
class Button;
class ILevelScreen;

/// The plate on the screen: a ring of tiles that turns the player's swipe into four requests. It decides
/// nothing about words. The level screen answers the requests, asks the plate's model, and tells the panel
/// what to show.
class PlateTilePanel : public Component {
 public:
  static constexpr float ANIMATION_TILE_INVALID_SHAKE_DELAY_TIME = 0.03f;  ///< seconds from tile to tile
  static constexpr float SHUFFLE_LOCK_TIME = 0.6f;                         ///< real seconds

  Event<PlateTile&> trySelectTileEvent;
  Event<PlateTile&> tryDeselectTileEvent;  ///< the swipe went back: always the last selected one
  Event<> tryDeselectAllTilesEvent;        ///< it entered the cancel area
  Event<> trySpellSelectedTilesEvent;      ///< the finger was lifted

  Ref<SceneObject> tilesContainer;  ///< its width and height give the ring
  Template<PlateTile> tileTemplate;
  Template<AlphaCurve> curveTemplate;
  Ref<Button> shuffleButton;
  Ref<SceneObject> cancelSwipeTransform;
  float curveDrawPeriod = 0.1f;  ///< seconds between redraws of the trail; 0 for every frame
  bool lockPlate = false;        ///< while set, touches select nothing

  // --- laying out
  /// Shows a plate, whose hint and spelled letters it clears. Without a screen it can't be shuffled.
  void Populate(ILevelScreen* levelScreen, std::shared_ptr<BasePlateEntry> plateEntry);
  /// New tiles for the model's letters as they are now, with nothing selected.
  void PopulateTiles(bool toggleShuffleButton);
  void RemoveAllTiles(bool toggleShuffleButton);
  void SetPointsShown(bool shown);  ///< on all tiles, until the next layout other than a shuffle

  ILevelScreen* levelScreen() const { return m_levelScreen.get(); }
  const std::shared_ptr<BasePlateEntry>& plateEntry() const { return m_plateEntry; }
  const PlateTiles& allTiles() const { return m_allTiles; }  ///< clockwise; the last one is at the top
  const PlateTiles& selectedTiles() const { return m_selectedTiles; }  ///< in the order of the swipe
  /// A tile for each letter, no tile twice; none at all when the plate lacks a letter.
  PlateTiles GetTilesOfWord(std::string_view word) const;

  // --- the level's answers
  void SelectTile(PlateTile& tile);
  void DeselectTile(PlateTile& tile);
  void DeselectAllTiles();
  void EnableAllTiles();
  void DisableUnselectedTiles();
  /// The tiles stay in sight, but hear no touch until they are laid out anew.
  void HideAllTiles();

  // --- feedback: on the selected tiles, or on those of the last word once they are deselected
  void OnInvalidSpell();  ///< the only one with a sound
  void OnExtraWordSpell();
  void OnLastWordInvalidSpell();
  void OnLastWordExtraSpell();
  Routine FlashTiles(PlateTiles tiles, Color color);

  // --- the player
  void OnTileClicked(PlateTile& tile);
  void OnTileMouseOver(PlateTile& tile);
  void OnCancelSwipeEnter(const PointerEvent& event);
  void OnShuffleButtonClick();
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(PlateTilePanel, (Component),
                       (tilesContainer, tileTemplate, curveTemplate, shuffleButton, cancelSwipeTransform,
                        curveDrawPeriod, lockPlate, OnCancelSwipeEnter, OnShuffleButtonClick),
                       (), ())

 private:
  void PopulateCurve();
  void LayOutTiles();
  void AddTile(std::shared_ptr<AlphaEntry> letter, Vector2 position, float scale);
  void ShowShuffleButton(bool shown);
  void ShowCancelArea(bool shown);
  void PlayLetterSound() const;
  void Refuse(const PlateTiles& tiles);
  Routine ShakeTiles(PlateTiles tiles);
  Routine Shuffle();

  std::optional<PointerEvent> GetFinger() const;
  bool IsSwiping() const;
  SwipeTracker::Targets GetSwipeTargets() const;
  PlateTiles GetTouchableTiles(const std::vector<int>& indices) const;
  PlateTiles FollowFinger();
  void WatchNextFinger();
  void ForgetNextFinger();
  void EnterTiles(const PlateTiles& tiles);
  void EnterTile(PlateTile& tile);
  void OnFingerLifted(const PointerEvent& finger);
  void UpdateCurve(Vector2 finger);

  Ref<ILevelScreen> m_levelScreen;
  std::shared_ptr<BasePlateEntry> m_plateEntry;
  PlateTiles m_allTiles, m_selectedTiles;
  PlateTiles m_lastSelectedTile;  // outlasts the selection, for feedback that comes after it
  SwipeTracker m_swipe;
  std::optional<int> m_finger;   // that is followed
  SwipeTracker m_nextSwipe;      // of the one that will be
  std::vector<int> m_nextTiles;  // that this one has meant so far, by their indices
  Ref<AlphaCurve> m_curve;
  float m_curveDrawTimer = 0;
  RoutineHandle m_shufflingPlate;
};
