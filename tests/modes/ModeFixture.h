#pragma once

#include <functional>
#include <string>

#include "economy/Economy.h"
#include "economy/statistics/StatisticManager.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/plate/Spelling.h"
#include "save/SessionFixture.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

class PhoneCopy;

/// The whole game, for a player who goes into a mode and out again, in good order or not. Prices,
/// rewards and clocks are the fixture's own, so that the game's can be tuned.
class ModeFixture : public SessionFixture {
 protected:
  ModeFixture();
  ~ModeFixture();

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

  // --- nothing is lost
  /// All that would come back after a death in this frame, but for what runs by itself.
  static std::string Kept() { return Kept(UserModel::Serialize(*User().GetUser())); }
  static std::string Kept(const std::string& save);
  /// The save changes in one frame of it only, and not while it is being shown.
  static void ExpectOneChange(const std::string& what, const std::function<void()>& deed);

  /// Something that a player does.
  struct Deed {
    std::string name;
    std::function<void()> getReady;  ///< after a launch
    std::function<void()> perform;   ///< until all of it has been shown
    std::function<void()> comeBack;  ///< after a cut and a launch: looks at what the player finds
  };
  /// Does it on the same phone again and again, and each time the game is closed or put into the background
  /// for good in another frame. It is also launched on all that a kill could leave, whatever the frame. What
  /// comes back is the state before or the one after it, never between. It leaves the game running, with the
  /// deed done.
  ///
  /// It is closed before each change of the save, and put away in the midst of what follows. With
  /// RINGSPELL_CUTS=1 both happen in every frame, and with 5 in every fifth.
  void CutOffEverywhere(const Deed& deed);
  /// Does it up to the end of that frame, counted from 1. False when it was done before.
  static bool IsCutOffIn(int frame, const std::function<void()>& deed);
  /// "kill", "quit" or "background", where phones end what they need no longer.
  void EndGame(const std::string& way);
  void Use(std::unique_ptr<TempFolder> phone);  ///< with what it keeps, while the game is closed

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

 private:
  void StartOn(const PhoneCopy& phone);

  std::unique_ptr<TempFolder> m_phone;  // of the last cut
};
