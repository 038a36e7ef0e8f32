#pragma once

#include "economy/Economy.h"
#include "economy/statistics/StatisticManager.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/Spelling.h"
#include "save/SessionFixture.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

/// The whole game, for a player who goes into a mode and out again, in good order or not. Prices,
/// rewards and clocks are the fixture's own, so that the game's can be tuned.
class ModeFixture : public SessionFixture {
 protected:
  ModeFixture();

  static int Gems() { return AmountOf("Premium"); }
  static int Statistic(const std::string& name) {
    return StatisticManager::instance().GetStatisticValue(name);
  }
  static ValueList Rows(const std::string& table) { return Accounts().Events(table); }

  /// The rows of that table in which the field has that value.
  static ValueList Rows(const std::string& table, const std::string& field, const std::string& value) {
    ValueList rows = Rows(table);
    std::erase_if(rows, [&](const Value& row) { return row[field] != Value(value); });
    return rows;
  }
  static ValueList Transactions(const std::string& type) {
    return Rows("economy_transactions", "type", type);
  }
  /// The numbers of its steps in the order of their reports, like "1 2 3".
  static std::string Funnel(const std::string& type) {
    std::string steps;
    for (const Value& row : Rows("tutorial_step_ends", "tutorial_type", type))
      steps += (steps.empty() ? "" : " ") + WriteJson(row["step_number"]);
    return steps;
  }

  /// The player's value on that board of the backend; 0 without one.
  int Posted(const std::string& board) {
    Settle();
    for (const auto& row : Server().Store().Board(board))
      if (row.PlayFabId == Client().playFabId) return row.StatValue;
    return 0;
  }

  void WaitForHome() {
    stage.WaitUntil([] { return HomeScreen::GetActive() && !ViewManager::instance().loadingScreen(); },
                    "the home screen");
  }
  void LeaveByTheMenu() {
    stage.Tap("MenuButton").Wait(0.5f);
    stage.Tap(*stage.WaitFor<LevelSettingsPanel>().GetCell("MainMenu"));
  }
  /// With the save as it is this very moment.
  void KillInThisFrame() {
    Session().SaveUserImmediately();
    Kill();
    Start();
  }
  /// After the queued save, and with none on the way out.
  void KillAndRelaunch() {
    stage.Wait(Session().GetQueueSavePeriod() + 0.5f);
    Settle();
    Kill();
    Start();
  }
};
