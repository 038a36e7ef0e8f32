/*
 * Gives the campaign's tests short ways to reach the running game: its managers, the open board
 * with its rows and slots, and the steps that play a level. The accessors look their object up on
 * each call, so they follow whatever board is open then. Play starts the game if need be and opens
 * a level; Board, Row, Slot and Shown read that level's screen, and Move spells a word into it.
 */
#pragma once

#include "economy/energy/EnergyManager.h"
#include "economy/items/ItemManager.h"
#include "engine/text/Label.h"
#include "modes/ModeFixture.h"
#include "modes/campaign/Campaign.h"
#include "modes/campaign/progress/CampaignManager.h"
#include "modes/campaign/progress/CampaignProgressManager.h"
#include "modes/campaign/rows/PuzzleRowPanel.h"
#include "plate/plate/AlphaWordManager.h"
#include "plate/plate/PlateTilePanel.h"

/// The whole game, for a player of the campaign. It starts with the first level that is played.
class CampaignFixture : public ModeFixture {
 protected:
  static constexpr int PER_GOAL = 100, PER_EXTRA_MOVE = 150, ALL_LIVES = 5;

  static CampaignManager& Selection() { return CampaignManager::instance(); }
  static CampaignProgressManager& Progress() { return CampaignProgressManager::instance(); }
  static CampaignLevelScreen& Board() { return Campaign::Screen(); }
  static PuzzlePlateEntry& Plate() { return Board().plateEntry(); }
  // Row 0 is the one being played, and the rows that drop later have higher numbers.
  static PuzzleRowCell& Row(int fromBottom) {
    return *Board().rowPanel->GetRows(/*ascendingOrder=*/true).at(fromBottom);
  }
  static PuzzleSlotCell& Slot(int index, int row = 0) { return *Row(row).GetCell(index); }

  static int Lives() { return EnergyManager::instance().GetAmount(EnergyManager::DEFAULT); }
  static void KeepLives(int lives) {
    // ModifyAmount takes a difference: with 5 lives, KeepLives(2) passes -3.
    EnergyManager::instance().ModifyAmount(EnergyManager::DEFAULT, lives - Lives());
  }
  static int Collected(const std::string& name) {
    return StatisticManager::instance().GetStatisticValue(name, StatisticContext::Level);
  }
  static int PointsOf(const std::string& letters) {
    return AlphaWordManager::instance().GetWordPoints(letters);
  }
  /// What these labels of the current row's slots show, with a dot for each that shows nothing.
  static std::string Shown(Ref<Label> PuzzleSlotCell::*label) {
    std::string shown;
    for (const auto& slot : Row(0).GetCells()) {
      const Label& text = *((*slot).*label);
      // A label that is switched off counts as empty even if it still holds text.
      shown += text.IsActive() && !text.GetText().empty() ? text.GetText() : ".";
    }
    return shown;
  }

  void Begin() {
    // A test may call Begin itself to prepare progress; the Play that follows does not start the
    // game a second time.
    if (!GameManager::IsReady()) Home::Start(stage);
  }
  CampaignLevelScreen& Play(std::shared_ptr<PuzzleLevelConfig> level) {
    Begin();
    return Campaign::Play(stage, std::move(level));
  }
  // With 99 to collect, a few words do not meet the default objective and the level stays in play.
  CampaignLevelScreen& Play(const std::string& rows, const std::string& objective = "CollectGoals",
                            int amount = 99) {
    return Play(Campaign::Draw(rows, objective, amount));
  }
  std::string Move(int length) { return Campaign::Move(stage, length); }

  /// Once it has come to rest.
  template <class Dialog>
  Dialog& WaitForDialog() {
    Dialog& dialog = stage.WaitFor<Dialog>();
    stage.Wait(1);
    return dialog;
  }
};
