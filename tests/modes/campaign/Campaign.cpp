/*
 * Plays campaign levels for the tests: builds a level from a drawing, opens it, spells words on it
 * and waits until the board has settled. Both ways to play select or replace a level first, then
 * load the screen and return at the player's first turn. The helpers that act on a level look it
 * up anew through Screen(), so one must be open. PlayToEnd weighs the plate's common words against
 * the current row and the unmet objectives, and spells the best until the level ends.
 */
#include "modes/campaign/Campaign.h"

#include <map>
#include <sstream>

#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "modes/campaign/board/PuzzleItemButtonPanel.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/PuzzleLevelObjective.h"
#include "modes/campaign/rows/PuzzleRowPanel.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/AlphaWordManager.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/Spelling.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

// Read in both directions: Draw turns a sign into a name, SignOf a name into a sign. Names must
// therefore stay unique, and the empty one stands for a slot without a mechanic.
const std::map<char, std::string> MECHANICS = {{'.', ""},
                                               {'F', "Flower"},
                                               {'P', "FlowerPair"},
                                               {'S', "FlowerShielded"},
                                               {'W', "FlowerWilting"},
                                               {'+', "BalloonGood"},
                                               {'-', "BalloonBad"},
                                               {'X', "BalloonGrim"},
                                               {'o', "Stone"},
                                               {'O', "StoneHard"},
                                               {'g', "Gate"},
                                               {'G', "GateStrong"},
                                               {'2', "Double"},
                                               {'3', "Triple"},
                                               {'C', "Crate"},
                                               {'*', "Wand"}};

constexpr float HARDEST_COMMON_WORD = 0.26f;

// A mechanic missing from the table gives '?', which Draw would not accept.
char SignOf(const PuzzleSlotCell& slot) {
  const std::string name = slot.GetAppliedMechanic() ? slot.GetAppliedMechanic()->GetName() : "";
  const auto found = std::ranges::find_if(MECHANICS, [&](const auto& entry) { return entry.second == name; });
  return found == MECHANICS.end() ? '?' : found->first;
}

// True only while the objective is unmet, so a goal already reached no longer adds to a word's
// worth. An objective of another type makes the cast throw.
bool IsWanted(const std::string& statistic) {
  return std::ranges::any_of(Campaign::Screen().levelConfig()->objectives, [&](const auto& objective) {
    return dynamic_cast<PuzzleLevelObjective&>(*objective).name == statistic && !objective->Check();
  });
}

// The weights add up over the row: a flower and a bad balloon that is not wanted come to 30 - 60 =
// -30.
int WorthOfHitting(char sign) {
  if (sign == 'X') return -1000;
  if (sign == '-') return IsWanted("CollectBadBalloons") ? 40 : -60;
  if (sign == '+') return 50;
  return sign == '2' || sign == '3' ? 3 : 30;
}

// Apart from the word's points, everything here depends on its length, so among words of equal
// length the points decide. A word that hits one flower and serves an unmet length objective has
// 30 + 45 on top of its points.
int WorthOf(const std::string& word) {
  const int length = int(word.size());
  int worth = AlphaWordManager::instance().GetWordPoints(word);
  if (IsWanted("SpellWordLength_" + std::to_string(length))) worth += 45;
  for (const auto& slot : Campaign::Screen().rowPanel->GetCurrentRowSlots())
    if (slot->mechanicApplicator() &&
        slot->mechanicApplicator()->CanTriggerEffectOnWordSpelledCurrent(length))
      worth += WorthOfHitting(SignOf(*slot));
  return worth;
}

std::string ChooseWord() {
  const PuzzlePlateEntry& plate = Campaign::Screen().plateEntry();
  std::vector<std::string> known = plate.unusedWords();
  std::erase_if(known, [&](const std::string& word) {
    return !plate.IsWordWithinSpellLength(word) ||
           AlphaWordManager::instance().GetWordDifficulty(word) > HARDEST_COMMON_WORD;
  });
  // std::ranges::max must not be given an empty range.
  if (known.empty()) throw StageError("no common word fits on the plate " + plate.plateConfig()->letters);
  return std::ranges::max(known, {}, WorthOf);
}

CampaignLevelScreen& PlaySelected(Stage& stage) {
  ViewManager& views = ViewManager::instance();
  // A screen still loading must be done first, or the wait after LoadScreen could not tell the two
  // apart.
  stage.WaitUntil([&] { return !views.loadingScreen(); }, "the screen before");
  TutorialManager& tutorials = TutorialManager::instance();
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig("CrossHints"), true);  // which brings the hints
  views.CloseAllDialogs(/*escapeKeyForceClose=*/false);
  views.LoadScreen<CampaignLevelScreen>(nullptr, /*playTransition=*/false, /*showTransitionElements=*/false);
  stage.WaitUntil([&] { return !views.loadingScreen(); }, "the campaign's screen");
  Campaign::WaitForTurn(stage);
  return Campaign::Screen();
}

}  // namespace

std::shared_ptr<PuzzleLevelConfig> Campaign::Draw(const std::string& rows, const std::string& objective,
                                                  int amount) {
  auto level = std::make_shared<PuzzleLevelConfig>();
  level->moves = 10;
  level->ranks = {100, 1000, 3000};

  auto wanted = std::make_shared<PuzzleLevelObjective>();
  wanted->name = objective;
  wanted->amount = amount;
  level->objectives = {wanted};

  std::istringstream drawing(rows);
  for (std::string signs; drawing >> signs;) {
    PuzzleLevelConfig::Row& row = level->rows.emplace_back();
    // An unknown sign throws std::out_of_range. Blanks part the rows: "F.o. .+F" becomes four
    // slots with a flower and a stone, then three with a balloon and a flower.
    for (const char sign : signs) row.push_back(MECHANICS.at(sign));
  }
  return level;
}

CampaignLevelScreen& Campaign::Play(Stage& stage, int stageIndex, int levelIndex) {
  CampaignManager::instance().SelectLevel(stageIndex, levelIndex);
  return PlaySelected(stage);
}

CampaignLevelScreen& Campaign::Play(Stage& stage, std::shared_ptr<PuzzleLevelConfig> level) {
  CampaignManager& campaign = CampaignManager::instance();
  // The config replaces the one under the selected name, so progress counts for that level. To
  // play it in another place, select that one before the call.
  campaign.SetLevelConfig(campaign.GetSelectedLevelName(), std::move(level));
  return PlaySelected(stage);
}

CampaignLevelScreen& Campaign::Screen() {
  if (auto* screen = dynamic_cast<CampaignLevelScreen*>(ViewManager::instance().activeScreen()))
    return *screen;
  throw StageError("no level of the campaign is open");
}

void Campaign::WaitForTurn(Stage& stage) {
  // The end counts too, in case the level is over while it is still the board's turn.
  const auto isOver = [] {
    return Screen().state() == LevelScreenState::Won || Screen().state() == LevelScreenState::Lost;
  };
  stage.WaitUntil([&] { return Screen().GetTurn() != BasePuzzleLevelScreen::Turn::Board || isOver(); },
                  "the player's turn");
  stage.Wait(0.05f);
}

std::string Campaign::FindWord(int length) {
  PuzzlePlateEntry& plate = Screen().plateEntry();
  // The count includes the first plate, so at most 99 rerolls are made. No frame passes between
  // StartRoutine and the next look, so the routine has to exchange the plate before its first
  // pause.
  for (int plates = 1; plate.plateConfig()->GetWordCountWithLength(length) == 0; ++plates) {
    if (plates == 100)
      throw StageError("no plate of this level has a word of length " + std::to_string(length));
    Screen().StartRoutine(Screen().TryRerollPlate());
  }
  return plate.plateConfig()->GetEasiestWord(length);
}

std::string Campaign::Move(Stage& stage, int length) {
  const std::string word = FindWord(length);
  Spell(stage, word);
  WaitForTurn(stage);
  return word;
}

bool Campaign::PlayToEnd(Stage& stage) {
  // Waits before each look at the state, so a win or loss that the last word sets off is seen
  // before another word is chosen.
  for (WaitForTurn(stage); Screen().state() == LevelScreenState::Playing; WaitForTurn(stage))
    Spell(stage, ChooseWord());
  return Screen().state() == LevelScreenState::Won;
}

std::string Campaign::CurrentRow() {
  std::string signs;
  for (const auto& slot : Screen().rowPanel->GetCurrentRowSlots()) signs += SignOf(*slot);
  return signs;
}

void Campaign::OfferItem(const std::string& screenMechanicName) {
  ItemManager& items = ItemManager::instance();
  // The mechanic is set before the bar is filled, and stays in the item's config after this call.
  items.GetItemConfig(OFFERED_ITEM)->screenMechanicName = screenMechanicName;
  items.AddItem(OFFERED_ITEM, 3);
  Screen().itemButtonPanel()->Populate(Screen(), {OFFERED_ITEM, "Hint"});
}

void Campaign::TapItem(Stage& stage, const std::string& itemName) {
  stage.Tap(*Screen().itemButtonPanel()->GetCell(itemName));
}
