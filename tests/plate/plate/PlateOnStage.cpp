/*
 * Opens a practice level on a stage and lets tests deal letters to its plate, find tiles and
 * places on it, and read the selected word. Letters are dealt into the screen's plate entry first,
 * and the panel then builds its tiles from that. The views at the end show plates of three, five
 * and seven letters.
 */
#include "plate/plate/PlateOnStage.h"

#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/Spelling.h"
#include "stage/Script.h"

// Members initialize in the order of their declaration, so the screen is open before the wait for
// its panel begins.
PlateOnStage::PlateOnStage(Stage& stage)
    : screen(PracticeLevelScreen::Open(stage)), panel(stage.WaitFor<PlateTilePanel>()), m_stage(stage) {}

void PlateOnStage::Deal(const std::string& letters) {
  screen.plateEntry().PopulatePlate(
      std::make_shared<AlphaPlateConfig>(letters, AlphaPlateConfig::Words{letters}));
  screen.plateEntry().maxSpellLength = int(letters.size());
  panel.PopulateTiles(/*toggleShuffleButton=*/true);
  m_stage.Wait(0.35f);
}

std::string PlateOnStage::Letters(const std::vector<int>& indices) const {
  std::string letters;
  for (const int index : indices) letters += Tile(index).alphaEntry()->letter;
  return letters;
}

// The tile's offset from the container's origin, divided by its length, gives the direction
// outwards. With a tile 100 wide, -0.45 moves the point 45 inwards, just short of the tile's edge.
Vector2 PlateOnStage::Point(int index, float outwards) const {
  const Placement& tile = Tile(index).Place();
  const Vector2 middle = tile.LocalPosition();
  return panel.tilesContainer->placement.ToWorld(middle +
                                                 middle / middle.Length() * outwards * tile.Size().x);
}

std::string PlateOnStage::Selected() const {
  std::string letters;
  for (const auto& tile : panel.selectedTiles()) letters += tile->alphaEntry()->letter;
  return letters;
}

static void ShowSwipe(Stage& stage, const std::string& letters, const std::string& word, bool showsPoints) {
  PlateOnStage plate(stage);
  plate.Deal(letters);
  plate.panel.SetPointsShown(showsPoints);
  // The finger is not lifted, so the word and its trail stay in view.
  if (!word.empty()) Swipe(stage, word).Enter(plate.panel.Place().ToWorld({50, 30})).Wait(0.4f);
}

static const StageView g_small("PlateTilePanel_Three",
                               [](Stage& stage) { ShowSwipe(stage, "OWL", "", false); });
static const StageView g_middle("PlateTilePanel",
                                [](Stage& stage) { ShowSwipe(stage, "STONE", "TON", false); });
static const StageView g_large("PlateTilePanel_Seven",
                               [](Stage& stage) { ShowSwipe(stage, "MAWKISH", "WHIMS", true); });
